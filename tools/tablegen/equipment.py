"""Weapons and armour: a grid of 8 series, 5 grades, 13 kinds and 4 variants, and a few uniques."""

from collections import Counter, namedtuple
from functools import cache
from itertools import product

from tablegen.cells import POSITIVE, TEXT, WORD, between, found_in, one_of
from tablegen.facts import Facts
from tablegen.item import CRAFTED, EQUIP, PARTS, WEAPON, ItemTable, source
from tablegen.roster import WEAPON_TYPES

BONUSES = 'hp mp attack defence deDefence hit evade critical tenacity velocity'
FULL_GRID = 'the grid of ids is full; further equipment is a line of content/gear_uniques.tsv'

KINDS = Facts(
    'gear_kinds',
    dict(
        id=WORD,
        name=TEXT,
        part=one_of(PARTS),
        step=between(1, 10),
        attribute=one_of(BONUSES.split()),
        perLevel=between(1, 100_000),
        description=TEXT,
    ),
    needs=(*WEAPON_TYPES, 'hat', 'clothes', 'shoes', 'bracer', 'belt', 'ring', 'pendant'),
    closed=FULL_GRID,
).lines
SERIES = Facts(
    'gear_series',
    dict(series=POSITIVE, name=TEXT, level=between(10, 100), description=TEXT),
    needs=range(1, 9),
    closed=FULL_GRID,
).lines

# The strength of grades 0 to 4 in percent. The last grade is orange like the one before it.
GRADES = 100, 125, 155, 190, 230
DIVINE_GRADE, DIVINE_WORD = 4, 'ทิพย์'

# A variant adds a second attribute; `per_level` counts as perLevel of content/gear_kinds.tsv.
Variant = namedtuple('Variant', 'word equip_type attribute per_level')
VARIANTS = (
    Variant('', 1, 'attack', 20),
    Variant(' วายุ', 2, 'velocity', 10),
    Variant(' ภูผา', 3, 'hp', 80),
    Variant(' คงกระพัน', 3, 'tenacity', 40),
)
PLAIN, TENACITY = 0, 3

DROPPED_SERIES = 1, 2, 4, 6, 8


def piece_id(series, grade, kind, variant=PLAIN):
    position = len(VARIANTS) * list(KINDS).index(kind) + variant + 1
    return 30000 + 1000 * series + 100 * grade + position


def level_limit(series, kind):
    """A series opens kind by kind over ten levels, the weapons last."""
    return SERIES[series].level - 10 + KINDS[kind].step


def common_variants(series):
    """A beginner meets the plain pieces only."""
    return [PLAIN] if series == 1 else range(len(VARIANTS))


def source_rows():
    """The row of citemobtainway for each green piece that stages drop."""
    dropped = [
        piece_id(series, 0, kind, variant)
        for series in DROPPED_SERIES
        for kind in KINDS
        for variant in common_variants(series)
    ]
    return {piece: 211001 + number for number, piece in enumerate(dropped)}


def recipe(series, grade, kind, variant):
    """The recipe that takes this piece and makes the next grade of it."""
    position = piece_id(series, grade, kind, variant) % 100
    blocks_before = len(GRADES) * (series - 1) + grade
    return 201000 + len(KINDS) * len(VARIANTS) * blocks_before + position


def figures(series, grade, kind, variant):
    """What a piece is and does, whatever its name and looks."""
    main, extra = KINDS[kind], VARIANTS[variant]
    strength = SERIES[series].level * GRADES[grade]
    bonuses = Counter({main.attribute: main.perLevel * strength // 10000})
    bonuses[extra.attribute] += extra.per_level * strength // 10000
    is_weapon = kind in WEAPON_TYPES
    main.require(is_weapon == (main.part == 'weapon'), 'wanted `part` weapon on the first six')
    return {
        'quality': min(grade + 1, 4),
        'type': WEAPON if is_weapon else EQUIP,
        'salePrice': 10 * SERIES[series].level * (grade + 1),
        'levelLimit': level_limit(series, kind),
        'equipType': extra.equip_type,
        'weaponType': list(KINDS).index(kind) + 1 if is_weapon else 0,
        'part': PARTS[main.part],
        **bonuses,
    }


def looks(series, grade, kind):
    held = f'{kind}_{series:03}' if KINDS[kind].part == 'weapon' else ''
    return {'icon': f'gear_{kind}_{series}_{grade}', 'resId': held}


def texts(series, grade, kind, variant):
    divine = DIVINE_WORD if grade == DIVINE_GRADE else ''
    return {
        'name': KINDS[kind].name + divine + SERIES[series].name + VARIANTS[variant].word,
        'description': f'{SERIES[series].description}\n{KINDS[kind].description}',
    }


@cache
def grid():
    """Series, grade, kind and variant, by id."""
    pieces = product(SERIES, range(len(GRADES)), KINDS, range(len(VARIANTS)))
    return {piece_id(*piece): piece for piece in pieces}


UNIQUES = Facts(
    'gear_uniques',
    dict(
        id=between(30001, 39499),
        name=TEXT,
        like=found_in(grid, 'the id of a piece of a series'),
        look=one_of(SERIES),
        description=TEXT,
    ),
    needs=(30001, 30151, *range(39043, 39056)),
)


def tables():
    columns = f'levelLimit equipType weaponType part resId:text {BONUSES}'
    table = ItemTable('citemequip', columns, stackUpperLimit=1)
    sources = source_rows()
    for number, piece in grid().items():
        series, grade, kind, variant = piece
        if grade:
            origin = dict(obtainWay=CRAFTED, compositeId=recipe(series, grade - 1, kind, variant))
        else:
            origin = source(sources.get(number, 0))
        table.add(id=number, **figures(*piece), **looks(*piece[:3]), **texts(*piece), **origin)
    for unique in UNIQUES:
        _, grade, kind, _ = piece = unique.like
        table.add(
            unique,
            id=unique.id,
            name=unique.name,
            description=unique.description,
            **figures(*piece),
            **looks(unique.look, grade, kind),
            **source(0),
        )
    return [table]
