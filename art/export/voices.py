"""The guide's voice: a short, soft murmur without words that follows the rhythm of her line."""

import math
import re
import wave
from array import array
from functools import cache

from core import table
from core.job import Job

RATE = 16000
PITCH = 330  # Hz, of the middle tone
LOUDNESS = 4200  # of 32767
MOST_SYLLABLES = 14
SHORT, LONG, PAUSE = 0.095, 0.14, 0.12  # seconds

# A leading vowel, consonants, then the marks and vowels that belong to them, and a closing
# consonant when no vowel of its own follows. Near enough to Thai syllables for a rhythm.
SYLLABLE = re.compile('[เแโใไ]?[ก-ฮ][รลว]?[ะ-ฺ็-๋]*(?:[ก-ฮ](?![ะ-ฺ็-๋]))?|[A-Za-z]{1,3}|[0-9]')
# The two resonances of each vowel, in Hz, and whether it is long.
VOWELS = {
    'ี': (320, 2500, True),
    'ิ': (320, 2500, False),
    'ื': (360, 1500, True),
    'ึ': (360, 1500, False),
    'ู': (340, 800, True),
    'ุ': (340, 800, False),
    'แ': (700, 2000, True),
    'เ': (480, 2200, True),
    'โ': (480, 900, True),
    'า': (850, 1350, True),
}
PLAIN_VOWEL = 750, 1300, False
# The pitch at the start and the end of a syllable, by its tone mark.
TONES = {'่': (0.92, 0.84), '้': (1.16, 0.92), '๊': (1.08, 1.2), '๋': (0.88, 1.14)}
LEVEL_TONE = 1.0, 0.98


@cache
def grain(vowel, tone, height):
    """One syllable: a few overtones, each as loud as the vowel's resonances let it be."""
    low, high, is_long = vowel
    count = int(RATE * (LONG if is_long else SHORT))
    pitch = PITCH * height
    weights = [
        (0.5 if n == 1 else 0)
        + 1 / (1 + ((n * pitch - low) / 160) ** 2)
        + 0.25 / (1 + ((n * pitch - high) / 260) ** 2)
        for n in range(1, 8)
    ]
    scale = LOUDNESS / sum(weights)
    samples, phase = array('h'), 0.0
    for i in range(count):
        share = i / count
        phase += 2 * math.pi * pitch * (tone[0] + (tone[1] - tone[0]) * share) / RATE
        level = sum(weight * math.sin(n * phase) for n, weight in enumerate(weights, 1))
        samples.append(int(scale * level * math.sin(math.pi * share**0.7)))
    return samples


def phrases(text):
    """The syllables of the line's first phrases, as many as fit into a short clip."""
    room = MOST_SYLLABLES
    for phrase in re.sub('<[^>]*>', '', text).split():
        syllables = SYLLABLE.findall(phrase)[:room]
        room -= len(syllables)
        if syllables:
            yield syllables


def murmur(text):
    samples = array('h')
    for syllables in phrases(text):
        for place, syllable in enumerate(syllables):
            vowel = next((VOWELS[mark] for mark in VOWELS if mark in syllable), PLAIN_VOWEL)
            tone = next((TONES[mark] for mark in TONES if mark in syllable), LEVEL_TONE)
            # A phrase starts high and sinks.
            samples += grain(vowel, tone, 1.06 - 0.06 * (3 * place // len(syllables)))
        samples += array('h', [0]) * int(RATE * PAUSE)
    return samples


def write(folder, lines):
    (folder / 'sound' / 'voice').mkdir(parents=True)
    for name, text in lines.items():
        with wave.open(str(folder / 'sound' / 'voice' / f'{name}.wav'), 'wb') as clip:
            clip.setparams((1, 2, RATE, 0, 'NONE', ''))
            clip.writeframes(murmur(text).tobytes())


def jobs():
    lines = {row['sound']: row['txt'] for row in table.game('cdialog') if row['sound']}
    yield Job('voices', write, lines)
