"""Packs that come with a purchase or a promotion."""

from functools import partial

from tablegen.equipment import piece_id
from tablegen.gifts.pack import (
    BLUE,
    ORANGE,
    PURPLE,
    RECEIVE,
    WHEN_USED,
    currency_lines,
    diamonds,
    gold,
    lines,
)
from tablegen.item import in_quality, yellow
from tablegen.roster import WEAPON_TYPES

# id: hero card. Each also holds a weapon of its hero's type.
SUPER_PACKS = {
    140097: 28020,
    140100: 21035,
    140101: 21030,
    140102: 21036,
    140103: 21031,
    140104: 21033,
    140105: 21034,
    140106: 21029,
}
SUPER_SUPPLIES = (10042, 50), (10032, 7), (80605, 3), (10005, 20), (10006, 20)
SUPER_LABELS = {10042: 'Green Core', 80605: 'Rubyเลเวล.5', 10006: 'หินจารึก(ระดับ2)'}
GOLD_WEAPONS = 'กริชทอง', 'หอกทอง', 'คทาทอง', 'ดาบทอง', 'ค้อนทอง', 'หีบกลทอง'
SPACED_BOOK, WITH_UNSPACED_BOOK = {10032: 'สกิลบุ๊ค (กลาง)'}, (140097, 140102, 140103)
YELLOW_WEAPON_COUNT = 140102

# By VIP level. The two sets differ in their hero alone.
HERO = 'hero'
VIP_HEROES = {142500: 21010, 142510: 21008}
VIP_CONTENTS = (
    [(10002, 20), (10003, 20), (10042, 10), (10052, 5)],
    [(160001, 5), (160004, 5), (140018, 1), (10049, 2)],
    [(140082, 1), (140083, 1), (160003, 5), (10049, 2)],
    [(HERO, 1), (10005, 20), (10043, 5), (10053, 2)],
    [(HERO, 1), (10043, 5), (10006, 20), (10033, 2)],
    [(HERO, 1), (80803, 3), (180001, 5), (140028, 2)],
    [(HERO, 1), (HERO, 1), (140084, 1), (140087, 1)],
    [(HERO, 1), (HERO, 1), (10053, 2), (140028, 3)],
    [(10008, 20), (10034, 5), (10049, 2), (140028, 3)],
    [(10009, 20), (80805, 1), (140028, 3), (10053, 3)],
)
VIP_TITLES = {8: 'VIP  8', 10: 'VIP10'}
VIP_LABELS = {
    10006: 'หินจารึก(ระดับ2)',
    10034: 'สกิลบุ๊ค(สูงสุด)',
    80803: 'Jadeite(เลเวล3)',
    80805: 'Jadeite(เลเวล5)',
    **dict.fromkeys((140082, 140084), 'ชุดเครื่องประดับม่วง'),
    **dict.fromkeys((140083, 140087), 'ชุดอาวุธและเกราะม่วง'),
    180001: 'ตั๋วEXPx2（5）',
}
PURPLE_LABELS = 142517

PROMOTION_NAMES = {
    147001: 'แพ็คของขวัญที่ระลึก',
    147002: 'แพ็คพิเศษขุนอสูร',
    147003: 'แพ็คพิเศษสังข์ทอง',
    147004: 'แพ็คพิเศษบัวชมพู',
    147005: 'ถุงพิเศษวิเชียรมาศ',
}
PROMOTIONS = {
    147001: (dict(money=50000), [(20501, 1), (140024, 2), (160003, 5), (10041, 100), (180002, 5)]),
    147002: (dict(money=50000), [(20504, 1), (160003, 5), (10041, 50)]),
    147003: (dict(money=50000), [(20503, 1), (160003, 5), (10041, 50)]),
    147004: (dict(money=50000), [(20507, 1), (160003, 5), (10041, 50)]),
    147005: (dict(money=50000), [(20510, 1), (160003, 5), (10041, 50)]),
    147006: (dict(money=20000), [(10041, 20), (10003, 20), (160001, 5)]),
    147007: (dict(reputation=500), [(10002, 10), (160003, 5), (160004, 5)]),
    147008: (dict(money=20000, reputation=100), [(10002, 10), (10003, 10)]),
    147009: (dict(money=10000), [(10041, 10), (10047, 5)]),
    147010: (dict(money=30000), [(140018, 1), (10041, 10), (180001, 5)]),
    147011: (dict(reputation=200), [(10041, 10), (140024, 1), (10049, 5)]),
    147012: (dict(money=50000), [(140018, 1), (160003, 5), (160005, 5)]),
    147013: (dict(money=50000), [(140018, 1), (10048, 5), (160005, 5)]),
    147014: ({}, [(160003, 5), (10042, 20), (10052, 5)]),
    147015: (dict(money=30000), [(10032, 1), (140085, 1)]),
    147016: (dict(money=30000), [(140018, 1), (10032, 2), (10051, 5)]),
    147017: ({}, [(140018, 1), (10042, 20), (10032, 2), (160001, 5)]),
    147018: ({}, [(140018, 1), (10042, 20), (10032, 2), (160001, 5)]),
    147019: (dict(money=30000), [(140018, 1), (10032, 2), (10051, 5)]),
    147020: (dict(money=50000, yuanbao=100), [(180001, 5)]),
}
PROMOTION_LABELS = {147012: {160005: 'มาลัยเรือ'}, 147013: {160005: 'ตั๋วเทียบท่า'}}
NAME_BEFORE_COUNT, ON_COMPLETION = (147006, 147008), 147020
# In all other promotions the name of a blue item has lost its opening tag.
WITH_WHOLE_TAGS = 147006, 147009, 147010


