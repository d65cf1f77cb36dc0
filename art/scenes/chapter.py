"""The chapter map: ten stages along one road, the elite stage aside."""

from core import svg
from core.colour import INK, mix
from core.geometry import oval, smooth
from core.pen import Pen
from stages import sky
from stages.stage import haze, items, place_part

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
ROAD = ((-330, 600), (-60, 586), *NODES, (1070, 262), (1220, 250), (1490, 300))
RIDGES = (
    (262, '#3E7488', '#9AD0C8'),
    (372, '#35667E', '#86BEC0'),
    (480, '#2C5672', '#74AAB6'),
    (590, '#244564', '#5E90A6'),
)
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
LANDMARKS = (
    'waterfall,652,.92,392 giant_tree,150,.84,336 spire,1040,.36,347 spire,1092,.5,358 '
    'rocks,556,.8,388 rocks,750,.7,390'
)
# What stands before the hills, as in stages.tsv: part,x,scale,foot.
THINGS = (
    'pond,334,.95,468 tree,30,.8,424 pine,398,.86,420 pine,436,.66,414 tree,470,.95,562 '
    'pine,244,1,592 tree,140,.9,616 pine,920,.95,486 tree,972,.95,560 tree,716,.66,440 '
    'pine,1112,.95,402 tree,566,.85,622 pine,872,.95,622 tree,1126,.85,622 pine,622,.62,470 '
    'tree,-40,1,470 pine,-110,.9,440 tree,-190,1,520 pine,-60,1,640 pine,1190,.9,420 '
    'tree,1250,1,500 pine,1330,.9,440 tree,1380,1,590 shrine,336,.84,604 bush,420,.8,612 '
    'bush,764,.8,622 bush,1040,.7,614 flowers,200,1,480 flowers,300,1,410 flowers,610,1,560 '
    'flowers,846,1,500 flowers,700,1,470 flowers,470,1,410 rocks,880,.6,452 rocks,60,.6,596'
)


def hills():
    far, pen = Pen(air=haze('#4A4496', 0.45)), Pen()
    far.fills.append(
        items('cloud,190,1,190 cloud,640,.9,200 cloud,1080,1,180 cloud,-140,1,200', air=far.air)
    )
    far.flat(
        '-320,420! -320,240! -120,196 20,262! 150,190 290,258! 420,226 568,270! 720,214 900,262! '
        '1040,196 1160,256! '
        '1290,206 1456,246! 1456,420!',
        '#4A4496',
    )
    for x in range(-302, 1450, 47):
        place_part(far, 'pine', x + (x * 13) % 19, 278 + (x * 7) % 10, 0.52 + (x * 11 % 20) / 90)
    for y, ground, edge in RIDGES:
        shift = (y * 7) % 60 - 30  # no two ridges run alike
        crest = [(x + shift * (0 < i < 8), y + dy, i in (0, 8)) for i, (x, dy) in enumerate(CREST)]

        def lit(crest=crest, y=y, ground=ground, edge=edge):
            pen.line([(x, top + 4, False) for x, top, _ in crest], edge, 9)
            for x in range(-200, 1400, 236):
                pen.flat(
                    oval(x + (y * 3) % 90, y + 52 + (x * 7) % 30, 86, 13), mix(ground, edge, 0.16)
                )

        pen.shape(
            [*crest, (1456, 800, True), (-320, 800, True)],
            ground,
            0,
            ink=3,
            outlined=False,
            marks=lit,
        )
    mist = ''.join(
        svg.glow(x, y, rx, '#D5E4FF', o, ry)
        for x, y, rx, ry, o in (
            (300, 372, 330, 26, 0.34),
            (930, 392, 300, 24, 0.3),
            (560, 600, 460, 30, 0.26),
        )
    )
    return far.markup() + pen.markup() + items(LANDMARKS) + mist


def way(points, *bands):
    """The road: bands of colour over each other."""
    d = smooth([(x, y, False) for x, y in points], closed=False)
    return ''.join(
        svg.path(d, stroke=colour, stroke_width=w, stroke_linecap='round', stroke_dasharray=dashes)
        for w, colour, dashes in bands
    )


def land():
    stones = (36, INK, None), (30, '#A98DBE', None), (18, '#D3B8D4', None)
    return (
        sky.evening(
            (0, '#081030'),
            (0.14, '#1C2C74'),
            (0.27, '#5A4AA4'),
            (0.37, '#D07C98'),
            count=90,
            seed=14,
        )
        + sky.moon(842, 176, 92)
        + hills()
        + way((NODES[9], (1034, 394), ELITE), *stones)
        + way(ROAD, *stones)
        + way(ROAD[:10], (7, '#FFE9AE', '1 17'))
        + items(THINGS)
        + sky.embers(46, 20, 250, 1120, 610, 12, ('#FFF6C8', '#FFE9AE', '#FFFFFF'))
    )
