"""The pictures of the screens: one job a module of pieces/."""

import importlib

from core.job import Job

GROUPS = ('title', 'kit', 'lesson', 'signs')


def pictures(group):
    return importlib.import_module(f'pieces.{group}').pictures()


def write(folder, group):
    for path, picture in pictures(group).items():
        picture.write(folder / f'{path}.png')


def jobs():
    for group in GROUPS:
        yield Job(f'pieces/{group}', write, group)
