"""Every picture that a table, a document or the code names has been drawn from a source."""

import os
import re
import sys
import unittest
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
sys.path.insert(0, str(ROOT / 'art'))

from icons import catalogue  # noqa: E402

FOLDERS = ROOT / 'res', Path(os.environ['NIMBREL_BUILD_DIR']) / 'assets'
WHOLE_PATH = re.compile(r'"((?:ui|image|font|role|ccbResources)/[\w/+.-]+\.(?:png|fnt))"')


def exists(path):
    below_ui = f'ui/{path}' if path.startswith('ccbResources/') else path
    return any((folder / below_ui).is_file() for folder in FOLDERS)


class Coverage(unittest.TestCase):
    def expect_none(self, faults, advice):
        if faults:
            self.fail('\n'.join([advice, *faults]))

    def test_no_name_of_the_tables_is_a_stand_in(self):
        self.expect_none(
            [
                f'{entry.path} ({entry.named_by})'
                for entry in catalogue.entries()
                if entry.words == catalogue.STAND_IN
            ],
            'no line of art/data/icons.tsv gives a picture for:',
        )

    def test_every_named_picture_is_there(self):
        named = {entry.path: entry.named_by for entry in catalogue.entries()}
        for pattern in ('src/**/*.cpp', 'src/**/*.h', 'res/**/*.ccbi', 'res/**/*.xml'):
            for file in ROOT.glob(pattern):
                code = re.sub(r'(?m)^\s*//.*', '', file.read_text(encoding='utf-8'))
                named.update(dict.fromkeys(WHOLE_PATH.findall(code), file.relative_to(ROOT)))
        self.expect_none(
            [f'{path} ({place})' for path, place in named.items() if not exists(path)],
            'neither in res/ nor drawn:',
        )


if __name__ == '__main__':
    unittest.main()
