"""cdialog: the spoken lines; cscenario: the scenes that show them. See docs/story.md."""

import re
from functools import cache

from tablegen.hero_cards import hero_cards
from tablegen.table import CONTENT, ROOT, Table, facts

LINE_COLUMNS = 'id coatId showName:text anim:text side txt:text color:text sound:text'
SCENARIO_COLUMNS = 'id title:text summary:text firstDialog lastDialog'

SPEAKER = re.compile(r'(?P<word>\w+)(?: as (?P<name>.+?))?(?: /(?P<side>[12]))?')
GUIDE = 29014
ROLES = {'lead': (29006, '@'), 'companion': (29999, '#'), 'guide': (GUIDE, 'ลำเจียก')}
VOICED_SCRIPT = 'tutorial'


def speaking_card(hero):
    """A hero speaks through a card that no stage names: of quality 4, or 3 for the last ten."""
    return 21500 + hero.category if hero.category <= 36 else 21251 + hero.category - 37


@cache
def cast():
    """The card and the name shown, by a speaker's word. Of two cards with one word, the first."""
    cards = {hero.word: speaking_card(hero) for hero in facts('heroes') if hero.category}
    for model in facts('models') + facts('show_models'):
        cards.setdefault(model.word, model.id)
    return {word: (card, hero_cards().rows[card]['name']) for word, card in cards.items()} | ROLES


def unescaped(cell):
    return cell.replace('\\s', ' ').replace('\\n', '\n')


class ScriptReader:
    """Reads one script into the two tables. A mistake in a line raises ValueError."""

    def __init__(self, lines, scenarios, voiced):
        self.lines, self.scenarios, self.voiced = lines, scenarios, voiced
        self.scenario = None
        self.previous = None  # The last line of the running conversation.
        self.voices = 0

    def read(self, source):
        if source.startswith('='):
            self.open_scenario(*self.cells(source[1:], 'id, title and summary', 3))
        elif not source:
            self.previous = None
        elif not source.startswith('#'):
            self.add_line(*self.cells(source, 'key, speaker and text', 3, 4))

    @staticmethod
    def cells(source, expected, *counts):
        cells = source.split('\t')
        if len(cells) not in counts or not all(cells):
            raise ValueError(f'expected {expected} with tabs between them')
        return int(cells[0]), *cells[1:]

    def open_scenario(self, scenario, title, summary):
        self.scenario = self.scenarios.add(id=scenario, title=title, summary=summary)
        self.previous = None

    def add_line(self, key, speaker, text, voice_of=None):
        found = SPEAKER.fullmatch(speaker)
        if not found or found['word'] not in cast():
            raise ValueError(f'unknown speaker "{speaker}"')
        card, own_name = cast()[found['word']]
        name = unescaped(found['name']) if found['name'] else own_name
        self.previous = self.lines.add(
            id=key,
            coatId=card,
            showName=name,
            side=int(found['side'] or self.side_by_turn(card, name)),
            txt=unescaped(text),
            color='FFFFFF',
            sound=self.voice(card, voice_of),
        )
        if self.scenario:
            self.extend_scenario(key)

    def side_by_turn(self, card, name):
        if not self.previous:
            return 1
        goes_on = (self.previous['coatId'], self.previous['showName']) == (card, name)
        return self.previous['side'] if goes_on else 3 - self.previous['side']

    def voice(self, card, voice_of):
        if voice_of:
            if int(voice_of) not in self.lines.rows:
                raise ValueError(f'no earlier line {voice_of} to take the voice from')
            return self.lines.rows[int(voice_of)]['sound']
        if not self.voiced or card != GUIDE:
            return ''
        self.voices += 1
        return f'zhiyin_{self.voices:03}'

    def extend_scenario(self, key):
        last = self.scenario.get('lastDialog')
        if last and key != last + 1:
            raise ValueError(f'key {key} does not follow {last} in its scenario')
        self.scenario.setdefault('firstDialog', key)
        self.scenario['lastDialog'] = key


def tables():
    lines, scenarios = Table('cdialog', LINE_COLUMNS), Table('cscenario', SCENARIO_COLUMNS)
    for script in sorted((CONTENT / 'dialog').glob('*.tsv')):
        reader = ScriptReader(lines, scenarios, voiced=script.stem == VOICED_SCRIPT)
        for number, source in enumerate(script.read_text(encoding='utf-8').split('\n'), 1):
            try:
                reader.read(source)
            except ValueError as mistake:
                raise SystemExit(f'{script.relative_to(ROOT)}:{number}: {mistake}') from None
    return [lines, scenarios]
