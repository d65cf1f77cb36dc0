"""cmonster: the opponents of the stages."""

from functools import cache

from tablegen.campaign import chapter_facts
from tablegen.hero_cards import lowest_card
from tablegen.skill_ai import AI_SLOTS, ai_id
from tablegen.table import Table, facts, numbers

COLUMNS = """id name:text desc:text level enterCa:text modelId modelLevel
    carriedSkills:int[] skillAis:int[] monsterType"""

HIGHEST_MODEL_LEVEL = 30

# Monsters use their skills more cleverly as the story goes on: tier by monster id, else 1.
AI_TIERS = {2: range(10063, 10348), 3: range(10348, 13248)}


def skill_ais(monster_id, skills):
    tier = next((tier for tier, ids in AI_TIERS.items() if monster_id in ids), 1)
    return [ai_id(tier, AI_SLOTS.get(skill)) for skill in skills]


def listed_skills(cell):
    """Skill ids, or "krut 2+2+1": the first auto, manual and passive skills of a kit."""
    name, _, counts = str(cell).partition(' ')
    if name.isdigit():
        return numbers(cell)
    kit = next(kit for kit in facts('kits') if kit.kit == name)
    groups = zip((kit.auto, kit.manual, kit.passive), numbers(counts), strict=True)
    return [skill for group, count in groups for skill in numbers(group)[:count]]


def ultimate_skill(cell, card):
    """None, a level of the model's own ultimate skill, or the id of another's."""
    if not cell:
        return []
    levels = [skill for skill, _, _ in card['superSkill']]
    return [levels[cell - 1] if cell <= len(levels) else cell]


@cache
def monsters():
    table = Table('cmonster', COLUMNS)
    for monster in chapter_facts('monsters'):
        card = lowest_card(monster.model)
        skills = ultimate_skill(monster.ultimate, card) + listed_skills(monster.skills)
        table.add(
            id=monster.id,
            name=card['name'],
            level=monster.level,
            enterCa='kaichang_boss' if monster.mark == 'boss' else '',
            modelId=card['id'],
            modelLevel=monster.modelLevel or min(monster.level - 1, HIGHEST_MODEL_LEVEL),
            carriedSkills=skills,
            skillAis=skill_ais(monster.id, skills),
            monsterType=monster.type,
        )
    return table


@cache
def line_ups():
    """By stage, its monsters in the order in which they are fought."""
    stages = {}
    for monster in chapter_facts('monsters'):
        if monster.mark != 'spare':
            stages.setdefault(monster.stage, []).append(monster.id)
    return stages


def tables():
    return [monsters()]
