"""cmonster: the opponents of the stages."""

from functools import cache

from tablegen.monsters import side, story
from tablegen.skill_ai import AI_SLOTS, ai_id
from tablegen.table import Table

COLUMNS = """id name:text desc:text level enterCa:text modelId modelLevel
    carriedSkills:int[] skillAis:int[] monsterType"""

HIGHEST_MODEL_LEVEL = 30


@cache
def everyone():
    return [*story.monsters(), *side.monsters()]


@cache
def line_ups():
    """By stage, its monsters in the order in which they are fought."""
    stages = {}
    for monster in everyone():
        if monster.stage and monster.mark != 'spare':
            stages.setdefault(monster.stage, []).append(monster)
    return stages


def line_up(asker, stage_id, file):
    """The monsters of a stage that a line gives. `file` is where they belong."""
    asker.require(stage_id in line_ups(), f'stage {stage_id} needs monsters in content/{file}')
    return line_ups()[stage_id]


def tables():
    table = Table('cmonster', COLUMNS)
    for monster in everyone():
        usual_level = min(monster.level - 1, HIGHEST_MODEL_LEVEL)
        usual_ais = [ai_id(monster.tier, AI_SLOTS.get(skill)) for skill in monster.skills]
        table.add(
            monster.line,
            id=monster.id,
            name=monster.card['name'],
            level=monster.level,
            enterCa='kaichang_boss' if monster.mark == 'boss' else '',
            modelId=monster.card['id'],
            modelLevel=usual_level if monster.model_level == '' else monster.model_level,
            carriedSkills=monster.skills,
            skillAis=monster.ais or usual_ais,
            monsterType=monster.type,
        )
    return [table]
