"""cskillai and croleskillai: when a fighter fires a manual or an ultimate skill by itself."""

from tablegen.monsters import AI_SLOTS, AUTOMATIC_AI, ULTIMATE_SLOT
from tablegen.table import Table, facts

COLUMNS = """id isAny:bool prob hpLow hpUpper mpLow mpUpper point beforeAfter skills:int[] target"""

WHOLE = 10000
SELF, ENEMY = 1, 2
BEFORE, AFTER = 1, 2
ATTACK = 30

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
    return 90000 + 1000 * tier + slot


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
    """For the given ids of manual and ultimate skills; those without a slot fire at any chance."""
    slots = dict(AI_SLOTS)
    for habit in facts('skills/habits'):
        slots.update(dict.fromkeys(map(int, str(habit.also).split()), habit.slot))
    table = Table('croleskillai', 'id skillId skillAiPVE')
    for row_id, skill in enumerate(sorted(commanded), 1):
        ai = ai_id(HERO_TIER, slots[skill]) if skill in slots else AUTOMATIC_AI
        table.add(id=row_id, skillId=skill, skillAiPVE=ai)
    return table
