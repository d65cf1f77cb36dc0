"""A drawing on its way into a file of its own."""

from typing import NamedTuple

from . import raster, svg

WIDE = -320, 0, 1776, 768  # landscapes go on beyond the screen, for wide phones


class Picture(NamedTuple):
    """box: x, y, w, h of the drawing that the file shows | insets: left, top, right, bottom that
    keep their size when it is stretched | pivot: its anchor, as a point of the drawing."""

    body: str
    box: tuple
    insets: tuple = None
    pivot: tuple = None
    density: float = 2

    def write(self, file):
        x, y, w, h = self.box
        anchor = self.pivot and ((self.pivot[0] - x) / w, 1 - (self.pivot[1] - y) / h)
        markup = svg.document(self.body, w, h, self.box, self.density)
        raster.render(markup, file, self.density, anchor, self.insets)


def centred(body, w, h=None, **more):
    """For what is drawn round 0,0."""
    h = h or w
    return Picture(body, (-w / 2, -h / 2, w, h), **more)


def stretching(body, w, h, *insets):
    """For what fills 0,0 to w,h and is stretched in nine slices."""
    return Picture(body, (0, 0, w, h), insets)


def trimmed(body, reach=600, **more):
    """As small as its paint allows; the anchor stays at 0,0 of the drawing."""
    box = raster.extent(body, (-reach, -reach, 2 * reach, 2 * reach))
    return Picture(body, box, pivot=(0, 0), **more)


def backdrop(body, density=1):
    """Fills a wide screen; its middle is the middle of the design size."""
    return Picture(body, WIDE, density=density)
