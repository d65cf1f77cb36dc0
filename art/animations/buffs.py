"""What shows on a fighter while an effect lasts, and each time that it acts: buffs.tsv."""

from core import table
from core.element import Element

from .pieces import PACE, seconds
from .words import HOME, event, fighter, flinch, key, on_stage, piece

FADE, PERIOD = 0.2, 1200 * PACE
TINTS = {'freeze': '#B8E4FF', 'poison': '#D2F0B0'}
# Looks that show once: the piece, when it acts, and what the fighter does then.
ONCE = {
    'flash': ('flare', None, None),
    'pain': ('flare', 0.12, flinch),
    'mend': ('heal', 0.45, None),
    'guard': ('shield', 0.3, lambda t: [key(t - 0.1, move='block')]),
}


def lasting(look, element):
    end = FADE + PERIOD
    fade = [key(t, alpha=a) for t, a in ((0, 0), (FADE, 1), (end, 1), (end + FADE, 0))]
    keys = []
    if look in TINTS:
        shades = (0, '#FFFFFF'), (FADE, TINTS[look]), (end, TINTS[look]), (end + FADE, '#FFFFFF')
        keys = [key(t, color=colour) for t, colour in shades]
    if look == 'freeze':
        keys[2:2] = [key(FADE + 0.01, ice='holds')]
        keys[4:4] = [key(end + 0.01, ice='melts')]
    mark = Element('node', *fade, piece(f'{look}_{element}' if element else look))
    return on_stage(fighter('role', *keys, mark, at=HOME, follows=True), loop=(FADE, end))


def once(look, element):
    effect, acts, reaction = ONCE[look]
    keys = reaction(acts) if reaction else []
    events = [event(acts, 'attacked'), event(acts + 0.15, 'death')] if acts else []
    role = fighter('role', *keys, piece(f'{effect}_{element}'), at=HOME)
    return on_stage(role, *events, length=seconds(effect))


def files():
    for row in table.rows('buffs'):
        yield row['id'], (once if row['look'] in ONCE else lasting)(row['look'], row['element'])
