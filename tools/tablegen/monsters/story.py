"""The monsters of the main story."""

from itertools import count

from tablegen.campaign import ABYSS, ELITE, NIGHTMARE, STAGE
from tablegen.cells import LEVEL, SKILL, Unwanted, between, optional
from tablegen.facts import Facts
from tablegen.hero_cards import MODEL
from tablegen.monsters.monster import (
    KITS,
    MARK,
    MODEL_LEVEL,
    TYPE,
    TYPE_CYCLE,
    Monster,
    cycled,
    kit_skills,
    listed_skills,
    ultimate,
    ultimate_at,
)
from tablegen.skill_codes import ULTIMATE_LEVELS

# Monsters use their skills more cleverly as the story goes on. Those listed one by one have their
# tier by id, else 1.
AI_TIERS = {2: range(10063, 10348), 3: range(10348, 10506)}
LINE_UP_TIER = 3

FIRST_CHAPTER_OF_LINE_UPS = 6
TYPE_CYCLE_SHIFT = 12
FIRST_PLACE_WITH_ULTIMATE = {6: 3, 7: 2}  # by chapter; later every monster has one
HARD_PASSIVES = [51031, 51032]  # in place of a kit's first two

MONSTER_ID, RANK = between(10001, 14999), between(1, ULTIMATE_LEVELS)


def rank_or_skill(text):
    return SKILL(text) if len(text) > 2 else RANK(text)


def opponent(text):
    """A kind of cell: a model, a kit, and an id where it does not count on from the line's."""
    words = text.split()
    if len(words) not in (2, 3):
        raise Unwanted(text, 'a model and a kit, as in "kaptain krut", and perhaps an id')
    return MODEL(words[0]), KITS.named(words[1]), MONSTER_ID(words[2]) if words[2:] else None


ONE_BY_ONE = Facts(
    'monsters/chapter_*',
    dict(
        id=MONSTER_ID,
        stage=STAGE,
        model=MODEL,
        level=LEVEL,
        modelLevel=MODEL_LEVEL,
        type=TYPE,
        skills=listed_skills,
        ultimate=optional(rank_or_skill),
        mark=MARK,
    ),
)
LINE_UPS = Facts(
    'monsters/line_ups/chapter_*',
    dict(
        stage=STAGE,
        id=MONSTER_ID,
        level=LEVEL,
        first=opponent,
        **dict.fromkeys(('second', 'third', 'fourth'), optional(opponent)),
    ),
)


def file_of(stage):
    """Where in content/ the monsters of a stage belong."""
    number = stage.chapter.number
    folder = 'monsters/line_ups' if number >= FIRST_CHAPTER_OF_LINE_UPS else 'monsters'
    return f'{folder}/chapter_{number:02}.tsv'


def stage_of(line):
    wanted = f'content/{file_of(line.stage)}'
    line.require(line.where.startswith(wanted), f'wanted stage {line.stage.id} in {wanted}')
    return line.stage


def tier(monster_id):
    return next((tier for tier, ids in AI_TIERS.items() if monster_id in ids), 1)


def named_ultimate(line):
    """None, a rank of the model's own ultimate skill, or the id of another's."""
    cell = line.ultimate
    if not cell:
        return []
    skill = cell if cell > ULTIMATE_LEVELS else ultimate_at(line.model, cell)
    line.require(skill, 'wanted the id of a skill as `ultimate`: a show model has none of its own')
    return [skill]


def listed_one_by_one():
    for line in ONE_BY_ONE:
        yield Monster(
            line,
            line.id,
            stage_of(line).id,
            line.model,
            line.level,
            line.type,
            named_ultimate(line) + line.skills,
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
    for line in LINE_UPS:
        stage = stage_of(line)
        cells = [cell for cell in (line.first, line.second, line.third, line.fourth) if cell]
        ids = count(line.id)
        for place, (card, kit, own_id) in enumerate(cells, 1):
            monster_id = own_id or next(ids)
            yield Monster(
                line,
                monster_id,
                stage.id,
                card,
                line.level,
                kit.type or cycled(TYPE_CYCLE, monster_id + TYPE_CYCLE_SHIFT),
                skills_at(stage, place, card, kit, line.level),
                tier=LINE_UP_TIER,
                mark=mark_at(stage, place, len(cells)),
            )


def monsters():
    return [*listed_one_by_one(), *listed_by_stage()]
