"""The levels of players and pets."""

from tablegen import equipment
from tablegen.table import Table, facts

TOP_LEVEL, TOP_GROWING_LEVEL = 200, 100

# The series that players are led through, with the grade to aim for.
RECOMMENDED = (1, 1), (2, 3), (4, 3), (6, 3), (8, 3)


def best_items(level):
    """Of each kind the pieces of the newest series that can be worn."""
    if level > TOP_GROWING_LEVEL:
        return []
    pieces = []
    for kind in equipment.KINDS:
        wearable = [r for r in RECOMMENDED if equipment.level_limit(r[0], kind) <= level]
        if wearable:
            series, grade = wearable[-1]
            variants = equipment.common_variants(series)
            pieces += [equipment.piece_id(series, grade, kind, variant) for variant in variants]
    return sorted(pieces)


def player_levels():
    table = Table(
        'clevelup',
        'id neededExp talent skill talentNum energy funcId power agility stamina coatLevelMax '
        'bestItemList:int[]',
    )
    lines = facts('levels')
    for level in range(1, TOP_LEVEL + 1):
        line = lines[min(level, len(lines)) - 1]
        growth = min(level, TOP_GROWING_LEVEL)
        table.add(
            id=10000 + level,
            neededExp=line.exp,
            skill=line.skill,
            talentNum=max(growth - 60, 0),
            energy=5,
            funcId=line.notice,
            **dict.fromkeys(('power', 'agility', 'stamina'), 9 * growth // 2),
            coatLevelMax=level,
            bestItemList=best_items(level),
        )
    return table


def pet_levels():
    table = Table('cpetlevel', 'id level exp')
    for line in facts('levels'):
        if line.petExp:
            table.add(id=9999 + line.level, level=line.level, exp=line.petExp)
    return table


def tables():
    return [player_levels(), pet_levels()]
