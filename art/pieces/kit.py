"""The controls that every screen shares.  A picture's size includes its dark line."""

from controls import buttons, marks, surfaces
from controls.basics import NIGHT_VEIL, YELLOW
from core import svg
from core.colour import GOLD, INK, LACQUER
from core.picture import Picture, centred, stretching
from core.svg import circle, rect

# Plates: edge, top and foot of the field.
PLATES = {
    'plate': ('#5E6FB4', '#3B4A8C', '#243165'),
    'plate_ready': (GOLD, '#3B4A8C', '#243165'),
    'plate_dimmed': ('#4A4D74', '#34365A', '#26284A'),
    'panel': ('#5468A8', '#22305F', '#1B2750'),
    'name_tag': (LACQUER, '#D9586A', LACQUER),
}


def button(kind, down=False):
    return stretching(buttons.button(72, 76, kind, down), 72, 76, 24, 26, 24, 28)


def small_button(kind):
    """For rows of lists, which are too low for the full lip."""
    return stretching(buttons.button(76, 38, kind), 76, 38, 15, 14, 15, 16)


def choice(chosen, r=None):
    return stretching(buttons.choice(3, 3, 66, 60, chosen, r), 72, 68, 22, 22, 22, 24)


def window(rim):
    return stretching(surfaces.frame(3, 3, 122, 244, rim=rim), 128, 256, 32, 32, 32, 38)


def pressable():
    found = {'button_off': button('off'), 'button_small_off': small_button('off')}
    for kind in ('gold', 'night', 'red'):
        found[f'button_small_{kind}'] = small_button(kind)
        for state, down in (('', False), ('_down', True)):
            found[f'button_{kind}{state}'] = button(kind, down)
            found[f'round_{kind}{state}'] = centred(buttons.round_button(32, kind, down), 76)
    for state, chosen in (('', False), ('_chosen', True)):
        found[f'choice{state}'] = choice(chosen)
        found[f'tab{state}'] = choice(chosen, 12)
    return {
        **found,
        'round_off': centred(buttons.round_button(32, 'off'), 76),
        'close': centred(buttons.close(0, 0), 72),
        'plus': centred(buttons.plus(0, 0), 38),
        'edit_box': stretching(buttons.edit_box(64, 66), 64, 66, 20, 20, 20, 20),
    }


def grounds():
    pill = surfaces.plate(80, 70, GOLD, '#22305F', '#22305F', 34)
    chip = rect(0, 0, 80, 52, INK, 26) + rect(3, 3, 74, 46, '#2B3A72', 23)
    chip += rect(10, 5, 60, 20, '#fff', 10, opacity=0.08)
    foot = svg.vertical((0, '#1C2752'), (1, '#0E1536'))
    foot = rect(0, 0, 16, 104, INK) + rect(0, 3, 16, 101, foot) + rect(0, 3, 16, 3, GOLD)
    return {
        **{
            name: stretching(surfaces.plate(64, 68, *tones), 64, 68, 18, 18, 18, 18)
            for name, tones in PLATES.items()
        },
        'window': window(GOLD),
        'window_silver': window('#A9B4D8'),
        'well': stretching(surfaces.well(2, 2, 52, 52), 56, 56, 18, 18, 18, 18),
        'row': stretching(surfaces.row(0, 0, 64, 64), 64, 64, 18, 18, 18, 18),
        'row_ready': stretching(surfaces.row(0, 0, 64, 64, True), 64, 64, 18, 18, 18, 18),
        'strip': stretching(surfaces.strip(0, 0, 56, 56, 18), 56, 56, 19, 19, 19, 19),
        'pill': stretching(pill, 80, 70, 34, 32, 34, 32),
        'currency': stretching(chip, 80, 52, 26, 25, 26, 25),
        'ribbon': Picture(surfaces.ribbon(0, 0, 120), (-122, -4, 244, 72), (108, 34, 108, 36)),
        'bottom_bar': stretching(foot, 16, 104, 4, 8, 4, 4),
        'rule': stretching(rect(0, 0, 16, 2, '#4A5C9E'), 16, 2, 4, 0, 4, 0),
        'scroll_bar': stretching(rect(0, 0, 6, 24, '#7F90CC', 3), 6, 24, 2, 4, 2, 4),
    }


def states():
    dot = circle(0, 0, 7, GOLD, stroke=INK, stroke_width=2)
    return {
        'badge': stretching(marks.badge(30, 28), 30, 28, 14, 13, 14, 13),
        'progress_back': stretching(marks.groove(48, 32), 48, 32, 16, 0, 16, 0),
        'progress_fill': stretching(marks.bar(48, 32, '#FFC23A'), 48, 32, 16, 0, 16, 0),
        'star': centred(marks.star(0, 4, 52), 116),
        'star_socket': centred(marks.star(0, 4, 52, False), 116),
        'star_small': centred(marks.star(0, 1, 14), 34),
        'star_small_socket': centred(marks.star(0, 1, 14, False), 34),
        'spinner': centred(marks.spinner(), 64),
        'coin': centred(circle(0, 0.5, 18, INK) + circle(0, 0, 15.5, GOLD), 38),
        'dot': centred(circle(0, 0, 5.5, '#5A689E', stroke=INK, stroke_width=2), 18),
        'dot_chosen': centred(dot, 18),
    }


def lights():
    def fade(top, foot):
        night = svg.vertical((0, NIGHT_VEIL, top), (1, NIGHT_VEIL, foot))
        return Picture(rect(0, 0, 16, 128, night), (0, 0, 16, 128), (4, 0, 4, 0), density=1)

    return {
        'fade_top': fade(0.85, 0),
        'fade_bottom': fade(0, 0.85),
        'glow': centred(svg.glow(0, 0, 128, YELLOW, 0.9), 256, density=1),
        'glow_white': centred(svg.glow(0, 0, 128, '#FFFFFF', 0.9), 256, density=1),
        'rays': centred(
            svg.place(marks.rays(300, 300, 30, 256, 16, '#FFE9AE', 0.5), -300, -300),
            512,
            density=1,
        ),
    }


def pictures():
    found = {**pressable(), **grounds(), **states(), **lights()}
    return {f'ui/kit/{name}': picture for name, picture in found.items()}
