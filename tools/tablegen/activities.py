"""cactivitycontrol: which activity runs when, and its reward tiers."""

from datetime import datetime, timedelta

from tablegen.table import Table

COLUMNS = (
    'id open:bool forever:bool activityId startYear startMonth startDay startHour startMin '
    'endYear endMonth endDay endHour endMin eventName:text eventTips:text param1 param2 param3 '
    'rewardInfo:cactivityreward[10]'
)
TOP_UP, WHEEL = 40001, 90001
CORNUCOPIA_TEXTS = 'เขาแพะ', 'ลงทุนน้อย ได้คืนเยอะ'

# By activity: name, tip
TEXTS = {
    30001: ('ค่าใช้จ่าย', 'ซื้อกองทุน รับเพชรคืน'),
    TOP_UP: ('ข้อเสนอการเติมเงิน', 'เติมเงินให้ครบยอดทุกวัน แล้วกดรับรางวัลสุดคุ้มทันที'),
    50001: ('ขวัญออนไลน์', 'แค่ออนไลน์ก็ได้รางวัล'),
    60001: ('ของขวัญ Guild War', 'ออนไลน์นานๆ รับรางวัลพิเศษ'),
    **dict.fromkeys((70001, 70002, 70003), CORNUCOPIA_TEXTS),
    WHEEL: ('กิจกรรมล้อนำโชค', 'กิจกรรมล้อนำโชค'),
}

# Price, caption, and gold, diamonds and energy of the first tier and of the six after it.
CORNUCOPIAS = (
    (888, 'รางวัล Blue Cornucopia', (18888, 200, 60), (8888, 100, 30)),
    (1888, 'รางวัลCornucopiaสีม่วง', (36666, 400, 90), (16666, 200, 40)),
    (2888, 'รางวัล (ส้ม)', (68888, 600, 120), (26666, 300, 60)),
)


def tier(caption, gold, diamonds, energy, params=(0, 0, 0), stacks=()):
    items = [number for stack in stacks for number in stack]
    return *params, caption, '', gold, diamonds, energy, 0, *items, *[0] * (10 - len(items))


TOP_UP_TIERS = [
    tier('เติมเงินสะสม$1วันนี้', 10000, 120, 0, (6, 1, 0), [(180001, 5), (10042, 10)]),
    tier('เติมเงินสะสม$10วันนี้', 30000, 300, 0, (6, 1, 0), [(10048, 5), (10042, 10)]),
]


def at(*month_day_hour_minute):
    return datetime(2015, *month_day_hour_minute)


def window(start, end):
    units = 'Year', 'Month', 'Day', 'Hour', 'Min'
    edges = {'start': start.timetuple(), 'end': end.timetuple()}
    return {edge + unit: value for edge in edges for unit, value in zip(units, edges[edge])}


def schedule():
    yield TOP_UP, window(at(3, 5), at(3, 10)) | dict(rewardInfo=TOP_UP_TIERS)
    for activity in (50001, 30001, 60001):
        yield activity, dict(open=True, forever=True)
    for grade, (price, caption, first, later) in enumerate(CORNUCOPIAS, 1):
        tiers = [tier(caption, *first), *[tier(caption, *later)] * 6]
        params = dict(param1=price, param2=grade, param3=grade)
        yield 70000 + grade, window(at(3, 3), at(3, 5)) | params | dict(rewardInfo=tiers)
    for day in (at(2, 28) + timedelta(days) for days in range(14)):
        yield TOP_UP, window(day, day.replace(hour=23, minute=59)) | dict(rewardInfo=TOP_UP_TIERS)
    yield WHEEL, window(at(4, 13), at(4, 15)) | dict(open=True)
    for end in (at(4, 15, 1), at(4, 16, 6)):
        yield WHEEL, window(at(4, 15, 0, 1), end) | dict(open=True)


def tables():
    table = Table('cactivitycontrol', COLUMNS)
    for id, (activity, values) in enumerate(schedule(), 10001):
        name, tip = TEXTS[activity]
        row = dict(open=False, forever=False) | values
        table.add(id=id, activityId=activity, eventName=name, eventTips=tip, **row)
    return [table]
