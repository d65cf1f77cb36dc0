"""The statistics of a hero card. They follow from its quality and its order of attributes."""

ATTRIBUTE_TYPES = {'P': 1, 'A': 2, 'S': 3}

# Triples give the value for the first, second and third rank of the governing attribute.
# statistic: governing attribute, starting value for each step of quality, growth, eat amount
NONE = (0, 0, 0)
STATISTICS = {
    'power': ('P', (30, 15, 7.5), (10, 5, 2), None),
    'agility': ('A', (30, 15, 7.5), (10, 5, 2), None),
    'stamina': ('S', (30, 15, 7.5), (10, 5, 2), None),
    'hp': ('S', (100, 100, 100), (34, 16, 16), (16, 16, 16)),
    'mp': ('S', (15, 7.5, 0), (5, 2, 0), (2, 1, 0)),
    'attack': ('P', (30, 30, 30), (10, 7, 4), (5, 5, 5)),
    'defence': ('S', NONE, (10, 5, 0), NONE),
    'deDefence': ('P', (30, 15, 0), (10, 5, 0), (5, 2, 0)),
    'hit': ('S', (50, 25, 0), (10, 5, 0), (8, 4, 0)),
    'evade': ('A', (50, 25, 0), (10, 5, 0), (8, 4, 0)),
    'critical': ('P', NONE, NONE, NONE),
    'tenacity': ('S', NONE, NONE, NONE),
    'velocity': ('A', (10, 5, 0), (4, 2, 0), (1, 0, 0)),
}

# Points of a first-rank attribute that make one step of a conversion, by quality.
UNITS = (30, 24, 18, 12, 10, 8, 8)
STAMINA_UNITS = (30, 16, 10, 7, 6, 5, 5)
UNIT_PERCENT_BY_RANK = (100, 120, 150)

# conversion: converted attribute, units, how a step is counted, what it adds
CONVERSIONS = {
    'powerAttack': ('P', UNITS, 'Percent', 100),
    'agilitySpeed': ('A', UNITS, 'Value', 1),
    'agilityEvade': ('A', UNITS, 'Value', 1),
    'staminaHP': ('S', STAMINA_UNITS, 'Percent', 100),
    'staminaMP': ('S', STAMINA_UNITS, 'Value', 1),
}


def statistics(quality, attributes):
    """The columns from powerInitial to staminaMPAddValue, in their order. `attributes` names the
    first and the second attribute, as in "PA". A card of quality 7 starts from nothing."""
    rank = {letter: attributes.index(letter) if letter in attributes else 2 for letter in 'PAS'}
    steps = quality + 1 if quality < 7 else 0
    columns = {}
    for name, (attribute, initial, growth, eat) in STATISTICS.items():
        columns[f'{name}Initial'] = int(initial[rank[attribute]] * steps)
        columns[f'{name}Growth'] = growth[rank[attribute]]
        if eat:
            columns[f'{name}Eat'] = eat[rank[attribute]]
    for name, (attribute, units, counted, amount) in CONVERSIONS.items():
        percent = UNIT_PERCENT_BY_RANK[rank[attribute]]
        columns[f'{name}AddUnit'] = units[quality - 1] * percent // 100
        columns[f'{name}Add{counted}'] = amount
    return columns
