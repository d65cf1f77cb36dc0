"""A new player: the list of lines, the four leads, and the stage of the first hero."""

from controls import buttons
from controls.basics import NIGHT_VEIL
from core import svg
from core.colour import GOLD, INK
from core.picture import Picture, backdrop, centred, trimmed
from figures import cast, portrait
from figures.figure import figure
from scenes.light import beam, stand
from scenes.terrace import terrace
from stages import sky

LEADS = 4


def leads():
    found = {}
    for number, lead in enumerate(cast.of('leads')[:LEADS], 1):
        whole = svg.place(figure(lead, 'proud'), scale=1.3)
        head = portrait.framed(lead, -44, -44, 88, 'none')
        found[f'ui/ccbResources/lead/zj_lead_f0{number}'] = trimmed(whole, 500)
        found[f'ui/ccbResources/statusbar/zjtx_lead{number}'] = centred(head, 88)
    return found


def pip(colour):
    """One of five steps of an attribute."""
    lozenge = svg.path('M-10 0l10 -12l10 12l-10 12z', colour, stroke=INK, stroke_width=2)
    return centred(lozenge, 24, 28)


def line_plate(chosen):
    """A cell of the list of lines. The next column overlaps its last 30 units."""
    return Picture(buttons.choice(9, 9, 218, 48, chosen), (0, 0, 260, 60))


def pictures():
    night = svg.vertical((0, NIGHT_VEIL, 0), (0.6, NIGHT_VEIL, 0.8), (1, NIGHT_VEIL, 0.94))
    light = beam(0, 0, 84, 124, 540, 0.6) + svg.glow(0, -210, 240, '#FFE3A0', 0.5)
    return {
        'ui/ccbResources/login/bg_fuwuqi': line_plate(False),
        'ui/ccbResources/login/bg_fuwuqi_chosen': line_plate(True),
        'ui/creation/terrace': backdrop(terrace() + sky.full(night, 560)),
        'ui/creation/stand': trimmed(stand(0, 0, 122), 140),
        'ui/creation/stand_lit': trimmed(stand(0, 0, 122, True), 140),
        'ui/creation/beam': trimmed(light, density=1),
        'ui/creation/ember': centred(svg.path('M0 -6l4 6l-4 6l-4 -6z', '#FFE9AE'), 10, 14),
        'ui/creation/pip': pip(GOLD),
        'ui/creation/pip_empty': pip('#2B3564'),
        **leads(),
    }
