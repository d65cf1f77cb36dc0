"""ceffect: what skills leave on a fighter. One line of facts gives all rows that act alike."""

import itertools
import re
from collections import Counter
from functools import cache

from tablegen.cells import (
    NUMBER,
    POSITIVE,
    TEXT,
    WORD,
    Unwanted,
    between,
    flag,
    list_of,
    one_of,
    optional,
)
from tablegen.facts import Facts
from tablegen.skill_codes import FIRST_SKILLS, ULTIMATE_LEVELS
from tablegen.table import Table

COLUMNS = """id name:text type category isDeBuff:bool processPoint triggerParam removeIdDetached
    spGet effectCA:text triggerCA:text follow:bool durationType durationParam:text
    param0:text param1:text param2:text param3:text"""

DURATION_TYPES = {'duel': 0, 'once': 1, 'time': 2, 'uses': 3, 'spent': 4}
NEVER, ROUND_START, DEADED = 1, 20, 170
PROCESS_POINTS = {**dict.fromkeys((11, 34, 52, 57), ROUND_START), 37: DEADED}

# The ids of the effects of each kind of skill.
ROLE, PETS, ULTIMATES, HEROES = (
    range(60001, 60150),
    range(60150, 61000),
    range(61001, 62000),
    range(64001, 65000),
)
SCRIPTED = range(63001, 64000)
UNASSIGNED = range(60057, 60150)

# What cleaners and wards name with @: harmful effects of these kinds, the worst kinds first; how
# many of them; and how many ids the list keeps free for effects to come.
WORST_FIRST = 1, 11, 34, 64, 68, 20, 55, 40, 2, 51, 53, 56
ID_LISTS = {
    '@ills': (WORST_FIRST, 125, 0),
    '@most_ills': (WORST_FIRST, 120, 0),
    '@lingering': ((11, 34), 31, 0),
    '@pet_stuns': ((1,), 4, 16),
    '@pet_cheer': ((55, 20), 15, 24),
    '@pet_bathe': ((20, 55), 13, 24),
}

# A formula of numbers and of the figures of src/battle/data/formula.cpp, or a list of numbers.
FIGURES = 'hp mp sp hpMax mpMax spMax hit evade attack defence critical tenacity velocity deDefence'
OPERAND = rf'[-(]*([0-9]+(\.[0-9]+)?|({"|".join(FIGURES.split())}|modelLevel)T?)\)*'
FORMULA = re.compile(rf'{OPERAND}([-+*/,]{OPERAND})*')
EFFECT_ID = between(60001, 64999)


def formula_cell(text):
    is_formula = FORMULA.fullmatch(text) and text.count('(') == text.count(')')
    if not (is_formula or text in ID_LISTS):
        raise Unwanted(text, f'a formula such as 3000-tenacity*2, or one of {", ".join(ID_LISTS)}')
    return text


def id_run(text):
    """A kind of cell: "60001", "60001-60003" or "60005>60006". It reads as ids, each with the id of
    the effect that leaves together with it, or 0."""
    first, mark, second = text.partition('>' if '>' in text else '-')
    first, second = EFFECT_ID(first), EFFECT_ID(second if mark else first)
    if mark == '>':
        return [(first, second)]
    if second < first:
        raise Unwanted(text, 'a run from the lower id to the higher')
    return [(effect_id, 0) for effect_id in range(first, second + 1)]


EFFECTS = Facts(
    'skills/effects',
    dict(
        word=WORD,
        ids=list_of(id_run),
        kind=POSITIVE,
        lasts=one_of(DURATION_TYPES),
        duration=optional(formula_cell),
        params=list_of(formula_cell, 0, 4),
        harm=flag('harm'),
        look=optional(WORD),
        trigger=optional(WORD),
        label=TEXT,
        category=optional(NUMBER),
        rage=optional(NUMBER),
    ),
)


def grows(line):
    """Whether a line has one row for each level of an ultimate skill."""
    return any('/' in param for param in line.params)


@cache
def links(line):
    """The ids of a line, each with the id of the effect that leaves together with it, or 0."""
    found = dict(itertools.chain(*line.ids))
    line.require(len(found) == sum(map(len, line.ids)), 'wanted each of the `ids` once')
    line.require(
        not grows(line) or len(found) == ULTIMATE_LEVELS,
        f'wanted {ULTIMATE_LEVELS} `ids` for `params` that grow with the level',
    )
    return found


@cache
def lines_by_id():
    return {effect_id: line for line in EFFECTS for effect_id in links(line)}


def chain(effect_id):
    """An effect and those that hang on it. A skill brings them all."""
    ids = [effect_id]
    while linked := links(line := lines_by_id()[ids[-1]])[ids[-1]]:
        line.require(
            linked in lines_by_id() and linked not in ids,
            f'`ids` has ">{linked}"; wanted an effect that does not lead back to this one',
        )
        ids.append(linked)
    return ids


class Allotment:
    """Hands the rows of each line out to the first skills that ask for them, in turn, and labels
    every row after the first skill that got it. Any other skill gets a row by its own id, and
    leaves turns and labels alone."""

    def __init__(self):
        self.labels = {}
        self._asked = Counter()

    def take(self, skill_id, line, family, label, level=1):
        """The ids that a skill lists for one word: rows of its own family where there are any."""
        ids = list(links(line))
        if grows(line):
            taken = chain(ids[level - 1])
        else:
            ids = [i for i in ids if i in family] or ids
            turn = self._asked[line, family] if skill_id in FIRST_SKILLS else skill_id
            taken = chain(ids[turn % len(ids)])
        if skill_id in FIRST_SKILLS:
            self._asked[line, family] += 1
            for effect_id in taken:
                if effect_id in family:
                    self.labels.setdefault(effect_id, label)
        return taken


def id_list(name):
    kinds, length, free = ID_LISTS[name]
    harmful = (
        effect_id
        for kind in kinds
        for line in EFFECTS
        if line.kind == kind and line.harm
        for effect_id in links(line)
        if effect_id not in SCRIPTED
    )
    return ','.join(map(str, [*itertools.islice(harmful, length), *UNASSIGNED[:free]]))


def formula(fact, position):
    """A fact such as "5/6/7" has one value for each row of its line."""
    if fact in ID_LISTS:
        return id_list(fact)
    values = str(fact or 0).split('/')
    return values[position % len(values)]


def effect_table(labels):
    table = Table('ceffect', COLUMNS)
    for line in EFFECTS:
        line.require(
            bool(line.duration) == (line.lasts in ('time', 'uses')),
            'wanted a `duration` where it lasts for a time or for uses, and nowhere else',
        )
        params = (line.params + [''] * 4)[:4]
        for position, effect_id in enumerate(links(line)):
            linked = chain(effect_id)[1:]
            table.add(
                line,
                id=effect_id,
                name=labels.get(effect_id, line.label),
                type=line.kind,
                category=line.category,
                isDeBuff=bool(line.harm),
                processPoint=PROCESS_POINTS.get(line.kind, NEVER),
                removeIdDetached=linked[0] if linked else None,
                spGet=line.rage,
                effectCA=line.look,
                triggerCA=line.trigger,
                durationType=DURATION_TYPES[line.lasts],
                durationParam=formula(line.duration, position),
                **{f'param{n}': formula(param, position) for n, param in enumerate(params)},
            )
    return table
