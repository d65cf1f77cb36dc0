"""The monsters of the stages beside the main story."""

from tablegen.campaign import (
    FIRST_GUILD_STAGE,
    FIRST_WAR_STAGE,
    biography_stages,
    trials,
    zodiac_stages,
)
from tablegen.hero_cards import hero_cards, lowest_card
from tablegen.monsters.monster import (
    TYPE_CYCLE,
    Monster,
    cycled,
    kit_named,
    kit_skills,
    ultimate,
)
from tablegen.table import facts, numbers

MODEL_CYCLE = [card for card in range(20251, 20283) if card != 20257]

# The guild stages go on through both cycles from where the guild war stops, but for their last few.
WAR_CYCLE_START, GUILD_CYCLE_START = 15001, 15201
LAST_GUILD_MODELS = dict.fromkeys(range(15697, 15701), 20275)
LAST_GUILD_TYPES = {15699: 320, 15700: 210}

# The manual and the passive skills of the guild war, from the stage of this number on.
WAR_SKILLS = {
    9: [51025, 51027, 51018, 51038, 51034],
    5: [51025, 51027, 51038, 51034],
    1: [51025, 51038],
}

BIOGRAPHY_TYPES = TYPE_CYCLE[34:] + TYPE_CYCLE[:39] + [320, 210]
BASIC_SET_SIZES = {20: (2, 2, 2), 25: (3, 2, 2)}  # by level; whole above

# In their trials the heroes of the categories 37 to 46 borrow the first skills of these.
TRIAL_LENDERS = dict(zip(range(37, 47), (34, 35, 36, 1, 2, 3, 4, 5, 6, 7)))
TRIAL_LEVELS = {1: 40, 2: 50, 3: 120}  # by quality


def card_with(card_id):
    return hero_cards().rows[card_id]


def guild_monster(line, stage, level, position, skills):
    card = card_with(LAST_GUILD_MODELS.get(line.id, cycled(MODEL_CYCLE, position)))
    monster_type = LAST_GUILD_TYPES.get(line.id, cycled(TYPE_CYCLE, position))
    return Monster(line.id, stage, card, level, monster_type, ultimate(card, level) + skills)


def guild_war():
    ranks = [rank for rank in facts('stages/guild') for _ in range(6 + (rank.number - 1) % 4)]
    for line, rank in zip(facts('monsters/guild_war'), ranks, strict=True):
        shared = next(skills for first, skills in WAR_SKILLS.items() if rank.number >= first)
        skills = numbers(line.auto) + shared + [line.lastPassive]
        stage = FIRST_WAR_STAGE + rank.number - 1
        yield guild_monster(line, stage, rank.warLevel, line.id - WAR_CYCLE_START, skills)


def guild():
    ranks = [rank for rank in facts('stages/guild') for _ in range(5)]
    for line, rank in zip(facts('monsters/guild'), ranks, strict=True):
        stage, position = FIRST_GUILD_STAGE + rank.number - 1, line.id - GUILD_CYCLE_START
        yield guild_monster(line, stage, rank.level, position, numbers(line.skills))


def biography_skills(line, level):
    if line.kit:
        return kit_skills(kit_named(line.kit))
    basic = next(basic for basic in facts('monsters/basic_sets') if basic.set == line.set)
    return kit_skills(basic, BASIC_SET_SIZES.get(level, (3, 3, 2))) + numbers(line.lastPassive)


def biographies():
    stages = {stage.id: stage for stage in biography_stages()}
    lines = facts('monsters/biographies')
    last_of_stage = {line.stage: line for line in lines}
    for position, line in enumerate(lines):
        stage, card = stages[line.stage], lowest_card(line.model)
        level = stage.biography.level
        yield Monster(
            line.id,
            stage.id,
            card,
            level,
            cycled(BIOGRAPHY_TYPES, position),
            ultimate(card, level) + biography_skills(line, level),
            mark='boss' if stage.is_last and line is last_of_stage[stage.id] else '',
        )


def zodiac():
    templates = facts('monsters/zodiac')
    places = [stage for stage in zodiac_stages() for _ in range(3)]
    for position, stage in enumerate(places):
        line = cycled(templates, position)
        card = lowest_card(line.model)
        skills = ultimate(card, stage.level) + numbers(line.skills)
        monster_id = templates[0].id + position
        yield Monster(monster_id, stage.id, card, stage.level, line.type, skills, line.tier)


def team_scenes():
    lines = {line.id: line for line in facts('monsters/team_scenes')}
    for line in lines.values():
        card, skills = card_with(line.card), numbers(line.skills)
        if line.skills.startswith('='):
            skills = numbers(lines[skills[0]].skills)
        skills = (numbers(line.ultimate) or ultimate(card, line.level)) + skills
        yield Monster(
            line.id, line.stage, card, line.level, line.type, skills, line.tier, line.mark
        )


def trial_skills(card):
    lender = TRIAL_LENDERS.get(card['category'])
    line = facts('monsters/trials')[(lender or card['category']) - 1]
    return numbers(line.first if lender or card['quality'] == 1 else line.later)


def trial_heroes():
    for trial in trials():
        card = card_with(trial.card)
        level = TRIAL_LEVELS[card['quality']]
        own_type = 100 * card['attrType1'] + 10 * card['attrType2']
        skills = ultimate(card, level) + trial_skills(card)
        yield Monster(trial.monster, trial.id, card, level, own_type, skills, tier=3, mark='boss')


def irregular():
    for line in facts('monsters/irregular'):
        yield Monster(
            line.id,
            line.stage,
            card_with(line.card),
            line.level,
            line.type,
            numbers(line.skills),
            model_level=line.modelLevel,
            ais=numbers(line.ais),
        )


def monsters():
    families = guild_war, guild, biographies, zodiac, team_scenes, trial_heroes, irregular
    return [monster for family in families for monster in family()]
