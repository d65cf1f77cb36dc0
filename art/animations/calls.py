"""Words and numbers over a fight."""

from core.element import Element
from effects import events

from .skills import CHARGE
from .words import fighter, key, on_stage, shake, sprite, veil

# Floating numbers, from a fighter's x at the foot of the stage: where they start, how far they
# drift toward the opponent and up, how large they are.  Those of health share one place, where the
# client stacks them; mana and rage have their own.
BUBBLES = {
    'hp': ((0, 470), (0, 44), 1.2),
    'baoji': ((30, 480), (0, 44), 1.36),
    'fantan': ((0, 470), (0, 44), 1),
    'zuzhou': ((0, 470), (0, 44), 1),
    'zhuoshao': ((0, 470), (0, 44), 1),
    'shanbi': ((30, 450), (0, 44), 1),
    'mp': ((0, 320), (0, 44), 0.85),
    'mp-': ((0, 340), (0, -44), 0.85),
    'sp': ((-70, 240), (-16, 40), 0.8),
}
SIDED = 'sp', 'baoji', 'fantan', 'zuzhou', 'shanbi'


def inside_bubble(kind):
    number = Element('node', name='num')
    if kind == 'baoji':
        pop = key(0, scale=0.6), key(0.12, scale=1.1, ease='out'), key(0.3, scale=1)
        return [sprite('prop/starburst', *pop), number, sprite('word/critical', at=(0, 34), scale=0.7)]
    if kind == 'zhuoshao':  # the second row flares up over the first
        flare = key(0.1, alpha=0.8, scale=1), key(0.45, alpha=0, scale=1.5, ease='out')
        return [number, Element('node', *flare, name='num1', additive=True)]
    return [sprite('word/missed')] if kind == 'shanbi' else [number]


def bubble(kind, side=1):
    (x, y), (dx, dy), size = BUBBLES[kind]

    def at(share):
        return side * (x + dx * share), y + dy * share

    keys = (
        key(0, at=at(0), scale=size * 1.6),
        key(0.14, scale=size, ease='out'),
        key(0.5, at=at(0.6), ease='out'),
        key(1.25, alpha=1),
        key(1.5, at=at(1), alpha=0),
    )
    tilt = 6 * side if kind in ('baoji', 'shanbi') else None
    return Element('animation', Element('node', *keys, *inside_bubble(kind), rotation=tilt))


def duel_word(words, start, height):
    """The letters slam in one after the other; all dark edges lie under all faces."""
    name, (_, letters) = words.replace('.', '').lower(), events.duel_word(words)
    landed = start + 0.1 * len(letters) + 0.1

    def slammed(layer, i, x, y):
        due = start + 0.1 * i
        slam = key(due, scale=2.2, alpha=0), key(due + 0.12, scale=1, alpha=1, ease='in')
        return sprite(f'word/{name}_{layer}{i}', *slam, at=(x, -y), from_=due)

    tear = key(start, scale=(0.1, 0.4)), key(start + 0.25, scale=1, ease='out')
    scratch = sprite(f'word/{name}', *tear, from_=start or None)
    leave = key(landed + 0.6, scale=1, alpha=1), key(landed + 0.8, scale=1.3, alpha=0, ease='in')
    parts = [
        slammed(layer, i, x, y)
        for layer in ('edge', 'face')
        for i, (x, y, *_) in enumerate(letters)
    ]
    return on_stage(
        Element('node', *leave, scratch, *parts, at=(568, height)),
        Element('camera', *shake(landed - 0.08, 12)),
    )


def result(won):
    """The end of a duel; the role is its winner, on whichever side."""
    drop = (
        key(0, at=(568, 560 if won else 640), scale=2 if won else 1, alpha=0),
        key(0.22, at=(568, 540), scale=1, alpha=1, ease='in' if won else 'out'),
        key(1.5, alpha=1),
        key(1.75, alpha=0),
    )
    shine = key(0.2, alpha=0, rotation=0), key(0.5, alpha=0.8), key(1.75, alpha=0, rotation=40)
    dusk = key(0, alpha=0), key(0.3, alpha=0.45), key(1.5, alpha=0.45), key(1.75, alpha=0)
    back = sprite('prop/rays', *shine, at=(568, 580)) if won else veil('#0A0F26', *dusk)
    return on_stage(
        Element('behind', back),
        fighter('role', key(0, move='win'), key(1.7, move='stand')),
        sprite('word/victory' if won else 'word/defeat', *drop),
    )


def callout(side):
    """The name of a skill slides in over its releaser's shoulder."""

    def at(x):
        return 568 - side * (568 - x), 556

    keys = (
        key(0, at=at(90), alpha=0),
        key(0.16, at=at(178), alpha=1, ease='out'),
        key(1.35, at=at(178), alpha=1),
        key(1.55, at=at(198), alpha=0),
    )
    parts = (
        sprite('prop/plate', scale=(side, 1)),
        Element('node', name='name', at=(side * 10, 0)),
        Element('node', name='icon', at=(-side * 126, 0)),
    )
    return Element('animation', Element('node', *keys, *parts), centred='window')


def ultimate_callout(side):
    """A band across the window, while the releaser gathers his strength."""

    def passing(x, lead):
        """Rushes in from the releaser's side, drifts, and leaves toward his opponent."""
        stops = (0.06, x - lead, 0), (0.24, x, 1), (CHARGE, x + 36, 1), (CHARGE + 0.14, x + lead, 0)
        return [key(t, x=side * far, alpha=alpha, ease='out') for t, far, alpha in stops]

    heights = (0, 0), (0.14, 0.66), (CHARGE + 0.04, 0.66), (CHARGE + 0.18, 0)
    band = sprite('prop/band', *(key(t, scale=(64, high), ease='out') for t, high in heights))
    face = Element(
        'node', *passing(-370, 260), sprite('prop/tile'), name='face', scale=(side * 1.1, 1.1)
    )
    name = Element('node', *passing(70, 420), name='name')
    return Element('animation', Element('node', band, face, name, at=(568, 206)), centred='window')


def files():
    for side, ending in ((1, ''), (-1, '_right')):
        yield f'callout{ending}', callout(side)
        yield f'callout_ultimate{ending}', ultimate_callout(side)
    for kind in BUBBLES:
        yield f'paopao_{kind}', bubble(kind)
    for kind in SIDED:
        yield f'paopao_{kind}_right', bubble(kind, -1)
    yield 'ko', duel_word('K.O.', 0.2, 520)  # over the one who falls
    yield 'fight', duel_word('FIGHT', 0.75, 400)  # once the fighters have landed
    yield 'youwin', result(True)
    yield 'youlose', result(False)
