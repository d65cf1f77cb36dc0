"""The shape of the campaign: its chapters, and the id, kind and place of each stage."""

from dataclasses import dataclass
from functools import cache
from string import Formatter
from types import SimpleNamespace

from tablegen.art import MAP
from tablegen.cells import (
    ITEM,
    LEVEL,
    NUMBER,
    POSITIVE,
    TEXT,
    Unwanted,
    between,
    found_in,
    list_of,
    matching,
    optional,
    parts,
)
from tablegen.facts import Facts, Line
from tablegen.hero_cards import CARD

NORMAL, ELITE, NIGHTMARE, ABYSS = 1, 6, 7, 8
FIRST_FULL_CHAPTER = 4  # earlier ones have no nightmare or abyss stages, and one elite stage
IDS_A_CHAPTER = 100

# By chapter, how many normal stages it had when its ids were laid out. Saved games hold those ids,
# so these figures stay as they are when a stage is added.
BLOCKS = dict(enumerate((12, 20, 20, 20, 25, 25, 30, 30, 30, 30, 25, 25, 25, 25, 25, 20), 1))

GOLD_CHAPTER_ID, GOLD_STAGE_IDS = 21001, (18001, 18002, 18003)
FIRST_GUILD_STAGE, FIRST_WAR_STAGE = 15001, 15501
FIRST_BIOGRAPHY_STAGE, FIRST_BIOGRAPHY_SCENARIO = 16001, 20301
FIRST_ZODIAC_STAGE = 19001
TEAM_SCENE_SETS = {40: range(18501, 18506), 80: range(18751, 18756)}  # by the level in the name

# The trials in the order of their monsters: the first stage, then its runs of hero cards.
FIRST_TRIAL_MONSTER = 18561
TRIAL_RUNS = {
    17001: [(20001, 20036)],
    17101: [(20501, 20510), (20517, 20536), (20511, 20516)],
    17201: [(21001, 21010), (21027, 21036), (21021, 21026), (21011, 21020)],
    17037: [(20038, 20047)],
    17137: [(20538, 20547)],
}

CHAPTERS = Facts(
    'chapters',
    dict(
        number=POSITIVE,
        name=TEXT,
        stages=between(1, IDS_A_CHAPTER),
        bossEvery=POSITIVE,
        bloodFights=list_of(POSITIVE, least=0),
        money=between(0, 1_000_000),
        exp=between(0, 1_000_000),
        hardExp=optional(between(0, 1_000_000)),
        rewards=list_of(parts('stars:item', POSITIVE, ITEM, mark=':'), 3, 3),
    ),
    needs=BLOCKS,
    closed='a further chapter takes a block in tools/tablegen/campaign.py',
)


@dataclass(frozen=True, eq=False)
class Stage:
    """`position` counts within the stages of one kind, from 1."""

    id: int
    chapter: Line
    kind: int
    position: int

    @property
    def is_boss(self):
        return self.kind == ELITE or self.position % self.chapter.bossEvery == 0

    @property
    def is_at_blood_fight(self):
        """A blood fight, or one of its harder kinds."""
        return self.kind != ELITE and self.position in self.chapter.bloodFights

    @property
    def is_blood_fight(self):
        return self.kind == NORMAL and self.is_at_blood_fight

    @property
    def is_first_elite(self):
        return self.kind == ELITE and self.position == 1

    @property
    def stars_needed(self):
        return {NORMAL: 0, NIGHTMARE: 1, ABYSS: 2, ELITE: self.position - 1}[self.kind]

    def sibling(self, kind):
        """The id of the same fight in another kind."""
        return stages_of(self.chapter)[kind, self.position].id


def chapter_id(chapter):
    return 20000 + chapter.number


@cache
def stages_of(chapter):
    """By kind and position. A chapter has a hundred ids. The block of each kind and the elite
    stages follow one another; then comes each later stage with its harder kinds."""
    is_full = chapter.number >= FIRST_FULL_CHAPTER
    kinds, elites = ((NORMAL, NIGHTMARE, ABYSS), (1, 2, 3)) if is_full else ((NORMAL,), (1,))
    block, room = BLOCKS[chapter.number], (IDS_A_CHAPTER - len(elites)) // len(kinds)
    chapter.require(
        block <= chapter.stages <= room,
        f'`stages` has "{chapter.stages}"; wanted a number from {block} to {room}',
    )
    chapter.require(
        max(chapter.bloodFights, default=0) <= chapter.stages,
        f'wanted `bloodFights` among the {chapter.stages} stages',
    )
    positions = range(1, chapter.stages + 1)
    places = [(kind, position) for kind in kinds for position in positions[:block]]
    places += [(ELITE, position) for position in elites]
    places += [(kind, position) for position in positions[block:] for kind in kinds]
    first = 10001 + IDS_A_CHAPTER * (chapter.number - 1)
    return {place: Stage(stage, chapter, *place) for stage, place in enumerate(places, first)}


