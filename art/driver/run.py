"""One run: find the jobs, skip what is current, take what is cached, draw the rest."""

import importlib
import json
import multiprocessing
import shutil
from fnmatch import fnmatch

from . import worker
from .ledger import Ledger
from .sources import Sources, fingerprint


def listed(_, module):
    """{name: call} of all jobs of a module; runs in a worker like the jobs themselves."""
    jobs = {}
    for job in importlib.import_module(module).jobs():
        if job.name in jobs:
            raise ValueError(f'two jobs are named {job.name}')
        jobs[job.name] = job.call
    return json.loads(json.dumps(jobs))  # as the ledger will give them back


class Run:
    """Brings one output folder up to date.  This process imports no drawing code, so that every
    worker imports and reads all it needs itself, where that is noticed."""

    def __init__(self, build, output, workers, cache=None):
        self.build, self.workers, self.cache = build, workers, cache
        self.drafts = build / 'art' / f'{output}.drafts'
        self.ledger = Ledger(build / 'art' / f'{output}.json', build / output)
        self.sources = Sources()
        self.drawn = self.cached = self.current = 0
        self.failures = []

    def update(self, module, patterns=()):
        """module: where `jobs()` stands; patterns: only the jobs so named."""
        jobs = self.plan(module)
        if jobs is None:
            return
        try:
            for name in set(self.ledger.jobs) - set(jobs):
                self.ledger.replace(name)
            self.draw(self.outdated(self.chosen(jobs, patterns)))
            for names, file in self.ledger.clashes():
                self.failures.append(f'{" and ".join(names)}: both write {file}')
        finally:
            self.ledger.save()
            shutil.rmtree(self.drafts, ignore_errors=True)

    def plan(self, module):
        """{name: call}, or None when the jobs cannot be listed."""
        plan = self.ledger.plan
        if not plan or not self.sources.unchanged(plan['sources']):
            (outcome,) = self.outcomes([(module, [__name__, 'listed', module], self.build, None)])
            if outcome.error:
                self.failures.append(f'the jobs of {module}: {outcome.error}')
                return None
            plan = {'sources': self.fingerprints(outcome), 'jobs': outcome.value}
            self.ledger.plan = plan
        return plan['jobs']

    def chosen(self, jobs, patterns):
        names = [] if patterns else list(jobs)
        for pattern in patterns:
            found = [name for name in jobs if fnmatch(name, pattern)]
            if not found:
                self.failures.append(f'{pattern}: no such job')
            names += found
        return {name: jobs[name] for name in names}

    def outdated(self, jobs):
        """The jobs that have to be drawn; those in the cache are settled on the way."""
        left = {}
        for name, call in jobs.items():
            if self.ledger.is_current(name, call, self.sources):
                self.current += 1
            elif found := self.cache and self.cache.find(call, self.sources):
                self.ledger.enter(name, call, *found)
                self.cached += 1
            else:
                left[name] = call
        return left

    def draw(self, jobs):
        if not jobs:
            return
        shutil.rmtree(self.drafts, ignore_errors=True)
        folders = {name: self.drafts / str(i) for i, name in enumerate(jobs)}
        for folder in folders.values():
            folder.mkdir(parents=True)
        tasks = [(name, call, self.build, folders[name]) for name, call in jobs.items()]
        for outcome in self.outcomes(tasks):
            if outcome.error:
                self.failures.append(f'{outcome.name}: {outcome.error}')
                continue
            call, folder = jobs[outcome.name], folders[outcome.name]
            fingerprints = self.fingerprints(outcome)
            # A source edited during the run would file the result under the wrong key.
            if self.cache and all(fingerprint(s) == old for s, old in fingerprints.items()):
                self.cache.keep(call, fingerprints, folder)
            self.ledger.enter(outcome.name, call, fingerprints, folder)
            self.drawn += 1

    def fingerprints(self, outcome):
        return {source: self.sources.of(source) for source in outcome.sources}

    def outcomes(self, tasks):
        self.sources.take_stock()
        fork = multiprocessing.get_context('fork')
        with fork.Pool(min(self.workers, len(tasks)), maxtasksperchild=1) as pool:
            yield from pool.imap_unordered(worker.run, tasks)
