"""ccoatmatch: the heroes who gain from standing together."""

from functools import cache

from tablegen.cells import TEXT, WORD, between, list_of, one_of, optional
from tablegen.facts import Facts
from tablegen.roster import HERO
from tablegen.table import Table

COLUMNS = 'id desc:text attrList:ccoatmatchaddattr[3] typeList:int[3] ca:text image:text'

# bonus: attribute type (in percent), its word
BONUSES = {'hp': (19, 'พลังชีวิต'), 'attack': (24, 'พลังโจมตี'), 'evade': (30, 'การหลบหลีก')}
ANIMATIONS = ['hp', 'attack', 'evade', 'attack hp', 'hp evade', 'attack evade', 'hp attack evade']

# Parts per 10000, by the number of members and of bonuses. A member brings four units at most.
UNITS = {(2, 1): 250, (2, 2): 175, (2, 3): 125, (3, 1): 333, (3, 2): 208}
UNITS_A_MEMBER = 4
WITHOUT_COLON = 240004

COMBINATIONS = Facts(
    'combinations',
    dict(
        id=between(240001, 249999),
        members=list_of(HERO, 2, 3),
        bonuses=list_of(one_of(BONUSES), 1, 3),
        picture=WORD,
        name=TEXT,
        animation=optional(between(1, len(ANIMATIONS))),
    ),
)


@cache
def memberships():
    matches = {}
    for match in COMBINATIONS:
        for hero in match.members:
            match.require(hero.category, f'wanted `members` with a `category`; {hero.word} has 0')
            if hero in matches:
                raise match.mistake(f'wanted {hero.word} once; {matches[hero].where} has it too')
            matches[hero] = match
    return matches


def combination_of(hero):
    """Its id; 0 for a hero without a category."""
    match = memberships().get(hero)
    hero.require(
        match or not hero.category,
        f'this line needs {hero.word} among the `members` in content/combinations.tsv',
    )
    return match.id if match else 0


def description(match, words, percent):
    listed = ' '.join(words[:-1]) + 'และ' + words[-1] if len(words) > 1 else words[0]
    colon = '' if match.id == WITHOUT_COLON else ':'
    return f'{match.name}{colon} เพิ่ม{listed}สูงสุด {percent}%'


def tables():
    table = Table('ccoatmatch', COLUMNS)
    for match in COMBINATIONS:
        members, mix = [hero.category for hero in match.members], ' '.join(match.bonuses)
        types, words = zip(*(BONUSES[bonus] for bonus in match.bonuses))
        unit = UNITS.get((len(members), len(types)))
        match.require(unit, 'wanted two `bonuses` at most for three `members`')
        match.require(
            match.animation or mix in ANIMATIONS,
            f'wanted an `animation`, or as `bonuses` one of {", ".join(ANIMATIONS)}',
        )
        animation = match.animation or ANIMATIONS.index(mix) + 1
        table.add(
            id=match.id,
            desc=description(match, words, round(UNITS_A_MEMBER * unit * len(members) / 100)),
            attrList=[(attribute, unit) for attribute in types],
            typeList=members,
            ca=f'effect/ca/tongmeng{animation}.ca',
            image=f'image/tongmeng/{match.picture}.png',
        )
    return [table]
