"""What a job was drawn from, by content: touching a file or switching branches redraws nothing."""

import hashlib
import os
from pathlib import Path

ART = Path(__file__).resolve().parent.parent
ROOT = ART.parent


def digest(data):
    return hashlib.sha256(data).hexdigest()[:24]


def fingerprint(source):
    """Of a file's bytes or a folder's names; None for what is not there, which may come later."""
    path = ROOT / source
    if path.is_dir():
        return digest('\n'.join(sorted(os.listdir(path))).encode())
    return digest(path.read_bytes()) if path.exists() else None


class Sources:
    """Fingerprints of the project's files, each taken once a run."""

    def __init__(self):
        self.known = {}

    def of(self, source):
        if source not in self.known:
            self.known[source] = fingerprint(source)
        return self.known[source]

    def take_stock(self):
        """Before drawing: a source edited meanwhile then still reads as changed next time."""
        for file in (*ART.rglob('*.*'), *ROOT.glob('cfg/*.tsv')):
            self.of(str(file.relative_to(ROOT)))

    def unchanged(self, fingerprints):
        return all(self.of(source) == old for source, old in fingerprints.items())
