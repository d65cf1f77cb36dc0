"""Drawn results that several build folders share: <folder>/<call>/<sources>/files/..."""

import json
import shutil
import tempfile
from pathlib import Path

from .sources import digest


def key(value):
    return digest(json.dumps(value, sort_keys=True).encode())


class Cache:
    def __init__(self, folder):
        self.folder = Path(folder)

    def find(self, call, sources):
        """(fingerprints, folder of files) of a result drawn from the same sources, or None."""
        for note in (self.folder / key(call)).glob('*/sources.json'):
            fingerprints = json.loads(note.read_text())
            if sources.unchanged(fingerprints):
                return fingerprints, note.parent / 'files'
        return None

    def keep(self, call, fingerprints, files):
        """The entry appears whole or not at all: others may be reading."""
        entry = self.folder / key(call) / key(fingerprints)
        entry.parent.mkdir(parents=True, exist_ok=True)
        draft = Path(tempfile.mkdtemp(dir=self.folder))
        shutil.copytree(files, draft / 'files')
        (draft / 'sources.json').write_text(json.dumps(fingerprints))
        try:
            draft.rename(entry)
        except OSError:  # another build was quicker
            shutil.rmtree(draft)
