"""Fixed attributes, and the packages in which ranks, titles and pet skills grant them."""

from tablegen.cells import POSITIVE, TEXT, WORD, list_of, one_of
from tablegen.facts import Facts
from tablegen.item import PARTS
from tablegen.table import Table, hand_written

NAMES = """hp mp power agility stamina attack defence deDefence hit evade critical tenacity velocity
    hpPercent""".split()
ATTRIBUTES = Facts(
    'attributes',
    dict(id=WORD, code=POSITIVE, label=TEXT),
    unique=('code',),
    needs=NAMES,
    closed='the game knows no other attribute',
)
GEM_LINES = Facts(
    'gems',
    dict(
        line=POSITIVE,
        name=TEXT,
        icon=WORD,
        attribute=one_of(NAMES),
        parts=list_of(one_of(PARTS), mark=','),
        amounts=list_of(POSITIVE, 10, 10, mark=','),
    ),
    unique=('attribute',),
    needs=(800, 801, 802, 803, 804, 805, 806, 808),
    closed='the ids of fragments and the texts of gift packs are laid out for these eight',
)
PRIMARY = 'power', 'agility', 'stamina'


def times(step, levels):
    return [step * level for level in range(1, levels + 1)]


RATING = [2, 5, 10, 16, 23, 32, 42, 53, 66, 80, 95]
RATING += [112, 130, 149, 170, 192, 215, 240, 266, 293, 322, 352]

# Runs of rising amounts, one attribute each, by attribute in the order of their ids.
LONG_RUNS = {
    'attack': [10 + (rating * 177 + 176) // 352 for rating in RATING],
    'defence': RATING,
    'hit': RATING,
    'deDefence': RATING,
    'evade': RATING,
    'velocity': [1, 2] + list(range(4, 43, 2)),
    'critical': RATING,
    'hp': [4] + [rating * 5 // 2 for rating in RATING[1:]],
    'tenacity': RATING,
}
TITLE_RUNS = {name: times(10, 8) for name in PRIMARY}
GEM_RUNS = {gem.attribute: gem.amounts for gem in GEM_LINES}
SINGLES = {name: [50] for name in ('hp', 'attack', 'critical', 'tenacity', 'hit')}
RANK_RUNS = {'hpPercent': times(100, 7), 'hit': times(10, 7)}
PET_RUNS = {
    **{name: times(9, 12) for name in PRIMARY},
    'hp': times(48, 12),
    'mp': times(10, 12),
    'velocity': [3, 6, 9, 12, 15, 18, 22, 26, 30, 34, 38, 42],
    'attack': times(8, 12),
    **{n: times(9, 12) for n in ('deDefence', 'defence', 'hit', 'evade', 'critical', 'tenacity')},
}
EXTREMES = {name: [9999999] for name in ('hp', 'mp', 'velocity', 'hit', 'deDefence')}
EXTREMES |= {'evade': [9000], 'critical': [50000]}


class Block:
    """Runs whose first ids lie `distance` apart."""

    def __init__(self, first, distance, runs):
        self.first, self.distance, self.runs = first, distance, runs

    def id(self, attribute, level):
        return self.first + self.distance * list(self.runs).index(attribute) + level - 1

    def amount(self, attribute, level):
        return self.runs[attribute][level - 1]

    def description(self, attribute, level):
        """The colour is never closed: it runs to the end of the text."""
        amount = self.amount(attribute, level)
        shown = f'{amount // 100}%' if attribute == 'hpPercent' else amount
        return f'{ATTRIBUTES[attribute].label} +<c=FF6633FF>{shown}'


TITLES = Block(41001, 8, TITLE_RUNS)
GEMS = Block(42001, 50, GEM_RUNS)
RANKS = Block(44001, 7, RANK_RUNS)
PETS = Block(46001, 12, PET_RUNS)
BLOCKS = (
    Block(40001, 100, LONG_RUNS),
    TITLES,
    GEMS,
    Block(43001, 1, SINGLES),
    RANKS,
    PETS,
    Block(49000, 1, EXTREMES),
)


def fixed_attributes():
    table = Table('cfixedattr', 'id type param description:text')
    for block in BLOCKS:
        for attribute, amounts in block.runs.items():
            for level, amount in enumerate(amounts, 1):
                table.add(
                    id=block.id(attribute, level),
                    type=ATTRIBUTES[attribute].code,
                    param=amount,
                    description=block.description(attribute, level),
                )
    return table


def packages():
    """The packages of ranks and titles; the pet skill tree adds its own."""
    table = Table('cpropskill', 'id name:text icon:text fixedAttrs:int[5]')
    for level in range(1, 8):
        name = hand_written('cjjcmilitaryrank')[20001 + level].name
        bonuses = [RANKS.id(attribute, level) for attribute in RANK_RUNS]
        table.add(id=71000 + level, name=name, icon='0', fixedAttrs=bonuses)
    for level in range(1, 9):
        table.add(
            id=72000 + level,
            name=f'ฉายาความสำเร็จ  {level}',
            icon='icon_skill_001',
            fixedAttrs=[TITLES.id(attribute, level) for attribute in PRIMARY],
        )
    return table


def tables():
    return [fixed_attributes()]
