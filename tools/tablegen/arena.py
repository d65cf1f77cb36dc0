"""The multiplier of the arena's reputation for each player level."""

from tablegen.table import Table

# In parts per 10000, from each level on.
MULTIPLIERS = {1: 30000, 60: 40000, 80: 50000, 100: 60000}


def tables():
    table = Table('cjjclevel', 'id repPct')
    for level in range(1, max(MULTIPLIERS) + 1):
        reached = max(first for first in MULTIPLIERS if first <= level)
        table.add(id=60000 + level, repPct=MULTIPLIERS[reached])
    return [table]
