"""The arena: where opponents stand, the challenge, and the ladders of rewards."""

from controls import marks, surfaces
from controls.basics import YELLOW
from core import svg
from core.colour import GOLD, INK, dark, light
from core.geometry import star
from core.pen import Pen
from core.picture import Picture, centred, stretching
from core.svg import circle, rect
from core.text import headline

from .kit import small_button

REACHED, AHEAD = '#FFC23A', '#5A6086'


def standing_place(ready, x=0, y=0, w=88):
    """Ring under a figure; gold: can be challenged."""
    line = YELLOW if ready else '#5558A8'
    return (
        svg.ellipse(x, y + 5, w + 4, w * 0.2 + 4, INK, opacity=0.9)
        + svg.ellipse(x, y, w, w * 0.2, '#2B2F72')
        + svg.ellipse(x, y, w - 2, w * 0.2 - 2, 'none', stroke=line, stroke_width=3.4)
        + (svg.glow(x, y, w * 1.25, YELLOW, 0.5, w * 0.3) if ready else '')
    )


def halves(w=1036, h=622):
    """Warm against cold, parted by a gold slash; lies inside the challenge's window."""
    top, foot = w / 2 + 57, w / 2 - 57
    slash = f'M{top} 0L{foot} {h}'
    body = (
        rect(0, 0, w, h, svg.vertical((0, '#46569E'), (1, '#1B2552')))
        + svg.path(f'M0 0H{top}L{foot} {h}H0Z', svg.vertical((0, '#8A2C48'), (1, '#3A1A44')))
        + svg.path(slash, stroke=INK, stroke_width=16)
        + svg.path(slash, stroke=YELLOW, stroke_width=5)
    )
    for x, colour in ((162, '#FF9A6A'), (w - 162, '#A9B8FF')):
        body += svg.glow(x, 240, 230, colour, 0.55)
        body += marks.rays(x, 240, 60, 260, 18, '#FFF4DC', 0.12, 0.1)
    return Picture(svg.clipped(body, rect(0, 0, w, h, INK, 20)), (0, 0, w, h), density=1)


def versus():
    pen = Pen()
    pen.shape(star(11, 90, 48, angle=8), '#FF7A2A', 0, ink=3)
    pen.flat(star(11, 72, 40, angle=8), '#FFD23F')
    return pen.markup() + headline(-8, 28, 'VS', 88, edge='#6E1830', weight=900, italic=True)


def track(colour):
    """One stretch of a ladder: flat ends, so that stretches join without a seam."""
    body = (
        rect(0, 6, 48, 24, INK)
        + rect(0, 9, 48, 18, dark(colour))
        + rect(0, 9, 48, 12, colour)
        + rect(0, 11, 48, 3, '#fff', opacity=0.5)
    )
    return stretching(body, 48, 36, 7, 7, 7, 7)


def stop(colour):
    """A point on a ladder; stretched, it is a round bar."""
    body = circle(18, 18, 18, INK) + circle(18, 18, 15, dark(colour))
    body += svg.clipped(rect(0, 0, 36, 23, colour), circle(18, 18, 15, INK))
    return stretching(body + rect(11, 7, 14, 4, light(colour, 0.7), 2), 36, 36, 17, 17, 17, 17)


def pin():
    """Where on a ladder the player stands."""
    pen = Pen()
    drop = '0,20! -13,6 -17,-4 -12,-16 0,-20 12,-16 17,-4 13,6'
    pen.shape(drop, '#D92F3A', 3, ink=1.4, trim=(GOLD, 1.2))
    return pen.markup()


def pictures():
    row = stretching(surfaces.row(0, 0, 60, 34, r=11), 60, 34, 10, 10, 10, 10)
    note = surfaces.paper(surfaces.rounded(84, 38, 13, foot='H52L42 50L32 38'))
    stock = {
        'tupian/point_red1': centred(svg.place(marks.badge(22, 22), -11, -11), 22),
        'pve/jj_lvtiao': track(REACHED),
        'pve/jj_huitiao': track(AHEAD),
        'pve/jj_liudian': stop(REACHED),
        'pve/jj_huidian': stop(AHEAD),
        'pve/jj_hongdina': centred(pin(), 40, 46),
        'pve/jjc_huakuang': stretching(
            surfaces.plate(84, 85, GOLD, '#40529A', '#1B2750'), 84, 85, 18, 18, 18, 18
        ),
        'anniu/xin001': small_button('gold'),
        'public/anniu_lv': small_button('night'),
        'renwu/gonghui_frame_ggaoframe': stretching(
            surfaces.row(0, 0, 60, 50, r=13), 60, 50, 14, 14, 14, 14
        ),
        'hyjm/hy_tishi': Picture(note, (-4, -4, 92, 60)),
        'hyjm/hy_haoyoukuang': row,
    }
    return {
        'ui/arena/place': centred(standing_place(False), 224, 60),
        'ui/arena/place_ready': centred(standing_place(True), 224, 60),
        'ui/arena/halves': halves(),
        'ui/arena/versus': centred(versus(), 196),
        **{f'ui/ccbResources/{path}': picture for path, picture in stock.items()},
    }
