"""The pictures that the game's tables name, and what data/icons.tsv makes of each name."""

import re
from typing import NamedTuple

from core import table

from . import names

FOLDER = 'image/icon'
STAND_IN = 'missing'
NO_ICON = ('', '0')


class Entry(NamedTuple):
    path: str  # as the client asks for it
    words: str  # of icons/names.py; None if it is no icon
    named_by: str  # table and id of a row that names it
    quality: int


def picture_of(name):
    """The words for a name; None if something else draws it."""
    for rule in table.rows('icons'):
        found = re.fullmatch(rule['name'], name)
        if found and not rule['picture']:
            return None
        if found and names.exists(words := found.expand(rule['picture']).replace('_', ' ')):
            return words
    return STAND_IN


def named(row):
    """(name, path) of the pictures in a row: cells that are a path, and the column "icon"."""
    for column, cell in row.items():
        if cell.endswith('.png'):
            yield cell.removesuffix('.png'), cell
        elif column == 'icon' and cell not in NO_ICON:
            yield cell, f'{FOLDER}/{cell}.png'


def entries():
    """Every picture that the tables name, once."""
    found = {}
    for file in sorted(table.GAME.glob('*.tsv')):
        for row in table.game(file.stem):
            for name, path in named(row):
                quality = int(row.get('quality') or 0)
                if path not in found or (quality and not found[path].quality):
                    source = f'{file.stem} {row.get("id")}'
                    found[path] = Entry(path, picture_of(name), source, quality)
    return list(found.values())


def icons():
    return [entry for entry in entries() if entry.words]
