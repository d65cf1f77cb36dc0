"""The picture of each combination of heroes: its members side by side on one banner."""

from core import svg, table
from core.colour import GOLD, INK, NIGHT, mix
from core.job import Job
from core.picture import Picture
from figures import cast
from figures.figure import figure

WIDTH, HEIGHT = 240, 128


def banner(members):
    """They look toward the middle, each before the light of their own colour."""
    heroes = [cast.dressed(member) for member in members]
    step = WIDTH / len(heroes)
    ends = (mix(hero.cloth1, NIGHT[1], 0.5) for hero in (heroes[0], heroes[-1]))
    inside = svg.rect(0, 0, WIDTH, HEIGHT, svg.horizontal(*enumerate(ends)))
    places = [(hero, step * (i + 0.5)) for i, hero in enumerate(heroes)]
    inside += ''.join(svg.glow(x, 60, 80, hero.rim, 0.8) for hero, x in places)
    for hero, x in sorted(places, key=lambda place: -abs(place[1] - WIDTH / 2)):
        inside += svg.place(figure(hero, armed=False), x, 176, 0.54, flip=x > WIDTH / 2)
    return (
        svg.rect(0, 0, WIDTH, HEIGHT, INK, 16)
        + svg.clipped(inside, svg.rect(4, 4, WIDTH - 8, HEIGHT - 8, INK, 12))
        + svg.rect(4, 4, WIDTH - 8, HEIGHT - 8, 'none', 12, stroke=GOLD, stroke_width=3)
    )


def write(folder, combinations):
    for path, members in combinations:
        Picture(banner(members), (0, 0, WIDTH, HEIGHT)).write(folder / path)


def combinations():
    """[(path, resId of each member)]"""
    figures = {}
    for card in table.game('citemcoat'):
        figures.setdefault(card['category'], cast.word_of(card['resId'])[1])
    return [
        (row['image'], [figures[line] for line in row['typeList'].split(',') if line in figures])
        for row in table.game('ccoatmatch')
    ]


def jobs():
    yield Job('combinations', write, combinations())
