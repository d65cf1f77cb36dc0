"""Everything that the client loads.  Slow jobs come first, so that all workers end together."""

from . import fonts, pieces

EXPORTERS = (pieces, fonts)


def jobs():
    for exporter in EXPORTERS:
        yield from exporter.jobs()
