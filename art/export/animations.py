"""The animation files that follow a rule; those that do not are written by hand in res/effect/."""

from animations import buffs, calls, maps, pieces, showcase, skills
from core.job import Job

GROUPS = {
    'pieces': ('effect/piece', pieces.files),
    'skills': ('effect/skill', skills.files),
    'buffs': ('effect/buff', buffs.files),
    'calls': ('effect/ca', calls.files),
    'showcase': ('effect/ca', showcase.files),
    'air': ('effect/piece', maps.files),
}


def write(folder, group):
    place, files = GROUPS[group]
    for name, animation in files():
        animation.write(folder / place / f'{name}.ca')


def jobs():
    for group in GROUPS:
        yield Job(f'animations/{group}', write, group)
