"""Where one figure is shown off: a round stand and a cone of light."""

from core import svg
from core.colour import GOLD, INK
from core.svg import ellipse, rect


def stand(x, y, r, lit=False):
    """Round stand; the chosen one is lit."""

    def disc(dy, share, colour):
        return ellipse(x, y + dy, r * share, r * share * 0.22, colour)

    body = (
        disc(17, 1.05, INK)
        + disc(12, 1.02, '#2A2664')
        + rect(x - r * 1.02, y, r * 2.04, 12, '#2A2664')
    )
    body += (
        disc(3, 1.02, GOLD if lit else '#5A52A0')
        + disc(0, 1, INK)
        + disc(-1, 0.96, '#7A70CC' if lit else '#3F3A86')
    )
    return body + (
        disc(-1, 0.8, '#A79CF0') + disc(-1, 0.62, '#FFE9B8') if lit else disc(-1, 0.74, '#4A449A')
    )


def beam(x, y, top, foot, height, opacity=0.5):
    """A cone of light from above."""
    name = svg.fresh_id()
    fall = svg.vertical(
        (0, '#E9DDFF', 0), (0.35, '#E9DDFF', opacity * 0.45), (1, '#E9DDFF', opacity)
    )
    cone = (
        f'M{x - top} {y - height}H{x + top}L{x + foot} {y}A{foot} {foot * 0.2} 0 0 1 {x - foot} '
        f'{y}Z'
    )
    return (
        f'<filter id="{name}" x="-30%" width="160%"><feGaussianBlur stdDeviation="16 3"/></filter>'
        + svg.path(cone, fall, filter=f'url(#{name})')
    )
