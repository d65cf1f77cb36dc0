"""The heroes: where their cards stand and which skills they own."""

from functools import cache

from tablegen.art import HERO_FIGURE
from tablegen.cells import NUMBER, TEXT, between, found_in, one_of
from tablegen.facts import Facts
from tablegen.skill_codes import ELEMENT, FIRST_OF_ULTIMATE

WEAPON_TYPES = {'dual': 1, 'pike': 2, 'staff': 3, 'sword': 4, 'heavy': 5, 'box': 6}
WEAPON = one_of(WEAPON_TYPES)
STARTING_LINES = range(31, 36)

# Fragments, trials, prize pools and the atlas are made for these lines; later heroes are in none.
FIRST_LINES = range(1, 48)

# These lines speak in the story through a quality-3 card that nobody can own.
STORY_TWINS = dict(zip(range(38, 48), range(21251, 21261)))

HEROES = Facts(
    'heroes',
    dict(
        line=between(1, 249),
        word=HERO_FIGURE,
        name=TEXT,
        category=NUMBER,
        weapon=WEAPON,
        attributes=one_of(('PA', 'PS', 'AP', 'AS', 'SP', 'SA')),
        element=ELEMENT,
        ultimate=FIRST_OF_ULTIMATE,
        story=TEXT,
    ),
    unique=('word', 'category', 'ultimate'),
    first=1,
    needs=FIRST_LINES,
)


@cache
def heroes_by_word():
    return {hero.word: hero for hero in HEROES}


HERO = found_in(heroes_by_word, 'a `word` of content/heroes.tsv')


def hero_word(text):
    """The kind of a key that is a hero."""
    return HERO(text).word


def is_starting(hero):
    """One of the five that a new player chooses from."""
    return hero.line in STARTING_LINES


def card_id(hero, quality):
    """Each quality has a block of 500 ids. Below quality 4 the first 36 heroes stand rotated:
    the blocks open with the lines 31, 21 and 11."""
    place = hero.line
    if quality < 4 and place <= 36:
        place = (place - (41 - 10 * quality)) % 36 + 1
    return 20000 + 500 * (quality - 1) + place


def evolution_skills(hero):
    """The four skills that a hero gains at the qualities 1 to 4."""
    first = 52001 + 4 * (hero.line - 1)
    steps = (0, 1, 2, 3) if hero.category else (0, 1, 3, 2)
    return [first + step for step in steps]
