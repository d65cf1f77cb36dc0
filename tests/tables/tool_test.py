"""tools/tables on a copy of content/: how it tells mistakes, and what an added row leaves alone."""

import shutil
import subprocess
import sys
import tempfile
import unittest
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]
NEEDED = 'tools/tablegen', 'content', 'cfg', 'art/data', 'art/shapes'

LINE_UPS = 'monsters/line_ups/chapter_06.tsv'
SAME = None

# The file, the start of a line (or none, for a new line), what it becomes; then the file and the
# start of the line that is blamed, and a part of what is said.
MISTAKES = [
    ('heroes.tsv', '3\t', {4: 'swrod'}, SAME, '"swrod"; wanted one of dual, pike'),
    ('heroes.tsv', '3\t', {9: 'more'}, SAME, '10 cells; wanted 9'),
    ('heroes.tsv', 'line\t', {4: 'arm'}, SAME, 'wanted the names of the columns'),
    ('heroes.tsv', '', '99 newcomer name', SAME, 'wanted tabs between the cells'),
    ('achievements.tsv', '10002\t', {0: '10000'}, SAME, 'wanted 10001, the next free'),
    ('evolution.tsv', 'asvin\t', None, ('heroes.tsv', '3\t'), 'asvin in content/evolution.tsv'),
    ('skills/heroes.tsv', 'asvin\t', None, ('heroes.tsv', '3\t'), '4 lines with `hero` asvin'),
    ('monsters/chapter_01.tsv', '10003\t', {2: 'dinpao'}, SAME, '"dinpao"; wanted a `word`'),
    ('monsters/chapter_01.tsv', '10003\t', {3: ''}, SAME, '`level` is empty'),
    ('monsters/chapter_01.tsv', '10003\t', {6: '51999'}, SAME, 'a row of cskill'),
    (LINE_UPS, '10502\t', {1: '10508'}, SAME, 'row 10508 of cmonster too'),
    (LINE_UPS, '10502\t', None, ('stages/chapter_06.tsv', '10502\t'), 'needs monsters in'),
    (LINE_UPS, '10502\t', {2: '23'}, SAME, '`level` 23 in content/fight_power.tsv'),
    ('stages/chapter_01.tsv', '', '10099\tvillage', SAME, '`stages` in content/chapters.tsv'),
    ('kits.tsv', '', 'idle' + '\t51001 51002 51003' * 3, SAME, 'nothing uses this line'),
    ('gear_series.tsv', '', '9\tname\t100\ttext', SAME, 'gear_uniques.tsv'),
    ('monsters/chaptre_03.tsv', '', 'id', SAME, 'nothing reads this file'),
    ('dialog/tutorial.tsv', '', '15999\tnobody\ttext', SAME, 'unknown speaker "nobody"'),
]


