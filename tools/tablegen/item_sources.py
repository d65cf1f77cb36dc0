"""citemobtainway: where an item is to be had. The stages follow from what they show."""

from tablegen.campaign import ELITE, STAGE, main_stages
from tablegen.cells import TEXT, between, list_of, one_of, optional
from tablegen.equipment import source_rows
from tablegen.facts import Facts
from tablegen.fragments import STAGE_FRAGMENTS, hero_source
from tablegen.stages import story_stages
from tablegen.stages.story import line_of
from tablegen.table import Table

COLUMNS = """
    id moneyFuben:bool gemFuben:bool petFuben:bool dailyActive:bool
    normalFuben:int[8] eliteFuben:int[16] magicArray:bool guildShop:bool fixedShop:bool
    randShop:bool evolution:bool gemCompose:bool otherActive:bool coatTrain:bool
    worldjjcActive:bool desc:text
    allNormalFuben:bool allEliteFuben:bool allNightmareFuben:bool allDeepFuben:bool"""
ROOM = dict(normalFuben=8, eliteFuben=16)
FLAGS = [column.removesuffix(':bool') for column in COLUMNS.split() if column.endswith(':bool')]

SOURCES = Facts(
    'item_sources',
    dict(
        id=between(210001, 219999),
        flags=list_of(one_of(FLAGS), least=0),
        eliteFuben=list_of(STAGE, 0, ROOM['eliteFuben']),
        desc=optional(TEXT),
    ),
    needs=(*range(210001, 210016), *range(210137, 210147), *range(211391, 211404), 219001, 219002),
)


def stages_showing(item):
    row = {column: [] for column in ROOM}
    for stage in story_stages():
        if item in stage['showDrop']:
            column = 'eliteFuben' if stage['fubenType'] == ELITE else 'normalFuben'
            row[column].append(stage['id'])
            line_of(main_stages()[stage['id']]).require(
                len(row[column]) <= ROOM[column],
                f'wanted {item} in the `showDrop` of {ROOM[column]} such stages at most',
            )
    return row


def tables():
    rows = {hero_source(fragment): stages_showing(fragment) for fragment in STAGE_FRAGMENTS}
    for piece, source in source_rows().items():
        rows[source] = stages_showing(piece) | dict(randShop=True)
    for line in SOURCES:
        row = rows.setdefault(line.id, {})
        row.update(dict.fromkeys(line.flags, True), desc=line.desc)
        if line.eliteFuben:
            row['eliteFuben'] = [stage.id for stage in line.eliteFuben]
    table = Table('citemobtainway', COLUMNS)
    for source, row in rows.items():
        table.add(id=source, **row)
    return [table]
