"""The monsters of the main story."""

from itertools import count

from tablegen.campaign import ABYSS, ELITE, NIGHTMARE, chapter_facts, stage_with
from tablegen.hero_cards import lowest_card
from tablegen.monsters.monster import (
    TYPE_CYCLE,
    Monster,
    cycled,
    kit_named,
    kit_skills,
    listed_skills,
    ultimate,
    ultimate_at,
)

# Monsters use their skills more cleverly as the story goes on: tier by monster id, else 1.
AI_TIERS = {2: range(10063, 10348), 3: range(10348, 13248)}

FIRST_OF_LINE_UPS = 10506
TYPE_CYCLE_SHIFT = 12
FIRST_PLACE_WITH_ULTIMATE = {6: 3, 7: 2}  # by chapter; later every monster has one
HARD_PASSIVES = [51031, 51032]  # in place of a kit's first two


def tier(monster_id):
    return next((tier for tier, ids in AI_TIERS.items() if monster_id in ids), 1)


def named_ultimate(cell, card):
    """None, a rank of the model's own ultimate skill, or the id of another's."""
    if not cell:
        return []
    return [ultimate_at(card, cell) if cell <= len(card['superSkill']) else cell]


def listed_one_by_one():
    for line in chapter_facts('monsters'):
        card = lowest_card(line.model)
        skills = named_ultimate(line.ultimate, card) + listed_skills(line.skills)
        yield Monster(
            line.id,
            line.stage,
            card,
            line.level,
            line.type,
            skills,
            tier=tier(line.id),
            mark=line.mark,
            model_level=line.modelLevel,
        )


def has_hard_passives(stage, place):
    if stage.chapter.number == 6:
        return stage.stars_needed > 0
    return stage.kind in (NIGHTMARE, ABYSS) and place < 4 and stage.chapter.number < 16


def skills_at(stage, place, card, kit, level):
    skills = kit_skills(kit)
    if has_hard_passives(stage, place):
        skills[6:8] = HARD_PASSIVES
    if stage.kind == ELITE or place >= FIRST_PLACE_WITH_ULTIMATE.get(stage.chapter.number, 1):
        return ultimate(card, level, stage.stars_needed) + skills
    return skills


def mark_at(stage, place, places):
    """A blood fight has three pairs, so it leaves out the third of four monsters; its boss then
    enters plainly, in the harder kinds too."""
    if places == 4 and stage.is_at_blood_fight:
        return 'spare' if place == 3 and stage.is_blood_fight else ''
    return 'boss' if stage.is_boss and place == places else ''


def listed_by_stage():
    ids = count(FIRST_OF_LINE_UPS)
    for line in chapter_facts('monsters/line_ups'):
        stage = stage_with(line.stage)
        cells = [cell for cell in (line.first, line.second, line.third, line.fourth) if cell]
        for place, cell in enumerate(cells, 1):
            model, kit_name = cell.split()
            monster_id, card, kit = next(ids), lowest_card(model), kit_named(kit_name)
            yield Monster(
                monster_id,
                stage.id,
                card,
                line.level,
                kit.type or cycled(TYPE_CYCLE, monster_id + TYPE_CYCLE_SHIFT),
                skills_at(stage, place, card, kit, line.level),
                tier=tier(monster_id),
                mark=mark_at(stage, place, len(cells)),
            )


def monsters():
    return [*listed_one_by_one(), *listed_by_stage()]
