"""The shape of the main story: its chapters, and the kind and place of each stage."""

from dataclasses import dataclass
from functools import cache
from types import SimpleNamespace

from tablegen.table import CONTENT, facts, numbers

NORMAL, ELITE, NIGHTMARE, ABYSS = 1, 6, 7, 8
FIRST_FULL_CHAPTER = 4  # earlier ones have no nightmare or abyss stages, and one elite stage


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
    def is_blood_fight(self):
        return self.kind == NORMAL and self.position in numbers(self.chapter.bloodFights)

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


def chapter_facts(folder):
    """The lines of every chapter's file in a folder of content/."""
    files = sorted((CONTENT / folder).glob('chapter_*.tsv'))
    return [line for file in files for line in facts(f'{folder}/{file.stem}')]
