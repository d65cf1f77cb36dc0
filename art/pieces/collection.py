"""Achievements and the atlas."""

import math

from controls import surfaces
from controls.basics import YELLOW
from core import svg
from core.colour import INK, QUALITY, light, mix
from core.pen import Pen
from core.picture import Picture, centred, stretching
from core.svg import circle, rect
from icons import frames
from icons.names import icon

from .kit import small_button


def laurel(x, y, r, leaves=8):
    """Two branches round a head, open at the top."""
    pen = Pen()
    for side in (1, -1):
        with pen.at(x, y, 0, side, 1):
            for i in range(leaves):
                angle, size = 84 - i * 132 / leaves, 1.16 - 0.05 * i
                root = r * math.cos(math.radians(angle)), r * math.sin(math.radians(angle))
                for turn, share in ((34, 1), (-22, 0.8)):
                    with pen.at(*root, angle + turn, size * share):
                        pen.shape(
                            '0,4! -8,-8 0,-26! 8,-8',
                            YELLOW,
                            3,
                            ink=1.9,
                            dark='#B57A26',
                            outlined=False,
                        )
    with pen.at(x, y + r):
        pen.shape('0,-10! 9,0! 0,10! -9,0!', '#D8404A', 3, ink=2, outlined=False)
    return pen.markup()


def stamp():
    """The border of the words across a reward that was taken."""
    body = rect(-62, -24, 124, 46, 'none', 9, stroke='#E8707C', stroke_width=4)
    return svg.place(body, angle=-9)


def page(w=120, h=240):
    """The open page of the atlas."""
    paper = svg.vertical((0, '#FFF1CF'), (1, '#EBD3A2'))
    body = (
        rect(-4, -4, w + 8, h + 14, INK, 20)
        + rect(0, 5, w, h, '#8A5A34', 16)
        + rect(0, 2, w, h, '#C99F62', 16)
        + rect(0, 0, w, h - 2, paper, 16)
        + rect(12, 12, w - 24, h - 26, 'none', 9, stroke='#D2AA70', stroke_width=2.5)
    )
    return Picture(body, (-4, -4, w + 8, h + 14), (30, 30, 30, 38))


def quality_tab(name, chosen):
    """These tabs alone may wear the colours of quality."""
    rim, field = QUALITY[name]
    top, foot = (light(rim, 0.3), rim) if chosen else (mix(field, rim, 0.25), mix(field, INK, 0.25))
    body = rect(0, 0, 64, 68, INK, 15) + rect(3, 3, 58, 62, svg.vertical((0, top), (1, foot)), 12)
    return stretching(body, 64, 68, 16, 16, 16, 16)


def pictures():
    trophy = circle(0, 1, 44, INK) + circle(0, 0, 41, '#52639F')
    trophy += svg.place(icon('place achieve'), scale=1.1)
    cell = surfaces.row(0, 0, 700, 122, r=16)
    return {
        'ui/achievement/laurel': centred(laurel(0, 0, 76), 220),
        'ui/achievement/claimed': centred(stamp(), 140, 76),
        'ui/atlas/page': page(),
        'ui/atlas/level': stretching(rect(0, 0, 48, 40, '#8A5A34', 20), 48, 40, 20, 0, 20, 0),
        **{
            f'ui/atlas/tab_{name}{state}': quality_tab(name, chosen)
            for name in frames.NAMES
            for state, chosen in (('', False), ('_chosen', True))
        },
        'ui/ccbResources/public/bg_chengjiucell': stretching(cell, 700, 122, 140, 20, 140, 20),
        'ui/ccbResources/public/anniu_lan': small_button('gold'),
        'ui/ccbResources/ghjm/chengjiu5': centred(trophy, 92),
        'ui/ccbResources/zjm/zuanshi2': centred(svg.place(icon('money diamond'), scale=0.56), 34),
    }
