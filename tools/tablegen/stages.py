"""cfuben: the stages of the main story; cdrop: what the cards of their elite stages hide."""

from tablegen.campaign import (
    ABYSS,
    ELITE,
    FIRST_FULL_CHAPTER,
    NIGHTMARE,
    NORMAL,
    chapter_facts,
    chapter_id,
    stage_with,
)
from tablegen.hero_cards import hero_cards
from tablegen.monsters import line_ups, monsters
from tablegen.table import Table, even_shares, facts, numbers

COLUMNS = """
    id name:text res:text fubenType bloodFight:bool enableChapterId teamMemberLow teamMemberUpper
    startScenario endScenario energyCost lostEnergyCost moneyAwardMin moneyAwardMax expAward
    reputationAward monsterId:int[] canMercenary:bool tips:text dailyFreeNum canAddExp:bool
    isBoss:bool backgroundMusic:text icon:text monsterModelId monsterModelQuality fighting
    showDrop:int[] cardDrop:int[] haveCardDrop:bool openFuncId chapterId
    normalFubenId nightmareFubenId abyssFubenId openNeedStar"""

# kind: energy, energy of a lost fight, award in percent of a normal stage's, end of the name
KINDS = {
    NORMAL: (5, 2, 100, 'ง่าย'),
    NIGHTMARE: (6, 2, 120, '<c=9EF010FF>กลาง</c>'),
    ABYSS: (8, 3, 160, '<c=E201CAFF>ยาก'),
    ELITE: (10, 4, 200, '<c=DA0000FF>โหด</c>'),
}
OTHER_NAME_ENDINGS = {
    10362: '<c=DA0000FF>โหด</c><c=9EF010FF></c>',
    10363: '<c=DA0000FF>หฤโหด</c><c=E201CAFF>',
}
# Stages that depart from the rules.
DEPARTURES = {10120: dict(teamMemberUpper=2)}

CERTAINTY = 1_000_000
EQUIPMENT = range(31001, 39000)


def name(stage):
    position = '' if stage.kind == ELITE else f'{stage.position:02}'
    ending = OTHER_NAME_ENDINGS.get(stage.id, KINDS[stage.kind][-1])
    return f'<c=FF9900FF>{stage.chapter.name.strip()}{position}</c>{ending}'


def costs_and_awards(stage):
    energy, lost_energy, percent, _ = KINDS[stage.kind]
    chapter = stage.chapter
    money = chapter.money * percent // 100
    exp = (stage.stars_needed and chapter.hardExp) or chapter.exp
    return dict(
        energyCost=energy,
        lostEnergyCost=lost_energy,
        moneyAwardMin=money,
        moneyAwardMax=money,
        expAward=exp * percent // 100,
    )


def opponents(stage):
    """The last monster is the face of its stage."""
    line_up = line_ups()[stage.id]
    card = hero_cards().rows[monsters().rows[line_up[-1]]['modelId']]
    return dict(
        monsterId=line_up,
        teamMemberUpper=2 if stage.kind == ELITE or len(line_up) == 4 else 1,
        icon=card['icon'],
        monsterModelId=card['id'],
        monsterModelQuality=card['quality'],
    )


def links(stage):
    """A harder stage leads back to the normal one; bosses lead to their harder kinds too, but for
    the normal stage of a blood fight."""
    if stage.kind == ELITE or stage.chapter.number < FIRST_FULL_CHAPTER:
        return {}
    kinds = {'normalFubenId': NORMAL}
    if stage.is_boss and not stage.is_blood_fight:
        kinds |= {'nightmareFubenId': NIGHTMARE, 'abyssFubenId': ABYSS}
    return {column: stage.sibling(kind) for column, kind in kinds.items() if kind != stage.kind}


def drop_ids(chapter):
    """The chapter's drops of equipment, of materials and of hero fragments."""
    return [first + chapter.number for first in (39500, 39516, 39532)]


def card_drop(stage):
    if not stage.is_first_elite:
        return []
    equipment, materials, fragments = drop_ids(stage.chapter)
    return [equipment, equipment, materials, fragments]


def stage_row(line):
    stage = stage_with(line.id)
    is_elite = stage.kind == ELITE
    notices = (notice.id for notice in facts('functions') if notice.stage == stage.id)
    row = dict(
        id=stage.id,
        name=name(stage),
        res=f'map_{line.map}',
        fubenType=stage.kind,
        bloodFight=stage.is_blood_fight,
        enableChapterId=chapter_id(stage.chapter) if is_elite else 0,
        teamMemberLow=1,
        startScenario=line.startScenario,
        endScenario=line.endScenario,
        canMercenary=True,
        tips='0',
        dailyFreeNum=99999 if is_elite else 0,
        canAddExp=True,
        isBoss=stage.is_boss,
        backgroundMusic='bg_battle2' if stage.is_boss else 'bg_battle',
        fighting=line.fighting,
        showDrop=numbers(line.showDrop),
        cardDrop=card_drop(stage),
        haveCardDrop=stage.is_first_elite,
        openFuncId=next(notices, 0),
        chapterId=chapter_id(stage.chapter),
        openNeedStar=stage.stars_needed,
        **costs_and_awards(stage),
        **opponents(stage),
        **links(stage),
    )
    if line.exp:
        row['expAward'] = line.exp
    return row | DEPARTURES.get(stage.id, {})


def drops(stages):
    """An elite stage's cards hide what it shows, and the equipment of the normal stages."""
    table = Table('cdrop', 'id itemList:cdropitem[]')
    for elite in (row for row in stages if row['cardDrop']):
        equipment = {
            item
            for row in stages
            if (row['chapterId'], row['fubenType']) == (elite['chapterId'], NORMAL)
            for item in row['showDrop']
            if item in EQUIPMENT
        }
        fragment, *materials = elite['showDrop']
        ids = drop_ids(stage_with(elite['id']).chapter)
        for drop, items in zip(ids, (sorted(equipment), materials, [fragment])):
            table.add(id=drop, itemList=list(zip(items, even_shares(CERTAINTY, len(items)))))
    return table


def tables():
    table = Table('cfuben', COLUMNS)
    for line in chapter_facts('stages'):
        table.add(**stage_row(line))
    return [table, drops(table.rows.values())]
