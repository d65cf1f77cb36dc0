"""The achievements, with a record for each of their steps."""

from tablegen.cells import NUMBER, POSITIVE, TEXT, between, flag, list_of, matching
from tablegen.facts import Facts
from tablegen.table import Table

POINTS = 5
ICON = 'chengjiu5'
NOT_PLAYABLE = ' <c=8E9BCBFF>(ไม่มีในเกมนี้)</c>'

ACHIEVEMENTS = Facts(
    'achievements',
    dict(
        id=POSITIVE,
        tab=between(1, 4),
        kind=POSITIVE,
        counts=list_of(between(1, 2**31 - 1), 1, 10),
        diamonds=list_of(NUMBER),
        notice=flag('yes'),
        playable=flag('yes'),
        tip=matching(r'[^{}]*(\{\})?[^{}]+|[^{}]*\{\}', 'a text with no braces but one {}'),
        names=list_of(TEXT, mark='|'),
    ),
    first=10001,
)


def steps(fact):
    fact.require(
        len(fact.counts) == len(fact.diamonds) == len(fact.names),
        'wanted as many `diamonds` and `names` as `counts`',
    )
    chain = list(zip(fact.names, fact.counts, fact.diamonds))
    for number, (name, count, diamonds) in enumerate(chain, 1):
        tip = fact.tip.format(f'{count:,}') + ('' if fact.playable else NOT_PLAYABLE)
        notice = bool(fact.notice) and number == len(chain)
        yield name, POINTS, ICON, count, notice, 0, diamonds, tip


def tables():
    table = Table(
        'cachievement',
        'id showType showName:text funcType onlyOne:bool listAchvInfo:cachvstepinfo[10]',
    )
    for fact in ACHIEVEMENTS:
        table.add(
            id=fact.id,
            showType=fact.tab,
            showName=f'ความสำเร็จ{fact.id - 10000}',
            funcType=fact.kind,
            onlyOne=fact.counts == [1],
            listAchvInfo=list(steps(fact)),
        )
    return [table]
