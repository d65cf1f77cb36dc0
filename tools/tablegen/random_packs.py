"""Random packs: each gives one item, drawn by weight from its list."""

from tablegen.attributes import GEM_LINES
from tablegen.gems import gem_id
from tablegen.hero_cards import hero_cards
from tablegen.item import EGG, OTHER_WAY, ItemTable, in_quality, yellow
from tablegen.table import even_shares

# id: the level of its gems, and its own quality.
GEM_PACKS = {170003: (1, 1), 170002: (2, 2), 170005: (3, 2), 170004: (4, 2), 170006: (5, 3)}

COMMON_FRAGMENTS, PURPLE_FRAGMENTS = range(190010, 190025), range(190026, 190033)
PURPLE_CHANCE = 151
ORANGE_CARDS = sorted(set(range(21501, 21548)) - {21518, 21519, 21520, 21530, 21537})
CHOSEN_CARDS = 21502, 21503, 21504, 21508


def evenly(items, total=10000):
    """One piece each at equal chances."""
    return [(item, 1, chance) for item, chance in zip(items, even_shares(total, len(items)))]


def tables():
    table = ItemTable(
        'citemegg',
        'levelLimit eggs:cegg[50]',
        type=EGG,
        obtainWay=OTHER_WAY,
        obtainWayId=210001,
        levelLimit=1,
    )
    purple = PURPLE_CHANCE * len(PURPLE_FRAGMENTS)
    table.add(
        id=170001,
        name='ชิ้นส่วนไข่',
        quality=3,
        icon='icon_caidan01',
        salePrice=1,
        description=f'กะเทาะเปลือกแล้วสุ่มรับชิ้นส่วนฮีโร่ {yellow(1)} ชิ้น '
        f'มีโอกาสได้{in_quality(3, "ชิ้นส่วนสีม่วง")}',
        eggs=evenly(COMMON_FRAGMENTS, 10000 - purple) + evenly(PURPLE_FRAGMENTS, purple),
    )
    for pack, (level, quality) in GEM_PACKS.items():
        prize = in_quality(quality, f'อัญมณีเลเวล {level}')
        table.add(
            id=pack,
            name=f'แพ็ค Gem เลเวล{level}',
            quality=quality,
            icon='icon_libao_baoshi',
            description=f'เปิดแล้วสุ่มรับ {prize} จำนวน {yellow(1)} เม็ด',
            eggs=evenly([gem_id(gem.line, level) for gem in GEM_LINES]),
        )
    chest = dict(quality=4, icon='icon_chaojilibao')
    promise = f'เปิดแล้วสุ่มรับ{in_quality(4, "ฮีโร่สีส้ม")} {yellow(1)} ใบ'
    table.add(
        **chest, id=170007, name='หีบฮีโร่สีส้ม', description=promise, eggs=evenly(ORANGE_CARDS)
    )
    *names, last = (in_quality(4, hero_cards().rows[card]['name']) for card in CHOSEN_CARDS)
    table.add(
        **chest,
        id=170008,
        name='หีบสี่ยอดขุนพล',
        description=f'{promise}\nจาก {" ".join(names)} หรือ {last}',
        eggs=evenly(CHOSEN_CARDS),
    )
    return [table]
