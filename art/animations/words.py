"""The few words in which all animations are written."""

from core.element import Element

# Where the fighters stand; an animation is written for the left one.
HOME, FOE = (368, 168), (768, 168)
CHEST = 172
HIT = 1  # the session in which a skill hits


def key(t, **values):
    return Element('key', t=t, **values)


def event(t, name, session=None):
    return Element('event', t=t, name=name, session=session)


def sprite(picture, *keys, **more):
    """picture: a name below "effect/light/"."""
    return Element('sprite', *keys, image=f'effect/light/{picture}.png', **more)


def piece(name, start=0, **more):
    """One of the shared pieces, nested."""
    return Element('animation', file=f'effect/piece/{name}.ca', from_=start or None, **more)


def fighter(name, *children, **more):
    return Element('fighter', *children, name=name, **more)


def on_stage(*children, **more):
    """An animation between the fighters, whatever the width of the window."""
    return Element('animation', *children, centred='across', **more)


def veil(colour, *keys, **more):
    """A colour over everything that any window can show."""
    return Element('fill', *keys, color=colour, at=(-700, -300), size=(2536, 1368), **more)


def shake(t, strength):
    """Keys for a camera."""
    swings = (0, 0), (0.03, 1), (0.09, -0.7), (0.15, 0.35), (0.22, 0)
    return [key(t + after, pan=strength * share) for after, share in swings]


def flinch(t):
    """Keys for a fighter who is hit."""
    return [
        key(t - 0.01, color='#FFFFFF'),
        key(t, color='#FF9A9A', move='hit'),
        key(t + 0.2, color='#FFFFFF'),
    ]
