"""The 47 heroes: where their cards stand and which skills they own."""

from functools import cache

from tablegen.table import facts

WEAPON_TYPES = {'dual': 1, 'pike': 2, 'staff': 3, 'sword': 4, 'heavy': 5, 'box': 6}
STARTING_LINES = range(31, 36)


@cache
def hero_named(word):
    return next(hero for hero in facts('heroes') if hero.word == word)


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
