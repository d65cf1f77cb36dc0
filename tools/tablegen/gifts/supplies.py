"""Packs of materials, tickets and gems."""

from tablegen.attributes import GEM_LINES
from tablegen.gems import gem_id
from tablegen.gifts.pack import (
    BLUE,
    GREEN,
    ORANGE,
    PURPLE,
    RECEIVE,
    lines,
    one_each,
)
from tablegen.item import in_quality, source, yellow

PASS_TICKET, GREEN_CORE = 10041, 10042

# id: name, icon, contents
BUNDLES = {
    140015: ('แพ็คล่องเรือ', 'icon_gaojilibao', [(160001, 5), (160004, 5), (160003, 5), (160005, 5)]),
    140016: ('แพ็คอุปกรณ์ครบชุด', 'icon_libao_zhuangbeidaoju', [(10002, 50), (10005, 50)]),
    140019: ('แพ็คล่องเรือ', 'icon_gaojilibao', [(160005, 3), (160001, 3), (160003, 3)]),
}

# Packs that look like their one item. id: name, item, count, the other columns
MATERIALS = {
    140020: ('บัตรผ่านx16', PASS_TICKET, 16, {}),
    140031: ('บัตรผ่านx5', PASS_TICKET, 5, {}),
    140057: ('เครื่องรางม่วงx5', 10052, 5, {'quality': BLUE, 'obtainWayId': 0}),
    140067: ('กรีนคอร์ 4 ชิ้น', GREEN_CORE, 4, {}),
    140068: ('กรีนคอร์ 6 ชิ้น', GREEN_CORE, 6, {}),
    140069: ('คัมภีร์พิเศษ (เขียว)x7', 10047, 7, {}),
    140070: ('คัมภีร์พิเศษ (เขียว)x10', 10047, 10, {}),
    140078: ('ของขวัญไอเทมล่องเรือ', 160003, 10, {'obtainWayId': 0}),
    140081: ('รางวัลแพ็คเครื่องราง', 10052, 20, {'obtainWayId': 0, 'immediateUse': False}),
    140086: (
        'บัตรผ่าน×10',
        PASS_TICKET,
        10,
        {
            'description': f'{RECEIVE}{in_quality(BLUE, "บัตรผ่าน")} {yellow(10)} ใบ '
            f'ใช้{in_quality(BLUE, "กวาดด่าน")}ได้ครั้งละ {in_quality(BLUE, 1)} ใบ'
        },
    ),
}

# By the pack's quality, which is also the level in its name: id, stone, label, equipment levels
INSCRIPTION_STONES = {
    GREEN: (140066, 10003, 'ระดับต้น', '1-40'),
    BLUE: (140025, 10006, 'ระดับ2', '41-60'),
    PURPLE: (140026, 10009, 'ระดับ3', '61-80'),
    ORANGE: (140027, 10012, 'ระดับ4', '81-100'),
}

# id: name, gem, icon word, label, slots, attribute
GEM_OFFERS = {
    140071: ('แพ็คAmethyst เลเวล.3', 80003, 'pofang', 'Amethyst ', 'หมวกและแหวน', 'ป้องกัน'),
    140072: ('แพ็คTopaz เลเวล.3', 80103, 'fangyu', 'Topaz ', 'รองเท้าและเข็มขัด', 'ป้องกัน'),
    140073: ('แพ็คSapphireเลเวล.3', 80203, 'mingzhong', 'Sapphire ', 'ข้อมือและสร้อยคอ', 'แม่นยำ'),
    140074: ('แพ็ค Emeraldเลเวล.3 ', 80303, 'shanbi', 'Emerald ', 'รองเท้าและเข็มขัด', 'DOD'),
    140075: ('แพ็คRuby เลเวล.3', 80603, 'liliang', 'Ruby', 'อาวุธ', 'พลังโจมตี'),
    140076: ('แพ็คJadeite  เลเวล.3', 80803, 'naili', 'Jadeite ', 'เสื้อผ้า', 'HP'),
}

# id: the level of its gems, and its own quality
GEM_BAGS = {
    140079: (2, PURPLE),
    140089: (1, GREEN),
    140090: (2, GREEN),
    140091: (3, BLUE),
    140092: (4, BLUE),
    140093: (5, PURPLE),
}
GEM_BAG_LABELS = (
    'Amethyst เลเวล.',
    'Topazเลเวล.',
    'Sapphireเลเวล.',
    'Emeraldv.',
    'Black Sparเลเวล.',
    'Moonstoneเลเวล.',
    'Rubyเลเวล.',
    'Jadeiteเลเวล.',
)


def buy(quality, label, count):
    return f'ซื้อ{in_quality(quality, label)}{yellow(count)}ชิ้น'


def add_materials(packs):
    for id, (name, icon, prop) in BUNDLES.items():
        text = lines(*packs.word_first(prop, {}))
        packs.add(id=id, name=name, icon=icon, description=text, prop=prop, immediateUse=False)
    for id, (name, item, count, others) in MATERIALS.items():
        (text,) = packs.word_first([(item, count)], {GREEN_CORE: 'Green Core'})
        looks = {column: packs.items[item][column] for column in ('quality', 'icon')}
        packs.add(id=id, name=name, prop=[(item, count)], **looks | {'description': text} | others)
    packs.add(
        id=140032,
        name='บัตรผ่าน×10',
        quality=BLUE,
        icon='icon_libao_saodang',
        description=lines(
            buy(BLUE, 'บัตรผ่าน', 10), 'ลดราคา 10% บัตร 1 ใบใช้แทนการผ่านด่านได้ 1 ครั้ง'
        ),
        prop=[(PASS_TICKET, 10)],
    )


def add_inscription_stones(packs):
    for quality, (id, stone, grade, levels) in INSCRIPTION_STONES.items():
        empty_span = '' if quality == GREEN else in_quality(BLUE, '')
        packs.add(
            id=id,
            name=f'แพ็คหินจารึกระดับ {quality}',
            quality=quality,
            icon=f'icon_libao_mingke{quality:03}',
            description=lines(
                buy(GREEN, f'หินจารึก({grade})', 20),
                f'ใช้ฝัง{empty_span}ลงในอุปกรณ์',
                in_quality(BLUE, f'เลเวล{levels}'),
            ),
            prop=[(stone, 20)],
            isFragment=quality == GREEN,
            **source(0),
        )


def add_gems(packs):
    for id, (name, gem, icon, label, slots, attribute) in GEM_OFFERS.items():
        packs.add(
            id=id,
            name=name,
            quality=BLUE,
            icon=f'icon_libao_{icon}003',
            description=f'{buy(BLUE, f"{label}เลเวล.3", 10)}จะลด10%{yellow("ใช้ฝังในช่อง")}'
            f'{in_quality(ORANGE, slots)}เพิ่ม{attribute}{in_quality(ORANGE, 100)}',
            prop=[(gem, 10)],
            **source(0),
        )
    for id, (level, quality) in GEM_BAGS.items():
        gems = sorted(gem_id(gem.line, level) for gem in GEM_LINES)
        labels = {gem: f'{label}{level}' for gem, label in zip(gems, GEM_BAG_LABELS, strict=True)}
        packs.add(
            id=id,
            name='ถุงGem',
            quality=quality,
            icon='icon_libao_baoshi',
            description=lines(*packs.word_first(one_each(*gems), labels)),
            prop=one_each(*gems),
            immediateUse=False,
            **source(0),
        )


def add_to(packs):
    for family in (add_materials, add_inscription_stones, add_gems):
        family(packs)
