"""The hall of the training camp."""

from core import svg
from core.colour import GOLD, INK
from core.geometry import block, oval
from core.pen import Pen
from core.svg import circle, rect
from stages.stage import items

WINDOW = 568, 236, 196  # the round window: x, y, radius


def beams(pen):
    """Posts, banners and lanterns of the hall."""
    pen.shape(block(-320, -4, 1456, 40), '#8E2F44', 0, ink=3, outlined=False)
    pen.flat(block(-320, 34, 1456, 38), GOLD)
    for x in (66, 1070):
        lit = block(x - 32, 30, x - 8, 500) if x < 500 else block(x + 8, 30, x + 32, 500)
        pen.shape(
            block(x - 30, 36, x + 30, 500),
            '#A83248',
            0,
            ink=3,
            outlined=False,
            marks=lambda lit=lit: pen.flat(lit, '#6B1E3E'),
        )
        for y in (96, 440):
            pen.shape(block(x - 34, y, x + 34, y + 16), GOLD, 4, ink=2.4, outlined=False)
    for x in (264, 872):
        banner(pen, x)
    pen.fills.append(items('=lantern,158,1.1,112'))


def banner(pen, x):
    cloth = f'{x - 40},44! {x + 40},44! {x + 40},292! {x},330! {x - 40},292!'
    pen.shape(cloth, '#8E2F44', 8, ink=3, trim=(GOLD, 3), outlined=False)
    for angle in range(0, 360, 45):
        with pen.at(x, 168, angle):
            pen.shape('0,-8! -7,-17 0,-31! 7,-17', GOLD, 2, ink=1.6, outlined=False)
    pen.shape(oval(x, 168, 9), '#FFF4DC', 2, ink=1.8, outlined=False)
    pen.line([(x - 24, 232, 0), (x, 236, 0), (x + 24, 232, 0)], GOLD, 5)


def hall():
    """A round window to the night, a wooden floor."""
    x, y, r = WINDOW
    wall, floor, outside = Pen(), Pen(), Pen()
    for post in range(-284, 1421, 142):
        wall.flat(block(post - 5, 60, post + 5, 470), '#3B2350')
    for rail in (150, 330):
        wall.flat(block(-320, rail, 1456, rail + 7), '#3B2350', 0.8)
    outside.flat(
        '300,460! 300,350! 380,330 470,366! 560,330 640,372! 740,340 840,380! 840,460!', '#4A3F95'
    )
    outside.fills.append(items('spire,470,.66,440 spire,676,.8,440 spire,560,.42,448'))
    for i in range(-16, 17):
        floor.line(
            [(568 + i * 62, 474, 0), (568 + i * 100, 620, 0), (568 + i * 138, 768, 0)],
            '#4A2C50',
            3,
        )
    posts = Pen()
    beams(posts)
    dusk = svg.vertical((0, '#1B2860'), (0.6, '#6A55A8'), (1, '#E58A9A'))
    view = rect(340, 20, 460, 440, dusk) + circle(660, 238, 50, '#F4E6F2') + outside.markup()
    cross = f'M{x} {y - r}V{y + r}M{x - r} {y}H{x + r}'
    return ''.join(
        (
            rect(
                -320, 0, 1776, 500, svg.vertical((0, '#2A1C46'), (0.6, '#5A3558'), (1, '#7A4A5A'))
            ),
            wall.markup(),
            svg.glow(x, y, 430, '#F3B9C9', 0.35),
            circle(x, y + 3, r + 25, INK),
            circle(x, y, r + 21, '#A83248'),
            circle(x, y, r + 7, INK),
            svg.clipped(view, circle(x, y, r, INK)),
            svg.path(cross, stroke=INK, stroke_width=14),
            svg.path(cross, stroke='#A83248', stroke_width=8),
            circle(x, y, r + 18, 'none', stroke=GOLD, stroke_width=4),
            posts.markup(),
            rect(
                -320,
                470,
                1776,
                298,
                svg.vertical((0, '#9A6A6E'), (0.4, '#6E4560'), (1, '#2E1D44')),
            ),
            rect(-320, 462, 1776, 12, INK),
            rect(-320, 464, 1776, 6, '#C98A7A'),
            floor.markup(),
            svg.glow(568, 560, 560, '#FFD9B0', 0.34, 90),
        )
    )
