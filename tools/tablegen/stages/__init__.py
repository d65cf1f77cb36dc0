"""cfuben: every stage; cdrop: what the cards of the elite stages hide."""

from functools import cache

from tablegen.stages import side, story
from tablegen.stages.card_drops import card_drops
from tablegen.table import Table

COLUMNS = """
    id name:text res:text fubenType bloodFight:bool enableChapterId teamMemberLow teamMemberUpper
    startScenario endScenario energyCost lostEnergyCost moneyAwardMin moneyAwardMax expAward
    reputationAward monsterId:int[] canMercenary:bool tips:text dailyFreeNum canAddExp:bool
    isBoss:bool backgroundMusic:text icon:text monsterModelId monsterModelQuality fighting
    showDrop:int[] cardDrop:int[] haveCardDrop:bool openFuncId chapterId
    normalFubenId nightmareFubenId abyssFubenId openNeedStar"""


@cache
def story_stages():
    return story.rows()


@cache
def stage_table():
    table = Table('cfuben', COLUMNS)
    for row in (*story_stages(), *side.rows()):
        table.add(**row)
    return table


def tables():
    return [stage_table(), card_drops(story_stages(), story.line_of)]
