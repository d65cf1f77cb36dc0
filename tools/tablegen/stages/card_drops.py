"""cdrop: what the four cards of a chapter's first elite stage hide."""

from tablegen.campaign import NORMAL, main_stages
from tablegen.fragments import STAGE_FRAGMENTS
from tablegen.hero_cards import hero_cards
from tablegen.table import Table, even_shares

CERTAINTY = 1_000_000
EQUIPMENT = range(31001, 39000)


def drop_ids(chapter):
    """The chapter's drops of equipment, of materials and of hero fragments."""
    return [first + chapter.number for first in (39500, 39516, 39532)]


def card_drops(stages, line_of):
    """What the elite stage shows, and the equipment of the normal stages. A boss whose fragment is
    not shown gives that of its own card. `line_of` gives the line that holds a stage's facts."""
    table = Table('cdrop', 'id itemList:cdropitem[]')
    for elite in (row for row in stages if row['cardDrop']):
        equipment = {
            item
            for row in stages
            if (row['chapterId'], row['fubenType']) == (elite['chapterId'], NORMAL)
            for item in row['showDrop']
            if item in EQUIPMENT
        }
        materials = [item for item in elite['showDrop'] if item not in STAGE_FRAGMENTS]
        fragments = [item for item in elite['showDrop'] if item in STAGE_FRAGMENTS]
        own = hero_cards().rows[elite['monsterModelId']]['fragmentId']
        stage = main_stages()[elite['id']]
        drops = {
            'equipment in the `showDrop` of a normal stage of its chapter': sorted(equipment),
            'a material in its `showDrop`': materials,
            'a hero fragment in its `showDrop`': fragments or ([own] if own else []),
        }
        for drop, (wanted, items) in zip(drop_ids(stage.chapter), drops.items()):
            line_of(stage).require(items, f'the cards of elite stage {stage.id} need {wanted}')
            chances = even_shares(CERTAINTY, len(items))
            table.add(stage.chapter, id=drop, itemList=list(zip(items, chances)))
    return table
