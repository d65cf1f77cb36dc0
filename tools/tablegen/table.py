"""Reading the facts of content/ and writing tables in the format of cfg/."""

import re
from functools import cache
from pathlib import Path
from types import SimpleNamespace

ROOT = Path(__file__).resolve().parents[2]
CFG = ROOT / 'cfg'
CONTENT = ROOT / 'content'


@cache
def facts(name):
    """The lines of content/<name>.tsv as objects with one attribute a column.

    Lines that begin with # are comments; the first other line names the columns. A cell of digits
    becomes a number, and \\n a line feed. Cells missing at the end of a line are empty.
    """
    lines = (CONTENT / f'{name}.tsv').read_text(encoding='utf-8').split('\n')
    numbered = [(n, line.split('\t')) for n, line in enumerate(lines, 1) if line[:1] not in '#']
    (_, columns), *rows = numbered
    found = []
    for number, cells in rows:
        if len(cells) > len(columns):
            raise SystemExit(f'content/{name}.tsv:{number}: more cells than columns')
        cells += [''] * (len(columns) - len(cells))
        found.append(SimpleNamespace(**dict(zip(columns, map(_fact, cells)))))
    return found


@cache
def hand_written(name):
    """The rows of a table of cfg/ that no module writes, by id, in the form of facts()."""
    columns, _, *rows = (CFG / f'{name}.tsv').read_text(encoding='utf-8').splitlines()
    cells = (zip(columns.split('\t'), map(_fact, row.split('\t'))) for row in rows)
    return {row.id: row for row in (SimpleNamespace(**dict(pairs)) for pairs in cells)}


def _fact(cell):
    return int(cell) if re.fullmatch('0|[1-9][0-9]*', cell) else cell.replace('\\n', '\n')


def numbers(cell):
    """The numbers of a fact such as "1,2,3" or "1 2 3"."""
    return [int(number) for number in re.findall('[0-9]+', str(cell))]


def even_shares(total, count):
    """Equal chances that add up to the total: the first takes what does not divide."""
    share, rest = divmod(total, count)
    return [share + rest] + [share] * (count - 1)


def in_band(bands, number):
    """The value of the band that holds the number. The keys are the bands' first numbers."""
    return bands[max(first for first in bands if first <= number)]


class Table:
    """A table to write. `columns` reads "id name:text open:bool gifts:cpropgift[16]"; a column
    without a kind is an int. Lists are sequences, records are tuples."""

    def __init__(self, name, columns):
        self.name = name
        self.kinds = {
            column: kind or 'int' for column, _, kind in (c.partition(':') for c in columns.split())
        }
        self.rows = {}

    def add(self, **values):
        """Adds a row; a column that is not given stays empty."""
        if unknown := values.keys() - self.kinds.keys():
            raise ValueError(f'{self.name} has no column {", ".join(sorted(unknown))}')
        if values['id'] in self.rows:
            raise ValueError(f'{self.name} has row {values["id"]} already')
        self.rows[values['id']] = values
        return values

    def text(self):
        lines = [self.kinds.keys(), self.kinds.values()]
        for _, row in sorted(self.rows.items()):
            lines.append([_cell(row.get(column), kind) for column, kind in self.kinds.items()])
        return ''.join('\t'.join(line) + '\n' for line in lines)


def _cell(value, kind):
    if value is None:
        return ''
    if '[' not in kind:
        return _scalar(value)
    entries = list(value)
    while entries and not kind.endswith('[]') and _is_empty(entries[-1]):
        entries.pop()
    if kind.startswith(('int[', 'bool[')):
        return ','.join(map(_scalar, entries))
    return ';'.join('' if _is_empty(entry) else ','.join(map(_field, entry)) for entry in entries)


def _is_empty(entry):
    return not any(entry) if isinstance(entry, (tuple, list)) else not entry


def _scalar(value):
    if isinstance(value, bool):
        return 'true' if value else 'false'
    return str(value).replace('\\', '\\\\').replace('\n', '\\n').replace('\t', '\\t')


def _field(value):
    return _scalar(value).replace(',', '\\,').replace(';', '\\;')
