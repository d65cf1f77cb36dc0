"""cskillai and croleskillai: when a fighter fires a manual or an ultimate skill by itself."""

from tablegen.skill_codes import ATTACK, ENEMY, SELF
from tablegen.table import Table, facts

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
    **dict.fromkeys(range(54001, 54491), ULTIMATE_SLOT),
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


def ai_id(tier, slot):
    """A skill without a slot fires at any chance."""
    return 90000 + 1000 * tier + slot if slot else AUTOMATIC_AI


def ai_table():
    table = Table('cskillai', COLUMNS)
    table.add(id=AUTOMATIC_AI, prob=WHOLE, hpUpper=WHOLE, mpUpper=WHOLE, **MOMENTS['any'])
    for habit in facts('skills/habits'):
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
    """For the given ids of manual and ultimate skills."""
    slots = dict(AI_SLOTS)
    for habit in facts('skills/habits'):
        slots.update(dict.fromkeys(map(int, str(habit.also).split()), habit.slot))
    table = Table('croleskillai', 'id skillId skillAiPVE')
    for row_id, skill in enumerate(sorted(commanded), 1):
        table.add(id=row_id, skillId=skill, skillAiPVE=ai_id(HERO_TIER, slots.get(skill)))
    return table
