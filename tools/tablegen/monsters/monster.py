"""What the monsters of all families are made of."""

from dataclasses import dataclass
from functools import cache

from tablegen.table import facts, numbers

ULTIMATE_FROM_LEVEL = 20

# Most families take their types from this run, in the order of their ids.
TYPE_CYCLE = numbers("""
    210 310 120 130 120 230 320 130 210 310 120 210 320 130 230 130 120 310 230 130 120 320 230 210
    230 310 210 130 320 120 310 230 130 310 230 120 230 320 210 130 320 120 310 230 130 310 230 120
    230 320 130""")


@dataclass
class Monster:
    id: int
    stage: int
    card: dict
    level: int
    type: int
    skills: list
    tier: int = 1  # of its AIs
    mark: str = ''  # 'boss': has the boss's entrance; 'spare': its stage leaves it out
    model_level: int | str = ''  # where it does not follow from the level
    ais: list = ()  # where they do not follow from the skills


def cycled(run, position):
    return run[position % len(run)]


@cache
def kit_named(name):
    return next(kit for kit in facts('kits') if kit.kit == name)


def kit_skills(kit, counts=(3, 3, 3)):
    """The first auto, manual and passive skills of a kit."""
    groups = zip((kit.auto, kit.manual, kit.passive), counts, strict=True)
    return [skill for group, count in groups for skill in numbers(group)[:count]]


def listed_skills(cell):
    """Skill ids, or "krut 2+2+1": so many of each group of a kit."""
    name, _, counts = str(cell).partition(' ')
    return kit_skills(kit_named(name), numbers(counts)) if name.isalpha() else numbers(cell)


def ultimate_at(card, rank):
    return card['superSkill'][rank - 1][0]


def ultimate(card, level, stars=0):
    """None or one skill: a rank for every ten levels, and half a rank for every star that the
    monster's stage needs."""
    rank = min((level + 5 * stars) // 10 + 1, len(card['superSkill']))
    return [ultimate_at(card, rank)] if level >= ULTIMATE_FROM_LEVEL else []
