"""The controls of a fight: the fighters' panels, their bars, and what lies on skill buttons."""

from controls import marks
from controls.basics import HEALTH, MANA, NIGHT_VEIL, RAGE, YELLOW
from core import svg
from core.colour import GOLD, INK, LACQUER, NIGHT
from core.geometry import star
from core.pen import Pen
from core.picture import Picture, centred
from core.svg import circle
from icons import skill

BARS = {'hp': (282, 22, HEALTH), 'mp': (272, 14, MANA), 'sp': (264, 8, RAGE)}
READY_FRAMES = 6
FACE = 29  # radius of a skill's icon inside its ring


def shield(outline, marks_on_it=None):
    """A night field with a gold edge and a heavy line."""
    pen = Pen()
    line = svg.path(pen.path(outline), INK, stroke=INK, stroke_width=7, stroke_linejoin='round')
    inside = marks_on_it and (lambda: marks_on_it(pen))
    pen.shape(outline, NIGHT[1], 0, ink=0, trim=(GOLD, 2.4), outlined=False, marks=inside)
    return svg.place(line, 0, 2) + pen.markup()


def head_panel():
    """Of the left fighter; the right one's is its mirror image."""

    def sheen(pen):
        pen.flat('0,0! 440,0! 440,32! 0,32!', '#26366A')
        pen.flat('280,0! 310,0! 274,96! 244,96!', NIGHT[2], 0.6)

    return Picture(shield('0,0! 408,0! 386,82! 376,90! 0,90!', sheen), (-4, -4, 418, 100))


def bars():
    """A bar fills its picture, so that a share of the one is that share of the other."""
    w, h, _ = BARS['hp']
    found = {'hp_lost': Picture(marks.slanted_bar(w, h, '#FFF0C0'), (0, 0, w, h))}
    for name, (w, h, colour) in BARS.items():
        found[name] = Picture(marks.slanted_bar(w, h, colour), (0, 0, w, h))
        found[f'{name}_back'] = Picture(marks.slanted_groove(w, h), (-3, -3, w + 6, h + 6))
    return found


def ready(frame):
    """Two sparks that chase each other round a skill which can be fired."""
    pen = Pen()
    for half in (0, 180):
        with pen.at(angle=half + frame * 180 / READY_FRAMES):
            pen.line('-31,0 -27,-15.5 -15.5,-27 0,-31 11,-29', '#FFF6D0', 7)
            pen.shape(star(4, 9, 2.6, 0, -31), '#FFFFFF', 0, ink=0, outlined=False)
    halo = svg.radial((0.66, YELLOW, 0), (0.74, YELLOW, 0.9), (1, YELLOW, 0))
    return circle(0, 0, 42, halo) + pen.markup()


def banned():
    sign = 'M-21 0a21 21 0 1 0 42 0a21 21 0 1 0 -42 0ZM-15 -15L15 15'
    return (
        circle(0, 0, FACE, '#2A0A1E', opacity=0.6)
        + svg.path(sign, stroke=INK, stroke_width=10)
        + svg.path(sign, stroke=HEALTH, stroke_width=6)
    )


def lacking():
    """Too little mana or rage: the skill goes dark, an empty drop shows why."""
    pen = Pen()
    pen.shape('0,-15! 9,-2 10,6 0,14 -10,6 -9,-2', '#16305E', 0, trim=(MANA, 2.2), outlined=False)
    return circle(0, 0, FACE, '#0A1A4A', opacity=0.66) + pen.markup()


def skill_marks():
    socket = circle(0, 0.6, 30.6, INK) + circle(0, 0, 28.5, '#3A4270') + circle(0, 0, 26, '#141B3E')
    count = circle(0, 0.5, 14, INK) + circle(0, 0, 12, GOLD) + circle(0, 0, 10.4, LACQUER)
    blaze = marks.rays(0, 0, 24, 64, 14, '#FFE070', 0.9)
    return {
        'ui/ccbResources/public/kuang_lengque': centred(
            circle(0, 0, FACE, NIGHT_VEIL, opacity=0.62), 64
        ),
        'ui/ccbResources/public/kuang_fengyin': centred(banned(), 64),
        'ui/ccbResources/public/kuang_mp': centred(lacking(), 64),
        'ui/ccbResources/bb/bb_lv': centred(count, 30),
        'ui/battle/rage_ring': centred(circle(0, 0, 27.6, 'none', stroke=RAGE, stroke_width=5), 64),
        'ui/battle/socket': centred(socket, 64),
        'ui/battle/ultimate_back': centred(svg.glow(0, 0, 64, '#FF9A2A', 1) + blaze, 128),
        'ui/battle/ultimate_front': centred(ready(0), 88),
        'ui/battle/ultimate_flames': centred(skill.flames(), 88),
        **{f'ui/battle/ring_{kind}': centred(skill.ring(kind), 88) for kind in skill.RINGS},
        **{f'image/battle/putonganniu_{i:05d}': centred(ready(i), 88) for i in range(READY_FRAMES)},
    }


def pictures():
    score = shield('-48,-47! 48,-47! 66,-5! 0,47! -66,-5!')
    return {
        'ui/battle/head_panel': head_panel(),
        'ui/battle/score': centred(score, 142, 108),
        **{f'ui/battle/{name}': picture for name, picture in bars().items()},
        **skill_marks(),
    }
