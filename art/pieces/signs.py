"""Signs for buttons and labels, badges for items, and the frames of quality."""

from core import drawing
from core.picture import centred
from icons import frames
from icons.names import icon

# Things of shapes/items.txt that screens show as signs.
THINGS = {
    'gold': 'money gold',
    'diamond': 'money diamond',
    'honour': 'money honour',
    'reputation': 'money reputation',
    'energy': 'money energy',
    'exp': 'money exp',
    'chest': 'chest 3',
    'chest_open': 'chest 3 open',
    'scroll': 'scroll quest',
    'book': 'book skill 1',
    'potion': 'potion hp 2',
}


def pictures():
    signs = {name.split()[1]: name for name in drawing.library('signs')}
    signs.update(THINGS)
    found = {f'ui/sign/{name}': centred(icon(words), 64) for name, words in signs.items()}
    for name in drawing.library('badges'):
        found[f'ui/badge/{name}'] = centred(frames.badge(name), 44 if name == 'new' else 32, 32)
    for quality in range(1, 8):
        found[f'ui/frame/quality_{quality}'] = centred(frames.framed(quality, ''), 80)
    return found
