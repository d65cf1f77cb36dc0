"""The monsters of the stages beside the main story."""

from itertools import count

from tablegen.campaign import (
    FIRST_GUILD_STAGE,
    FIRST_WAR_STAGE,
    GOLD_STAGE_IDS,
    GUILD_RANKS,
    TEAM_SCENE_SETS,
    biography_stages,
    trials,
    zodiac_stages,
)
from tablegen.cells import (
    LEVEL,
    POSITIVE,
    SKILL,
    between,
    found_in,
    list_of,
    one_of,
    optional,
    or_borrowed,
    row_of,
)
from tablegen.facts import Facts
from tablegen.hero_cards import CARD, MODEL, hero_cards
from tablegen.monsters.monster import (
    KITS,
    MARK,
    MODEL_LEVEL,
    SKILLS,
    TIER,
    TYPE,
    TYPE_CYCLE,
    Monster,
    cycled,
    kit_skills,
    ultimate,
)
from tablegen.roster import HEROES, card_id, hero_word

MODEL_CYCLE = [card for card in range(20251, 20283) if card != 20257]

FIRST_WAR_MONSTER, FIRST_GUILD_MONSTER = 15001, 15501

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

BASIC_SET_SIZES = {20: (2, 2, 2), 25: (3, 2, 2)}  # by level; whole above

ZODIAC_TEMPLATE_IDS = range(19001, 19109)

# In their trials the heroes of the lines 38 to 47 borrow the first skills of these lines.
TRIAL_LENDERS = dict(zip(range(38, 48), (34, 35, 36, 1, 2, 3, 4, 5, 6, 7)))
TRIAL_LEVELS = {1: 40, 2: 50, 3: 120}  # by quality

WAR = Facts(
    'monsters/guild_war',
    dict(id=POSITIVE, auto=list_of(SKILL, 1, 3), lastPassive=SKILL),
    looked_up=True,
)
GUILD = Facts('monsters/guild', dict(id=POSITIVE, skills=SKILLS), looked_up=True)
BASIC_SETS = Facts(
    'monsters/basic_sets',
    dict(set=POSITIVE, **dict.fromkeys(('auto', 'manual', 'passive'), list_of(SKILL, 1, 3))),
    looked_up=True,
)
OF_BIOGRAPHIES = Facts(
    'monsters/biographies',
    dict(
        id=between(16001, 17999),
        stage=found_in(biography_stages, 'a stage that content/biographies.tsv counts'),
        model=MODEL,
        type=TYPE,
        kit=optional(KITS.named),
        set=optional(BASIC_SETS.named),
        lastPassive=optional(SKILL),
    ),
)
ZODIAC = Facts(
    'monsters/zodiac',
    dict(id=POSITIVE, model=MODEL, type=TYPE, tier=TIER, skills=SKILLS),
    needs=ZODIAC_TEMPLATE_IDS,
    closed='the later signs meet these monsters again',
)
TEAM_SCENES = Facts(
    'monsters/team_scenes',
    dict(
        id=between(18501, 18999),
        stage=one_of(stage for stages in TEAM_SCENE_SETS.values() for stage in stages),
        card=CARD,
        level=LEVEL,
        type=TYPE,
        tier=TIER,
        skills=or_borrowed(SKILLS),
        ultimate=optional(SKILL),
        mark=MARK,
    ),
)
TRIALS = Facts('monsters/trials', dict(hero=hero_word, first=SKILLS, later=SKILLS), looked_up=True)
IRREGULAR = Facts(
    'monsters/irregular',
    dict(
        id=between(18001, 19999),
        stage=optional(one_of(GOLD_STAGE_IDS)),
        card=CARD,
        level=LEVEL,
        modelLevel=MODEL_LEVEL,
        type=TYPE,
        skills=list_of(SKILL, least=0),
        ais=list_of(row_of('cskillai'), least=0),
    ),
    needs=range(19992, 20000),
)


def guild_monster(rank, monster_id, stage, level, position, skills):
    card = hero_cards().rows[LAST_GUILD_MODELS.get(monster_id, cycled(MODEL_CYCLE, position))]
    monster_type = LAST_GUILD_TYPES.get(monster_id, cycled(TYPE_CYCLE, position))
    skills = ultimate(card, level) + skills
    return Monster(rank, monster_id, stage, card, level, monster_type, skills)


