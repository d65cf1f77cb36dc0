"""Figures as icons.  They have no frame of their own: the one of their quality lies under them."""

from core import svg
from core.colour import INK
from figures import cast, portrait

from .canvas import drawn

INSIDE = 27.2  # half the square that a frame leaves free


def exists(res_id):
    return cast.word_of(res_id)[1] in cast.everyone()


def head(res_id):
    face = svg.place(portrait.head(cast.dressed(res_id)), -32, -32)
    return svg.clipped(face, svg.rect(-INSIDE, -INSIDE, 2 * INSIDE, 2 * INSIDE, INK, 7.4))


def pet(form, beast):
    """The first form still sits in its shell."""
    if form != '1':
        return head(beast)
    young = svg.place(portrait.head(cast.everyone()[beast]), -23, -31, 0.74)
    above_shell = svg.path('M-20 -27H20Q27 -27 27 -20V8L18 22H-18L-27 8V-20Q-27 -27 -20 -27Z', INK)
    shell = svg.place(drawn('items', 'eggshell'), 0, 7, 0.9, scale_y=0.72)
    return svg.clipped(young, above_shell) + shell
