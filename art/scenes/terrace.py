"""Where the four leads wait to be chosen."""

from core.geometry import block
from core.pen import Pen
from stages import sky
from stages.stage import haze, items


def terrace():
    """Deep blue, so that the chosen lead is the warmest thing."""
    pen = Pen()
    far = (
        '=cloud,120,1.3,250 =cloud,300,1.3,420 =spire,60,1,520 =spire,200,.7,520 =spire,-90,.9,520'
    )
    pen.shape(block(-320, 470, 1456, 540), '#2E2C70', 0, ink=2.4, outlined=False)
    for x in range(-310, 1456, 58):
        baluster = f'{x},480! {x + 30},480! {x + 23},500 {x + 30},526! {x},526! {x + 7},500'
        pen.shape(baluster, '#4A4598', 5, ink=1.8, outlined=False)
    pen.shape(block(-320, 458, 1456, 474), '#6A60B8', 0, ink=2.4, outlined=False)
    pen.flat(block(-320, 459, 1456, 463), '#B8A8EC')
    pen.flat(block(-320, 524, 1456, 768), '#2B2868')
    for i in range(-16, 17):
        pen.line(
            [(568 + i * 62, 526, 0), (568 + i * 104, 640, 0), (568 + i * 156, 768, 0)],
            '#1D1B4E',
            3,
        )
    for y in (542, 572, 616, 680):
        pen.line([(-320, y, 0), (568, y, 0), (1456, y, 0)], '#1D1B4E', 3)
    return (
        sky.evening(
            (0, '#080E2A'),
            (0.35, '#182460'),
            (0.6, '#3B3690'),
            (0.8, '#8A5AA6'),
            count=150,
            seed=11,
        )
        + sky.moon(568, 300, 250)
        + items(far, air=haze('#3F3A8C', 0.6))
        + pen.markup()
    )
