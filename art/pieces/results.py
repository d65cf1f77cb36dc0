"""After a fight: headlines, the marks of duels, and the cards that hide rewards."""

from controls import marks
from controls.basics import NIGHT_VEIL
from core import svg
from core.colour import GOLD, GOLD_DARK, INK, LACQUER, NIGHT, mix
from core.geometry import oval, star
from core.pen import Pen
from core.picture import Picture, centred, stretching
from core.svg import circle, rect
from core.text import fitted, headline, say
from icons import frames

CARD_W, CARD_H = 228, 366
SILVER = '#FFFFFF', '#D5DDF5', '#8E9ACB'


def card(edge, lip, field, inside):
    w, h = CARD_W, CARD_H
    body = (
        rect(-4, -4, w + 8, h + 14, INK, 22)
        + rect(0, 5, w, h, lip, 18)
        + rect(0, 0, w, h, edge, 18)
        + rect(5, 5, w - 10, h - 10, INK, 14)
        + svg.clipped(rect(0, 0, w, h, field) + inside, rect(7, 7, w - 14, h - 14, INK, 12))
    )
    return Picture(body, (-4, -4, w + 8, h + 14))


def face_down():
    """Lacquer cloth with a moon in eight lotus petals."""
    x, y, pen = CARD_W / 2, CARD_H / 2 - 14, Pen()

    def heart():
        pen.flat('0,-40! -6,-52 0,-66! 6,-52', '#8E2A3C')

    for angle in range(0, 360, 45):
        with pen.at(x, y, angle):
            pen.shape('0,-34! -15,-50 0,-80! 15,-50', GOLD, 4, ink=2, marks=heart)
    pen.shape(oval(x, y, 36), '#26346A', 0, ink=2.4, trim=(GOLD, 3))
    with pen.at(x + 3, y + 1, -24):
        pen.shape('8,-23 -12,-20 -22,0 -12,20 8,23! -6,12 -6,-12', '#FFF0C0', 3, ink=2)
    inside = (
        rect(17, 17, CARD_W - 34, CARD_H - 34, 'none', 8, stroke=GOLD, stroke_width=2.5)
        + pen.markup()
    )
    return card(GOLD, GOLD_DARK, svg.vertical((0, '#9A3048'), (1, '#5A1B38')), inside)


def face_up(quality):
    rim, deep = frames.tones(quality)
    field = svg.vertical((0, mix(deep, NIGHT[0], 0.25)), (0.5, deep), (1, mix(deep, NIGHT[0], 0.6)))
    inside = (
        marks.rays(CARD_W / 2, 132, 20, 190, 16, '#FFFFFF', 0.28, 0.1)
        + rect(0, CARD_H - 88, CARD_W, 90, '#0E1536', opacity=0.72)
        + rect(0, CARD_H - 88, CARD_W, 3, rim)
    )
    return card(rim, mix(deep, INK, 0.3), field, inside)


def seal(words, field, edge, line):
    """How one duel or fight ended."""
    pen = Pen()
    pen.shape(star(14, 25, 22), field, 3, ink=2, trim=(edge, 1.2))
    return pen.markup() + fitted(0, 6, 38, words, 21, '#FFFFFF', 700, 'middle', 3.5, line)


def beam():
    """The pale light that falls on a beaten hero, who kneels at the origin."""
    light = svg.vertical((0, '#C9D3FF', 0), (1, '#C9D3FF', 0.3))
    cones = ''.join(
        svg.path(f'M{-half * 0.3} -640H{half * 0.3}L{half} 0H{-half}Z', light, opacity=0.4)
        for half in (184, 166, 148)
    )
    pool = svg.ellipse(0, 0, 184, 32, '#59638F', opacity=0.9)
    return Picture(cones + pool, (-186, -640, 372, 676), pivot=(0, 0), density=1)


def pictures():
    undecided = circle(0, 0, 22, INK) + circle(0, 0, 19.5, '#3A4270')
    undecided += rect(-9, -2.5, 18, 5, '#9AA2C4', 2)
    won = seal(say('won'), '#F6C64E', '#FFF4DC', '#7A3A0A')
    lost = seal(say('lost'), LACQUER, '#E88084', '#470E26')
    fragment = svg.place(frames.badge('fragment'), -19, 19, 0.7)  # for the middle of an icon
    dusk = svg.horizontal((0, NIGHT_VEIL, 0.05), (0.4, NIGHT_VEIL, 0.45), (1, NIGHT_VEIL, 0.86))
    price = rect(-76, -23, 152, 46, INK, 23) + rect(-73, -20, 146, 40, '#FFF4DC', 20)
    disc = circle(0, 0.5, 43, INK) + circle(0, 0, 40, '#52639F')
    stroke = {'stroke_width': 5, 'stroke_linecap': 'round', 'stroke_linejoin': 'round'}
    headline_box = -200, -110, 400, 150
    slit = rect(-82, -24, 18, 24, INK)  # or the panel's rim shines through between two letters
    sides = {
        f'ui/result/{side}_won': Picture(headline(0, 0, say(f'{side}_won'), 76), (-280, -110, 560, 150))
        for side in ('left', 'right')
    }
    return {
        'ui/result/victory': Picture(headline(0, 0, say('victory'), 92), headline_box),
        'ui/result/defeat': Picture(
            slit + headline(0, 0, say('defeat'), 92, SILVER, '#5A1A34'), headline_box
        ),
        **sides,
        'ui/result/level_up': Picture(headline(0, 0, say('level_up'), 80), (-240, -110, 480, 150)),
        'ui/result/beam': beam(),
        'ui/result/price': centred(price, 156, 50),
        'ui/result/disc': centred(disc, 88),
        'ui/result/onward': centred(svg.path('M-4 -10l9 10l-9 10', stroke=GOLD, **stroke), 28),
        'ui/result/dusk': stretching(rect(0, 0, 256, 16, dusk), 256, 16, 0, 4, 0, 4),
        'ui/result/card_back': face_down(),
        **{f'ui/result/card_{quality}': face_up(quality) for quality in range(1, 8)},
        'ui/result/undecided': centred(undecided, 56),
        'ui/ccbResources/pve/win': centred(won, 56),
        'ui/ccbResources/pve/lose': centred(lost, 56),
        'ui/ccbResources/xtsz/suipian': centred(fragment, 64),
        'ui/ccbResources/zhandou/tb_lvjiantou': centred(marks.arrow('#7BE04A'), 34),
        'ui/ccbResources/zhandou/tb_hongjiantou': centred(marks.arrow('#E8453C', 180), 34),
    }
