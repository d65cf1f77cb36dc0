"""The chapter map: its lands, the stages on their road, and the moons of difficulty."""

from core import svg, table
from core.colour import GOLD, INK, LACQUER
from core.pen import Pen
from core.picture import backdrop, centred
from core.svg import circle, rect
from scenes.chapter import land

# State of a stage: field, edge.
NODES = {'won': ('#33427E', GOLD), 'now': ('#F2BE52', '#FFF4DC'), 'locked': ('#2A3564', '#5A689E')}
DIFFICULTIES = 'easy', 'medium', 'hard'


def node(r, field, edge):
    return (
        svg.shadow(0, r * 0.9, r * 1.15)
        + circle(0, 2, r + 4, INK)
        + circle(0, 0, r, edge)
        + circle(0, 0, r - 4.5, INK)
        + circle(0, 0, r - 6, field)
    )


def boss_ring(horn, edge, r=40):
    """Horns and a ring that lie over the boss's icon."""
    pen = Pen()
    for side in (1, -1):
        with pen.at(0, 0, 0, side * r, r):
            pen.shape('.6,-.76! 1.25,-1 1.2,-1.75! .95,-1.2 .3,-.94!', horn, 4, ink=2.6)
    return (
        pen.markup()
        + circle(0, 0, r - 2, 'none', stroke=INK, stroke_width=13)
        + circle(0, 0, r - 2, 'none', stroke=edge, stroke_width=6)
    )


def moon_phase(phase, x=0, y=0, r=17):
    """Difficulty as the moon: crescent, half, full and red."""
    tone = ('#FFF4DC', '#FFE08A', '#FF8A6B')[phase]
    shadow = (
        circle(x - r * 0.55, y - r * 0.12, r, '#2A3468'),
        rect(x - r, y - r, r, 2 * r, '#2A3468'),
        circle(x - r * 0.3, y - r * 0.2, r * 0.24, '#D9553F')
        + circle(x + r * 0.34, y + r * 0.36, r * 0.18, '#D9553F'),
    )[phase]
    return circle(x, y, r + 2.4, INK) + svg.clipped(
        circle(x, y, r, tone) + shadow, circle(x, y, r, INK)
    )


def pictures():
    halo = svg.glow(0, 0, 84, '#FFE08A', 0.95)
    halo += circle(0, 0, 42, 'none', stroke='#FFE9AE', stroke_width=4, opacity=0.8)
    found = {
        **{f'land_{row["id"]}': backdrop(land(row)) for row in table.rows('lands')},
        **{f'stage_{state}': centred(node(31, *tones), 76) for state, tones in NODES.items()},
        **{f'moon_{name}': centred(moon_phase(i), 40) for i, name in enumerate(DIFFICULTIES)},
        'halo': centred(halo, 168, density=1),
        'step': centred(circle(0, 0, 4, '#FFE9AE'), 10),
        'boss_back': centred(node(40, '#5E1A3C', LACQUER), 96),
        'boss_ring': centred(boss_ring('#F6E7C8', LACQUER), 116, 150),
        'boss_ring_locked': centred(boss_ring('#7A7AA8', '#4A5590'), 116, 150),
    }
    return {f'ui/chapter/{name}': picture for name, picture in found.items()}
