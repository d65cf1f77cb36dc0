"""Kinds of cells that name something drawn in art/."""

import re
from functools import cache

from tablegen.cells import found_in
from tablegen.facts import text_lines


def drawn(pattern, wanted, *files):
    @cache
    def words():
        lines = (line for file in files for _, line in text_lines(file, 'art'))
        return {word: word for line in lines for word in re.findall(pattern, line)}

    return found_in(words, wanted)


FIRST_CELL = r'^(?!id\t)(\w+)\t'

HERO_FIGURE = drawn(FIRST_CELL, 'an `id` of art/data/heroes.tsv', 'data/heroes.tsv')
FIGURE = drawn(
    FIRST_CELL,
    'an `id` of art/data/people.tsv, beasts.tsv or leads.tsv',
    *('data/people.tsv', 'data/beasts.tsv', 'data/leads.tsv'),
)
MAP = drawn(r'^map_(\w+)\t', 'an `id` of art/data/maps.tsv without its "map_"', 'data/maps.tsv')
SKILL_SHAPE = drawn(r'^\[(\w+)\]', 'a [name] of art/shapes/skills.txt', 'shapes/skills.txt')
