"""Single letters in the styles of numbers and captions, for fonts that are pictures."""

import math
import re
from typing import NamedTuple

from core import svg
from core.colour import INK
from core.font import font
from core.text import MARKS, label, swelling


class Style(NamedTuple):
    """tones: top, middle, foot | inner, outer: lines | loose: so that lines bite no neighbour."""

    size: int
    tones: tuple
    inner: str = None
    outer: str = None
    weight: int = 900
    loose: float = 0.03


STYLES = {
    'green': Style(56, ('#F2FFC8', '#7BE04A', '#259A3A'), '#0C4A2A', INK),
    'red': Style(56, ('#FFFFFF', '#FFF0E4', '#FF8F78'), '#D92F3A', INK),
    'blue': Style(56, ('#EAFBFF', '#5CC8FF', '#2272DC'), '#0E2C6E', INK),
    'yellow': Style(56, ('#FFFBD0', '#FFD338', '#F08A1A'), '#7A2A0A', INK),
    'level': Style(18, ('#FFFFFF', '#FFFFFF', '#FFE9AE'), None, INK, 700, 0.05),
    'anniu': Style(22, ('#FFFFFF', '#FFFFFF', '#E2E8FA'), None, '#1A2048', 700),
}


class Letter(NamedTuple):
    """Drawn on a baseline at 0,0; its paint lies between left and right."""

    body: str
    left: int
    right: int
    advance: float


def outline(style, path):
    """A letter from its outline, with a gradient that all letters share."""
    size, swell = style.size, swelling(style.weight)
    span = f'gradientUnits="userSpaceOnUse" x1="0" x2="0" y1="{-size * 0.7:g}" y2="0"'
    face = svg.Gradient('linearGradient', span, zip((0.08, 0.5, 1), style.tones))
    layers = (
        (style.outer, 0.2 if style.inner else 0.16, 0.03),
        (style.inner, 0.09, 0),
        (face, 0, 0),
    )
    return ''.join(
        svg.path(
            path,
            paint,
            stroke=str(paint),
            stroke_width=size * (line + swell),
            stroke_linejoin='round',
            transform=f'translate(0 {size * drop:g})',
        )
        for paint, line, drop in layers
        if paint
    )


def letter(style, text):
    """text: one letter, or a Thai letter with its marks, which the text engine sets."""
    face, size = font(style.weight), style.size
    path = face.outline(text[0], size)
    xs = [float(n) for n in re.findall(r'-?[\d.]+', path)[::2]] or [0]
    margin = size * (0.3 if len(text) > 1 else 0.115)
    if len(text) > 1:
        shape = style.weight, 'start', style.outer
        body = label(0, 0, text, size, style.tones[1], *shape, 0)
        if style.outer:
            body = label(0, size * 0.03, text, size, style.outer, *shape, size * 0.16) + body
    else:
        body = outline(style, path) if path else ''
    advance = 0 if ord(text[0]) in MARKS else (face.advance(text[0]) + style.loose) * size
    return Letter(body, math.floor(min(xs) - margin), math.ceil(max(xs) + margin), advance)
