"""What lies over a screen to tell the player something: hints, item cards, lessons."""

from controls import marks, surfaces
from controls.basics import YELLOW
from core import svg
from core.colour import CREAM, GOLD, INK, LACQUER, NIGHT, mix
from core.pen import Pen
from core.picture import Picture, centred, stretching, trimmed
from core.text import label
from icons import frames


def pointing_hand():
    """The finger's tip is at 0,0."""
    pen = Pen({'rim': '#FFFFFF'})

    def fingers():
        for line in ('45,50 47,62 48,74', '69,58 71,68 71,78', '20,46 23,60 24,72'):
            pen.line(line, '#B98A6E', 4)

    with pen.at(angle=-24):
        pen.shape('14,96! 20,150! 84,150! 92,96!', LACQUER, 6, 2, trim=(GOLD, 3))
        pen.shape(
            '-11,8 -4,-3 6,-2 12,8 20,48! 30,42 42,46 46,54! 56,48 66,52 70,62! 80,58 90,64 '
            '91,76 94,104 82,122 '
            '40,122 20,112 2,88 -18,72 -14,58 0,62 6,66!',
            CREAM,
            8,
            2.4,
            marks=fingers,
        )
    return svg.place(pen.outlined(5), scale=0.8)


def question_mark():
    """Sits on the upper edge of a question's window."""
    pen = Pen()
    pen.shape('0,-46! 46,0! 0,46! -46,0!', LACQUER, 6, ink=3.4, trim=(GOLD, 4), outlined=False)
    return pen.markup() + label(0, 17, '!', 50, '#FFFFFF', 800, 'middle', '#4A1028', 6)


def spotlight(size=100, r=26):
    """Rings round the control that a lesson is about."""
    rings = ((2, INK, 10, 1), (2, YELLOW, 5, 1), (9, YELLOW, 3, 0.45))
    return ''.join(
        svg.rect(
            -out,
            -out,
            size + 2 * out,
            size + 2 * out,
            'none',
            r + out,
            stroke=colour,
            stroke_width=thick,
            opacity=opacity,
        )
        for out, colour, thick, opacity in rings
    )


def spotlight_picture():
    """The rings, and the veil in the corners between them and the square hole."""
    corners = 'M0 0h100v100h-100z' + surfaces.rounded(100, 100, 26)
    veil = svg.path(corners, '#0A0F26', fill_rule='evenodd', opacity=0.78)
    return Picture(veil + spotlight(), (-12, -12, 124, 124), (44, 44, 44, 44))


def arrow(colour, rise):
    """Beside a number that is better or worse than another."""
    d = f'M0 {-rise}l11 {2 * rise}h-22z'
    return centred(svg.path(d, colour, stroke=INK, stroke_width=2.5, stroke_linejoin='round'), 28)


def card_head(quality):
    """Top of an item's card, inside the window's bezel; the rays lie behind its icon."""
    rim, deep = frames.tones(quality)
    w, h = 400, 152
    field = svg.horizontal((0, mix(deep, rim, 0.25)), (1, mix(deep, NIGHT[0], 0.55)))
    head = (
        svg.rect(0, 0, w, h, field)
        + marks.rays(76, 76, 20, 240, 18, '#FFFFFF', 0.2)
        + svg.rect(0, h - 4, w, 4, rim)
    )
    return stretching(svg.clipped(head, svg.rect(0, 0, w, h + 30, INK, 19)), w, h, 316, 0, 24, 0)


def pictures():
    speech = surfaces.paper(surfaces.rounded(120, 140, 24), GOLD)
    bubble = surfaces.paper(surfaces.rounded(80, 60, 18))
    tail = svg.path('M-13 0L0 21L13 0', INK, stroke=INK, stroke_width=6, stroke_linejoin='round')
    tail = svg.clipped(tail, svg.rect(-20, 0, 40, 30, INK))
    tail += svg.path('M-14 -3L0 19L14 -3', CREAM)
    return {
        'ui/kit/hint': Picture(surfaces.lozenge(140, 66), (-8, -6, 156, 78), (56, 0, 56, 0)),
        'ui/kit/question': centred(question_mark(), 104),
        'ui/kit/hand': trimmed(pointing_hand(), 200),
        'ui/kit/spotlight': spotlight_picture(),
        'ui/kit/better': arrow(YELLOW, 8.5),
        'ui/kit/worse': arrow('#E8606A', -8.5),
        'ui/kit/speech': Picture(speech, (-4, -4, 128, 150), (32, 32, 32, 34)),
        'ui/kit/bubble': Picture(bubble, (-4, -4, 88, 70), (24, 24, 24, 26)),
        'ui/kit/bubble_tail': Picture(tail, (-18, -3, 36, 28), pivot=(0, 5)),
        **{f'ui/kit/card_head_{quality}': card_head(quality) for quality in range(1, 8)},
    }
