"""The pictures of the screens: one job a module of pieces/."""

import importlib

from core.job import Job

CONTROLS = 'kit', 'lesson', 'signs'
SCREENS = 'chapter', 'title', 'city', 'entry', 'camp', 'arena', 'collection', 'activities'
FIGHT = 'battle', 'numbers', 'results'


def pictures(group):
    return importlib.import_module(f'pieces.{group}').pictures()


def write(folder, group):
    for path, picture in pictures(group).items():
        picture.write(folder / f'{path}.png')


def jobs():
    for group in (*SCREENS, *CONTROLS, *FIGHT):
        yield Job(f'pieces/{group}', write, group)
