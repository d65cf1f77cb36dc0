"""What all item tables share: the item header, the kinds, and the colours of item texts."""

from tablegen.table import Table

HEADER = (
    'id name:text quality type icon:text bindType stackUpperLimit salePrice description:text '
    'tipType obtainWay compositeId fragmentId obtainWayId upItemId'
)

# The values of `type`, as CItemType in src/cfg/enums.h.
WEAPON, EQUIP, COAT, GEM, PET, GIFT, EGG, FRAGMENT, DIRECTIONAL_GIFT = 2, 3, 4, 5, 7, 8, 10, 14, 15

# The values of `obtainWay`.
CRAFTED, FROM_FRAGMENTS, FROM_SOURCE, OTHER_WAY = 1, 2, 3, 4

# Where a piece is worn: its `part`, which is also its bit in a gem's `inlaidEquipParts`.
PARTS = dict(weapon=0, hat=1, clothes=2, shoes=4, bracer=5, belt=6, ring=7, pendant=8)

QUALITY_COLOURS = {1: '00FF80FF', 2: '7090FFF3', 3: 'FF00FFFF', 4: 'FF8000FF'}


class ItemTable(Table):
    """A child of citembase. `shared` holds the values of every row that does not give its own."""

    def __init__(self, name, columns, **shared):
        super().__init__(name, f'{HEADER} {columns}')
        self.shared = {'bindType': 1, 'stackUpperLimit': 99, 'tipType': 1} | shared

    def add(self, line=None, /, **values):
        return super().add(line, **(self.shared | values))


def source(row):
    """The header values of an item that comes from this row of citemobtainway, 0 for none."""
    return {'obtainWay': FROM_SOURCE if row else OTHER_WAY, 'obtainWayId': row}


def yellow(text):
    return f'<c=FFFF00FF>{text}</c>'


def in_quality(quality, text):
    return f'<c={QUALITY_COLOURS[quality]}>{text}</c>'
