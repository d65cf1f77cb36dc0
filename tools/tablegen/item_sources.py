"""citemobtainway: where an item is to be had. The stages follow from what they show."""

from tablegen.campaign import ELITE
from tablegen.equipment import source_rows
from tablegen.fragments import STAGE_FRAGMENTS, hero_source
from tablegen.stages import story_stages
from tablegen.table import Table, facts, numbers

COLUMNS = """
    id moneyFuben:bool gemFuben:bool petFuben:bool dailyActive:bool
    normalFuben:int[8] eliteFuben:int[16] magicArray:bool guildShop:bool fixedShop:bool
    randShop:bool evolution:bool gemCompose:bool otherActive:bool coatTrain:bool
    worldjjcActive:bool desc:text
    allNormalFuben:bool allEliteFuben:bool allNightmareFuben:bool allDeepFuben:bool"""


def stages_showing(item):
    stages = [stage for stage in story_stages() if item in stage['showDrop']]
    return dict(
        normalFuben=[stage['id'] for stage in stages if stage['fubenType'] != ELITE],
        eliteFuben=[stage['id'] for stage in stages if stage['fubenType'] == ELITE],
    )


def tables():
    rows = {hero_source(fragment): stages_showing(fragment) for fragment in STAGE_FRAGMENTS}
    for piece, source in source_rows().items():
        rows[source] = stages_showing(piece) | dict(randShop=True)
    for line in facts('item_sources'):
        row = rows.setdefault(line.id, {})
        row.update(dict.fromkeys(line.flags.split(), True), desc=line.desc)
        if line.eliteFuben:
            row['eliteFuben'] = numbers(line.eliteFuben)
    table = Table('citemobtainway', COLUMNS)
    for source, row in rows.items():
        table.add(id=source, **row)
    return [table]
