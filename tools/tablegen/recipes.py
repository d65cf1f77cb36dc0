"""ccomposite: the crafting recipes. A recipe's product is the item whose `compositeId` names it."""

from collections import namedtuple
from itertools import product

from tablegen.equipment import GRADES, KINDS, SERIES, VARIANTS, piece_id, recipe
from tablegen.table import Table, hand_written

COLUMNS = (
    'id money reputation military probability itemIdForGuarantee itemNumForGuarantee '
    'needItems:ccompositeneeditem[4] extraItems:int[5]'
)
CERTAINTY, UPGRADE_COUNT, FIRST_CHARM = 10000, 5, 10051

# By series: what a recipe of grade 0 asks.
Base = namedtuple('Base', 'money chance charms')
BASES = {
    1: Base(1000, 10000, 1),
    2: Base(2500, 6000, 1),
    **dict.fromkeys((3, 4), Base(5000, 5000, 2)),
    **dict.fromkeys((5, 6), Base(10000, 4500, 4)),
    **dict.fromkeys((7, 8), Base(15000, 4000, 6)),
}

# By the grade of the ingredient.
Step = namedtuple('Step', 'pieces money_percent chance_lost charm_factor')
STEPS = (
    Step(2, 100, 0, 1),
    Step(3, 100, 1500, 1),
    Step(4, 140, 3000, 1),
    Step(5, 400, 3000, 2),
    Step(5, 600, 3000, 2),
)

DEPARTURES = {201025: dict(money=10, itemIdForGuarantee=0, itemNumForGuarantee=0)}


def material_recipes():
    yield dict(id=200001, money=100, needItems=[(10001, 1), (10006, 1)])  # makes no item
    items = hand_written('citembase')
    for item in items.values():
        if item.upItemId:
            yield dict(id=items[item.upItemId].compositeId, needItems=[(item.id, UPGRADE_COUNT)])


def equipment_recipes():
    variants = range(len(VARIANTS))
    for series, grade, kind, variant in product(SERIES, range(len(GRADES)), KINDS, variants):
        base, step = BASES[series], STEPS[grade]
        others = [piece_id(series, grade, kind, other) for other in variants if other != variant]
        yield dict(
            id=recipe(series, grade, kind, variant),
            money=base.money * step.money_percent // 100,
            probability=base.chance - step.chance_lost,
            itemIdForGuarantee=FIRST_CHARM + grade,
            itemNumForGuarantee=base.charms * step.charm_factor,
            needItems=[(piece_id(series, grade, kind, variant), step.pieces)],
            extraItems=others if series > 1 else [],
        )


def tables():
    table = Table('ccomposite', COLUMNS)
    for row in material_recipes():
        table.add(**row, probability=CERTAINTY)
    for row in equipment_recipes():
        table.add(**row | DEPARTURES.get(row['id'], {}))
    return [table]
