"""Packs of one currency or one rune."""

from tablegen.gifts.pack import (
    BLUE,
    GREEN,
    ORANGE,
    PURPLE,
    RECEIVE,
    WHEN_PUT_TO_USE,
    WHEN_USED,
    currency,
    currency_lines,
    diamonds,
    gold,
    lines,
)
from tablegen.item import in_quality, source, yellow

GOLD_SOURCE, DIAMOND_SOURCE = 210005, 211395

GOLD = {140005: 100000, 140022: 1000, 140023: 2000}
GOLD_FROM_STAGES = {140003: 10000, 140004: 50000, 140021: 5000}
GOLD_LADDER = 20, *range(100, 1501, 100), 2000, 3000, 5000, 10000
REPUTATION = 100, 200, 300, 400, 500, 1000, 2000, 5000, 10000
TITLE_GOLD = 10000, 20000, 50000, 100000, 200000, 200000, 500000, 500000
ONLINE_GOLD = 498, 998, 2998, 4998, 7998, 9998, 11998
CHAPTER_DIAMONDS = 80, 120, 160, 220, 240, 240, 260, 260, 280, 280, *[300] * 6

LEGENDARY_RUNES = {
    140029: (10512, 'รูนคริติคอล', 'rune_critical05'),
    140030: (10513, 'รูนป้องกันคริ', 'rune_tenacity05'),
}


def add_gold(packs):
    for id, money in (GOLD | GOLD_FROM_STAGES).items():
        origin = source(GOLD_SOURCE) if id in GOLD_FROM_STAGES else {}
        packs.add(id=id, **gold(money), quality=GREEN if money <= 10000 else PURPLE, **origin)
    for id, money in enumerate(GOLD_LADDER, 140033):
        quality = GREEN if money <= 600 else BLUE if money <= 1500 else PURPLE
        packs.add(id=id, **gold(money) | {'description': '0'}, quality=quality, **source(0))
    packs.add(id=140098, **gold(50000))['description'] = (
        f'{WHEN_USED} {currency(money=50000)["description"]}'
    )
    for step, money in enumerate(TITLE_GOLD, 1):
        looks = dict(name=f'รางวัลความสำเร็จ {step}', quality=BLUE, icon='icon_libao_achivement')
        packs.add(id=142000 + step, **looks, **currency(money=money))
    for step, money in enumerate(ONLINE_GOLD, 1):
        looks = dict(name=f'ขวัญออนไลน์{step}', icon=f'jinbi_{money}')
        packs.add(id=143000 + step, **looks, **currency(money=money))


def add_diamonds(packs):
    packs.add(id=140002, **diamonds(10), **source(DIAMOND_SOURCE))
    packs.add(id=140094, **diamonds(100))
    for chapter, count in enumerate(CHAPTER_DIAMONDS, 1):
        pack = packs.add(id=145000 + chapter, **diamonds(count), money=20000)
        heading = f'{WHEN_PUT_TO_USE}\n' if chapter <= 3 else f'{WHEN_USED} '
        pack['description'] = heading + lines(*currency_lines(pack, ' '))


def add_energy(packs):
    icon, large = 'icon_libao_energy', currency(energy=120) | {'name': 'แพ็ค Energy'}
    packs.add(id=140001, name='Energy×20', icon=icon, **currency(energy=20))
    packs.add(id=140018, icon=icon, **large)
    kept = packs.add(id=140024, icon=icon, **large, immediateUse=False)
    kept['description'] = lines(f'{RECEIVE} ', *currency_lines(kept, ' '))


def add_reputation(packs):
    for id, amount in enumerate(REPUTATION, 140006):
        packs.add(
            id=id,
            name=f'ชื่อเสียง×{amount}',
            quality=min(amount // 100, PURPLE),
            icon='icon_libao_shengwang',
            **currency(reputation=amount),
        )


def add_runes(packs):
    piece = dict(
        name='ของขวัญชิ้นส่วนรูน',
        icon='icon_libao_runefragment',
        description=f'{WHEN_USED} {currency(lightRune=1)["description"]}',
        lightRune=1,
        immediateUse=False,
    )
    packs.add(id=140017, **piece)
    packs.add(id=140028, **piece, **source(0))

    one_rune = dict(runeNum=1, immediateUse=False, **source(0))
    for id, (rune, name, icon) in LEGENDARY_RUNES.items():
        looks = dict(name=name, quality=ORANGE, icon=icon)
        text = f'{WHEN_USED}{name}ระดับตำนาน'
        packs.add(id=id, **looks, description=text, runeId=rune, **one_rune)
    packs.add(
        id=140080,
        name='กระเป๋ารูน',
        icon='icon_libao_naili003',
        description=f'เปิดกระเป๋าแล้วได้รับ {in_quality(ORANGE, "รูนHP")} สีส้ม {yellow(1)} อัน',
        runeId=10505,
        **one_rune,
    )


def add_to(packs):
    for family in (add_gold, add_diamonds, add_energy, add_reputation, add_runes):
        family(packs)
