"""cdialog: the spoken lines; cscenario: the scenes that show them. See docs/story.md."""

import re
from functools import cache

from tablegen.campaign import biography_stages
from tablegen.cells import POSITIVE
from tablegen.facts import Place, files_like, text_lines
from tablegen.hero_cards import COMPANION, cards_by_word, hero_cards
from tablegen.roster import HEROES, STORY_TWINS, card_id
from tablegen.stages import stage_table
from tablegen.table import Table

LINE_COLUMNS = 'id coatId showName:text anim:text side txt:text color:text sound:text'
SCENARIO_COLUMNS = 'id title:text summary:text firstDialog lastDialog'

SPEAKER = re.compile(r'(?P<word>\w+)(?: as (?P<name>.+?))?(?: /(?P<side>[12]))?')
GUIDE = 29014
ROLES = {'lead': (29006, '@'), 'companion': (COMPANION, '#'), 'guide': (GUIDE, 'ลำเจียก')}
GUIDE_SCRIPT = 'dialog/tutorial.tsv'

# The guide's clips count from 1 over these lines. That of any other line is named by its key, so
# that adding it moves nothing.
COUNTED_VOICES = {*range(15001, 15064), *range(15066, 15082), *range(15084, 15172)}


def scripts():
    return sorted({*files_like('dialog/*.tsv'), GUIDE_SCRIPT})


@cache
def cast():
    """The card and the name shown, by a speaker's word. A hero speaks through a card that no stage
    names: its story twin, or else that of quality 4."""
    cards = {word: card['id'] for word, card in cards_by_word().items()}
    cards |= {hero.word: STORY_TWINS.get(hero.line, card_id(hero, 4)) for hero in HEROES}
    return {word: (card, hero_cards().rows[card]['name']) for word, card in cards.items()} | ROLES


@cache
def staged_scenarios():
    rows = stage_table().rows.values()
    return {row.get(column) for row in rows for column in ('startScenario', 'endScenario')}


def unescaped(cell):
    return cell.replace('\\s', ' ').replace('\\n', '\n')


class ScriptReader:
    """Reads one script into the two tables."""

    def __init__(self, lines, scenarios, voiced):
        self.lines, self.scenarios, self.voiced = lines, scenarios, voiced
        self.place = None  # The line that is being read.
        self.scenario = None
        self.previous = None  # The last line of the running conversation.
        self.voices = 0

    def read(self, place, source):
        self.place = place
        if source.startswith('='):
            self.open_scenario(*self.cells(source[1:], 'id, title and summary', 3))
        elif not source:
            self.previous = None
        elif not source.startswith('#'):
            self.add_line(*self.cells(source, 'key, speaker and text', 3, 4))

    def cells(self, source, wanted, *counts):
        cells = source.split('\t')
        self.place.require(
            len(cells) in counts and all(cells), f'wanted {wanted} with tabs between them'
        )
        return self.place.read('id', POSITIVE, cells[0].strip()), *cells[1:]

    def open_scenario(self, scenario, title, summary):
        self.scenario = self.scenarios.add(self.place, id=scenario, title=title, summary=summary)
        self.place.require(
            scenario in staged_scenarios(),
            f'nothing uses scenario {scenario}; wanted a stage that names it, or no scenario',
        )
        self.previous = None

    def add_line(self, key, speaker, text, voice_of=None):
        found = SPEAKER.fullmatch(speaker)
        self.place.require(
            found and found['word'] in cast(),
            f'unknown speaker "{speaker}"; wanted {", ".join(ROLES)} or the `word` of a card',
        )
        self.place.require(
            self.scenario or self.voiced, 'nothing uses this line; wanted a "=" line before it'
        )
        card, own_name = cast()[found['word']]
        name = unescaped(found['name']) if found['name'] else own_name
        self.previous = self.lines.add(
            self.place,
            id=key,
            coatId=card,
            showName=name,
            side=int(found['side'] or self.side_by_turn(card, name)),
            txt=unescaped(text),
            color='FFFFFF',
            sound=self.voice(key, card, voice_of),
        )
        if self.scenario:
            self.extend_scenario(key)

    def side_by_turn(self, card, name):
        if not self.previous:
            return 1
        goes_on = (self.previous['coatId'], self.previous['showName']) == (card, name)
        return self.previous['side'] if goes_on else 3 - self.previous['side']

    def voice(self, key, card, voice_of):
        if voice_of:
            earlier = self.lines.rows.get(self.place.read('voice', POSITIVE, voice_of))
            self.place.require(earlier, f'`voice` has "{voice_of}"; wanted an earlier line')
            return earlier['sound']
        if not self.voiced or card != GUIDE:
            return ''
        if key not in COUNTED_VOICES:
            return f'zhiyin_{key}'
        self.voices += 1
        return f'zhiyin_{self.voices:03}'

    def extend_scenario(self, key):
        last = self.scenario.get('lastDialog')
        if last and key != last + 1:
            raise self.place.mistake(f'`id` has "{key}"; wanted {last + 1} in this scenario')
        self.scenario.setdefault('firstDialog', key)
        self.scenario['lastDialog'] = key


def tables():
    lines, scenarios = Table('cdialog', LINE_COLUMNS), Table('cscenario', SCENARIO_COLUMNS)
    for script in scripts():
        reader = ScriptReader(lines, scenarios, voiced=script == GUIDE_SCRIPT)
        for number, source in text_lines(script):
            reader.read(Place(script, number), source)
    for stage in biography_stages().values():
        stage.biography.require(
            stage.scenario in scenarios.rows,
            f'stage {stage.id} needs a scenario {stage.scenario} in content/dialog/',
        )
    return [lines, scenarios]
