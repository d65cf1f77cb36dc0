"""The shape of the campaign: its chapters, and the id, kind and place of each stage."""

from dataclasses import dataclass
from functools import cache
from types import SimpleNamespace

from tablegen.table import CONTENT, facts, numbers

NORMAL, ELITE, NIGHTMARE, ABYSS = 1, 6, 7, 8
FIRST_FULL_CHAPTER = 4  # earlier ones have no nightmare or abyss stages, and one elite stage

GOLD_CHAPTER_ID = 21001
FIRST_GUILD_STAGE, FIRST_WAR_STAGE = 15001, 15501
FIRST_BIOGRAPHY_STAGE, FIRST_ZODIAC_STAGE = 16001, 19001

# The trials in the order of their monsters: the first stage, then its runs of hero cards.
FIRST_TRIAL_MONSTER = 18561
TRIAL_RUNS = {
    17001: [(20001, 20036)],
    17101: [(20501, 20510), (20517, 20536), (20511, 20516)],
    17201: [(21001, 21010), (21027, 21036), (21021, 21026), (21011, 21020)],
    17037: [(20038, 20047)],
    17137: [(20538, 20547)],
}


@dataclass(frozen=True)
class Stage:
    """`position` counts within the stages of one kind, from 1."""

    id: int
    chapter: SimpleNamespace
    kind: int
    position: int

    @property
    def is_boss(self):
        return self.kind == ELITE or self.position % self.chapter.bossEvery == 0

    @property
    def is_at_blood_fight(self):
        """A blood fight, or one of its harder kinds."""
        return self.kind != ELITE and self.position in numbers(self.chapter.bloodFights)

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
        stages = stages_of(self.chapter)
        return next(s.id for s in stages if (s.kind, s.position) == (kind, self.position))


def chapter_id(chapter):
    return 20000 + chapter.number


def stages_of(chapter):
    """Each chapter has a hundred ids; its kinds follow one another without a gap."""
    count = chapter.stages
    if chapter.number < FIRST_FULL_CHAPTER:
        runs = {NORMAL: count, ELITE: 1}
    else:
        runs = {NORMAL: count, NIGHTMARE: count, ABYSS: count, ELITE: 3}
    places = [(kind, position + 1) for kind, length in runs.items() for position in range(length)]
    first = 10001 + 100 * (chapter.number - 1)
    return [Stage(first + step, chapter, *place) for step, place in enumerate(places)]


@cache
def stage_with(stage_id):
    chapter = facts('chapters')[(stage_id - 10001) // 100]
    return next(stage for stage in stages_of(chapter) if stage.id == stage_id)


def biography_stages():
    places = [(told, step + 1) for told in facts('biographies') for step in range(told.stages)]
    return [
        SimpleNamespace(id=stage, biography=told, position=place, is_last=place == told.stages)
        for stage, (told, place) in enumerate(places, FIRST_BIOGRAPHY_STAGE)
    ]


def zodiac_stages():
    signs = facts('stages/zodiac')
    places = [(sign, *place) for sign in signs for place in enumerate(numbers(sign.levels), 1)]
    return [
        SimpleNamespace(id=stage, sign=sign, position=position, level=level)
        for stage, (sign, position, level) in enumerate(places, FIRST_ZODIAC_STAGE)
    ]


def trials():
    places = []
    for first, runs in TRIAL_RUNS.items():
        places += enumerate((card for low, high in runs for card in range(low, high + 1)), first)
    return [
        SimpleNamespace(id=stage, card=card, monster=monster)
        for monster, (stage, card) in enumerate(places, FIRST_TRIAL_MONSTER)
    ]


def fight_power(level, thirds=3):
    return next(step.power for step in facts('fight_power') if step.level == level) * thirds // 3


def chapter_facts(folder):
    """The lines of every chapter's file in a folder of content/."""
    files = sorted((CONTENT / folder).glob('chapter_*.tsv'))
    return [line for file in files for line in facts(f'{folder}/{file.stem}')]
