"""Packs of equipment: whole sets of eight pieces, and half sets of four."""

from tablegen.equipment import piece_id
from tablegen.gifts.pack import (
    GREEN,
    ORANGE,
    PURPLE,
    RECEIVE,
    WHEN_PUT_TO_USE,
    WHEN_USED,
    lines,
    one_each,
)
from tablegen.item import in_quality, source, yellow

NAME = 'แพคสุดยอดอุปกรณ์'
ARMOUR, ACCESSORIES = ('hat', 'clothes', 'shoes'), ('bracer', 'belt', 'ring', 'pendant')

WEAPON, HAT, CLOTHES, SHOES = 'อาวุธ', 'หมวก', 'เสื้อผ้า', 'รองเท้า'
ACCESSORY_WORDS = 'ข้อมือ', 'เข็มขัด', 'แหวน', 'สร้อย'
COLOUR_WORDS = {GREEN: 'เขียว', PURPLE: 'ม่วง', ORANGE: 'ส้ม'}
LEVELS = {1: 'Lv1-10', 2: 'Lv20-30', 4: 'Lv40-50', 6: 'Lv60-70', 8: 'Lv80-90'}

# The pack of accessories, the pack of armour and weapon: series, quality, the weapon's gift
HALF_SETS = {
    (140082, 140083): (2, PURPLE, 230017),
    (140084, 140087): (4, PURPLE, 230018),
    (140127, 140128): (6, PURPLE, 230021),
    (140129, 140130): (6, ORANGE, 230022),
    (140131, 140132): (8, PURPLE, 230023),
    (140133, 140134): (8, ORANGE, 230024),
}
SHOW_PACKS, SHOWN = range(140135, 140141), 140134


def pieces(series, quality, kinds):
    return [piece_id(series, quality - 1, kind) for kind in kinds]


def add_set(packs, id, items, text, **others):
    shared = dict(name=NAME, icon='icon_libao_zhuangbei', immediateUse=False, **source(0))
    packs.add(id=id, description=text, prop=one_each(*items), **shared | others)


def whole_set_text(levels, quality, shown_quality):
    words = WEAPON, HAT, CLOTHES, SHOES, *ACCESSORY_WORDS
    named = (in_quality(shown_quality, word + COLOUR_WORDS[quality]) for word in words)
    return lines(f'{RECEIVE} {levels}', *(f'{yellow(1)} {piece}' for piece in named))


def add_whole_sets(packs):
    items = *pieces(4, ORANGE, ARMOUR), 230020, *pieces(4, ORANGE, ACCESSORIES)
    text = whole_set_text(f'{LEVELS[4]} gear', ORANGE, ORANGE)
    add_set(packs, 140077, items, text, name='ของขวัญอุปกรณ์')

    items = 230002, *pieces(1, PURPLE, ARMOUR + ACCESSORIES)
    add_set(packs, 140085, items, whole_set_text(LEVELS[1], PURPLE, GREEN))

    items = pieces(1, GREEN, (*ARMOUR, *ACCESSORIES, 'sword'))
    text = whole_set_text(LEVELS[1], GREEN, GREEN)
    add_set(packs, 140088, items, text, name='กระเป๋าอุปกรณ์', quality=GREEN, immediateUse=True)


def half_set_texts(series, quality):
    """Of the accessories, and of the armour. The two lower series are worded otherwise."""
    colour = COLOUR_WORDS[quality]
    if series <= 4:
        heading, armour_words = RECEIVE, (WEAPON, HAT, CLOTHES, SHOES)
    else:
        heading = WHEN_PUT_TO_USE if quality == PURPLE else WHEN_USED
        armour_words = WEAPON, CLOTHES, SHOES, HAT
    for words in (ACCESSORY_WORDS, armour_words):
        named = (word + colour for word in words)
        painted = (yellow(word) if series <= 4 else in_quality(PURPLE, word) for word in named)
        yield lines(f'{heading} {LEVELS[series]}', *painted)


def add_to(packs):
    add_whole_sets(packs)
    for ids, (series, quality, weapon) in HALF_SETS.items():
        halves = pieces(series, quality, ACCESSORIES), [*pieces(series, quality, ARMOUR), weapon]
        for id, items, text in zip(ids, halves, half_set_texts(series, quality)):
            add_set(packs, id, items, text, quality=quality)
    for id in SHOW_PACKS:
        packs.add(**packs.rows[SHOWN] | {'id': id, 'name': 'โชว์ของขวัญ'})
