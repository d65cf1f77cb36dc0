"""The training camp: its hall, and the four places in it."""

from controls.basics import YELLOW
from core import svg
from core.colour import INK
from core.picture import backdrop, centred, stretching, trimmed
from core.text import plain
from figures import cast
from figures.figure import figure
from scenes.hall import hall


def silhouette(body, colour, opacity):
    """Any drawing as one flat shadow of itself."""
    name = svg.fresh_id()
    tone = ' '.join(f'0 0 0 0 {int(colour[i : i + 2], 16) / 255:.3f}' for i in (1, 3, 5))
    return (
        f'<filter id="{name}" x="-.2" y="-.2" width="1.4" height="1.4" '
        f'color-interpolation-filters="sRGB">'
        f'<feColorMatrix values="{tone} 0 0 0 {opacity} 0"/></filter><g '
        f'filter="url(#{name})">{body}</g>'
    )


def mat(line):
    return (
        svg.ellipse(0, 1, 134, 27, INK)
        + svg.ellipse(0, -1, 130, 23, '#4A3070')
        + svg.ellipse(0, -1, 127, 20, 'none', stroke=line, stroke_width=3)
    )


def pictures():
    somebody = svg.place(figure(cast.everyone()['asvin'], armed=False), scale=0.8)
    nobody = silhouette(somebody, '#4A3478', 0.92)
    nobody += plain(2, -66, '?', 74, '#C9B8F2', 800, 'middle')
    bond = svg.rect(0, 0, 32, 13, INK, 6) + svg.rect(3, 3, 26, 7, YELLOW, 3)
    return {
        'ui/camp/hall': backdrop(hall()),
        'ui/camp/mat': centred(mat('#8A78B8'), 270, 58),
        'ui/camp/mat_full': centred(mat(YELLOW), 270, 58),
        'ui/camp/bond': stretching(bond, 32, 13, 8, 0, 8, 0),
        'ui/camp/nobody': trimmed(nobody, 300),
    }
