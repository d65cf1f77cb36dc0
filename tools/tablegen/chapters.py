"""cchapter: the chapters with their star rewards; cfunctiontips: the functions that stages open."""

from tablegen.campaign import (
    FIRST_BIOGRAPHY_STAGE,
    GOLD_CHAPTER_ID,
    NORMAL,
    chapter_id,
    stage_with,
    stages_of,
)
from tablegen.hero_cards import hero_cards
from tablegen.table import Table, facts, numbers

CHAPTER_COLUMNS = """
    id name:text levelLimit chapterType preChapterId branchPreFBChapterId branchPreFubenId coatId
    startReward:cchapterstartreward[3] normalFubenNum fubenId:int[]"""
NOTICE_COLUMNS = """
    id funcType icon:text openStr:text openChapterId openFubenId tips:text haveTips:bool"""

MAIN_STORY, GOLD, BIOGRAPHY = 1, 2, 3
FIRST_BIOGRAPHY = 22001
GOLD_CHAPTER = dict(
    id=GOLD_CHAPTER_ID, name='ด่าน Gold', chapterType=GOLD, fubenId=[18001, 18002, 18003]
)

# Each of the two chains ends in a chapter that cannot be played.
MAIN_STORY_END = dict(
    id=20017,
    name='Unavailable',
    levelLimit=101,
    chapterType=MAIN_STORY,
    preChapterId=20016,
    startReward=[(1, 140020), (2, 140065), (3, 145016)],
    normalFubenNum=1,
    fubenId=[11601],
)
BIOGRAPHIES_END = dict(
    id=22014,
    name='Unavailable',
    chapterType=BIOGRAPHY,
    preChapterId=22013,
    coatId=29015,
    fubenId=[16110],
)


def main_story():
    previous = 0
    for chapter in facts('chapters'):
        rewards = numbers(chapter.rewards)
        yield dict(
            id=chapter_id(chapter),
            name=chapter.name,
            chapterType=MAIN_STORY,
            preChapterId=previous,
            startReward=list(zip(rewards[::2], rewards[1::2])),
            normalFubenNum=chapter.stages,
            fubenId=[s.id for s in stages_of(chapter) if s.kind == NORMAL or s.is_first_elite],
        )
        previous = chapter_id(chapter)


def biographies():
    previous, first_stage = 0, FIRST_BIOGRAPHY_STAGE
    for chapter, biography in enumerate(facts('biographies'), FIRST_BIOGRAPHY):
        yield dict(
            id=chapter,
            name='ประวัติ•' + (biography.title or hero_cards().rows[biography.card]['name']),
            chapterType=BIOGRAPHY,
            preChapterId=previous,
            branchPreFBChapterId=chapter_id(stage_with(biography.after).chapter),
            branchPreFubenId=biography.after,
            coatId=biography.card,
            fubenId=range(first_stage, first_stage + biography.stages),
        )
        previous, first_stage = chapter, first_stage + biography.stages


def notices():
    table = Table('cfunctiontips', NOTICE_COLUMNS)
    for notice in facts('functions'):
        table.add(
            id=notice.id,
            funcType=notice.funcType,
            icon=f'ui/ccbResources/{notice.icon}.png',
            openStr=notice.title,
            openChapterId=chapter_id(stage_with(notice.stage).chapter),
            openFubenId=notice.stage,
            tips=notice.tips,
            haveTips=bool(notice.tips),
        )
    return table


def tables():
    chapters = Table('cchapter', CHAPTER_COLUMNS)
    for row in (*main_story(), MAIN_STORY_END, GOLD_CHAPTER, *biographies(), BIOGRAPHIES_END):
        chapters.add(**row)
    return [chapters, notices()]
