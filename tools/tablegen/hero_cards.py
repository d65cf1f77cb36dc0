"""citemcoat: every hero at every quality, and the figures that are no hero."""

from functools import cache

from tablegen.art import FIGURE
from tablegen.cells import (
    TEXT,
    Borrowed,
    between,
    flag,
    found_in,
    list_of,
    optional,
    or_borrowed,
    row_of,
)
from tablegen.facts import Facts
from tablegen.hero_combinations import combination_of
from tablegen.hero_stats import ATTRIBUTE_TYPES, statistics
from tablegen.item import COAT, FROM_FRAGMENTS, FROM_SOURCE, ItemTable, source
from tablegen.roster import (
    HERO,
    HEROES,
    STORY_TWINS,
    WEAPON,
    WEAPON_TYPES,
    card_id,
    evolution_skills,
    hero_word,
    is_starting,
)

COLUMNS = f"""
    resId:text stepResId:text eliteResId:text levelLimit levelLimitUnit
    attrType1 attrType2 attrType3 weaponType spUpperLimit {' '.join(statistics(1, 'PA'))}
    strengthLevelUpperLimit strengthNeedItem:ccoatstrengthneeditem[5] soulForceId soulForce
    canEvolution:bool evolutionNeedReputation evolutionItemId evolutionNeedItems:int[6]
    evolutionGainSkillId:int[4] unactiveGainSkillId:int[4] superSkill:csuperskill[10]
    gainSkillId replacedSkillId origin:text kind decompositeId weaponIdForFirstLottery scale
    category matchId powder composeNeedPowder
    hexSpeed hexFlare hexHurt hexContinuous hexDefense hexControl"""

# Levels from and to, core, reputation, soul force, diamonds. The last band lies inside the third:
# a reader takes the first band that holds the level.
STRENGTHENING = [
    (1, 10, 10042, 50, 10, 0),
    (11, 30, 10042, 50, 10, 24),
    (31, 60, 10043, 250, 80, 166),
    (61, 100, 10044, 1250, 400, 1125),
    (31, 40, 10045, 50, 1, 5000),
]
SKILL_BOOKS = [10032] * 3 + [10033] * 3 + [10034] * 4
SKILL_BOOK_COUNTS = [1, 2, 4, 4, 5, 7, 7, 8, 10, 1]
EVOLUTION_REPUTATION = {1: 100, 2: 1000, 3: 5000, 4: 10000}
FIRST_LOTTERY_CARDS = {'P': 20509, 'A': 20504, 'S': 20507}
MODEL_ULTIMATE = 54471
COMPANION = 29999  # a second card of the first show model's figure

# First card, last card, and the fragment of the first; the others count on.
FRAGMENT_RUNS = [
    (20001, 20006, 190010),
    (20007, 20023, 190073),
    (20027, 20035, 190093),
    (20038, 20047, 190151),
    (20501, 20510, 190016),
    (20511, 20516, 190123),
    (20517, 20533, 190103),
    (20538, 20547, 190301),
    (21001, 21010, 190026),
    (21030, 21030, 190132),
    (21501, 21510, 190036),
]
LARGE_VARIANTS = {27001: 1, 27002: 2, 27003: 6, 27004: 9, 27005: 10}  # the line of the hero

FROM_EVOLUTION, FROM_EVENTS, FROM_MAGIC_ARRAY, FROM_NOWHERE = (
    source(row) | dict(fragmentId=None) for row in (211391, 211392, 211399, None)
)
NO_EVOLUTION = dict(
    canEvolution=False, evolutionNeedReputation=None, evolutionItemId=None, evolutionNeedItems=None
)

# Cards that depart from the rule of their family.
DEPARTURES = {
    20258: dict(stepResId='0'),
    27001: dict(kind=4),
    28002: FROM_EVOLUTION,
    **dict.fromkeys((28012, 28013, 28022, 28023, 28032, 28033), {'evolutionNeedReputation': 10000}),
}

