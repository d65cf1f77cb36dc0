"""citemcoat: every hero at every quality, and the figures that are no hero."""

from functools import cache

from tablegen.hero_stats import ATTRIBUTE_TYPES, statistics
from tablegen.item import COAT, FROM_FRAGMENTS, FROM_SOURCE, ItemTable, source
from tablegen.roster import WEAPON_TYPES, card_id, evolution_skills, hero_named, is_starting
from tablegen.table import facts, numbers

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
LARGE_VARIANTS = {27001: 'krut', 27002: 'wanon', 27003: 'suthon', 27004: 'chala', 27005: 'ngao'}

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
    materials = next(line for line in facts('evolution') if line.word == hero.word)
    columns = dict(evolutionNeedItems=numbers(getattr(materials, f'quality{quality}', '')))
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
    advances = any(form.word == hero.word for form in facts('advanced_forms'))
    matches = (match.id for match in facts('combinations') if hero.word in match.members.split())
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
        matchId=next(matches, 0),
    )


def main_lines():
    return [hero_card(hero, quality) for hero in facts('heroes') for quality in range(1, 8)]


def story_twins():
    """The last ten heroes speak in the story through a quality-3 card that nobody can own."""
    for twin, hero in enumerate(facts('heroes')[-10:], 21251):
        yield hero_card(hero, 3) | FROM_NOWHERE | NO_EVOLUTION | dict(id=twin)


def large_variants():
    for variant, word in LARGE_VARIANTS.items():
        card = hero_card(hero_named(word), 4)
        yield card | NO_EVOLUTION | dict(id=variant, obtainWay=FROM_SOURCE, scale=150)


def advanced_card(form, quality):
    hero = hero_named(form.word)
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
    # The first line opens with a second quality-2 card of its hero, which evolves as the usual one.
    opening = hero_card(hero_named(facts('advanced_forms')[0].word), 2)
    yield opening | FROM_EVENTS | dict(id=28001, kind=2)
    for form in facts('advanced_forms'):
        yield from (advanced_card(form, quality) for quality in range(3, 8))


def borrowed(cell, column, rows):
    """The cell itself or, where it reads "=20252", that column of that row."""
    cell = str(cell)
    return rows[int(cell[1:])][column] if cell.startswith('=') else cell


def model_cards():
    lines = {model.id: vars(model) for model in facts('models')}
    for model, line in lines.items():
        word, name, weapon, story = (
            borrowed(line[column], column, lines) for column in ('word', 'name', 'weapon', 'story')
        )
        quality = (model - 20001) // 500 + 1
        yield plain_card(quality, 'PA', MODEL_ULTIMATE) | figure(word) | dict(
            id=model,
            name=name,
            description=story,
            origin=story,
            weaponType=WEAPON_TYPES[weapon],
            kind=line['kind'],
        )


def show_models(hero_rows):
    for model in facts('show_models'):
        yield plain_card(3, 'PA', 0) | dict(
            id=model.id,
            name=model.name,
            resId=model.word,
            icon='ceshi1',
            bindType=1,
            description=model.description,
            origin=borrowed(model.origin, 'origin', hero_rows),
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
        for card in family:
            table.add(**card | DEPARTURES.get(card['id'], {}))
    return table


@cache
@cache
def lowest_card(word):
    """The first card that shows a figure: a hero's card of quality 1, or a model card."""
    cards = (card for _, card in sorted(hero_cards().rows.items()))
    return next(card for card in cards if card['resId'].removeprefix('chuji_') == word)


def tables():
    return [hero_cards()]
