"""A mistake in a line of art/data/heroes.tsv is told with its place and what was wanted."""

import shutil
import sys
import tempfile
import unittest
from pathlib import Path

ART = Path(__file__).resolve().parents[2] / 'art'
sys.path.insert(0, str(ART))

from core import table  # noqa: E402
from figures import cast  # noqa: E402

# Of the third line: what is found there, what takes its place, and what is said.
MISTAKES = [
    ('\tman\t', '\tman ', '30 cells between tabs; wanted 31'),
    ('\tman\t', '\tmna\t', '`build` has "mna"; wanted one of man, '),
    ('\tbrown\t', '\tbrwon\t', '`skin` has "brwon"; wanted a colour such as #C23A2B, or one of'),
    ('#6A2A1C', '#6A2A1', '`hair_colour` has "#6A2A1"; wanted colours such as '),
    ('#6A2A1C', '6A2A1C', '`hair_colour` has "6A2A1C"; wanted a colour such as '),
]


class Figures(unittest.TestCase):
    def test_a_mistake_names_its_line_and_what_was_wanted(self):
        with tempfile.TemporaryDirectory() as folder:
            table.FOLDER = Path(shutil.copytree(ART / 'data', folder, dirs_exist_ok=True))
            file = table.FOLDER / 'heroes.tsv'
            sound = file.read_text(encoding='utf-8')
            for found, mistake, said in MISTAKES:
                self.assertIn(found, sound.splitlines()[2])
                file.write_text(sound.replace(found, mistake, 1), encoding='utf-8')
                table.rows.cache_clear()
                with self.subTest(mistake), self.assertRaises(ValueError) as caught:
                    cast.everyone()
                self.assertIn(f'art/data/heroes.tsv:3: {said}', str(caught.exception))


if __name__ == '__main__':
    unittest.main()
