"""Floating numbers of a fight: one picture a character, set side by side by their widths."""

from controls.letters import STYLES, letter
from core import svg
from core.picture import Picture
from icons.names import icon

COLOURS = 'green', 'red', 'blue', 'yellow'
CHARACTERS = '0123456789+-'
TOP, HEIGHT = -50, 64  # above the baseline, and in all
# What leads a number and says where it came from: rebound, curse, burn.
CAUSES = {'fantan': 'do rebound', 'zuzhou': 'do curse', 'zhoushao': 'do fire'}


def pictures():
    found = {}
    for colour in COLOURS:
        for character in CHARACTERS:
            body, left, right, _ = letter(STYLES[colour], character)
            box = left, TOP, right - left, HEIGHT
            found[f'image/no/{colour}_0{character}'] = Picture(body, box)
    for name, words in CAUSES.items():
        sign = svg.place(icon(words), scale=0.88)
        found[f'image/no/{name}'] = Picture(sign, (-28, -HEIGHT / 2, 56, HEIGHT))
    return found
