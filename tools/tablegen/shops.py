"""The rating shop, the goods pools of all random shops, and the goods that shops sell."""

from functools import cache

from tablegen.cells import ITEM, POSITIVE, between, one_of, optional, row_of
from tablegen.equipment import DROPPED_SERIES, KINDS, SERIES, VARIANTS, level_limit, piece_id
from tablegen.facts import Facts
from tablegen.table import Table, even_shares

CERTAINTY, SHOP_SLOTS, LEVELS = 10000, 15, range(1, 101)
EMPTY_POOLS, POOL_SLOTS = (30001, 30006), 80

GOODS = Facts(
    'shop_goods',
    dict(
        id=POSITIVE,
        item=ITEM,
        currency=one_of(('money', 'yuanbao', 'reputation', 'guildContribute')),
        price=POSITIVE,
    ),
)
SLOTS = Facts(
    'goods_pools',
    dict(
        pool=between(30001, 39999),
        goods=row_of('cshopitem'),
        count=POSITIVE,
        weight=optional(between(1, CERTAINTY)),
    ),
    key='pool goods',
)

# The slots of a rating pool lie in three bands: blue, purple and orange equipment.
BAND_SLOTS, FIRST_RATING_POOL = 26, 31001
BLUE, PURPLE, ORANGE = 1, 2, 3  # as grades of equipment
FIRST_GOODS = {BLUE: 11001, PURPLE: 11261, ORANGE: 11469}  # the lowest series has no orange goods

# What the purple and the orange band weigh together, up to level 20 and above it.
BEGINNER_TARGETS, TARGETS, LAST_BEGINNER_LEVEL = (250, 0), (1000, 250), 20

# By grade: the currency, and the price for each level of the piece's series.
EQUIPMENT_PRICES = {BLUE: ('money', 600), PURPLE: ('reputation', 50), ORANGE: ('yuanbao', 12)}


def goods_id(grade, series, kind, variant):
    position = piece_id(series, grade, kind, variant) % 100 - 1
    return FIRST_GOODS[grade] + len(KINDS) * len(VARIANTS) * DROPPED_SERIES.index(series) + position


def pieces_for(level):
    """Series, kind and variant of what the shop offers: of each kind the best that can be worn.
    Of the lowest series it offers the plain pieces, and also those that cannot be worn yet."""
    for kind in KINDS:
        wearable = [series for series in DROPPED_SERIES if level_limit(series, kind) <= level]
        series = max(wearable, default=1)
        for variant in range(len(VARIANTS) if series > 1 else 1):
            yield series, kind, variant


@cache
def bands_for(level):
    """The goods of each grade, ascending."""
    return {
        grade: {
            goods_id(grade, *piece): piece
            for piece in sorted(pieces_for(level), key=lambda piece: goods_id(grade, *piece))
            if grade != ORANGE or piece[0] > 1
        }
        for grade in FIRST_GOODS
    }


def rating_pool(bands, targets):
    """Purple and orange goods weigh alike within their band; the blue ones share the rest."""
    blue, *rare = bands
    if not blue:
        return []
    weights = [[target // len(band) for _ in band] for band, target in zip(rare, targets)]
    weights.insert(0, even_shares(CERTAINTY - sum(map(sum, weights)), len(blue)))
    slots = []
    for band, shares in zip(bands, weights):
        slots += [(goods, share, 1) for goods, share in zip(band, shares)]
        slots += [()] * (BAND_SLOTS - len(band))
    return slots


def add_rating_level(shops, pools, level):
    """A level has two pools: the second holds what the bands of the first have no room for."""
    targets = BEGINNER_TARGETS if level <= LAST_BEGINNER_LEVEL else TARGETS
    bands = [list(band) for band in bands_for(level).values()]
    filled = []
    for half in (0, 1):
        slots = rating_pool([band[half * BAND_SLOTS :][:BAND_SLOTS] for band in bands], targets)
        pool = pools.add(id=FIRST_RATING_POOL + 2 * (level - 1) + half, randGoodsList=slots)
        filled += [pool['id']] if slots else []
    shops.add(
        id=70000 + level,
        timeValue=4,
        randGoodsBaseId=[filled[slot % len(filled)] for slot in range(SHOP_SLOTS)],
        levelUpperLimit=level,
        levelLowerLimit=level,
        canSkipCD=True,
        skipCDNeedStone=10,
    )


def add_listed_pools(pools):
    for pool in EMPTY_POOLS:
        pools.add(id=pool)
    listed = {}
    for line in SLOTS:
        listed.setdefault(line.pool, []).append(line)
    for pool, lines in listed.items():
        weights = [line.weight for line in lines]
        if not any(weights):
            weights = even_shares(CERTAINTY, len(lines))
        lines[-1].require(len(lines) <= POOL_SLOTS, f'wanted {POOL_SLOTS} slots a pool at most')
        lines[-1].require(
            all(weights) and sum(weights) == CERTAINTY,
            f'wanted no `weight` in pool {pool}, or one on each line and {CERTAINTY} in all',
        )
        slots = [(line.goods, weight, line.count) for line, weight in zip(lines, weights)]
        pools.add(lines[0], id=pool, randGoodsList=slots)


def goods():
    table = Table('cshopitem', 'id itemId money yuanbao reputation guildContribute')
    for level in LEVELS:
        for grade, band in bands_for(level).items():
            currency, per_level = EQUIPMENT_PRICES[grade]
            for id, (series, kind, variant) in band.items():
                if id not in table.rows:
                    price = {currency: per_level * SERIES[series].level}
                    table.add(id=id, itemId=piece_id(series, grade, kind, variant), **price)
    for line in GOODS:
        table.add(line, id=line.id, itemId=line.item, **{line.currency: line.price})
    return table


def tables():
    shops = Table(
        'cpersonalratingshop',
        'id randTimeType timeValue randGoodsBaseId:int[15] levelUpperLimit levelLowerLimit '
        'canSkipCD:bool skipCDNeedStone',
    )
    pools = Table('crandgoodsbase', f'id randGoodsList:crandgoodsitem[{POOL_SLOTS}]')
    for level in LEVELS:
        add_rating_level(shops, pools, level)
    add_listed_pools(pools)
    return [shops, pools, goods()]
