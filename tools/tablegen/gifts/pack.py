"""The table of gift packs, and the forms in which descriptions list what a pack grants.

Every family has its own wording, spacing and labels. They are stored texts and stay as they are.
"""

from collections import ChainMap

from tablegen import equipment, fragments, gems
from tablegen.hero_cards import hero_cards
from tablegen.item import COAT, GIFT, OTHER_WAY, ItemTable, in_quality, yellow
from tablegen.table import hand_written

COLUMNS = (
    'levelLimit energy exp money reputation yuanbao materia lightRune fragItemId fragmentNum '
    'isFragment:bool runeId runeNum prop:cpropgift[16] immediateUse:bool'
)

DAILY_SOURCE = 210001
GREEN, BLUE, PURPLE, ORANGE = 1, 2, 3, 4

WHEN_USED, WHEN_PUT_TO_USE, RECEIVE = 'เมื่อใช้จะได้รับ', 'เมื่อใช้งานจะได้รับ', 'ได้รับ'

# In the order in which descriptions list them.
CURRENCY_WORDS = {
    'energy': 'Energy',
    'money': 'ทอง',
    'yuanbao': 'เพชร',
    'reputation': 'ชื่อเสียง',
    'lightRune': 'ชิ้นส่วนรูนแวววาว',
}


class Packs(ItemTable):
    def __init__(self):
        super().__init__(
            'citemgift',
            COLUMNS,
            type=GIFT,
            quality=PURPLE,
            obtainWay=OTHER_WAY,
            obtainWayId=DAILY_SOURCE,
            levelLimit=1,
            isFragment=False,
            immediateUse=True,
        )
        by_hand = ('citembase', 'citemescort', 'citemexpprops')
        self.items = ChainMap(
            self.rows,
            hero_cards().rows,
            *(family.tables()[0].rows for family in (fragments, gems, equipment)),
            {id: vars(row) for table in by_hand for id, row in hand_written(table).items()},
        )

    def label(self, item, labels):
        return labels.get(item) or self.items[item]['name']

    def word_first(self, prop, labels, paint=yellow):
        """A line an item: its label, the count in the item's colour, a counting word."""
        return [
            paint(self.label(item, labels))
            + in_quality(self.items[item]['quality'], count)
            + ('ตัว' if self.items[item]['type'] == COAT else 'อัน')
            for item, count in prop
        ]

    def count_first(self, prop, labels, gap=''):
        """A line an item: the count, then the label in the item's colour."""
        return [
            yellow(count) + gap + in_quality(self.items[item]['quality'], self.label(item, labels))
            for item, count in prop
        ]


def currency_lines(amounts, gap='', **other_words):
    words = CURRENCY_WORDS | other_words
    return [yellow(amounts[key]) + gap + yellow(words[key]) for key in words if amounts.get(key)]


def lines(*texts):
    return '\n'.join(texts)


def currency(**amounts):
    """The columns of a pack that grants currencies and says no more than that."""
    return amounts | {'description': lines(*currency_lines(amounts))}


def gold(money):
    return currency(money=money) | {'name': f'ทองx{money:,}', 'icon': 'icon_libao_jinbi'}


def diamonds(count):
    return currency(yuanbao=count) | {'name': f'เพชร x {count:,}', 'icon': 'icon_libao_zuanshi'}


def one_each(*items):
    return [(item, 1) for item in items]
