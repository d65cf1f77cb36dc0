"""The pages to look at, in the build folder's pictures/."""

from core.job import Job
from export import pieces

from . import controls, figures, icons, parts


def jobs():
    for sheet in (icons, figures, parts):
        yield Job(sheet.__name__.removeprefix('sheets.'), sheet.write)
    for page, groups in (
        ('screen_pieces', pieces.SCREENS),
        ('controls', pieces.CONTROLS),
        ('fight_pieces', pieces.FIGHT),
    ):
        yield Job(page, controls.write, page, groups)
