"""The stages of the main story."""

from types import SimpleNamespace

from tablegen.art import MAP
from tablegen.campaign import (
    ABYSS,
    BLOCKS,
    ELITE,
    FIRST_FULL_CHAPTER,
    LADDER,
    NIGHTMARE,
    NORMAL,
    NOTICES,
    STAGE,
    chapter_id,
    main_stages,
    stages_of,
)
from tablegen.cells import ITEM, POSITIVE, list_of, optional, row_of
from tablegen.facts import Facts
from tablegen.monsters import line_up
from tablegen.monsters.story import file_of
from tablegen.stages.card_drops import drop_ids

# kind: energy, energy of a lost fight, award in percent of a normal stage's, end of the name
KINDS = {
    NORMAL: (5, 2, 100, 'ง่าย'),
    NIGHTMARE: (6, 2, 120, '<c=9EF010FF>กลาง</c>'),
    ABYSS: (8, 3, 160, '<c=E201CAFF>ยาก'),
    ELITE: (10, 4, 200, '<c=DA0000FF>โหด</c>'),
}
# Stages that depart from the rules, in their names and otherwise.
OTHER_NAME_ENDINGS = {
    10362: '<c=DA0000FF>โหด</c><c=9EF010FF></c>',
    10363: '<c=DA0000FF>หฤโหด</c><c=E201CAFF>',
    **dict.fromkeys((10602, 11014), ''),
    **dict.fromkeys((10691, 10692, 10693), 'โหด<c=DA0000FF></c>'),
    11174: '<c=E201CAFF>ใหญ่',
}
OTHER_PLACES = {
    **dict.fromkeys(range(10401, 10501), 'เมืองบาดาล'),
    10685: 'นครไพศาน',
    10880: 'ป่าวิญญาณ',
    11237: 'อิยิปต์',
    11303: 'ป่าอาถรรณ์',
}
OTHER_POSITIONS = {10939: ' 09', 11117: '7', 11168: '8', 11369: '9'}
DEPARTURES = {
    10120: dict(teamMemberUpper=2),
    **dict.fromkeys((10576, 10577, 10578), dict(reputationAward=1)),
    **{last - back: dict(haveCardDrop=True) for last in (10930, 10960, 10990) for back in range(5)},
}

SCENARIO = optional(row_of('cscenario'))
LINES = Facts(
    'stages/chapter_*',
    dict(
        id=STAGE,
        map=optional(MAP),
        fighting=optional(POSITIVE),
        startScenario=SCENARIO,
        endScenario=SCENARIO,
        showDrop=list_of(ITEM, least=0),
        exp=optional(POSITIVE),
    ),
)
NO_LINE = SimpleNamespace(
    map='', fighting='', startScenario='', endScenario='', showDrop=[], exp=''
)


def file_for(stage):
    return f'content/stages/chapter_{stage.chapter.number:02}.tsv'


def line_of(stage):
    """To which a mistake about a stage is laid: its own line, or else its chapter's."""
    return LINES.lines.get(stage, stage.chapter)


def monsters_of(stage):
    return line_up(line_of(stage), stage.id, file_of(stage))


def name(stage):
    place = OTHER_PLACES.get(stage.id, stage.chapter.name.strip())
    position = OTHER_POSITIONS.get(stage.id, '' if stage.kind == ELITE else f'{stage.position:02}')
    ending = OTHER_NAME_ENDINGS.get(stage.id, KINDS[stage.kind][-1])
    return f'<c=FF9900FF>{place}{position}</c>{ending}'


def usual_map(stage):
    """That of the normal stage; for an elite stage, of the last in the chapter's block."""
    position = BLOCKS[stage.chapter.number] if stage.kind == ELITE else stage.position
    normal = stages_of(stage.chapter)[NORMAL, position]
    found = LINES.lines.get(normal, NO_LINE).map
    line_of(normal).require(found, f'stage {normal.id} needs a `map` in {file_for(stage)}')
    return found


def usual_power(stage):
    """Each star that a stage needs counts as five levels. The fourth monster counts only where the
    normal stage is a blood fight and has three."""
    monsters = monsters_of(stage)
    thirds = len(monsters) if stage.is_at_blood_fight else 3
    level = monsters[0].level + 5 * stage.stars_needed
    monsters[0].line.require(
        level in LADDER,
        f'stage {stage.id} needs a `fighting` in {file_for(stage)}, '
        f'or a line with `level` {level} in content/{LADDER.file}',
    )
    return LADDER[level].power * thirds // 3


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
    monsters = monsters_of(stage)
    card = monsters[-1].card
    return dict(
        monsterId=[monster.id for monster in monsters],
        teamMemberUpper=2 if stage.kind == ELITE or len(monsters) == 4 else 1,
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


def card_drop(stage):
    if not stage.is_first_elite:
        return []
    equipment, materials, fragments = drop_ids(stage.chapter)
    return [equipment, equipment, materials, fragments]


def stage_row(stage):
    line = LINES.lines.get(stage, NO_LINE)
    is_elite = stage.kind == ELITE
    notices = (notice.id for notice in NOTICES if notice.stage is stage)
    row = dict(
        id=stage.id,
        name=name(stage),
        res=f'map_{line.map or usual_map(stage)}',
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
        fighting=line.fighting or usual_power(stage),
        showDrop=line.showDrop,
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


def rows():
    for stage, line in LINES.lines.items():
        file = file_for(stage)
        line.require(line.where.startswith(file), f'wanted stage {stage.id} in {file}')
    return [stage_row(stage) for stage in main_stages().values()]
