"""The first screen: the game's name, and the heroes before the moon gate."""

from core import svg
from core.colour import GOLD, INK
from core.geometry import block
from core.pen import Pen
from core.picture import Picture, backdrop
from core.text import label, say, width
from figures import cast
from figures.figure import figure
from scenes import title
from stages import sky

HEROES = (  # hero, pose, x, foot, scale, looks left
    ('chan', 'spell', 92, 452, 1.12, False),
    ('yaksa', None, 1030, 590, 1.62, True),
    ('krut', None, 306, 566, 0.98, False),
    ('naka', None, 818, 566, 0.98, True),
    ('singh', 'heavy', 196, 684, 1.46, False),
    ('asvin', None, 922, 690, 1.36, True),
)


def logo():
    """The name of the game over two crossed blades."""
    words, size = say('game'), 116
    face = svg.vertical((0, '#FFFBE0'), (0.42, '#FFD55A'), (0.55, '#F5A93A'), (1, '#D9701F'))
    blades = Pen()
    for side in (1, -1):
        with blades.at(scale=side, scale_y=1), blades.at(0, -14, 81):
            blades.shape(
                '-11,40! -12,-236 0,-292! 12,-236 11,40!',
                '#E4EDFA',
                0,
                ink=3.6,
                outlined=False,
                marks=lambda: blades.flat('0,160! 0,-300! -16,-200! -16,160!', '#93A6D0'),
            )
            blades.shape(
                '-30,214! -14,204 14,204 30,214! 22,226 -22,226!', GOLD, 4, ink=3.2, outlined=False
            )
            blades.shape(block(-6, 226, 6, 262), '#7A3A2C', 2, ink=3.2, outlined=False)
            blades.shape('oval 0,268 10', GOLD, 3, ink=3.2, outlined=False)
    band = Pen()
    band.shape(
        '-158,30! 158,30! 146,70! 0,78 -146,70!',
        '#B93A4C',
        0,
        ink=3.6,
        trim=(GOLD, 2.4),
        outlined=False,
    )

    def lettering(fill, dy, line):
        """The vowel over the first letter is a crescent moon, horns down."""
        moon = f'M{x0 - 40} -75A40 33 0 0 1 {x0 + 40} -75A52 24 0 0 0 {x0 - 40} -75Z'
        edge = {'stroke': fill, 'stroke_width': line, 'stroke_linejoin': 'round'} if line else {}
        letters = label(0, dy, words, size, fill, 800, 'middle', fill, line)
        return svg.place(svg.path(moon, '#FFF6D8' if line == 0 else fill, **edge), 0, dy) + letters

    x0 = (width(words[0], size, 800) - width(words, size, 800)) / 2 + 3
    layers = ''.join(
        lettering(*layer)
        for layer in ((INK, 8, 36), ('#8E2A3C', 2, 24), ('#5A1A14', 0, 9), (face, 0, 0))
    )
    body = (
        svg.glow(0, -30, 330, '#0E1630', 0.55, 130)
        + blades.markup()
        + layers
        + band.markup()
        + label(0, 62, say('motto'), 25, '#FFFFFF', 600, 'middle', '#4A1028', 5)
    )
    return svg.place(body, scale=min(1, 640 / width(words, size, 800)))


def gathering():
    heroes = ''.join(
        svg.shadow(x, y, 92 * scale)
        + svg.place(figure(cast.everyone()[name], pose), x, y, scale, flip=flip)
        for name, pose, x, y, scale, flip in HEROES
    )
    embers = sky.embers(60, 330, 120, 810, 640) + sky.embers(36, -200, 330, 1330, 740, 9)
    night = svg.vertical((0, '#0A0F26', 0), (1, '#0A0F26', 0.85))
    return title.place() + heroes + embers + sky.full(night, 560)


def pictures():
    return {
        'ui/title/logo': Picture(logo(), (-330, -160, 660, 260)),
        'ui/title/backdrop': backdrop(gathering()),
    }
