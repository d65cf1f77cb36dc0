"""Icons made of another icon: graded, in a sack, on a medal.  Each takes that icon's markup."""

from core import svg
from core.colour import GOLD, INK
from core.geometry import star

from .canvas import IconPen, drawn
from .skill import medal

# What a grade wears behind its picture: metal, and angle and length of each pair of wings.
WINGS = {
    1: (None, ()),
    2: ('#CBD6EA', ((62, 27),)),
    3: (GOLD, ((48, 31), (80, 27))),
    4: ('#FFE07A', ((26, 35), (54, 33), (84, 28))),
}

# By the count of a heap: the size of a piece, and the places from back to front.
HEAPS = {
    1: (0.8, ((0, 0),)),
    2: (0.66, ((-9, -7), (9, 8))),
    3: (0.58, ((0, -12), (-13, 10), (13, 10))),
    4: (0.54, ((0, -15), (-16, 0), (16, 0), (0, 14))),
    5: (0.48, ((-10, -12), (10, -12), (-18, 9), (18, 9), (0, 11))),
    6: (0.46, ((0, -18), (-10, -2), (10, -2), (-18, 15), (18, 15), (0, 16))),
}


def graded(grade, picture):
    """Wings that grow with the grade, and as many stars as it counts."""
    behind, before = IconPen(), IconPen()
    metal, wings = WINGS[grade]
    if grade == 4:
        behind.glow(0, -3, 30, 30, '#FFF3C0', 1)
    for angle, length in wings:
        for side in (1, -1):
            with behind.at(0, 5, side * angle):
                behind.shape(f'0,0! -6,{-length * 0.62} 0,{-length}! 6,{-length * 0.62}', metal, 2)
    for i in range(grade):
        before.shape(star(5, 6.2, 3.2, (i - (grade - 1) / 2) * 12, 20), '#FFE48A', 1, ink=0.8)
    return behind.picture(1.4) + svg.place(picture, 0, -4, 0.76) + before.picture(1.3)


def sack(cloth, picture):
    bag = svg.place(drawn('items', 'sack', colours={'cloth': cloth}), scale=0.92)
    return bag + svg.place(picture, 1, 6, 0.62)


def heap(count, picture):
    scale, places = HEAPS[count]
    return ''.join(svg.place(picture, x, y, scale) for x, y in places)


def boon(element, picture):
    """A lasting bonus: a sign on the disc of a skill."""
    return medal(element, svg.place(picture, scale=0.7))


def notice(picture):
    """A function that has opened."""
    pen = IconPen()
    pen.shape(star(16, 29.5, 26), GOLD, 1.6, ink=0.8)
    field = svg.radial((0, '#B8C4F4'), (1, '#4F60A0'))
    disc = svg.circle(0, 0, 24, INK) + svg.circle(0, 0, 23, field)
    return pen.picture(1) + disc + svg.place(picture, scale=0.72)
