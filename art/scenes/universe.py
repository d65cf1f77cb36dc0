"""Where the first hero is chosen."""

import math
import random

from core import svg
from core.colour import CREAM
from core.pen import Pen
from core.svg import circle
from stages import sky
from stages.stage import items

from .light import stand


def universe():
    """Deep space with a floating island."""
    chance, pen = random.Random(21), Pen()
    for rx, ry, width_, colour in ((330, 96, 7, '#FFD98A'), (380, 112, 3, '#C9B8F2')):
        orbit = [
            (
                470 + rx * math.cos(a * math.pi / 12 - 0.2),
                400 + ry * math.sin(a * math.pi / 12 - 0.2) - (a - 12) * 2.2,
                0,
            )
            for a in range(25)
        ]
        pen.line(orbit, colour, width_, 0.55)

    def cracks():
        for crack in (
            '350,664 392,676 404,706',
            '470,680 486,712 462,736',
            '560,664 590,672 600,692',
        ):
            pen.line(crack, '#2A245E', 5)

    pen.shape(
        '290,640! 330,632 470,626 610,632 650,640! 632,676 590,690 570,726 528,724 500,764 '
        '452,742 420,756 396,716 '
        '352,712 330,676',
        '#5A4E9E',
        16,
        ink=3.4,
        dark='#332C70',
        outlined=False,
        marks=cracks,
    )
    deep = svg.radial((0, '#4A3A9C'), (0.45, '#242C74'), (1, '#080D28'), cx=0.4, r=0.75)
    stars = ''.join(
        circle(
            chance.randrange(-320, 1456),
            chance.randrange(768),
            chance.choice((0.8, 1, 1.4, 2.2)),
            CREAM,
            opacity=round(chance.uniform(0.3, 1), 2),
        )
        for _ in range(190)
    )
    return (
        sky.full(deep)
        + svg.glow(250, 160, 420, '#A05AB8', 0.42, 170)
        + svg.glow(760, 560, 480, '#3E6AD0', 0.36, 190)
        + svg.glow(470, 360, 330, '#FFB98A', 0.5)
        + stars
        + sky.moon(640, 150, 62)
        + pen.markup()
        + items('meteor,130,.8,640 meteor,770,.7,210 meteor,60,.5,110')
        + stand(470, 636, 172, True)
    )
