"""cdrop: what the four cards of a chapter's first elite stage hide."""

from tablegen.campaign import NORMAL, stage_with
from tablegen.fragments import STAGE_FRAGMENTS
from tablegen.hero_cards import hero_cards
from tablegen.table import Table, even_shares

CERTAINTY = 1_000_000
EQUIPMENT = range(31001, 39000)


def drop_ids(chapter):
    """The chapter's drops of equipment, of materials and of hero fragments."""
    return [first + chapter.number for first in (39500, 39516, 39532)]


def card_drops(stages):
    """What the elite stage shows, and the equipment of the normal stages. A boss whose fragment is
    not shown gives that of its own card."""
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
        fragments = fragments or [hero_cards().rows[elite['monsterModelId']]['fragmentId']]
        ids = drop_ids(stage_with(elite['id']).chapter)
        for drop, items in zip(ids, (sorted(equipment), materials, fragments)):
            table.add(id=drop, itemList=list(zip(items, even_shares(CERTAINTY, len(items)))))
    return table
