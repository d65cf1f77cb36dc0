"""The hill of the main city, without the buildings that the player can touch."""

from core import svg
from core.pen import Pen
from stages import sky
from stages.stage import haze, items

# Layers of the hill: top, ground, lit edge.
TERRACES = ((306, '#4C6098', '#9AA4DC'), (432, '#41548E', '#8E9AD4'), (552, '#37477F', '#8290CC'))
ROAD = (
    (568, 322, 36),
    (560, 372, 42),
    (576, 430, 50),
    (560, 500, 64),
    (566, 574, 96),
    (568, 690, 190),
    (568, 800, 230),
)
PATHS = (
    (372, 448, 30),
    (768, 452, 30),
    (190, 606, 40),
    (950, 606, 44),
    (220, 330, 26),
    (916, 330, 24),
)
BACK_TREES = (
    'tree,40,.8,336 tree,376,.6,330 tree,762,.6,330 tree,806,.75,326 tree,1080,.85,336 '
    'tree,-90,.8,336 tree,-190,.7,340 tree,1220,.8,336 tree,1330,.7,340'
)
TREES = (
    'tree,42,.9,452 tree,102,.75,444 tree,1098,.9,442 tree,1044,.75,436 tree,262,.7,446 '
    'tree,866,.7,440 tree,-40,1,470 tree,-120,.8,452 tree,-200,.95,474 tree,1180,1,468 '
    'tree,1262,.8,450 tree,1350,.95,470 tree,-60,1.1,620 tree,-170,1,640 tree,1200,1.1,640 '
    'tree,1310,1,620'
)
FRONT = 'bush,14,.8,620 bush,336,.7,590 bush,1126,.8,618 bush,478,.45,470 =lamp,424,.9,652'


def road(pen):
    """From the moon gate down to the square, with paths to the buildings."""

    def band(share):
        left = ' '.join(f'{x - w * share},{y}' for x, y, w in ROAD)
        right = ' '.join(f'{x + w * share},{y}' for x, y, w in ROAD[::-1])
        return f'{left}! {right}!'

    pen.shape(
        band(1), '#CDA9C4', 0, ink=3, outlined=False, marks=lambda: pen.flat(band(0.62), '#DDBCCB')
    )
    for x, y, w in PATHS:
        middle = (x + 568) / 2
        pen.flat(
            f'{x},{y - w * 0.3} {middle},{y - w * 0.2} 568,{y + 14 - w * 0.4}! '
            f'568,{y + 14 + w * 0.4} '
            f'{middle},{y + w * 0.35} {x},{y + w * 0.3}!',
            '#CDA9C4',
        )


def heavens():
    evening = (0, '#0B1234'), (0.2, '#26307E'), (0.34, '#6A4AA4'), (0.46, '#E07F92')
    return sky.evening(*evening, count=120, seed=8) + sky.moon(568, 168, 128)


def far():
    """Hills and towers in the haze."""
    pen = Pen(air=haze('#5546A0', 0.45))
    pen.flat(
        '-320,420! -320,270! -140,230 0,292! 110,224 250,300! 400,262 568,312! 760,262 880,300! '
        '1010,222 1130,290! 1270,236 1456,280! 1456,420!',
        '#5546A0',
    )
    clouds = items('=cloud,150,1.2,150 =cloud,330,.8,250', air=pen.air)
    spires = 'spire,40,.6 spire,330,.5 spire,372,.36 spire,790,.4 spire,1090,.62 spire,-100,.6'
    return clouds + pen.markup() + items(spires, 318, pen.air)


def terrace(pen, y, colour, edge):
    def crest(y):
        heights = (-100, 6), (180, 16), (420, 0), (568, 6), (716, 0), (960, 16), (1230, 6)
        return ' '.join(f'{x},{y + lower}' for x, lower in heights)

    pen.shape(
        f'-320,{y + 20}! {crest(y)} 1456,{y + 20}! 1456,800! -320,800!',
        colour,
        0,
        ink=3,
        outlined=False,
        marks=lambda: pen.line(f'-330,{y + 23} {crest(y + 3)} 1466,{y + 23}', edge, 8),
    )


def ground():
    pen = Pen()
    for layer in TERRACES:
        terrace(pen, *layer)
    road(pen)
    door_light = svg.glow(568, 292, 170, '#FFE3A1', 0.8, 120)
    return pen.markup() + door_light + items(f'{BACK_TREES} {TREES}')


def front():
    """What stands before the buildings."""
    return items(FRONT)
