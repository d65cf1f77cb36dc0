"""citemgift: packs that grant fixed currencies, items and runes. One module a group of families."""

from tablegen.gifts import equipment, heroes, offers, resources, rewards, supplies
from tablegen.gifts.pack import Packs


def tables():
    packs = Packs()
    # A pack's description reads the packs that it holds, so those come first.
    for group in (resources, supplies, equipment, heroes, rewards, offers):
        group.add_to(packs)
    return [packs]
