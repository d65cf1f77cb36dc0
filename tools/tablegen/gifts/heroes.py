"""Packs of one hero's fragments: the chapters' star rewards, and a pack for every trial stage."""

from itertools import count

from tablegen.campaign import trial_cards
from tablegen.fragments import PIECE
from tablegen.gifts.pack import BLUE, GREEN, PURPLE, WHEN_USED
from tablegen.item import in_quality, source, yellow

# A card without fragments has a placeholder pack of reinforcing stones.
STONE, PLACEHOLDER_NAME = 10002, 'ไม่ถูกต้อง'

# By the hero's category. {fragment} and {hero} are the names of the fragment and of the card.
USUAL_NAME = '{fragment} × {count}'
NAMES = {
    **dict.fromkeys((18, 21, 31, 36), '{fragment}x{count}'),
    **dict.fromkeys(
        (2, 13, 14, 16, 17, 25, 27, 28, 32, 37, 40, 42, 43, 44, 46), '{fragment} x {count}'
    ),
    **dict.fromkeys((3, 33), '{fragment}× {count}'),
    **dict.fromkeys((6, 12, 35, 45), '{hero} {count} ชิ้น'),
    26: '{fragment} x  {count}',
    41: '{hero} ชิ้นส่วน  x  {count}',
}

# How a description calls the fragments where that is not PIECE and the hero's name.
SHOWN_NAMES = {
    8: PIECE + '{misspelt}',
    20: '{fragment}',
    22: PIECE + 'จอมธนู {hero}',
    30: '{hero} Shard',
    38: PIECE + 'สุนัขจิ้งจอกหิมะ',
    41: PIECE + '{untitled}',
    42: PIECE + 'กวางทองคำ',
}

# id: card
STAR_REWARDS = {
    140053: 20501,
    140054: 20502,
    140055: 20503,
    140056: 20506,
    140058: 21002,
    140059: 21003,
    140060: 21007,
    140061: 21501,
    140062: 21503,
    140063: 21505,
    140064: 21507,
    140065: 21509,
}
YELLOW_COUNT = 140060

# By the first stage of each series of trials, the counts of its blocks of packs.
TRIAL_COUNTS = {17001: [5], 17101: [7, 6, 5], 17201: [2, 3], 17037: [5], 17137: [7, 6, 5]}

# Four heroes that are not in the game: their fragments have no row. Model card, name, shown name
ABSENT_HEROES = (
    (None, 'อรชุนชิ้นส่วนอรชุน × {count}', PIECE + 'Arjuna'),
    (20751, PIECE + '{hero} × {count}', PIECE + '{hero}'),
    (20756, '{hero}  x  {count}', PIECE + '{hero}'),
    (20758, '{hero} {count} ชิ้น', PIECE + 'นางพรานสาว'),
)
WITHOUT_CARD = {'name': '', 'icon': 'icon_orachun'}
ABSENT_BLOCKS = (GREEN, 190161, 5), (BLUE, 190311, 7), (BLUE, 190311, 6), (BLUE, 190311, 5)


def fragment_pack(packs, card, number):
    fragment = packs.items[card['fragmentId']]
    form = NAMES.get(card['category'], USUAL_NAME)
    return {
        'name': form.format(fragment=fragment['name'], hero=card['name'], count=number),
        'quality': card['quality'],
        'icon': card['icon'],
        'prop': [(fragment['id'], number)],
    }


def promise(number, quality, shown, gap=' '):
    return f'{WHEN_USED}{gap}{yellow(number)} {in_quality(quality, shown)}'


def trial_pack(packs, card, number):
    if not card['fragmentId']:
        return {
            'name': PLACEHOLDER_NAME,
            'quality': card['quality'],
            'icon': card['icon'],
            'description': promise(number, GREEN, packs.items[STONE]['name']),
            'prop': [(STONE, number)],
        }
    hero = card['name'].strip()
    shown = SHOWN_NAMES.get(card['category'], PIECE + '{hero}').format(
        fragment=packs.items[card['fragmentId']]['name'],
        hero=hero,
        misspelt=hero.replace('\N{THAI CHARACTER SARA I}', '\N{THAI CHARACTER SARA II}'),
        untitled=hero.removeprefix('เทพี'),
    )
    text = promise(number, card['quality'], shown)
    return fragment_pack(packs, card, number) | {'description': text}


def trial_packs(packs):
    for series, numbers in TRIAL_COUNTS.items():
        for number in numbers:
            for card in trial_cards(series):
                yield trial_pack(packs, packs.items[card], number)
    for quality, first_fragment, number in ABSENT_BLOCKS:
        for fragment, (model, name, shown) in enumerate(ABSENT_HEROES, first_fragment):
            card = packs.items[model] if model else WITHOUT_CARD
            yield {
                'name': name.format(hero=card['name'], count=number),
                'quality': quality,
                'icon': card['icon'],
                'description': promise(number, quality, shown.format(hero=card['name']), '\n'),
                'prop': [(fragment, number)],
            }


def add_to(packs):
    for id, card_id in STAR_REWARDS.items():
        card = packs.items[card_id]
        number = 20 if card['quality'] < PURPLE else 10
        amount = yellow(number) if id == YELLOW_COUNT else in_quality(card['quality'], number)
        packs.add(
            id=id,
            **fragment_pack(packs, card, number),
            description=f'{yellow(PIECE + card["name"])}{amount}อัน',
            isFragment=True,
            **source(0),
        )
    for id, pack in zip(count(144001), trial_packs(packs)):
        packs.add(id=id, **pack, isFragment=True)
