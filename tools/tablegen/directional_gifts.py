"""Gifts that turn into the weapon of their owner's main hero, or the armour of their level."""

from itertools import product

from tablegen.equipment import KINDS, PLAIN, SERIES, TENACITY, piece_id
from tablegen.item import DIRECTIONAL_GIFT, ItemTable, in_quality, source, yellow

BY_WEAPON, BY_LEVEL = 0, 2
VIP_SOURCE, FIRST_USE_SOURCE = 211393, 211394
PURPLE, ORANGE = 3, 4
QUALITY_WORDS = {PURPLE: 'สีม่วง', ORANGE: 'สีส้ม'}
WEAPONS = [name for name, kind in KINDS.items() if kind.part == 'weapon']
GOLDEN_WEAPONS = range(39043, 39049)

# id: series and quality.
WEAPON_GIFTS = {
    230002: (1, PURPLE),
    230017: (2, PURPLE),
    230018: (4, PURPLE),
    230019: (2, ORANGE),
    230020: (4, ORANGE),
    230021: (6, PURPLE),
    230022: (6, ORANGE),
    230023: (8, PURPLE),
    230024: (8, ORANGE),
}

# The last level at which a gift gives the first series; the second lasts twenty levels more.
FIRST_BAND_ENDS = dict(clothes=18, pendant=19, ring=20, belt=21, shoes=23, bracer=24, hat=25)

# The one gift that leaves the pattern: from level 41 on this pendant gift gives a ring.
OWN_BANDS = {230011: [(1, 19, 31252), (20, 40, 32252), (41, 100, 34248)]}


def add_weapon_gifts(table):
    def add(weapons, **values):
        by_type = list(enumerate(weapons, 1))
        origin = source(FIRST_USE_SOURCE if by_type else 0)
        table.add(giftType=BY_WEAPON, itemsByWeaponType=by_type, **origin, **values)

    add(
        [],
        id=230001,
        name='กล่องอาวุธประจำตัว',
        quality=PURPLE,
        description=f'เปิดแล้วได้รับอาวุธเลเวล {yellow(10)} ตามฮีโร่ของคุณ',
    )
    for gift, (series, quality) in WEAPON_GIFTS.items():
        level, colour = SERIES[series].level, QUALITY_WORDS[quality]
        add(
            [piece_id(series, quality - 1, kind) for kind in WEAPONS],
            id=gift,
            name=f'กล่องอาวุธ{colour} Lv{level}',
            quality=quality,
            description=f'เปิดแล้วได้รับอาวุธ{in_quality(quality, colour)}เลเวล {yellow(level)} '
            'ชนิดที่ฮีโร่หลักถนัด',
        )
    add(
        GOLDEN_WEAPONS,
        id=230025,
        name='สุดยอดอาวุธ',
        quality=PURPLE,
        description=f'เปิดแล้วได้รับ{in_quality(PURPLE, "อาวุธทองคำ")}สำหรับฮีโร่สีม่วงเลเวล 10',
    )


def add_level_gifts(table):
    gifts = product((PLAIN, TENACITY), FIRST_BAND_ENDS.items())
    for gift, (variant, (kind, end)) in enumerate(gifts, 230003):
        first, second, third = (piece_id(s, PURPLE - 1, kind, variant) for s in (1, 2, 4))
        bands = [(1, end, first), (end + 1, end + 20, second), (end + 21, 100, third)]
        piece = KINDS[kind].name + ('ป้องกันคริ' if variant == TENACITY else '')
        table.add(
            id=gift,
            name='กล่องอุปกรณ์ตามเลเวล',
            quality=PURPLE,
            description=f'เปิดแล้วได้รับ{piece}{in_quality(PURPLE, QUALITY_WORDS[PURPLE])}'
            f'ที่เหมาะกับเลเวลของคุณ ไม่เกินเลเวล {yellow(60)}',
            **source(VIP_SOURCE),
            giftType=BY_LEVEL,
            itemsByLevel=OWN_BANDS.get(gift, bands),
        )


def tables():
    table = ItemTable(
        'citemdirectionalgift',
        'giftType itemsByAttrType:cgiveitembyattrtype[3] '
        'itemsByWeaponType:cgiveitembyweapontype[6] itemsByLevel:cgiveitembylevel[5]',
        type=DIRECTIONAL_GIFT,
        icon='icon_libao_zhuangbei',
        bindType=0,
        stackUpperLimit=1,
    )
    add_weapon_gifts(table)
    add_level_gifts(table)
    return [table]
