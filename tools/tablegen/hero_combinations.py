"""ccoatmatch: the heroes who gain from standing together."""

from tablegen.roster import hero_named
from tablegen.table import Table, facts

COLUMNS = 'id desc:text attrList:ccoatmatchaddattr[3] typeList:int[3] ca:text image:text'

# bonus: attribute type (in percent), its word
BONUSES = {'hp': (19, 'พลังชีวิต'), 'attack': (24, 'พลังโจมตี'), 'evade': (30, 'การหลบหลีก')}
ANIMATIONS = ['hp', 'attack', 'evade', 'attack hp', 'hp evade', 'attack evade', 'hp attack evade']

# Parts per 10000, by the number of members and of bonuses. A member brings four units at most.
UNITS = {(2, 1): 250, (2, 2): 175, (2, 3): 125, (3, 1): 333, (3, 2): 208}
UNITS_A_MEMBER = 4
WITHOUT_COLON = 240004


def description(match, words, percent):
    listed = ' '.join(words[:-1]) + 'และ' + words[-1] if len(words) > 1 else words[0]
    colon = '' if match.id == WITHOUT_COLON else ':'
    return f'{match.name}{colon} เพิ่ม{listed}สูงสุด {percent}%'


def tables():
    table = Table('ccoatmatch', COLUMNS)
    for match in facts('combinations'):
        members = [hero_named(word).category for word in match.members.split()]
        types, words = zip(*(BONUSES[bonus] for bonus in match.bonuses.split()))
        unit = UNITS[len(members), len(types)]
        animation = match.animation or ANIMATIONS.index(match.bonuses) + 1
        table.add(
            id=match.id,
            desc=description(match, words, round(UNITS_A_MEMBER * unit * len(members) / 100)),
            attrList=[(attribute, unit) for attribute in types],
            typeList=members,
            ca=f'effect/ca/tongmeng{animation}.ca',
            image=f'image/tongmeng/{match.picture}.png',
        )
    return [table]
