"""The skeleton: the builds, poses and movements that the client moves all figures by."""

from core import table
from core.element import Element
from core.job import Job
from figures import poses

BUILD_COLUMNS = 'size', 'head', 'shoulders', 'hand', 'foot', 'weapon', 'arm', 'lean', 'drop'


def face(pose):
    """Which of the drawn faces comes nearest to a pose's eyes and mouth."""
    eyes, mouth = pose.get('eyes'), pose.get('mouth')
    if eyes == 'shut':
        return 'shut' if mouth == 'frown' else 'blink'
    return eyes or {'shout': 'shout', 'grin': 'glad'}.get(mouth)


def pose(name):
    own = poses.read(name)
    full = own if name.startswith('+') else {**poses.read('ready'), **own}
    return Element(
        'pose',
        name=name,
        **{key: full.get(key) for key in (*poses.POINTS, *poses.NUMBERS, 'grip')},
        open=full['open'].split(',') if 'open' in full else None,
        face=face(full),
        front='front' in full or None,
        nocked='nocked' in full or None,
    )


def movements(rows, prefix=''):
    """rows: movement, from, to, share, ms since the step before, says"""
    steps, clocks = {}, {}
    for name, start, end, share, ms, says in rows:
        clocks[name] = clocks.get(name, 0) + int(ms) / 1000
        step = Element('step', t=clocks[name], from_=start, to=end, share=share, says=says)
        steps.setdefault(name, []).append(step)
    return [Element('movement', *steps[name], name=prefix + name) for name in steps]


def beasts():
    """Every step of a beast is a pose of its own; its tail is what sways."""
    postures, steps = [Element('pose', name='beast', squash=1)], []
    for i, row in enumerate(table.rows('beast_movements')):
        name, at = f'beast{i}', (row['x'], row['y'], row['turn'])
        facts = {key: row[key] for key in ('squash', 'head', 'face')}
        postures.append(Element('pose', name=name, at=at, sway=row['tail'], **facts))
        steps.append((row['movement'], name, name, 0, row['ms'], row['says']))
    return postures + movements(steps, 'beast_')


def write(folder):
    builds = [
        Element('build', name=row['id'], **{key: row[key] for key in BUILD_COLUMNS})
        for row in table.rows('builds')
    ]
    humans = movements(row.values() for row in table.rows('movements'))
    skeleton = Element('skeleton', *builds, *map(pose, table.by_id('poses')), *humans, *beasts())
    skeleton.write(folder / 'role/skeleton.xml')


def jobs():
    yield Job('skeleton', write)
