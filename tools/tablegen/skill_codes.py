"""The codes that skills and their AI records share, as in src/cfg/enums.h, and skills' ids."""

from tablegen.cells import one_of

SELF, ENEMY = 1, 2
BUREAU_START, ATTACK, ATTACK_APPEND, BEAT_BACK, MANUAL, UNIQUE = 10, 30, 40, 50, 60, 70

# Effects name skills by category: gloom strengthens 6, and a refresh readies 8, the arts of war.
CATEGORIES = {'steel': 8, 'wind': 8, 'lightning': 8, 'ice': 2, 'fire': 3, 'holy': 4}
CATEGORIES |= {'poison': 6, 'dark': 6}
ELEMENT = one_of(CATEGORIES)

ULTIMATE_IDS, ULTIMATE_LEVELS = range(54001, 55001), 10
FIRST_OF_ULTIMATE = one_of(ULTIMATE_IDS[::ULTIMATE_LEVELS], 'one of 54001, 54011 ... 54991')

# The rows of ceffect and croleskillai were dealt out among these skills, one after the other. Any
# other skill stands outside that order, so that adding it moves nothing. Never extend these runs.
FIRST_COMMON_SKILLS = (
    *range(50001, 50007),
    *range(51001, 51043),
    *range(53001, 53027),
    *range(56004, 56013),
)
FIRST_SKILLS = {*FIRST_COMMON_SKILLS, *range(52001, 52189), *range(54001, 54491)}