def chest(name, *prop):
    return {'name': name, 'icon': 'icon_chaojilibao', 'prop': prop, 'immediateUse': False}


# The heading of a description, and what stands between an amount and its word.
TIGHT, SPACED, ONE_LINE = (f'{RECEIVE}\n', ''), (f'{WHEN_USED}\n', ' '), (f'{WHEN_USED} ', ' ')
LIMITED, POPULAR = 'จำกัดของขวัญ', 'ของขวัญที่นิยม'
SOUVENIR, SPECIAL = 'ของขวัญที่ระลึก', 'ของขวัญพิชิ้นส่วน'
TOP_UPS = {
    146001: (TIGHT, diamonds(50)),
    146002: (TIGHT, diamonds(300)),
    146003: (TIGHT, gold(200000)),
    146004: (SPACED, diamonds(1000)),
    146005: (TIGHT, gold(1000000)),
    146006: (TIGHT, chest(LIMITED, (10042, 10), (10051, 3))),
    146007: (TIGHT, chest(POPULAR, (10042, 30), (10051, 20))),
    146008: (TIGHT, chest(SOUVENIR, (10032, 50), (160005, 20), (10052, 30))),
    146009: (TIGHT, chest(SPECIAL, (10032, 100), (160003, 20), (10053, 20))),
    146010: (SPACED, diamonds(150)),
    146011: (SPACED, chest(LIMITED, (10042, 10), (10051, 3), (140005, 1))),
    146012: (SPACED, chest(POPULAR, (10042, 10), (10032, 1), (10051, 5))),
    146013: (SPACED, chest(SOUVENIR, (10042, 30), (10032, 3), (10052, 5))),
    146014: (SPACED, chest(SPECIAL, (10042, 50), (10032, 5), (160005, 3))),
    146026: (ONE_LINE, gold(50000) | {'name': 'FaceBook Gift', 'immediateUse': False}),
}
TOP_UP_LABELS = SPACED_BOOK | {10053: 'เครื่องรางส้ม', 160005: 'มาลัยเรือ', 140005: 'ทอง×100000'}


def add_super_packs(packs):
    for id, card in SUPER_PACKS.items():
        type_index = packs.items[card]['weaponType'] - 1
        weapon = piece_id(5, PURPLE - 1, list(WEAPON_TYPES)[type_index])
        amounts, prop = dict(money=500000, reputation=5000), [(card, 1), *SUPER_SUPPLIES]
        labels = SUPER_LABELS | ({} if id in WITH_UNSPACED_BOOK else SPACED_BOOK)
        one = yellow(1) if id == YELLOW_WEAPON_COUNT else in_quality(PURPLE, 1)
        packs.add(
            id=id,
            name='จำกัดครั้งของขวัญ',
            quality=ORANGE,
            icon='icon_chaojilibao',
            description=lines(
                *currency_lines(amounts),
                *packs.word_first(prop, labels),
                f'{yellow(GOLD_WEAPONS[type_index])}{one}อัน',
            ),
            prop=[*prop, (weapon, 1)],
            immediateUse=False,
            **amounts,
        )


def add_vip_packs(packs):
    for base, hero in VIP_HEROES.items():
        for level, contents in enumerate(VIP_CONTENTS, 1):
            prop = [(hero if item == HERO else item, count) for item, count in contents]
            paint = partial(in_quality, PURPLE) if base + level == PURPLE_LABELS else yellow
            packs.add(
                id=base + level,
                name=f'{VIP_TITLES.get(level, f"VIP {level}")} สิทธิพิเศษ',
                icon='icon_gaojilibao',
                description=lines(*packs.word_first(prop, VIP_LABELS, paint)),
                prop=prop,
            )


def promotion_line(packs, id, item, count):
    quality, label = packs.items[item]['quality'], packs.label(item, PROMOTION_LABELS.get(id, {}))
    is_broken = quality == BLUE and id not in WITH_WHOLE_TAGS
    name = f'{label}</c>' if is_broken else in_quality(quality, label)
    return f'{name} {yellow(count)} อัน' if id in NAME_BEFORE_COUNT else f'{yellow(count)} {name}'


def add_promotions(packs):
    for id, (amounts, prop) in PROMOTIONS.items():
        heading = 'ได้รับเมื่อสำเร็จ\n' if id == ON_COMPLETION else f'{WHEN_USED} '
        items = (promotion_line(packs, id, *stack) for stack in prop)
        packs.add(
            id=id,
            name=PROMOTION_NAMES.get(id, 'ของขวัญ'),
            icon='icon_gaojilibao',
            description=heading + lines(*currency_lines(amounts, ' '), *items),
            prop=prop,
            immediateUse=False,
            **amounts,
        )


def add_top_ups(packs):
    for id, ((heading, gap), pack) in TOP_UPS.items():
        items = packs.count_first(pack.get('prop', []), TOP_UP_LABELS, gap)
        text = heading + lines(*currency_lines(pack, gap), *items)
        packs.add(id=id, **pack | {'description': text})


def add_to(packs):
    for family in (add_super_packs, add_vip_packs, add_promotions, add_top_ups):
        family(packs)
