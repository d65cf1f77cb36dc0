"""Prices that follow a curve: buying gold, lottery draws, strengthening."""

from tablegen.table import Table, in_band

GOLD_BY_PURCHASE = {1: 10000, 11: 15000, 35: 20000, 65: 25000, 86: 30000}

# The first step of the quality levels whose costs grow by half with each step.
FIRST_STEP_COSTS = {1: 100, 2: 300, 3: 600, 4: 700, 5: 1200, 6: 2000}
QUALITY_LEVELS, STEPS = range(1, 12), range(1, 21)


def gold_purchases():
    table = Table('cbuymoney', 'id money yuanbao')
    for n in range(1, 101):
        price = 10 + 10 * (n // 2) if n <= 13 else 80 + 10 * ((n - 14) // 3)
        table.add(id=50000 + n, money=in_band(GOLD_BY_PURCHASE, n), yuanbao=price)
    return table


def lottery():
    table = Table(
        'clottery',
        'id costType costValue discount firstInterval secondInterval lastInterval '
        'minLevel maxLevel',
    )
    intervals = dict(firstInterval=20, secondInterval=30, lastInterval=30)
    for n in range(1, 11):
        tens = dict(minLevel=10 * n - 9, maxLevel=10 * n)
        twenties = dict(minLevel=20 * n - 19, maxLevel=20 * n)
        whole = dict(minLevel=1, maxLevel=100)
        table.add(id=20000 + n, costType=0, costValue=2500000, discount=10000, **tens)
        table.add(id=20010 + n, costType=1, costValue=50, discount=9000, **twenties)
        table.add(id=20020 + n, costType=2, costValue=300, discount=8334, **whole, **intervals)
    return table


def whole_root(number, degree):
    """Rounded down, and exact where floating point would fall just short of a whole root."""
    root = round(number ** (1 / degree))
    return root - (root**degree > number)


def step_cost(quality, step):
    if quality in FIRST_STEP_COSTS:
        return FIRST_STEP_COSTS[quality] * 3 ** (step - 1) // 2 ** (step - 1)
    numerator, denominator = (3, 2) if quality <= 8 else (8, 5)  # of the step's exponent
    return whole_root((10 * quality**3) ** denominator * step**numerator, denominator)


def strengthening():
    table = Table('cqualitylevelcost', 'id qualityLevel customNeedMoney strengthNeedMoney:int[20]')
    for quality in QUALITY_LEVELS:
        costs = [step_cost(quality, step) for step in STEPS]
        table.add(id=90000 + quality, qualityLevel=quality, strengthNeedMoney=costs)
    return table


def tables():
    return [gold_purchases(), lottery(), strengthening()]
