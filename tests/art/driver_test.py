"""The driver, on a small project of its own whose jobs copy texts."""

import os
import re
import shutil
import subprocess
import sys
import tempfile
import unittest
from pathlib import Path

ART = Path(__file__).resolve().parents[2] / 'art'
PLAN = '''
from pathlib import Path
from core.job import Job

DATA = Path(__file__).parent.parent / 'data'

def write(folder, name):
    if name == 'b':
        from . import ink
    number = int((DATA / name).read_text())
    (folder / f'{name}{number // 10}.png').write_text(str(number))

def jobs():
    return [Job(file.name, write, file.name) for file in sorted(DATA.parent.parent.glob('cfg/*'))]
'''


class Driver(unittest.TestCase):
    def setUp(self):
        self.root = Path(tempfile.mkdtemp())
        self.addCleanup(shutil.rmtree, self.root)
        shutil.copytree(ART / 'driver', self.root / 'art/driver')
        for file in ('draw.py', 'core/job.py'):
            self.put(f'art/{file}', (ART / file).read_text())
        self.put('art/export/plan.py', PLAN)
        self.put('art/export/ink.py', '')
        for name in 'ab':
            self.put(f'cfg/{name}', '')
            self.put(f'art/data/{name}', '1')

    def put(self, path, text):
        (self.root / path).parent.mkdir(parents=True, exist_ok=True)
        (self.root / path).write_text(text)

    def run_driver(self, build='build', cache=''):
        return subprocess.run(
            [sys.executable, self.root / 'art/draw.py', 'assets', self.root / build],
            env={**os.environ, 'NIMBREL_ART_CACHE': cache},
            capture_output=True,
            text=True,
        )

    def draw(self, **options):
        """How many jobs were drawn, and how many taken from the cache."""
        done = self.run_driver(**options)
        self.assertEqual(done.returncode, 0, done.stderr)
        return tuple(map(int, re.search(r'(\d+) drawn, (\d+) from', done.stdout).groups()))

    def assets(self, build='build'):
        return {file.name: file.read_text() for file in (self.root / build / 'assets').iterdir()}

    def test_only_what_changed_is_drawn(self):
        self.assertEqual(self.draw(), (2, 0))
        steps = (
            ('a source written again as it was', lambda: self.put('art/data/a', '1'), 0),
            ('a file that one job reads', lambda: self.put('art/data/a', '22'), 1),
            ('a module that one job imports', lambda: self.put('art/export/ink.py', 'x = 1'), 1),
            ('a result deleted', (self.root / 'build/assets/b0.png').unlink, 1),
            ('a job gone', (self.root / 'cfg/b').unlink, 0),
        )
        for what, change, drawn in steps:
            change()
            self.assertEqual(self.draw(), (drawn, 0), what)
        self.assertEqual(self.assets(), {'a2.png': '22'})
        self.assertEqual(list((self.root / 'art').rglob('__pycache__')), [])

    def test_a_broken_source_fails_until_it_is_mended(self):
        self.put('art/data/a', 'one')
        for _ in range(2):
            done = self.run_driver()
            self.assertNotEqual(done.returncode, 0)
            self.assertRegex(done.stderr, r"cannot draw a: .*'one'.*plan\.py:\d+")
        self.assertEqual(self.assets(), {'b0.png': '1'})
        self.put('art/data/a', '1')
        self.assertEqual(self.draw(), (1, 0))

    def test_the_cache_serves_only_the_same_sources(self):
        cache = str(self.root / 'cache')
        self.assertEqual(self.draw(cache=cache), (2, 0))
        self.put('art/data/a', '2')
        self.assertEqual(self.draw(build='other', cache=cache), (1, 1))
        self.assertEqual(self.assets('other'), {'a0.png': '2', 'b0.png': '1'})


if __name__ == '__main__':
    unittest.main()
