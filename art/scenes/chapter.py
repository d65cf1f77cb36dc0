"""The land of a chapter: ten stages along one road, the elite stage aside (data/lands.tsv)."""

from core import svg
from core.colour import INK, mix
from core.geometry import oval, smooth
from core.pen import Pen
from stages import sky
from stages.stage import haze, items

NODES = (
    (86, 508),
    (176, 420),
    (270, 330),
    (392, 290),
    (512, 352),
    (560, 470),
    (668, 552),
    (782, 520),
    (846, 410),
    (962, 318),
)
ELITE = 1062, 480
FIRST_SIDE_CHAPTER = 21001  # the gold chapter and the biographies have no elite stage
ROAD = ((-330, 600), (-60, 586), *NODES, (1070, 262), (1220, 250), (1490, 300))
RIDGES = 262, 372, 480, 590
CREST = (
    (-320, 20),
    (-90, 2),
    (120, 20),
    (330, -6),
    (568, 14),
    (790, -8),
    (990, 14),
    (1210, 0),
    (1456, 20),
)
# Where things grow beside the road, by the column of lands.tsv that names them: x,scale,foot.
SPOTS = {
    'broad': (
        '30,.8,424 470,.95,562 140,.9,616 972,.95,560 716,.66,440 566,.85,622 '
        '1126,.85,622 -40,1,470 -190,1,520 1250,1,500 1380,1,590'
    ),
    'tall': (
        '398,.86,420 436,.66,414 244,1,592 920,.95,486 1112,.95,402 872,.95,622 '
        '622,.62,470 -110,.9,440 -60,1,640 1190,.9,420 1330,.9,440'
    ),
    'low': '420,.8,612 764,.8,622 1040,.7,614',
    'small': '200,1,480 300,1,410 610,1,560 846,1,500 700,1,470 470,1,410',
    'rocks': '880,.6,452 60,.6,596',
}
MIST = (300, 372, 330, 26, 0.34), (930, 392, 300, 24, 0.3), (560, 600, 460, 30, 0.26)


def grown(row, kind, spots):
    """The land's part of that kind, at its own size, on each of the spots."""
    part, size = row[kind].split(',')
    return [(y, f'{part},{x},{scale * float(size):.2f},{y}') for x, scale, y in spots]


def distance(row):
    """Clouds, far hills, and a wood along the horizon."""
    pen = Pen()
    pen.flat(
        '-320,420! -320,240! -120,196 20,262! 150,190 290,258! 420,226 568,270! 720,214 900,262! '
        '1040,196 1160,256! 1290,206 1456,246! 1456,420!',
        row['air'],
    )
    line = (
        (x + x * 13 % 19, 0.52 + x * 11 % 20 / 90, 278 + x * 7 % 10) for x in range(-302, 1450, 47)
    )
    wood = ' '.join(words for _, words in grown(row, 'tall', line))
    clouds = 'cloud,190,1,190 cloud,640,.9,200 cloud,1080,1,180 cloud,-140,1,200'
    air = haze(row['air'], 0.45)
    return items(clouds, air=air) + pen.markup() + items(wood, air=air)


def ridge(pen, y, ground, edge):
    shift = (y * 7) % 60 - 30  # no two ridges run alike
    crest = [(x + shift * (0 < i < 8), y + dy, i in (0, 8)) for i, (x, dy) in enumerate(CREST)]

    def lit():
        pen.line([(x, top + 4, False) for x, top, _ in crest], edge, 9)
        for x in range(-200, 1400, 236):
            pen.flat(oval(x + (y * 3) % 90, y + 52 + (x * 7) % 30, 86, 13), mix(ground, edge, 0.16))

    pen.shape([*crest, (1456, 800, True), (-320, 800, True)], ground, 0, ink=3, marks=lit)


def hills(row):
    pen, (back, front, light) = Pen(), row['ground'].split()
    for i, y in enumerate(RIDGES):
        ground = mix(back, front, i / (len(RIDGES) - 1))
        ridge(pen, y, ground, mix(ground, light, 0.8 - i * 0.1))
    return pen.markup()


def way(points, colour):
    d = smooth([(x, y, False) for x, y in points], closed=False)
    bands = (36, INK), (30, mix(colour, '#5A3A8E', 0.35)), (18, colour)
    return ''.join(svg.path(d, stroke=c, stroke_width=w, stroke_linecap='round') for w, c in bands)


def land(row):
    has_elite = int(row['id']) < FIRST_SIDE_CHAPTER
    things = []
    for kind, spots in SPOTS.items():
        things += grown(row, kind, ([float(n) for n in spot.split(',')] for spot in spots.split()))
    return (
        sky.full(svg.vertical(*zip((0, 0.14, 0.27, 0.37), row['sky'].split())))
        + items(row['above'])
        + distance(row)
        + hills(row)
        + items(row['landmarks'])
        + ''.join(svg.glow(x, y, rx, '#D5E4FF', strength, ry) for x, y, rx, ry, strength in MIST)
        + (way((NODES[9], (1034, 394), ELITE), row['road']) if has_elite else '')
        + way(ROAD, row['road'])
        + items(' '.join(words for _, words in sorted(things)), air=haze(row['air'], 0.1))
    )
