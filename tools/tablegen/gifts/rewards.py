"""Packs that are earned: by rank, by invitation, by signing in."""

from itertools import cycle, islice

from tablegen.gifts.pack import (
    BLUE,
    GREEN,
    ORANGE,
    PURPLE,
    WHEN_PUT_TO_USE,
    WHEN_USED,
    currency_lines,
    lines,
)
from tablegen.item import yellow

RANK_REWARD = {'icon': 'icon_libao_rankreward', 'immediateUse': False}

RANKING = (3000000, 20), (2000000, 15), (1000000, 10), (500000, 5)  # gold, rune pieces

# The weekly bands of the arena from the lowest: quality, energy, gold, rune pieces, fragments
WEEKLY = (
    (GREEN, 0, 50000, 0, 0),
    (GREEN, 0, 100000, 0, 1),
    (GREEN, 60, 200000, 0, 1),
    (BLUE, 70, 400000, 0, 3),
    (BLUE, 80, 500000, 0, 3),
    (BLUE, 90, 600000, 0, 6),
    (PURPLE, 100, 700000, 0, 6),
    (PURPLE, 110, 800000, 0, 10),
    (PURPLE, 120, 900000, 0, 20),
    (PURPLE, 120, 1000000, 1, 30),
    (PURPLE, 120, 1100000, 1, 30),
)
WEEKLY_FRAGMENT, WEEKLY_HERO = 190033, 21008
RUNNER_UP, CHAMPION = 140122, 140123

# id: name, currencies, items
SMALL_REWARDS = {
    140124: ('ของขวัญตั้งต้น', dict(money=20000, yuanbao=100), []),
    140125: ('แพ็ครางวัลเล็กๆ', dict(money=20000, reputation=500), [(10042, 10)]),
    140126: ('รายการของขวัญ', dict(yuanbao=200), [(80804, 1)]),
}

INVITATIONS = {
    140095: (dict(money=20000, yuanbao=50), [(10042, 5)]),
    140096: (dict(yuanbao=50), [(160003, 3), (160005, 3)]),
    140099: ({}, [(10043, 3), (140010, 1)]),
}
INVITATION_LABELS = {10042: 'Green Core', 10043: 'Blue Core', 160005: 'มาลัยเรือ'}
CURRENCY_AS_ITEM = 140096

FIRST_SIGN_INS = (
    (dict(yuanbao=50), [(10002, 20)]),
    (dict(yuanbao=50), [(10042, 2)]),
    (dict(yuanbao=100), [(10041, 10)]),
    (dict(yuanbao=100), [(10048, 5)]),
    (dict(yuanbao=150), [(160005, 2)]),
    (dict(yuanbao=150), [(160004, 3)]),
    (dict(yuanbao=200), [(160001, 5)]),
    (dict(money=10000), [(160003, 2)]),
)
LATER_SIGN_INS = (
    ({}, [(10005, 20), (160005, 2)]),
    ({}, [(160001, 5), (160004, 5)]),
    ({}, [(10041, 20), (180001, 5)]),
    ({}, [(10043, 10), (160003, 2)]),
)
SIGN_IN_DAYS, NUMBERED_SIGN_INS, DAY_WITH_COUNT_FIRST = 90, 30, 7
SIGN_IN_LABELS = {
    10002: 'หินเสริม(ระดับต้น)',
    10042: 'Green Core',
    10043: 'บลู คอร์',
    160005: 'มาลัยเรือ',
    180001: 'ตั๋วEXPx2（5）',
}


def add_rankings(packs):
    for id, (money, runes) in enumerate(RANKING, 140107):
        amounts = dict(money=money, lightRune=runes)
        text = f'{WHEN_USED} {lines(*currency_lines(amounts))}'
        packs.add(
            id=id, name='ของขวัญRanking ', quality=ORANGE, description=text, **amounts, **RANK_REWARD
        )
    for id, (name, amounts, prop) in SMALL_REWARDS.items():
        text = lines(WHEN_USED, *currency_lines(amounts), *packs.count_first(prop, {}))
        packs.add(id=id, name=name, description=text, prop=prop, **amounts, **RANK_REWARD)


def add_weekly(packs):
    def add(id, name, heading, energy_word, prop, **others):
        listed = *currency_lines(others, energy=energy_word), *packs.count_first(prop, {})
        text = heading + lines(*listed)
        packs.add(id=id, name=name, description=text, prop=prop, **others, **RANK_REWARD)

    for id, (quality, energy, money, runes, fragments) in enumerate(WEEKLY, 140112):
        name = 'ของขวัญอันดับขึ้นประจำสัปดาห์' if id == RUNNER_UP else 'เงินประจำเดือน'
        word = 'STR เพิ่ม' if quality == PURPLE else 'Energy'
        prop = [(WEEKLY_FRAGMENT, fragments)] if fragments else []
        amounts = dict(energy=energy, money=money, lightRune=runes)
        add(id, name, f'{WHEN_USED} ', word, prop, quality=quality, **amounts)
    name, amounts = 'ของขวัญแชมป์ประจำสัปดาห์', dict(energy=240, money=1200000, lightRune=2)
    add(CHAMPION, name, f'{WHEN_PUT_TO_USE}\n', 'Energy Points', [(WEEKLY_HERO, 1)], **amounts)


def add_invitations(packs):
    for id, (amounts, prop) in INVITATIONS.items():
        currencies = currency_lines(amounts)
        if id == CURRENCY_AS_ITEM:
            currencies = [f'{yellow("เพชร")}{yellow(amounts["yuanbao"])}อัน']
        packs.add(
            id=id,
            name='รหัสรางวัลการเชิญ',
            icon='icon_gaojilibao',
            description=lines(*currencies, *packs.word_first(prop, INVITATION_LABELS)),
            prop=prop,
            immediateUse=False,
            **amounts,
        )


def add_sign_ins(packs):
    icon = 'icon_libao_signin'
    later = islice(cycle(LATER_SIGN_INS), SIGN_IN_DAYS - len(FIRST_SIGN_INS))
    for day, (amounts, prop) in enumerate((*FIRST_SIGN_INS, *later), 1):
        form = packs.count_first if day == DAY_WITH_COUNT_FIRST else packs.word_first
        text = lines(*currency_lines(amounts), *form(prop, SIGN_IN_LABELS))
        looks = dict(name='ของขวัญเข้าเกม', quality=BLUE, icon=icon)
        packs.add(id=141000 + day, **looks, description=text, prop=prop, **amounts)
    for number in range(1, NUMBERED_SIGN_INS + 1):
        packs.add(id=141500 + number, name=f'ของขวัญพิชิ้นส่วน {number}', icon=icon)


def add_to(packs):
    for family in (add_rankings, add_weekly, add_invitations, add_sign_ins):
        family(packs)