@cache
def main_stages():
    """By id."""
    return {stage.id: stage for chapter in CHAPTERS for stage in stages_of(chapter).values()}


STAGE = found_in(main_stages, 'a stage of the story; `stages` in content/chapters.tsv counts them')

NOTICES = Facts(
    'functions',
    dict(
        id=POSITIVE,
        funcType=POSITIVE,
        stage=STAGE,
        icon=matching(r'\w+/\w+', 'a picture as folder/name'),
        title=TEXT,
        tips=optional(TEXT),
    ),
    unique=('stage',),
    needs=range(60001, 60021),
)


def map_from(text):
    """A kind of cell: "houshan", or "7:houshan" for a map from that position on."""
    position, colon, name = text.rpartition(':')
    return POSITIVE(position) if colon else 1, MAP(name)


def stage_names(text):
    try:
        fields = {field[1:] for field in Formatter().parse(TEXT(text)) if field[1] is not None}
    except ValueError:
        fields = None
    known = {('title', '', None), ('hero', '', None), ('n', '', None), ('n', '02', None)}
    if fields is None or fields - known:
        raise Unwanted(text, 'a text with no braces but {title}, {hero}, {n} and {n:02}')
    return text


BIOGRAPHIES = Facts(
    'biographies',
    dict(
        number=POSITIVE,
        card=CARD,
        after=STAGE,
        first=between(FIRST_BIOGRAPHY_STAGE, 16900),
        stages=between(1, 99),
        title=optional(TEXT),
        level=LEVEL,
        money=NUMBER,
        maps=list_of(map_from),
        names=stage_names,
    ),
    first=1,
    needs=range(1, 14),
)


@cache
def biography_stages():
    """By id."""
    stages = {}
    for told in BIOGRAPHIES:
        for place, stage in enumerate(range(told.first, told.first + told.stages), 1):
            if stage in stages:
                raise stages[stage].biography.mistake(
                    f'wanted `stages` that end before {stage}, which is a stage of {told.where}'
                )
            stages[stage] = SimpleNamespace(
                id=stage,
                biography=told,
                position=place,
                is_last=place == told.stages,
                scenario=FIRST_BIOGRAPHY_SCENARIO + stage - FIRST_BIOGRAPHY_STAGE,
            )
    return stages


GUILD_RANKS = Facts(
    'stages/guild',
    dict(number=between(1, 60), level=LEVEL, warLevel=LEVEL),
    first=1,
    needs=range(1, 41),
)
SIGNS = Facts(
    'stages/zodiac',
    dict(number=POSITIVE, name=TEXT, exp=NUMBER, levels=list_of(LEVEL, 9, 9)),
    needs=range(1, 13),
    closed='the zodiac has twelve signs',
)


def zodiac_stages():
    places = [(sign, *place) for sign in SIGNS for place in enumerate(sign.levels, 1)]
    return [
        SimpleNamespace(id=stage, sign=sign, position=position, level=level)
        for stage, (sign, position, level) in enumerate(places, FIRST_ZODIAC_STAGE)
    ]


def trial_cards(first_stage):
    """The cards of a series of trials, in its order."""
    return [card for low, high in TRIAL_RUNS[first_stage] for card in range(low, high + 1)]


def trials():
    places = [place for first in TRIAL_RUNS for place in enumerate(trial_cards(first), first)]
    return [
        SimpleNamespace(id=stage, card=card, monster=monster)
        for monster, (stage, card) in enumerate(places, FIRST_TRIAL_MONSTER)
    ]


LADDER = Facts('fight_power', dict(level=LEVEL, power=POSITIVE), looked_up=True)


def fight_power(monster, thirds=3):
    return LADDER.line_for(monster.line, monster.level).power * thirds // 3
