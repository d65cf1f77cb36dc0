"""What an output folder holds: for every job its call, its sources and its files."""

import json
import os
import shutil
from collections import Counter


class Ledger:
    def __init__(self, file, out):
        self.file, self.out = file, out
        stored = json.loads(file.read_text()) if file.exists() else {}
        self.plan, self.jobs = stored.get('plan'), stored.get('jobs', {})

    def save(self):
        draft = self.file.with_suffix('.new')
        draft.write_text(json.dumps({'plan': self.plan, 'jobs': self.jobs}))
        draft.replace(self.file)

    def is_current(self, name, call, sources):
        entry = self.jobs.get(name)
        return (
            entry is not None
            and entry['call'] == call
            and sources.unchanged(entry['sources'])
            and all(os.path.exists(f'{self.out}/{file}') for file in entry['files'])
        )

    def enter(self, name, call, fingerprints, folder):
        """Takes the files below folder as the job's result."""
        files = sorted(str(f.relative_to(folder)) for f in folder.rglob('*') if f.is_file())
        draft = self.file.with_suffix('.part')
        for file in files:  # a running client never sees half a picture
            (self.out / file).parent.mkdir(parents=True, exist_ok=True)
            shutil.copyfile(folder / file, draft)
            draft.replace(self.out / file)
        self.replace(name, {'call': call, 'sources': fingerprints, 'files': files})

    def replace(self, name, entry=None):
        """Files that no job writes any more are deleted."""
        old = self.jobs.pop(name, {'files': ()})
        if entry:
            self.jobs[name] = entry
        if old['files']:
            kept = {file for job in self.jobs.values() for file in job['files']}
            for file in set(old['files']) - kept:
                (self.out / file).unlink(missing_ok=True)

    def clashes(self):
        """[(jobs, file)] for files that more than one job writes."""
        counts = Counter(file for job in self.jobs.values() for file in job['files'])
        return [
            ([name for name, job in self.jobs.items() if file in job['files']], file)
            for file, count in counts.items()
            if count > 1
        ]
