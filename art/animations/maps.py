"""Maps: layers that move against each other, light that shimmers, and weather."""

import random

from core.element import Element
from stages import stage

from .words import key

# What hangs in the air: how far one mote drifts and rises, in how many seconds, and its spin.
WEATHER = {
    'petal': (-220, -300, 7, 420),
    'snow': (-90, -420, 6, 0),
    'dust': (160, 30, 9, 0),
    'ember': (60, 300, 4, 200),
    'wisp': (70, 90, 8, 0),
    'bubble': (20, 340, 7, 0),
    'spark': (10, 70, 4, 90),
}
FEET = 568, 168  # between the fighters
# The keys of layers that move by themselves.
LIFE = {
    'light': [key(t, alpha=a, ease='sine-in-out') for t, a in ((0, 1), (3, 0.5), (6, 1))],
    'clouds': [key(t, x=x, ease='sine-in-out') for t, x in ((0, -36), (16, 36), (32, -36))],
}


def motes(image, kind, count, room, colours=(None,)):
    """Each drifts, fades and comes again in a time of its own, and starts somewhere on its way."""
    chance, (dx, dy, life, spin) = random.Random(4), WEATHER[kind]
    left, foot, right, top = room
    for _ in range(count):
        x, y = chance.uniform(left, right) - dx / 2, chance.uniform(foot, top) - dy / 2
        period, glow = life * chance.uniform(0.7, 1.3), chance.uniform(0.45, 0.9)
        begun, sway = chance.randrange(1, 8), chance.uniform(-22, 22)
        # In eighths of its life; between the last and the first it is out of sight.
        ages = [*range(begun, 9), *range(begun + 1)]
        times = [i / 8 if i <= 8 - begun else (i - 0.99) / 8 for i in range(len(ages))]
        keys = [
            key(
                t * period,
                at=(x + dx * age / 8 + sway * (0, 0.7, 1, 0.7)[age % 4], y + dy * age / 8),
                alpha=glow * min(1, age / 2, (8 - age) / 2),
                rotation=spin * age / 8,
            )
            for t, age in zip(times, ages)
        ]
        look = {'scale': chance.uniform(0.6, 1.5), 'color': chance.choice(colours)}
        yield Element('sprite', *keys, image=image, repeats=True, glides=True, **look)


def duel_map(row, pictures):
    """row: of stages.tsv; pictures: (layer, path), back to front."""
    kind, _, count = row['motes'].split()
    # In a tall window the place grows up to the top edge; below, the nearest ground goes on.
    above = Element('fill', color=row['sky'].split()[0], at=(-700, 768), size=(2536, 400))
    below = Element('fill', color=row['ground'].split()[2], at=(-700, -400), size=(2536, 400))
    layers = [
        Element(
            'layer',
            Element('sprite', *LIFE.get(layer, ()), image=path, repeats=layer in LIFE or None),
            follow=stage.FOLLOW[layer],
        )
        for layer, path in pictures
    ]
    mote = f'effect/map/{row["id"]}/mote.png'
    air = motes(mote, kind, int(count) * 3 // 2, (-200, 60, 1336, 720))
    layers.append(Element('layer', *air, follow=1.1))
    return Element('map', above, below, *layers, grows_from=FEET, loop=(0, 60))


def files():
    """Sparks of gold that rise round the origin, for the maps that are written by hand."""
    gold = '#FFD23F', '#FF9A3C', '#FFF6D0'
    embers = motes('effect/light/prop/ember.png', 'ember', 36, (-240, 0, 240, 480), gold)
    yield 'embers', Element('animation', *embers, loop=(0, 60))