KIND, SIX_CARDS = between(1, 8), list_of(row_of('citemcoat'), 6, 6)
EVOLUTION = Facts(
    'evolution', dict(word=hero_word, **{f'quality{n}': SIX_CARDS for n in range(1, 6)})
)
OLDEST_FORM = 28002
ADVANCED_FORMS = Facts(
    'advanced_forms',
    dict(
        first=between(OLDEST_FORM, 28996),
        word=HERO,
        evolves=flag('yes'),
        kind=optional(between(1, 7)),
        name=optional(TEXT),
        weapon=optional(WEAPON),
        icon=optional(hero_word),
    ),
    unique=('word',),
    needs=(OLDEST_FORM, 28010, 28020, 28030),
)
MODELS = Facts(
    'models',
    dict(
        id=between(20251, 23500),
        word=or_borrowed(FIGURE),
        name=or_borrowed(TEXT),
        weapon=or_borrowed(WEAPON),
        kind=KIND,
        story=or_borrowed(TEXT),
    ),
    needs=(*range(20251, 20285), *range(20751, 20775)),
)
SHOW_MODELS = Facts(
    'show_models',
    dict(
        id=between(29002, 29999),
        word=FIGURE,
        name=TEXT,
        weapon=WEAPON,
        kind=KIND,
        description=TEXT,
        origin=or_borrowed(TEXT),
    ),
    needs=(*range(29002, 29016), COMPANION),
)


def figure(res_id):
    return dict(resId=res_id, icon=f'icon_{res_id}')


def plain_card(quality, attributes, ultimate):
    """What every card holds. `ultimate` is its ultimate skill at level 1, or 0 for none."""
    skills = range(ultimate, ultimate + 10) if ultimate else [0] * 10
    return dict(
        quality=quality,
        eliteResId='0',
        levelLimit=1,
        levelLimitUnit=1,
        attrType1=ATTRIBUTE_TYPES[attributes[0]],
        attrType2=ATTRIBUTE_TYPES[attributes[1]],
        spUpperLimit=150,
        strengthLevelUpperLimit=100,
        strengthNeedItem=STRENGTHENING,
        soulForceId=260001,
        superSkill=list(zip(skills, SKILL_BOOKS, SKILL_BOOK_COUNTS)),
        weaponIdForFirstLottery=FIRST_LOTTERY_CARDS[attributes[0]],
        scale=100,
        **statistics(quality, attributes),
        **FROM_NOWHERE,
        **NO_EVOLUTION,
    )


def way_to_obtain(hero, quality):
    card = card_id(hero, quality)
    for first, last, fragment in FRAGMENT_RUNS:
        if first <= card <= last:
            return dict(obtainWay=FROM_FRAGMENTS, fragmentId=fragment + card - first)
    if not hero.category and quality <= 3:
        return FROM_MAGIC_ARRAY
    return FROM_EVOLUTION if quality >= 3 else FROM_NOWHERE


def evolution(hero, quality):
    materials = EVOLUTION.line_for(hero, hero.word)
    columns = dict(evolutionNeedItems=getattr(materials, f'quality{quality}', []))
    if quality in EVOLUTION_REPUTATION:
        columns |= dict(
            canEvolution=True,
            evolutionNeedReputation=EVOLUTION_REPUTATION[quality],
            evolutionItemId=card_id(hero, quality + 1),
        )
    return columns


def hero_card(hero, quality):
    tier = min(quality, 4)
    skills = evolution_skills(hero)
    starts = is_starting(hero)
    advances = any(form.word is hero for form in ADVANCED_FORMS)
    return {
        **plain_card(quality, hero.attributes, hero.ultimate),
        **figure(f'chuji_{hero.word}' if starts else hero.word),
        **way_to_obtain(hero, quality),
        **evolution(hero, quality),
    } | dict(
        id=card_id(hero, quality),
        name=hero.name,
        description=hero.story,
        origin=hero.story,
        stepResId=f'gaoji_{hero.word}' if advances and not starts else '',
        weaponType=WEAPON_TYPES[hero.weapon],
        evolutionGainSkillId=skills[:tier],
        unactiveGainSkillId=[0] * tier + skills[tier:],
        kind=tier if starts else tier + 4,
        decompositeId=220000 + tier,
        category=hero.category,
        matchId=combination_of(hero),
    )


def main_lines():
    return [(hero, hero_card(hero, quality)) for hero in HEROES for quality in range(1, 8)]