class Tool(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.root = Path(folder.name)
        for part in NEEDED:
            shutil.copytree(ROOT / part, self.root / part)
        shutil.copy(ROOT / 'tools/tables', self.root / 'tools')
        self.before = self.tables()

    def run_tool(self):
        command = sys.executable, '-W', 'error', self.root / 'tools/tables'
        return subprocess.run(command, capture_output=True, encoding='utf-8')

    def tables(self):
        """The lines of each file of cfg/, by their first cell."""
        texts = {file.stem: file.read_text(encoding='utf-8') for file in self.root.glob('cfg/*')}
        return {
            name: {line.split('\t')[0]: line for line in text.splitlines()}
            for name, text in texts.items()
        }

    def lines(self, file):
        path = self.root / 'content' / file
        return path.read_text(encoding='utf-8').splitlines() if path.exists() else []

    def find(self, file, start):
        return next(n for n, line in enumerate(self.lines(file)) if line.startswith(start))

    def cells(self, file, start):
        return self.lines(file)[self.find(file, start)].split('\t')

    def edit(self, file, start, change):
        """Adds a line, drops one or sets some of its cells. Gives the line's index."""
        lines = self.lines(file)
        index = self.find(file, start) if start else len(lines)
        if isinstance(change, dict):
            cells = dict(enumerate(self.cells(file, start))) | change
            change = '\t'.join(cells.values())
        lines[index : index + 1] = [change] if change else []
        (self.root / 'content' / file).write_text('\n'.join(lines) + '\n', encoding='utf-8')
        return index

    def add_like(self, file, start, change):
        """Puts a changed copy of a line before it, where it would move most."""
        cells = self.cells(file, start)
        twin = dict(enumerate(cells)) | change
        self.edit(file, start, '\t'.join(twin.values()) + '\n' + '\t'.join(cells))

    def expect_rows(self, added, changed):
        """How many rows each table gains, and which of its old ones differ."""
        result = self.run_tool()
        self.assertEqual((result.returncode, result.stderr), (0, ''))
        after = self.tables()
        gains = {name: len(rows) - len(self.before[name]) for name, rows in after.items()}
        self.assertEqual({name: gain for name, gain in gains.items() if gain}, added)
        differing = {
            (name, key)
            for name, rows in self.before.items()
            for key, row in rows.items()
            if after[name].get(key) != row
        }
        self.assertEqual(differing, changed)

    def test_a_mistake_gets_one_line_and_nothing_is_written(self):
        self.edit('achievements.tsv', '10001\t', {7: 'the first table would change {}'})
        for file, start, change, blamed, said in MISTAKES:
            path = self.root / 'content' / file
            sound = path.read_bytes() if path.exists() else None
            with self.subTest(file=file, said=said):
                index = self.edit(file, start, change)
                place = f'{blamed[0]}:{self.find(*blamed) + 1}' if blamed else f'{file}:{index + 1}'
                result = self.run_tool()
                self.assertEqual(result.returncode, 1)
                self.assertRegex(result.stderr, rf'\Acontent/{place}: .*\n\Z')
                self.assertIn(said, result.stderr)
                self.assertTrue(self.tables() == self.before, 'cfg/ has changed')
            path.write_bytes(sound) if sound else path.unlink()

    def test_the_way_in_which_an_editor_saves_changes_nothing(self):
        for path in self.root.glob('content/**/*.tsv'):
            lines = path.read_bytes().splitlines()
            path.write_bytes(b'\xef\xbb\xbf' + b'\r\n'.join(lines))
        self.expect_rows({}, set())
        for file in 'content/kits.tsv', 'art/data/maps.tsv', 'cfg/cfixedshop.tsv':
            path = self.root / file
            sound = path.read_bytes()
            path.write_bytes(sound.replace(b'\n', b'\n\xa1', 1))
            self.assertEqual(self.run_tool().stderr, f'{file}:2: wanted text in UTF-8\n')
            path.write_bytes(sound)

    def test_a_hero_a_model_a_skill_equipment_and_a_spoken_line_change_no_other_row(self):
        line = sum(line[:1].isdigit() for line in self.lines('heroes.tsv')) + 1
        self.add_like('../art/data/heroes.tsv', 'asvin\t', {0: 'newcomer'})
        self.add_like('heroes.tsv', '3\t', {0: str(line), 1: 'newcomer', 3: '0', 7: '54991'})
        self.add_like('evolution.tsv', 'asvin\t', {0: 'newcomer'})
        self.add_like('skills/ultimates.tsv', 'asvin\t', {0: 'newcomer'})
        for name in 'abcd':
            skill = f'newcomer\t{name}\tmanual\tburst\tburst2\t45\t9\t20\ttough\tstun'
            self.edit('skills/heroes.tsv', '', skill)
        self.add_like('skills/common.tsv', '51016\t', {0: '51999'})
        self.add_like('models.tsv', '20762\t', {0: '20500', 1: '=20762'})
        self.add_like('gear_uniques.tsv', '30001\t', {0: '39499'})
        self.add_like('dialog/tutorial.tsv', '15001\t', {0: '15999'})
        added = dict(citemcoat=8, cskill=15, croleskillai=15, citemequip=1, cdialog=1)
        self.expect_rows(added, set())

    def test_a_stage_and_a_monster_change_only_their_chapter_and_their_stage(self):
        stages = int(self.cells('chapters.tsv', '6\t')[2])
        first = max(int(key) for key in self.before['cfuben'] if key[:3] == '105') + 1
        self.edit('chapters.tsv', '6\t', {2: str(stages + 1)})
        self.edit('stages/chapter_06.tsv', '', f'{first}\tvillage')
        for kind in range(3):
            self.edit(LINE_UPS, '', f'{first + kind}\t{14990 + kind}\t45\tkaptain krut')
        self.edit(LINE_UPS, '10501\t', {6: 'kaptain krut 14999'})
        self.add_like('monsters/biographies.tsv', '16001\t', {0: '17999'})
        changed = {('cchapter', '20006'), ('cfuben', '10501'), ('cfuben', '16001')}
        self.expect_rows(dict(cfuben=3, cmonster=5), changed)

    def test_the_harder_kinds_of_a_stage_have_an_experience_of_their_own(self):
        stages = {key: row.split('\t') for key, row in self.before['cfuben'].items()}
        chapter, stars = (stages['id'].index(name) for name in ('chapterId', 'openNeedStar'))
        harder = {
            ('cfuben', key)
            for key, cells in stages.items()
            if cells[chapter] == '20004' and cells[stars] != '0'
        }
        self.edit('chapters.tsv', '4\t', {7: '160'})
        self.expect_rows({}, harder)


if __name__ == '__main__':
    unittest.main()
