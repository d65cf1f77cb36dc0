"""cchapter: the chapters with their star rewards; cfunctiontips: the functions that stages open."""

from tablegen.campaign import (
    BIOGRAPHIES,
    CHAPTERS,
    ELITE,
    GOLD_CHAPTER_ID,
    GOLD_STAGE_IDS,
    NORMAL,
    NOTICES,
    chapter_id,
    stages_of,
)
from tablegen.table import Table

CHAPTER_COLUMNS = """
    id name:text levelLimit chapterType preChapterId branchPreFBChapterId branchPreFubenId coatId
    startReward:cchapterstartreward[3] normalFubenNum fubenId:int[]"""
NOTICE_COLUMNS = """
    id funcType icon:text openStr:text openChapterId openFubenId tips:text haveTips:bool"""

MAIN_STORY, GOLD, BIOGRAPHY = 1, 2, 3
GOLD_CHAPTER = dict(id=GOLD_CHAPTER_ID, name='ด่าน Gold', chapterType=GOLD, fubenId=GOLD_STAGE_IDS)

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
    for chapter in CHAPTERS:
        listed = [(NORMAL, position + 1) for position in range(chapter.stages)] + [(ELITE, 1)]
        yield chapter, dict(
            id=chapter_id(chapter),
            name=chapter.name,
            chapterType=MAIN_STORY,
            preChapterId=previous,
            startReward=chapter.rewards,
            normalFubenNum=chapter.stages,
            fubenId=[stages_of(chapter)[place].id for place in listed],
        )
        previous = chapter_id(chapter)


def biographies():
    previous = 0
    for biography in BIOGRAPHIES:
        chapter = 22000 + biography.number
        yield biography, dict(
            id=chapter,
            name='ประวัติ•' + (biography.title or biography.card['name']),
            chapterType=BIOGRAPHY,
            preChapterId=previous,
            branchPreFBChapterId=chapter_id(biography.after.chapter),
            branchPreFubenId=biography.after.id,
            coatId=biography.card['id'],
            fubenId=range(biography.first, biography.first + biography.stages),
        )
        previous = chapter


def notices():
    table = Table('cfunctiontips', NOTICE_COLUMNS)
    for notice in NOTICES:
        table.add(
            id=notice.id,
            funcType=notice.funcType,
            icon=f'ui/ccbResources/{notice.icon}.png',
            openStr=notice.title,
            openChapterId=chapter_id(notice.stage.chapter),
            openFubenId=notice.stage.id,
            tips=notice.tips,
            haveTips=bool(notice.tips),
        )
    return table


def tables():
    chapters = Table('cchapter', CHAPTER_COLUMNS)
    for row in (MAIN_STORY_END, GOLD_CHAPTER, BIOGRAPHIES_END):
        chapters.add(**row)
    for line, row in (*main_story(), *biographies()):
        line.require(
            row['id'] not in chapters.rows,
            f'wanted a free id; {row["id"]} is a closing chapter of tools/tablegen/chapters.py',
        )
        chapters.add(**row)
    return [chapters, notices()]
