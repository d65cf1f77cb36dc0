"""The achievements, with a record for each of their steps."""

from tablegen.table import Table, facts, numbers

POINTS = 5
ICON = 'chengjiu5'
NOT_PLAYABLE = ' <c=8E9BCBFF>(ไม่มีในเกมนี้)</c>'


def steps(fact):
    chain = list(
        zip(fact.names.split('|'), numbers(fact.counts), numbers(fact.diamonds), strict=True)
    )
    for number, (name, count, diamonds) in enumerate(chain, 1):
        tip = fact.tip.format(f'{count:,}') + ('' if fact.playable else NOT_PLAYABLE)
        notice = bool(fact.notice) and number == len(chain)
        yield name, POINTS, ICON, count, notice, 0, diamonds, tip


def tables():
    table = Table(
        'cachievement',
        'id showType showName:text funcType onlyOne:bool listAchvInfo:cachvstepinfo[10]',
    )
    for fact in facts('achievements'):
        table.add(
            id=fact.id,
            showType=fact.tab,
            showName=f'ความสำเร็จ{fact.id - 10000}',
            funcType=fact.kind,
            onlyOne=numbers(fact.counts) == [1],
            listAchvInfo=list(steps(fact)),
        )
    return [table]
