"""caward: weighted lists of equipment and of hero cards, each item at an equal chance."""

from tablegen.equipment import DROPPED_SERIES, KINDS, common_variants, piece_id
from tablegen.hero_cards import hero_cards
from tablegen.roster import FIRST_LINES
from tablegen.table import Table, even_shares

POOL_SIZE = 26
GRADE_BY_AWARD_TYPE = {0: 2, 1: 1}

# id: awardType, the first card of the quality, the categories left out, further cards
HERO_POOLS = {
    12001: (0, 21001, {0, 18, 30}, [28010, 28020, 28030]),
    12003: (1, 20501, {0, 18, 19, 20, 30}, []),
    12004: (2, 21501, {0, 18, 19, 20, 30}, []),
}


def pools():
    yield 10003, 1, [30001]
    for family, series in enumerate(DROPPED_SERIES):
        variants = common_variants(series)
        for award_type, grade in GRADE_BY_AWARD_TYPE.items():
            pieces = [piece_id(series, grade, kind, each) for kind in KINDS for each in variants]
            first = 11001 + 10 * family + 2 * award_type
            yield first, award_type, pieces[:POOL_SIZE]
            yield first + 1, award_type, pieces[POOL_SIZE:]
    for id, (award_type, first, left_out, further) in HERO_POOLS.items():
        cards = (hero_cards().rows[card] for card in range(first, first + len(FIRST_LINES)))
        yield id, award_type, [c['id'] for c in cards if c['category'] not in left_out] + further


def tables():
    table = Table('caward', 'id awardType award:cawarditem[50]')
    for id, award_type, items in pools():
        shares = even_shares(10000, len(items)) if items else []
        award = [(item, 1, share) for item, share in zip(items, shares)]
        table.add(id=id, awardType=award_type, award=award)
    return [table]
