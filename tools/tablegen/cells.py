"""The kinds of cells in content/. A kind is a function from a cell's text to its value."""

import re
from dataclasses import dataclass

DIGITS = re.compile('0|[1-9][0-9]{0,9}')
LARGEST = 100_000_000  # leaves room for the multiples of it that an int of cfg/ must hold


class Unwanted(Exception):
    """Of the text that was found, and of what is wanted in its place."""


class RowId(int):
    """The id of a row that `table` must have when all tables are made."""


@dataclass
class Borrowed:
    """What "=20252" means in place of a cell: the cell of the line or row with that id."""

    source: int


def between(low, high):
    def read(text):
        if not (DIGITS.fullmatch(text) and low <= int(text) <= high):
            raise Unwanted(text, f'a number from {low} to {high}')
        return int(text)

    return read


def matching(pattern, wanted):
    matches = re.compile(pattern).fullmatch

    def read(text):
        if not matches(text):
            raise Unwanted(text, wanted)
        return text.replace('\\n', '\n')

    return read


NUMBER, POSITIVE, LEVEL = between(0, LARGEST), between(1, LARGEST), between(1, 200)
TEXT = matching(r'.*\S.*', 'a text')
WORD = matching('[a-z][a-zA-Z0-9_]*', 'a word of the letters a-z, digits and _')


def one_of(choices, wanted=''):
    by_text = {str(choice): choice for choice in choices}

    def read(text):
        if text not in by_text:
            raise Unwanted(text, wanted or f'one of {", ".join(by_text)}')
        return by_text[text]

    return read


def found_in(values, wanted):
    """A key of the dictionary that `values()` gives. It reads as the key's value."""

    def read(text):
        key = int(text) if DIGITS.fullmatch(text) else text
        if key not in values():
            raise Unwanted(text, wanted)
        return values()[key]

    return read


def row_of(table):
    def read(text):
        if not DIGITS.fullmatch(text):
            raise Unwanted(text, f'the id of a row of {table}')
        row = RowId(text)
        row.table = table
        return row

    return read


ITEM, SKILL = row_of('citembase'), row_of('cskill')


def optional(kind):
    return lambda text: kind(text) if text else ''


def flag(word):
    return optional(one_of([word], f'"{word}" or nothing'))


def list_of(kind, least=1, most=None, mark=None):
    """Entries between blanks, or between another mark."""
    count = least if least == most else f'{least} to {most}' if most else f'{least} or more'

    def read(text):
        entries = text.split(mark) if text else []
        if len(entries) < least or most and len(entries) > most:
            marks = f'"{mark}"' if mark else 'blanks'
            raise Unwanted(text, f'{count} entries with {marks} between them')
        return [kind(entry) for entry in entries]

    return read


def parts(form, *kinds, mark=None):
    """One entry of each kind. `form` shows it, as in "stars:item"."""

    def read(text):
        entries = text.split(mark)
        if len(entries) != len(kinds):
            raise Unwanted(text, form)
        return tuple(kind(entry) for kind, entry in zip(kinds, entries))

    return read


def or_borrowed(kind):
    return lambda text: Borrowed(POSITIVE(text[1:])) if text[:1] == '=' else kind(text)
