"""cskillai and croleskillai: when a fighter fires a manual or an ultimate skill by itself."""

from tablegen.cells import POSITIVE, SKILL, TEXT, between, list_of, one_of
from tablegen.facts import Facts
from tablegen.skill_codes import ATTACK, ENEMY, FIRST_SKILLS, SELF, ULTIMATE_IDS
from tablegen.table import Table

COLUMNS = """id isAny:bool prob hpLow hpUpper mpLow mpUpper point beforeAfter skills:int[] target"""

AUTOMATIC_AI = 90016
ULTIMATE_SLOT = 16

# The fifteen manual skills of the presets have a slot each; a hero's manual skill shares one.
SHARED_SLOTS = {
    1: (52011, 52012, 52055, 52072),
    2: (52091,),
    6: (52039,),
    7: (52042, 52044, 52127),
    8: (52024, 52029, 52030, 52085, 52108),
    9: (52005, 52014, 52034, 52036, 52102, 52136),
    10: (52013, 52050, 52052, 52116),
    11: (52111, 52122),
    12: (52086, 52088, 52117),
    13: (52006, 52008, 52104, 52115),
    14: (52023, 52041, 52043, 52093, 52106, 52119),
    15: (52033, 52035, 52100, 52114),
}
AI_SLOTS = {
    **{51015 + slot: slot for slot in range(1, 16)},
    **{skill: slot for slot, skills in SHARED_SLOTS.items() for skill in skills},
    **dict.fromkeys(ULTIMATE_IDS, ULTIMATE_SLOT),
}

WHOLE = 10000
BEFORE, AFTER = 1, 2

# The skill that gives the chance: whose it is, and whether it has landed yet.
MOMENTS = {
    'any': {'isAny': True},
    'before own attack': {'target': SELF, 'beforeAfter': BEFORE, 'point': ATTACK},
    'after own attack': {'target': SELF, 'beforeAfter': AFTER, 'point': ATTACK},
    'before enemy attack': {'target': ENEMY, 'beforeAfter': BEFORE, 'point': ATTACK},
    'after enemy skill': {'target': ENEMY, 'beforeAfter': AFTER},
}

# The share of its chances that each tier takes. Heroes on automatic play as the best monsters do.
ALERTNESS = {1: 3500, 2: 6000, 3: 9000}
ULTIMATE_ALERTNESS = {1: 6000, 2: 8000, 3: WHOLE}
HERO_TIER = 3

HABITS = Facts(
    'skills/habits',
    dict(
        slot=POSITIVE,
        purpose=TEXT,
        moment=one_of(MOMENTS),
        hpBelow=between(1, 100),
        also=list_of(SKILL, least=0),
    ),
    needs=range(1, ULTIMATE_SLOT + 1),
    closed='the slots are those of the fifteen manual skills and of the ultimate skill',
)


def ai_id(tier, slot):
    """A skill without a slot fires at any chance."""
    return 90000 + 1000 * tier + slot if slot else AUTOMATIC_AI


def ai_table():
    table = Table('cskillai', COLUMNS)
    table.add(id=AUTOMATIC_AI, prob=WHOLE, hpUpper=WHOLE, mpUpper=WHOLE, **MOMENTS['any'])
    for habit in HABITS:
        for tier in ALERTNESS:
            table.add(
                id=ai_id(tier, habit.slot),
                prob=(ULTIMATE_ALERTNESS if habit.slot == ULTIMATE_SLOT else ALERTNESS)[tier],
                hpUpper=100 * habit.hpBelow,
                mpUpper=WHOLE,
                **MOMENTS[habit.moment],
            )
    return table


def role_ai_table(commanded):
    """For the given ids of manual and ultimate skills. The rows of the first skills count from 1;
    that of any other has the id of its skill."""
    slots = dict(AI_SLOTS)
    for habit in HABITS:
        for skill in habit.also:
            habit.require(
                skill in commanded and skill not in slots,
                f'`also` has "{skill}"; wanted a manual skill that has no slot yet',
            )
            slots[skill] = habit.slot
    table = Table('croleskillai', 'id skillId skillAiPVE')
    counted = {skill: row for row, skill in enumerate(sorted(FIRST_SKILLS & commanded), 1)}
    for skill in commanded:
        ai = ai_id(HERO_TIER, slots.get(skill))
        table.add(id=counted.get(skill, skill), skillId=skill, skillAiPVE=ai)
    return table