def story_twins():
    for line, twin in STORY_TWINS.items():
        yield None, hero_card(HEROES[line], 3) | FROM_NOWHERE | NO_EVOLUTION | dict(id=twin)


def large_variants():
    for variant, line in LARGE_VARIANTS.items():
        card = hero_card(HEROES[line], 4)
        yield None, card | NO_EVOLUTION | dict(id=variant, obtainWay=FROM_SOURCE, scale=150)


def advanced_card(form, quality):
    hero = form.word
    card = hero_card(hero, quality) | (FROM_MAGIC_ARRAY if quality == 3 else FROM_EVOLUTION)
    card |= dict(
        id=form.first + quality - 3,
        name=form.name or hero.name,
        resId=f'gaoji_{hero.word}',
        icon=f'icon_gaoji_{form.icon or hero.word}',
        stepResId='0',
        bindType=1,
        weaponType=WEAPON_TYPES[form.weapon or hero.weapon],
    )
    if not form.evolves:
        return card | NO_EVOLUTION | dict(kind=8, decompositeId=220004)
    if card['canEvolution']:
        card['evolutionItemId'] = card['id'] + 1
    return card | dict(kind=form.kind if quality == 3 else form.kind + 1)


def advanced_forms():
    # The oldest form opens with a second quality-2 card of its hero, which evolves as usual.
    opening = hero_card(ADVANCED_FORMS[OLDEST_FORM].word, 2)
    yield None, opening | FROM_EVENTS | dict(id=28001, kind=2)
    for form in ADVANCED_FORMS:
        form.require(bool(form.evolves) == bool(form.kind), 'wanted both `evolves` and `kind`')
        yield from ((form, advanced_card(form, quality)) for quality in range(3, 8))


def model_cards():
    for model in MODELS:
        word, name, weapon, story = (
            MODELS.cell(model, column) for column in ('word', 'name', 'weapon', 'story')
        )
        block, place = divmod(model.id - 20001, 500)
        model.require(place >= 250, 'wanted an `id` that ends in 251 to 500, or 751 to 000')
        yield model, plain_card(block + 1, 'PA', MODEL_ULTIMATE) | figure(word) | dict(
            id=model.id,
            name=name,
            description=story,
            origin=story,
            weaponType=WEAPON_TYPES[weapon],
            kind=model.kind,
        )


def show_models(cards):
    for model in SHOW_MODELS:
        origin = model.origin
        if isinstance(origin, Borrowed):
            model.require(origin.source in cards, f'`origin` has "={origin.source}"; wanted a card')
            origin = cards[origin.source]['origin']
        yield model, plain_card(3, 'PA', 0) | dict(
            id=model.id,
            name=model.name,
            resId=model.word,
            icon='ceshi1',
            bindType=1,
            description=model.description,
            origin=origin,
            weaponType=WEAPON_TYPES[model.weapon],
            kind=model.kind,
        )


@cache
def hero_cards():
    table = ItemTable('citemcoat', COLUMNS, type=COAT, bindType=2, stackUpperLimit=1)
    families = (
        main_lines(),
        story_twins(),
        large_variants(),
        advanced_forms(),
        model_cards(),
        show_models(table.rows),
    )
    for family in families:
        for line, card in family:
            table.add(line, **card | DEPARTURES.get(card['id'], {}))
    return table


@cache
def cards_by_word():
    """The card that a word means: a hero's card of quality 1, or the model that states the word.
    A second model of a figure borrows its word, so that it cannot take the first one's place."""
    lines = {hero.word: (hero, card_id(hero, 1)) for hero in HEROES}
    for model in (*MODELS, *SHOW_MODELS):
        if not isinstance(model.word, Borrowed) and model.id != COMPANION:
            first, _ = lines.setdefault(model.word, (model, model.id))
            model.require(first is model, f'wanted its own `word`; {first.where} has it too')
    return {word: hero_cards().rows[card] for word, (_, card) in lines.items()}


CARD = found_in(lambda: hero_cards().rows, 'the id of a card (citemcoat)')
MODEL = found_in(cards_by_word, 'a `word` of content/heroes.tsv, models.tsv or show_models.tsv')


def tables():
    return [hero_cards()]
