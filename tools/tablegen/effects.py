"""ceffect: what skills leave on a fighter. One line of facts gives all rows that act alike."""

import itertools
from collections import Counter
from functools import cache

from tablegen.table import Table, facts, numbers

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


def line_of(word):
    return {line.word: line for line in facts('skills/effects')}[word]


def grows(word):
    """Whether a line has one row for each level of an ultimate skill."""
    return '/' in str(line_of(word).params)


@cache
def links(word):
    """The ids of a line, each with the id of the effect that leaves together with it, or 0."""
    found = {}
    for entry in str(line_of(word).ids).split():
        first, *rest = numbers(entry)
        if '>' in entry:
            found[first] = rest[0]
        else:
            found.update(dict.fromkeys(range(first, max([first, *rest]) + 1), 0))
    return found


def chain(effect_id):
    """An effect and those that hang on it. A skill brings them all."""
    linked = next(
        links(e.word)[effect_id] for e in facts('skills/effects') if effect_id in links(e.word)
    )
    return [effect_id, *(chain(linked) if linked else [])]


class Allotment:
    """Hands the rows of each line out to the skills that ask for them, in turn, and labels every
    row after the first skill that got it."""

    def __init__(self):
        self.labels = {}
        self._asked = Counter()

    def take(self, word, family, label, level=1):
        """The ids that a skill lists for one word: rows of its own family where there are any."""
        ids = [i for i in links(word) if i in family] or list(links(word))
        if grows(word):
            taken = ids[level - 1]
        else:
            taken = ids[self._asked[word, family] % len(ids)]
            self._asked[word, family] += 1
        for effect_id in chain(taken):
            if effect_id in family:
                self.labels.setdefault(effect_id, label)
        return chain(taken)


def id_list(name):
    kinds, length, free = ID_LISTS[name]
    harmful = (
        effect_id
        for kind in kinds
        for line in facts('skills/effects')
        if line.kind == kind and line.harm
        for effect_id in links(line.word)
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
    for line in facts('skills/effects'):
        params = (str(line.params).split() + [''] * 4)[:4]
        for position, (effect_id, linked) in enumerate(links(line.word).items()):
            table.add(
                id=effect_id,
                name=labels.get(effect_id, line.label),
                type=line.kind,
                category=line.category,
                isDeBuff=bool(line.harm),
                processPoint=PROCESS_POINTS.get(line.kind, NEVER),
                removeIdDetached=linked or None,
                spGet=line.rage,
                effectCA=line.look,
                triggerCA=line.trigger,
                durationType=DURATION_TYPES[line.lasts],
                durationParam=formula(line.duration, position),
                **{f'param{n}': formula(param, position) for n, param in enumerate(params)},
            )
    return table
