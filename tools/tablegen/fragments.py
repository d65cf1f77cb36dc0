"""Fragments: pieces that are put together into a hero card, a gem or a skill book."""

from types import SimpleNamespace

from tablegen import gems
from tablegen.attributes import GEM_LINES
from tablegen.hero_cards import hero_cards
from tablegen.item import FRAGMENT, FROM_FRAGMENTS, ItemTable, in_quality, source, yellow
from tablegen.table import hand_written

PIECE = 'ชิ้นส่วน'

HERO_PRICES = {1: (10, 100), 2: (30, 500), 3: (60, 1000), 4: (90, 5000)}  # pieces, reputation
GEM_PRICES = {2: 500, 3: 5000, 4: 10000}  # money by level
GEM_PIECES = 5

# Stages drop these, and each has an item source of its own.
STAGE_FRAGMENTS, FIRST_STAGE_SOURCE = range(190010, 190046), 210101
TRAINING_SOURCE, OTHER_SOURCES = 211403, {190132: 211392}

# Heroes whose fragments are named otherwise, by category. Gift packs repeat these forms.
NAME_FORMS = {
    **dict.fromkeys((6, 12, 35, 45), '{name} 1 ชิ้น'),
    20: PIECE + 'ช่างทิพย์',
    26: PIECE + ' {name} ',
    33: PIECE + '{trimmed}',
    41: PIECE + ' {name}',
}

# A line of gems that is not in the game yet. Its fragments begin at level 3.
NINTH_GEM = SimpleNamespace(line=807, name='Aquamarine Lv', icon='minjiebaoshi')

# Fragments of the upper skill books speak of a count but make nothing: book, count.
IDLE_BOOK_FRAGMENTS = {190002: (10033, 10), 190003: (10034, 20)}


def shown_as(product, count):
    """A fragment looks like its product; the cell adds the fragment badge."""
    whole = in_quality(product['quality'], product['name'].strip())
    return {
        'name': PIECE + product['name'],
        'quality': product['quality'],
        'icon': product['icon'],
        'description': f'สะสมครบ {yellow(count)} ชิ้น แล้วรวมเป็น {whole}',
    }


def making(product, count):
    made = {'count': count, 'productId': product['id'], 'upItemId': product['id']}
    return shown_as(product, count) | made


def book_fragments():
    books = hand_written('citembase')
    yield making(vars(books[10032]), 3) | source(210137) | dict(id=190001, reputation=50)
    for fragment, (book, count) in IDLE_BOOK_FRAGMENTS.items():
        yield shown_as(vars(books[book]), count) | source(0) | dict(id=fragment)


def hero_source(fragment):
    if fragment in STAGE_FRAGMENTS:
        return FIRST_STAGE_SOURCE + STAGE_FRAGMENTS.index(fragment)
    return OTHER_SOURCES.get(fragment, TRAINING_SOURCE)


def hero_fragments():
    for card in hero_cards().rows.values():
        if card['obtainWay'] != FROM_FRAGMENTS:
            continue
        count, reputation = HERO_PRICES[card['quality']]
        form = NAME_FORMS.get(card['category'], PIECE + '{name}')
        yield making(card, count) | source(hero_source(card['fragmentId'])) | dict(
            id=card['fragmentId'],
            name=form.format(name=card['name'], trimmed=card['name'].strip()),
            reputation=reputation,
        )


def gem_fragments():
    lines = sorted([*GEM_LINES, NINTH_GEM], key=lambda gem: gem.line)
    for level, money in GEM_PRICES.items():
        for fragment, gem in enumerate(lines, 190046 + len(lines) * (level - 2)):
            if gem is not NINTH_GEM or level > 2:
                product = gems.header(gem, level)
                yield making(product, GEM_PIECES) | source(gems.SHOP_SOURCE) | dict(
                    id=fragment, name=f'{PIECE} {product["name"]}', money=money
                )


def tables():
    columns = 'count money reputation productId'
    table = ItemTable('citemfragment', columns, type=FRAGMENT, salePrice=1)
    for fragment in (*book_fragments(), *hero_fragments(), *gem_fragments()):
        table.add(**fragment)
    return [table]