def guild_war():
    ranks = [rank for rank in GUILD_RANKS for _ in range(6 + (rank.number - 1) % 4)]
    for monster_id, rank in zip(count(FIRST_WAR_MONSTER), ranks):
        line = WAR.line_for(rank, monster_id)
        shared = next(skills for first, skills in WAR_SKILLS.items() if rank.number >= first)
        skills = line.auto + shared + [line.lastPassive]
        stage, position = FIRST_WAR_STAGE + rank.number - 1, monster_id - WAR_CYCLE_START
        yield guild_monster(rank, monster_id, stage, rank.warLevel, position, skills)


def guild():
    ranks = [rank for rank in GUILD_RANKS for _ in range(5)]
    for monster_id, rank in zip(count(FIRST_GUILD_MONSTER), ranks):
        skills = GUILD.line_for(rank, monster_id).skills
        stage, position = FIRST_GUILD_STAGE + rank.number - 1, monster_id - GUILD_CYCLE_START
        yield guild_monster(rank, monster_id, stage, rank.level, position, skills)


def biography_skills(line, level):
    line.require(bool(line.kit) != bool(line.set), 'wanted either a `kit` or a `set`')
    if line.kit:
        line.require(not line.lastPassive, 'wanted no `lastPassive` beside a `kit`')
        return kit_skills(line.kit)
    skills = kit_skills(line.set, BASIC_SET_SIZES.get(level, (3, 3, 2)))
    return skills + [line.lastPassive] if line.lastPassive else skills


def biographies():
    last_of_stage = {line.stage.id: line for line in OF_BIOGRAPHIES}
    for line in OF_BIOGRAPHIES:
        stage, level = line.stage, line.stage.biography.level
        yield Monster(
            line,
            line.id,
            stage.id,
            line.model,
            level,
            line.type,
            ultimate(line.model, level) + biography_skills(line, level),
            mark='boss' if stage.is_last and line is last_of_stage[stage.id] else '',
        )


def zodiac():
    places = [stage for stage in zodiac_stages() for _ in range(3)]
    for position, stage in enumerate(places):
        line = ZODIAC[cycled(ZODIAC_TEMPLATE_IDS, position)]
        skills = ultimate(line.model, stage.level) + line.skills
        monster_id = ZODIAC_TEMPLATE_IDS[0] + position
        yield Monster(
            stage.sign, monster_id, stage.id, line.model, stage.level, line.type, skills, line.tier
        )


def team_scenes():
    for line in TEAM_SCENES:
        card, level = line.card, line.level
        first = [line.ultimate] if line.ultimate else ultimate(card, level)
        skills = first + TEAM_SCENES.cell(line, 'skills')
        yield Monster(
            line, line.id, line.stage, card, level, line.type, skills, line.tier, line.mark
        )


def trial_skills(hero, quality):
    lender = TRIAL_LENDERS.get(hero.line)
    line = TRIALS.line_for(hero, HEROES[lender or hero.line].word)
    return line.first if lender or quality == 1 else line.later


def trial_heroes():
    heroes = {card_id(hero, quality): hero for hero in HEROES for quality in TRIAL_LEVELS}
    for trial in trials():
        hero, card = heroes[trial.card], hero_cards().rows[trial.card]
        level = TRIAL_LEVELS[card['quality']]
        own_type = 100 * card['attrType1'] + 10 * card['attrType2']
        skills = ultimate(card, level) + trial_skills(hero, card['quality'])
        yield Monster(hero, trial.monster, trial.id, card, level, own_type, skills, 3, 'boss')


def irregular():
    for line in IRREGULAR:
        yield Monster(
            line,
            line.id,
            line.stage,
            line.card,
            line.level,
            line.type,
            line.skills,
            model_level=line.modelLevel,
            ais=line.ais,
        )


def monsters():
    families = guild_war, guild, biographies, zodiac, team_scenes, trial_heroes, irregular
    return [monster for family in families for monster in family()]
