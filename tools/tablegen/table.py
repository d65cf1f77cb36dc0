"""Reading and writing tables in the format of cfg/."""

from functools import cache
from types import SimpleNamespace

from tablegen.cells import DIGITS
from tablegen.facts import ROOT, Place, text_lines

CFG = ROOT / 'cfg'


def read(name):
    """The rows of a table of cfg/, each with one attribute a column."""
    file = f'{name}.tsv'
    lines = [line.split('\t') for _, line in text_lines(file, 'cfg')]
    for number, cells in enumerate(lines, 1):
        Place(file, number, 'cfg').require(
            len(cells) == len(lines[0]), f'wanted {len(lines[0])} cells with tabs between them'
        )
    return [SimpleNamespace(**dict(zip(lines[0], map(_value, cells)))) for cells in lines[2:]]


@cache
def hand_written(name):
    """The rows of a table that no module writes, by id."""
    return {row.id: row for row in read(name)}


def _value(cell):
    return int(cell) if DIGITS.fullmatch(cell) else cell.replace('\\n', '\n')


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
        self._lines = {}

    def add(self, line=None, /, **values):
        """Adds a row; a column that is not given stays empty. `line` is the line of content/ that
        chose the row's id."""
        if unknown := values.keys() - self.kinds.keys():
            raise ValueError(f'{self.name} has no column {", ".join(sorted(unknown))}')
        row = values['id']
        if row in self.rows:
            raise self._taken(row, line, self._lines[row])
        self.rows[row], self._lines[row] = values, line
        return values

    def _taken(self, row, line, earlier):
        if not (line or earlier):
            return ValueError(f'{self.name} has row {row} already')
        other = earlier.where if line and earlier else 'a rule of tools/tablegen'
        return (line or earlier).mistake(
            f'wanted a free id; {other} gives row {row} of {self.name} too'
        )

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
    if type(value) is int:
        return str(value)
    if isinstance(value, bool):
        return 'true' if value else 'false'
    return str(value).replace('\\', '\\\\').replace('\n', '\\n').replace('\t', '\\t')


def _field(value):
    return _scalar(value).replace(',', '\\,').replace(';', '\\;')
