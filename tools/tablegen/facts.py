"""The files of content/. Each is declared beside the code that uses it, with what its cells hold.

Whatever is wrong in one raises a Mistake that names a line, at the moment when the line is read or
looked up. Any other exception is a fault of this tool.
"""

from functools import cached_property
from pathlib import Path

from tablegen.cells import Borrowed, RowId, Unwanted

ROOT = Path(__file__).resolve().parents[2]
CONTENT = ROOT / 'content'


class Mistake(Exception):
    """Its text is all that the user sees: "<file>:<line>: <what is wanted>"."""


class Place:
    def __init__(self, file, number, folder='content'):
        self.where = f'{folder}/{file}:{number}'

    def mistake(self, text):
        return Mistake(f'{self.where}: {text}')

    def require(self, holds, text):
        if not holds:
            raise self.mistake(text)

    def read(self, column, kind, text):
        try:
            return kind(text)
        except Unwanted as unwanted:
            found, wanted = unwanted.args
            has = f'has "{found}"' if found else 'is empty'
            raise self.mistake(f'`{column}` {has}; wanted {wanted}') from None


class Line(Place):
    """A line of facts, with one attribute a column."""


def text_lines(file, folder='content'):
    """The numbered lines of a file."""
    try:
        lines = (ROOT / folder / file).read_bytes().splitlines()
    except OSError as failure:
        raise Place(file, 1, folder).mistake(f'wanted a file to read: {failure.strerror}') from None
    for number, line in enumerate(lines, 1):
        try:
            yield number, line.decode('utf-8-sig' if number == 1 else 'utf-8')
        except UnicodeDecodeError:
            raise Place(file, number, folder).mistake('wanted text in UTF-8') from None


def end_of(file):
    """Where a mistake is laid that is the lack of a line."""
    return Place(file, len(list(text_lines(file))) or 1)


def files_like(pattern):
    return sorted(path.relative_to(CONTENT).as_posix() for path in CONTENT.glob(pattern))


class Facts:
    """The lines of content/<name>.tsv, or of all files that a name with * matches.

    Blank lines and those that begin with # are skipped; the first other line names the columns.
    Cells missing at the end of a line are empty.

    columns    each with its kind of cells.py
    key        the column, or columns, by which a line is known; else the first
    unique     further columns in which no two lines may agree, unless on 0
    first      the keys count on from this number; the lines may stand in any order
    needs      keys on which this tool's rules or hand-written tables rely
    closed     why there can be no keys but those needed, in their order
    looked_up  a line gives no row by itself, so something must ask for it
    """

    declared = []

    def __init__(
        self, name, columns, key='', unique=(), first=0, needs=(), closed='', looked_up=False
    ):
        self.file, self.columns = f'{name}.tsv', columns
        self.key = (key or next(iter(columns))).split()
        self.unique, self.first, self.needs, self.closed = unique, first, needs, closed
        self.looked_up, self.asked = looked_up, set()
        Facts.declared.append(self)

    def __iter__(self):
        return iter(self.lines.values())

    def __len__(self):
        return len(self.lines)

    def __contains__(self, key):
        return key in self.lines

    def __getitem__(self, key):
        """For a key that is known to be there."""
        self.asked.add(key)
        return self.lines[key]

    def line_for(self, asker, key):
        """The line that another line cannot do without."""
        if key not in self:
            wanted = f'a line with `{self.key[0]}` {key} in content/{self.file}'
            raise asker.mistake(f'this line needs {wanted}')
        return self[key]

    def named(self, text):
        """A kind of cell: the key of one of these lines. It reads as that line."""
        key = int(text) if text.isascii() and text.isdigit() else text
        if key not in self:
            raise Unwanted(text, f'a `{self.key[0]}` of content/{self.file}')
        return self[key]

    def cell(self, line, column):
        """The line's own cell, or the one that it borrows from another of these lines."""
        cell = getattr(line, column)
        if isinstance(cell, Borrowed):
            cell = getattr(self.line_for(line, cell.source), column)
        line.require(not isinstance(cell, Borrowed), f'wanted `{column}` of a line with its own')
        return cell

    def files(self):
        return files_like(self.file) or [self.file]

    @cached_property
    def lines(self):
        """By key, in the order of the files, or of the keys where these count on."""
        lines, seen = {}, {}
        for file in self.files():
            for line in self._read(file):
                for columns in (self.key, *([column] for column in self.unique)):
                    texts = ' '.join(line.cells[column] for column in columns)
                    other = seen.setdefault((*columns, texts), line)
                    if other is not line and (texts != '0' or columns is self.key):
                        own = ' and '.join(f'`{column}`' for column in columns)
                        raise line.mistake(f'wanted its own {own}; {other.where} has {texts} too')
                key = tuple(getattr(line, column) for column in self.key)
                lines[key if key[1:] else key[0]] = line
        if self.first:
            lines = dict(sorted(lines.items()))
        self._check_keys(lines)
        return lines

    def _read(self, file):
        texts = [(n, text) for n, text in text_lines(file) if text.strip() and text[0] != '#']
        rows = [(number, text.split('\t')) for number, text in texts]
        if not rows or rows[0][1] != list(self.columns):
            heading = Place(file, rows[0][0] if rows else 1)
            names = ' '.join(self.columns)
            raise heading.mistake(f'wanted the names of the columns, with tabs between: {names}')
        for number, cells in rows[1:]:
            line, missing = Line(file, number), len(self.columns) - len(cells)
            if missing < 0:
                raise line.mistake(f'{len(cells)} cells; wanted {len(self.columns)} at most')
            line.require(cells[1:] or ' ' not in cells[0], 'wanted tabs between the cells')
            line.cells = dict(zip(self.columns, cells + [''] * missing))
            for column, text in line.cells.items():
                setattr(line, column, line.read(column, self.columns[column], text))
            yield line

    def _check_keys(self, lines):
        column = self.key[0]
        for (key, line), wanted in zip(lines.items(), self.needs if self.closed else ()):
            line.require(key == wanted, f'`{column}` has "{key}"; wanted {wanted} in this place')
        for key in self.needs:
            if key not in lines:
                wanted = f'a line with `{column}` {key} in this file'
                raise end_of(self.file).mistake(f'wanted {wanted}: other tables rely on it')
        for wanted, (key, line) in enumerate(lines.items() if self.first else (), self.first):
            line.require(key == wanted, f'`{column}` has "{key}"; wanted {wanted}, the next free')
        if self.closed and (further := list(lines.values())[len(self.needs) :]):
            raise further[0].mistake(f'wanted no further line: {self.closed}')

    def check_use(self):
        for key, line in self.lines.items() if self.looked_up else ():
            line.require(key in self.asked, 'nothing uses this line; wanted a use, or no line')

    def check_rows(self, ids_of):
        """Whether the rows that the cells name are there, once all tables are made."""
        for line in self:
            for column in self.columns:
                for row in _row_ids(getattr(line, column)):
                    if row not in ids_of(row.table):
                        wanted = f'the id of a row of {row.table}'
                        raise line.mistake(f'`{column}` has "{row}"; wanted {wanted}')


def _row_ids(value):
    if isinstance(value, (list, tuple)):
        return [row for entry in value for row in _row_ids(entry)]
    return [value] if isinstance(value, RowId) else []


def check_files(others):
    """Every table in content/ is read: as facts, or else it is one of the others."""
    read = set(others)
    for facts in Facts.declared:
        read.update(facts.files())
    for file in files_like('**/[!.]*.tsv'):
        if file not in read:
            raise Place(file, 1).mistake('nothing reads this file; wanted a name of docs/tables.md')
