"""Everything that the client loads.  Slow jobs come first, so that all workers end together."""

from . import animations, combinations, effects, figures, fonts, icons, pieces, skeleton, stages
from . import voices

EXPORTERS = stages, effects, combinations, pieces, icons, fonts, figures, voices, skeleton, animations


def jobs():
    for exporter in EXPORTERS:
        yield from exporter.jobs()
