"""Gems: eight lines of ten levels; five gems of a level merge into one of the next."""

from tablegen.attributes import GEM_LINES, GEMS
from tablegen.item import GEM, PARTS, ItemTable, source

QUALITIES = {1: 1, 2: 1, 3: 2, 4: 2, 5: 3, 6: 3, 7: 3, 8: 4, 9: 4, 10: 4}  # by level
SHOP_SOURCE, MERGE_SOURCE = 211397, 211398
SOLD_ABOVE_LEVEL_2 = {80103}
LAST_RATING_LINE = 805


def gem_id(line, level):
    return 100 * line + level


def header(gem, level):
    """How a gem of a line of content/gems.tsv is shown."""
    return {
        'id': gem_id(gem.line, level),
        'name': f'{gem.name}{level}',
        'quality': QUALITIES[level],
        'icon': f'icon_{gem.icon}_{level:03}',
    }


def tables():
    table = ItemTable(
        'citemgem',
        'level inlaidEquipParts inlaidQualityLevel inlaidAttr strengthNeedCount strengthNeedMoney '
        'strengthItemId',
        type=GEM,
        inlaidQualityLevel=1,
        strengthNeedCount=5,
    )
    for gem in GEM_LINES:
        for level in QUALITIES:
            is_sold = level <= 2 or gem_id(gem.line, level) in SOLD_ABOVE_LEVEL_2
            table.add(
                **header(gem, level),
                bindType=2 if level == 1 and gem.line <= LAST_RATING_LINE else 1,
                description=GEMS.description(gem.attribute, level),
                **source(SHOP_SOURCE if is_sold else MERGE_SOURCE),
                level=level,
                inlaidEquipParts=sum(1 << PARTS[part] for part in set(gem.parts)),
                inlaidAttr=GEMS.id(gem.attribute, level),
                strengthNeedMoney=100 * level * level,
                strengthItemId=gem_id(gem.line, level + 1) if level + 1 in QUALITIES else 0,
            )
    return [table]
