"""What the monsters of all families are made of."""

from dataclasses import dataclass

from tablegen.cells import SKILL, WORD, between, list_of, matching, one_of, optional, parts
from tablegen.facts import Facts, Line

ULTIMATE_FROM_LEVEL = 20

# Most families take their types from this run, in the order of their ids.
TYPE_CYCLE = [
    *(210, 310, 120, 130, 120, 230, 320, 130, 210, 310, 120, 210, 320, 130, 230, 130, 120),
    *(310, 230, 130, 120, 320, 230, 210, 230, 310, 210, 130, 320, 120, 310, 230, 130, 310),
    *(230, 120, 230, 320, 210, 130, 320, 120, 310, 230, 130, 310, 230, 120, 230, 320, 130),
]

TYPE = one_of((100, 120, 130, 200, 210, 230, 300, 310, 320))
TIER, MARK = between(1, 3), optional(one_of(('boss', 'spare')))
MODEL_LEVEL = optional(between(0, 200))
SKILLS, GROUP = list_of(SKILL), list_of(SKILL, 3, 3)

KITS = Facts(
    'kits',
    dict(kit=WORD, auto=GROUP, manual=GROUP, passive=GROUP, type=optional(TYPE)),
    looked_up=True,
)
PART_OF_KIT = parts(
    'skill ids, or a kit with counts as in "krut 2+2+1"',
    KITS.named,
    matching(r'[0-3]\+[0-3]\+[0-3]', 'three counts of 0 to 3, as in 2+2+1'),
)


@dataclass
class Monster:
    line: Line  # to which a mistake about it is laid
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


def kit_skills(kit, counts=(3, 3, 3)):
    """The first auto, manual and passive skills of a kit."""
    groups = zip((kit.auto, kit.manual, kit.passive), counts, strict=True)
    return [skill for group, count in groups for skill in group[:count]]


def listed_skills(text):
    """A kind of cell: skill ids, or "krut 2+2+1" for so many of each group of a kit."""
    if not text[:1].isalpha():
        return SKILLS(text)
    kit, counts = PART_OF_KIT(text)
    return [int(skill) for skill in kit_skills(kit, map(int, counts.split('+')))]


def ultimate_at(card, rank):
    return card['superSkill'][rank - 1][0]


def ultimate(card, level, stars=0):
    """None or one skill: a rank for every ten levels, and half a rank for every star that the
    monster's stage needs. A show model has none."""
    skill = ultimate_at(card, min((level + 5 * stars) // 10 + 1, len(card['superSkill'])))
    return [skill] if skill and level >= ULTIMATE_FROM_LEVEL else []
