"""Skills and deaths: fighters, camera and events round the shared pieces."""

from core import table
from core.element import Element

from .pieces import PACE, seconds
from .words import CHEST, FOE, HIT, HOME, event, fighter, flinch, key, on_stage, piece, shake, veil

CLOSE = 456, 168  # where a blade reaches from
GAP = 0.4  # between the hits of one skill
LEAD = 0.15  # the skill takes effect so long before its first hit, which leaves time to dodge
CHARGE = 1.1  # an ultimate skill gathers its strength
# The normal attacks: family, element, size of its light, how hard the camera shakes.
ATTACKS = {
    'dual': ('swing', 'wind', 0.72, 0),
    'pike': ('thrust', 'steel', 0.8, 0),
    'staff': ('bolt', 'holy', 1, 0),
    'sword': ('swing', 'steel', 0.8, 0),
    'heavy': ('swing', 'steel', 1, 9),
    'box': ('bolt', 'wind', 1, 0),
}


class Blows:
    """A skill on the opponent.  start: seconds that pass before the attacker sets off."""

    def __init__(self, family, element, count, start=0):
        self.row, self.element, self.start = table.by_id('effects')[family], element, start
        self.hits = [start + float(self.row['first']) + i * GAP for i in range(count)]
        self.last = self.hits[-1]
        self.end = self.last + 0.7

    def run(self, late=0):
        """Keys that take someone who strikes from close by there and back."""
        if not self.row['close']:
            return []
        go, back = self.start + late, self.last + 0.28 + late
        return [
            key(go, at=HOME, move='dash'),
            key(go + 0.2, at=CLOSE, ease='out'),
            key(back, at=CLOSE, move='retreat'),
            key(back + 0.24, at=HOME, ease='out'),
        ]

    def strikes(self, move=None, late=0):
        """Keys that have the attacker's blows land on time."""
        keys, flight = [], float(self.row['flight'])
        for i, hit in enumerate(self.hits if self.row['again'] != 'impact' else self.hits[:1]):
            blow = hit - flight + late
            begins = blow - 0.28 if i else self.start + late + (0.22 if self.row['close'] else 0)
            keys.append(key(begins, move=f'{move or self.row["move"]} {blow - begins:.2f}'))
        return keys

    def light(self, size=1):
        """The pieces at the defender; every second swing comes from below."""
        family, again = self.row['id'], self.row['again']
        lead, pieces = int(self.row['hit']) * PACE, []
        for i, hit in enumerate(self.hits):
            effect = again if i else family
            start = hit - (lead if effect == family else 0.05)
            upward = -1 if family == 'swing' and i % 2 else 1
            place = {'at': (0, CHEST * (1 - size * upward)), 'scale': (size, size * upward)}
            session = HIT if effect == 'impact' else None
            pieces.append(piece(f'{effect}_{self.element}', start, session=session, **place))
            self.end = max(self.end, start + seconds(effect))
        return pieces

    def events(self):
        effect = self.hits[0] - LEAD
        return [
            event(effect, 'effect'),
            event(effect, 'miss'),
            *(event(hit, 'attacked', HIT) for hit in self.hits),
            event(self.last, 'boss', HIT),
            event(self.last + 0.05, 'attacked1', HIT),
            event(self.last + 0.08, 'buff'),
            event(self.last + 0.1, 'death', HIT),
            event(self.last + 0.6, 'stand1'),
            event(self.last + 0.62, 'death1', HIT),
        ]

    def animation(self, attacker, light, camera, *more):
        return on_stage(
            *more,
            fighter('attacker', *attacker, at=HOME, glide=0.12),
            fighter('defender', *light, at=FOE),
            fighter('defender', *(k for hit in self.hits for k in flinch(hit)), session=HIT),
            Element('camera', *by_time(camera)) if camera else None,
            *self.events(),
            length=self.end,
        )


def by_time(keys):
    return sorted(keys, key=lambda k: k.attributes['t'])


def attack(family, element, size, jolt):
    blows = Blows(family, element, 1)
    attacker = by_time(blows.run() + blows.strikes('attack'))
    if not jolt:
        return blows.animation(attacker, blows.light(size), [])
    weight = piece('hit_heavy', blows.last - 0.03, session=HIT)
    return blows.animation(attacker, [*blows.light(size), weight], shake(blows.last, jolt))


