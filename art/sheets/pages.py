"""The pages to look at, in the build folder's pictures/."""

from core.job import Job

from . import controls


def jobs():
    yield Job('controls', controls.write, 'controls', ['kit', 'lesson', 'signs'])
