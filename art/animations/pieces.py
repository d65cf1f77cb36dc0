"""The shared pieces: one effect of effect_moves.tsv in one element, round the feet of a fighter."""

from core import table
from core.element import Element
from effects import events, states, timeline

from .words import HIT, key, sprite

PACE = 1.3 / 1000  # seconds for one ms of the tables: a fight runs 1.4 times as fast as its files
EASES = {'out': 'out', 'in': 'sine-in', 'linear': None}
SHARED = 'seal', 'bit', 'tall', 'hit', 'up', 'down'
BORROWED = {'pillar': 'heal', 'dome': 'shield', 'sign': 'curse'}
LASTING = 'rise', 'sink', 'aura', 'ward', 'mark', 'shock'
BLOWS = 'swing', 'thrust', 'bolt', 'summon'  # their sparks fly only when they hit


def picture(effect, part, element):
    if not element:
        return f'event/{effect}_{part}'
    if part in SHARED:
        return f'{element}/{part}'
    owner = effect if effect in table.by_id('effects') else BORROWED[part]
    return f'{element}/{owner}_{part}'


def moving(image, keys, ease=None, repeats=False, session=None):
    """keys: ms, x, y (down), scale, turn, alpha and perhaps squash, which flattens the picture
    after it is turned."""
    places, turns = [], []
    for ms, x, y, scale, turn, alpha, *squash in keys:
        size = scale, scale * (squash or [1])[0]
        places.append(dict(t=ms * PACE, at=(x, -y), scale=size, alpha=alpha, ease=ease))
        turns.append(dict(t=ms * PACE, rotation=turn, ease=ease))
    clock = {'repeats': repeats or None}
    span = {} if repeats else {'from_': places[0]['t'] or None, 'until': places[-1]['t']}
    if all(len(numbers) == 6 for numbers in keys):
        both = [key(**{**place, **turn}) for place, turn in zip(places, turns)]
        return sprite(image, *both, session=session, **span, **clock)
    turned = sprite(image, *(key(**turn) for turn in turns), **clock)
    flattened = [key(**place) for place in places]
    return Element('node', *flattened, turned, session=session, **span, **clock)


def flight(bits, i):
    keys = [list(timeline.bit_at(bits, i, age)) for age in (0, 0.2, 0.4, 0.62, 0.8, 1)]
    for before, after in zip(keys, keys[1:]):  # it turns the short way round
        after[4] = before[4] + (after[4] - before[4] + 180) % 360 - 180
    return keys


def animation(effect, element=None):
    moves, swarms = timeline.moves_of(effect, element)
    repeats = effect in LASTING or effect in states.STATES
    layers = {'ground': [], 'back': [], 'front': []}
    for move in moves:
        session = HIT if effect in BLOWS and move.part == 'hit' else None
        image = picture(effect, move.part, element)
        layers[move.layer].append(moving(image, move.keys, EASES[move.ease], repeats, session))
    for bits in swarms:
        session = HIT if effect in BLOWS and bits.x > -100 else None
        image = picture(effect, bits.part, element)
        layers[bits.layer] += [
            moving(image, flight(bits, i), session=session) for i in range(bits.count)
        ]
    behind = layers['ground'] + layers['back']
    return Element(
        'animation',
        Element('behind', *behind) if behind else None,
        *layers['front'],
        loop=(0, 1200 * PACE) if repeats else None,
    )


def seconds(effect):
    """Until the last of an effect's pictures is gone."""
    moves, swarms = timeline.moves_of(effect)
    ends = [move.keys[-1][0] for move in moves] + [b.start + b.life * 1.2 for b in swarms]
    return max(ends) * PACE


def files():
    for effect in (name for name in timeline.read() if ' ' not in name):
        if effect in events.EVENTS or effect in states.STATES:
            yield effect, animation(effect)
        else:
            for element in table.by_id('elements'):
                yield f'{effect}_{element}', animation(effect, element)
