"""What the four catalogues of the atlas list, in their order."""

from tablegen.attributes import GEM_LINES
from tablegen.table import Table

# The first key of each table, and its items: single ids, or runs from one id to another.
CATALOGUES = {
    'cpictorialcoat': (
        10001,
        '20001-20023 20027-20035 20501-20533 21001-21036 21501-21536 '
        '28001-28003 28010-28011 28020-28021 28030-28031 '
        '20038-20047 20538-20547 21038-21047 21538-21547',
    ),
    'cpictorialequip': (20001, '30151'),
    'cpictorialprops': (
        30001,
        '10041 180001 170001 10042-10044 10032-10034 10047-10053 '
        '160001 160004 160002 160003 160005 10002 10003 10005 10006 10008 10009 '
        + ' '.join(f'{gem.line}01-{gem.line}06' for gem in GEM_LINES),
    ),
    'cpictorialfragment': (40001, '190001'),
}


def item_ids(runs):
    for run in runs.split():
        first, _, last = run.partition('-')
        yield from range(int(first), int(last or first) + 1)


def tables():
    for name, (first_key, runs) in CATALOGUES.items():
        table = Table(name, 'id itemId')
        for key, item in enumerate(item_ids(runs), first_key):
            table.add(id=key, itemId=item)
        yield table
