"""The levels of players and pets."""

from tablegen import equipment
from tablegen.cells import NUMBER, POSITIVE, SKILL, between, optional, row_of
from tablegen.facts import Facts
from tablegen.table import Table

TOP_LEVEL, TOP_GROWING_LEVEL = 200, 100

LEVELS = Facts(
    'levels',
    dict(
        level=between(1, TOP_LEVEL),
        exp=NUMBER,
        petExp=optional(POSITIVE),
        skill=optional(SKILL),
        notice=optional(row_of('cfunctiontips')),
    ),
    first=1,
    needs=range(1, TOP_GROWING_LEVEL + 1),
)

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
    for level in range(1, TOP_LEVEL + 1):
        line = LEVELS[min(level, len(LEVELS))]
        growth = min(level, TOP_GROWING_LEVEL)
        table.add(
            id=10000 + level,
            neededExp=line.exp,
            skill=line.skill if level in LEVELS else '',
            talentNum=max(growth - 60, 0),
            energy=5,
            funcId=line.notice if level in LEVELS else '',
            **dict.fromkeys(('power', 'agility', 'stamina'), 9 * growth // 2),
            coatLevelMax=level,
            bestItemList=best_items(level),
        )
    return table


def pet_levels():
    table = Table('cpetlevel', 'id level exp')
    for line in LEVELS:
        if line.petExp:
            table.add(id=9999 + line.level, level=line.level, exp=line.petExp)
    return table


def tables():
    return [player_levels(), pet_levels()]
