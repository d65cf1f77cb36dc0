"""Everything that the client loads.  Slow jobs come first, so that all workers end together."""

from . import combinations, fonts, icons, pieces

EXPORTERS = (combinations, pieces, icons, fonts)


def jobs():
    for exporter in EXPORTERS:
        yield from exporter.jobs()
