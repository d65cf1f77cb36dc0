"""The entries of the activity panel: their banners, and the tags that tell what they give."""

from core import svg
from core.colour import GOLD, INK
from core.picture import centred
from icons.names import icon

FOLDER = 'ui/ccbResources/hdtb'
BANNER, TAG_HEIGHT = (480, 160), 44

# Sign, upper and lower colour
BANNERS = {
    'husong': ('boat 4', '#6FC4E8', '#24508E'),
    'jjc': ('place arena', '#E8905A', '#6E2440'),
    'xly': ('place camp', '#A88AE0', '#3A2868'),
    'lht': ('place tower', '#5A78C8', '#1E2250'),
}
TAGS = {
    'ccbq_exp': ['money exp'],
    'ccbq_jinbi': ['money gold'],
    'ccbq_shengwang': ['money reputation'],
    'ccbq_baoshi': ['pack gems'],
    'ccbq_yingling': ['do cards'],
    'hdbq_js': ['money gold', 'money reputation'],
    'hdbq_sr': ['money reputation', 'money honour'],
    'hdbq_jingyan': ['money exp'],
}


def plate(w, h, fill, radius):
    layers = (0, INK), (2, GOLD), (4, fill)
    return ''.join(
        svg.rect(inset - w / 2, inset - h / 2, w - 2 * inset, h - 2 * inset, paint, radius - inset)
        for inset, paint in layers
    )


def banner(sign, upper, lower):
    """The sign stands at the right; the left is free for a title."""
    body = plate(*BANNER, svg.vertical((0, upper), (1, lower)), 20)
    body += svg.glow(150, 0, 76, '#FFF3C0', 0.6) + svg.place(icon(sign), 150, 0, 2.1)
    return centred(body, *BANNER)


def tag(signs):
    step = TAG_HEIGHT - 10
    width = TAG_HEIGHT + step * (len(signs) - 1)
    body = plate(width, TAG_HEIGHT, '#2E2A5A', TAG_HEIGHT / 2)
    for place, sign in enumerate(signs):
        body += svg.place(icon(sign), step * (place - (len(signs) - 1) / 2), 0, 0.48)
    return centred(body, width, TAG_HEIGHT)


def pictures():
    banners = {f'{FOLDER}/hdbg_{name}': banner(*look) for name, look in BANNERS.items()}
    return banners | {f'{FOLDER}/{name}': tag(signs) for name, signs in TAGS.items()}
