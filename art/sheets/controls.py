"""Pictures of the screens as the client gets them; those with insets also stretched."""

from core import raster, svg
from core.text import fitted
from export import pieces

from .frame import flat

WIDTH, GAP, CAPTION = 1500, 14, 22
LARGEST = 480, 260  # larger pictures are shown smaller
STRETCH = 70, 16  # added to a picture with insets


def window(name, place, box):
    """That box of the named drawing, squeezed into the place."""
    x, y, w, h = place
    return (
        f'<svg x="{x:g}" y="{y:g}" width="{w:g}" height="{h:g}" preserveAspectRatio="none" '
        f'viewBox="{" ".join(f"{n:g}" for n in box)}"><use href="#{name}"/></svg>'
    )


def bands(start, size, first, last, more):
    """Three (place, size, source, source size) along one axis of a nine-slice picture."""
    middle = size - first - last
    return (
        (0, first, start, first),
        (first, middle + more, start + first, middle),
        (size + more - last, last, start + size - last, last),
    )


def shown(picture):
    """Markup from 0,0, its width and its height."""
    name, (x, y, w, h) = svg.fresh_id(), picture.box
    body = f'<defs><g id="{name}">{picture.body}</g></defs>'
    if not picture.insets:
        scale = min(1, LARGEST[0] / w, LARGEST[1] / h)
        w, h = round(w * scale), round(h * scale)
        return body + window(name, (0, 0, w, h), picture.box), w, h
    left, top, right, foot = picture.insets
    wider, higher = STRETCH[0], STRETCH[1] if top else 0
    for across in bands(x, w, left, right, wider):
        for down in bands(y, h, top, foot, higher):
            place = across[0], down[0], across[1], down[1]
            body += window(name, place, (across[2], down[2], across[3], down[3]))
    return body, w + wider, h + higher


def write(folder, page, groups):
    found = {path: shown(p) for group in groups for path, p in pieces.pictures(group).items()}
    parts, x, y, shelf = [flat('#2A3568')], GAP, GAP, 0
    for path, (body, w, h) in sorted(found.items(), key=lambda item: item[1][2] // 30):
        room = max(w, 76)
        if x + room > WIDTH - GAP:
            x, y, shelf = GAP, y + shelf + CAPTION + GAP, 0
        name = path.rpartition('/')[2]
        parts.append(fitted(x, y + 14, room + 8, name, 13, '#FFE3A0', 500))
        parts.append(svg.place(raster.baked(body, 0, 0, w, h), x, y + CAPTION))
        x, shelf = x + room + GAP, max(shelf, h)
    height = y + shelf + CAPTION + GAP
    raster.render(svg.document(''.join(parts), WIDTH, height), folder / f'{page}.png')
