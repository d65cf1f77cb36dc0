"""The main city in layers, and each building by itself, anchored at its foot."""

from core import raster
from core.picture import WIDE, Picture, backdrop, trimmed
from scenes import city
from stages.stage import items

# Name: part of the landscape drawings, scale.
BUILDINGS = {
    'gate': ('gate', 0.52),
    'guild': ('guild', 0.9),
    'atlas': ('atlas', 0.9),
    'honour': ('honour', 0.88),
    'shop': ('stall', 0.88),
    'camp': ('camp', 0.98),
    'arena': ('arena', 0.96),
}
MIDDLE = 568, 384


def layer(body):
    """No larger than its paint, and anchored so that every layer is placed at the middle."""
    return Picture(body, raster.extent(body, WIDE, 4), pivot=MIDDLE, density=1)


def pictures():
    return {
        'ui/city/sky': backdrop(city.heavens()),
        'ui/city/far': layer(city.far()),
        'ui/city/ground': layer(city.ground()),
        'ui/city/front': layer(city.front()),
        **{
            f'ui/city/{name}': trimmed(items(f'{part},0,{scale},0'), 320)
            for name, (part, scale) in BUILDINGS.items()
        },
    }
