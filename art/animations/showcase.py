"""Animations outside the blows of a duel: first heroes, sparring, loading, inlaid stones."""

import math

from core import svg, table
from core.element import Element
from figures import cast
from figures.figure import figure

from .skills import ATTACKS
from .words import HOME, fighter, key, piece, sprite, veil

STAGE_SCALE = 1.36  # of a figure whose own scale is 1
FIRST_HEROES = range(20001, 20006)
LOADING = (
    ('singh', 'fire', 'stand_jingji_001'),
    ('chan', 'ice', 'cast'),
    ('asvin', 'holy', 'attack'),
    ('ngao', 'dark', 'attack'),
    ('wanon', 'wind', 'stand_jingji_003'),
)
SPARRING = 'attack', 'cast', 'thrust', 'swing'
SOCKETS = 6


def shadow(**more):
    return Element('sprite', image='role/shadow.png', **more)


def first_hero(res_id):
    """He drops onto the stand, shows his blow, and waits; the origin is between his feet."""
    left, top, right, _ = svg.bounds(figure(cast.dressed(res_id)))
    scale = min(1.64, 436 / (right - left), 550 / -top)
    x = -(left + right) / 2 * scale * 0.6
    keys = (
        key(0, at=(x, 260), alpha=0, move='leap'),
        key(0.1, alpha=1),
        key(0.2, at=(x, 0), ease='in', move='land'),
        key(0.75, move='attack'),
        key(4.5, move='stand_jingji_001'),
    )
    hero = Element('figure', *keys, role=f'role/{res_id}', scale=scale / STAGE_SCALE)
    return Element('animation', shadow(z=-2), piece('arrival_holy', z=-1), hero, loop=(1.8, 11))


def sparring(number):
    """The attacker stands at the origin and strikes his wooden partner, again and again."""
    hit, period = 0.7, 1.7 + 0.15 * number
    reel = (hit, 0), (hit + 0.06, 11), (hit + 0.24, -5), (hit + 0.42, 2), (hit + 0.6, 0)
    flash = (hit, 0.2, 0), (hit + 0.05, 0.62, 1), (hit + 0.14, 0.54, 1), (hit + 0.24, 0.3, 0)
    partner = sprite(
        f'prop/dummy{number}', *(key(t, rotation=r) for t, r in reel), at=(140, -2), scale=0.94
    )
    return Element(
        'animation',
        shadow(scale=0.56),
        shadow(at=(140, 0), scale=0.35),
        partner,
        fighter('attacker', key(0.3, move=f'{SPARRING[number - 1]} 0.4'), scale=0.8 / STAGE_SCALE),
        sprite('holy/hit', *(key(t, scale=s, alpha=a) for t, s, a in flash), at=(124, 118)),
        loop=(0, period),
    )


def loading(hero, element, move):
    """All of it stays above the line of the tip."""
    practice = Element('figure', key(0.3, move=move), role=f'role/{hero}', scale=0.85)
    return Element(
        'animation',
        veil('#0A0F26'),
        Element('sprite', image='effect/map/loading/backdrop.png'),
        Element('node', piece(f'aura_{element}', scale=1.3), practice, at=(568, 368)),
        centred='window',
        loop=(0, 3.4),
    )


def inlaid(race):
    """Stones circle round the weapon, one above the other."""
    foot, step = {'box': (14, 11), 'dual': (24, 11), 'pike': (70, 16)}.get(race, (40, 17))
    sockets = []
    for i in range(SOCKETS):
        turns = [2 * math.pi * (k / 12 + i * 0.38) for k in range(13)]
        keys = [
            key(k * 0.2, at=(30 * math.sin(a), foot + i * step), scale=0.8 + 0.2 * math.cos(a))
            for k, a in enumerate(turns)
        ]
        sockets.append(Element('node', *keys, name=f'baoshifu{i + 1}'))
    weapon = Element('bone', *sockets, is_='weaponR weaponL')
    return Element('animation', fighter('role', weapon, at=HOME, follows=True), loop=(0, 2.4))


def stone(quality):
    twinkle = key(0, scale=0.9), key(0.45, scale=1.1), key(0.9, scale=0.9)
    return Element('animation', sprite(f'prop/stone{quality}_bit', *twinkle), loop=(0, 0.9))


def alliance(element):
    """Heroes who belong together: the origin is the ground under them."""
    pieces = piece(f'charge_{element}'), piece(f'aura_{element}', 0.9)
    return Element('animation', *pieces, loop=(1, 2))


def files():
    for row in table.game('citemcoat'):
        if int(row['id']) in FIRST_HEROES:
            yield f'xuanze_{row["resId"]}', first_hero(row['resId'])
    for number in range(1, 5):
        yield f'muzhuang_{number:03}', sparring(number)
        yield f'baoshi{number}', stone(number)
    for number, look in enumerate(LOADING, 1):
        yield f'loading{number}', loading(*look)
    for race in ATTACKS:
        yield f'xiangqian_{race}', inlaid(race)
    for number, element in enumerate(list(table.by_id('elements'))[1:], 1):
        yield f'tongmeng{number}', alliance(element)