def skill(family, element, count):
    blows = Blows(family, element, count)
    camera = [k for hit in blows.hits for k in shake(hit, 12 if hit == blows.last else 6)]
    return blows.animation(by_time(blows.run() + blows.strikes()), blows.light(), camera)


def after_image(blows, number, colour):
    """A dummy who does what the attacker does, a moment later."""
    late = 0.06 * number
    shows = [
        key(0, visible=False, alpha=0.6 - 0.18 * number, color=colour, additive=True),
        key(blows.start, visible=True),
        key(blows.last + 0.5, visible=False),
    ]
    keys = by_time(shows + blows.run(late) + blows.strikes(late=late))
    return fighter(f'attacker{number}', *keys)


def ultimate(family, element):
    blows, tones = Blows(family, element, 3, CHARGE), table.by_id('elements')[element]
    last = blows.last
    finale = piece(f'burst_{element}', last - 0.25, session=HIT, scale=1.2)
    light = [finale, *blows.light(1 if family != 'swing' else 1.15)]
    light.append(piece('hit_crit', last - 0.04, session=HIT))
    blows.end = max(blows.end, last + 0.9)
    attacker = by_time([key(0, move='charge 0.48'), *blows.run(), *blows.strikes()])
    camera = [
        key(0, pan=0, zoom=1),
        key(0.3, pan=-110, zoom=1.16, ease='out'),
        key(CHARGE - 0.15, pan=-120, zoom=1.2),
        key(CHARGE + 0.15, pan=0, zoom=1, ease='in-out'),
        *(k for hit in blows.hits for k in shake(hit, 26 if hit == last else 10)),
    ]
    dusk = (0, 0), (0.25, 0.62), (last + 0.3, 0.62), (last + 0.7, 0)
    flash = key(last, alpha=0.6), key(last + 0.18, alpha=0)
    return blows.animation(
        attacker + [piece(f'charge_{element}')],
        light,
        camera,
        Element('behind', veil('#0A0F26', *(key(t, alpha=alpha) for t, alpha in dusk))),
        veil(tones['main'], *flash, from_=last, until=last + 0.18, session=HIT, additive=True),
        *(after_image(blows, n, tones['inner']) for n in (1, 2) if blows.row['close']),
    )


def on_self(row, element):
    """It harms nobody, but tells of every event, so that no fight waits for one."""
    peak, name = float(row['first']), row['id']
    start = peak - int(row['hit']) * PACE
    cast = key(0, move=f'cast {peak - float(row["flight"]):.2f}')
    return on_stage(
        fighter('attacker', cast, piece(f'{name}_{element}', start), at=HOME),
        *(event(peak - LEAD, word) for word in ('effect', 'miss')),
        *(event(peak, word, HIT) for word in ('attacked', 'boss', 'attacked1')),
        event(peak, 'buff'),
        event(peak + 0.1, 'death', HIT),
        event(peak + 0.6, 'stand1'),
        event(peak + 0.62, 'death1', HIT),
        length=start + seconds(name),
    )


def death(element=None):
    """The pieces are drawn for someone on the right, so they are turned round."""
    blow = piece(f'flare_{element}', 0.3, scale=1.2) if element else None
    return on_stage(
        fighter(
            'role',
            key(0, move='fall'),
            piece('knockout', scale=(-1, 1)),
            blow,
            piece('death', 0.1, scale=(-1, 1)),
            at=HOME,
        ),
        Element('camera', *shake(0.26, 10)),
        length=0.1 + seconds('death'),
    )


def files():
    for race, look in ATTACKS.items():
        yield f'attack_{race}', attack(*look)
    yield 'common_death', death()
    for element in table.by_id('elements'):
        yield f'death_{element}', death(element)
        for family, row in table.by_id('effects').items():
            name = f'{family}_{element}'
            if row['on'] == 'self':
                yield name, on_self(row, element)
                continue
            for count, ending in enumerate(('', '_x2', '_x3'), 1):
                yield name + ending, skill(family, element, count)
            yield f'ultimate_{name}', ultimate(family, element)
