"""The three pet skill trees, and with them all attribute packages."""

from itertools import count

from tablegen import attributes
from tablegen.attributes import ATTRIBUTES, PET_RUNS, PETS, PRIMARY
from tablegen.cells import POSITIVE, SKILL, TEXT, one_of, optional
from tablegen.facts import Facts
from tablegen.table import Table

NODES = Facts(
    'pet_skills',
    dict(
        kind=POSITIVE,
        name=TEXT,
        attribute=optional(one_of(PET_RUNS)),
        skillId=optional(SKILL),
        tips=optional(TEXT),
    ),
    needs=range(1, 28),
    closed='there are three trees of nine nodes',
)

BATTLE_NODE, ATTRIBUTE_NODE = 1, 2
COSTS = 2, 4, 5, 5, 5, 7, 9, 9, 12, 12, 15, 15
BATTLE_NODE_COST = 5

# By position in a tree: its layer, and the position that must have reached level 5 before.
LAYERS = {1: 1, 2: 2, 3: 2, 4: 2, 5: 2, 6: 3, 7: 3, 8: 3, 9: 3}
NEEDS = {2: 3, 3: 1, 4: 1, 5: 4, 6: 3, 7: 3, 8: 4, 9: 4}


def place(node):
    """The columns that follow from where a node stands."""
    tree, position = (node.kind - 1) // 9 + 1, (node.kind - 1) % 9 + 1
    needed = NEEDS.get(position)
    return {
        'name': node.name,
        'kind': node.kind,
        'propType': tree,
        'position': position,
        'layer': LAYERS[position],
        'needSP': 50 * (LAYERS[position] - 1),
        'preSkillKind': 9 * (tree - 1) + needed if needed else 0,
        'preSkillLevel': 5 if needed else 0,
    }


def tip(attribute, level):
    """The root of each tree shows 10 a level, although its package grants 9."""
    shown = 10 * level if attribute in PRIMARY else PETS.amount(attribute, level)
    return f'{ATTRIBUTES[attribute].label} +{shown}  '


def tables():
    packages = attributes.packages()
    skills = Table(
        'cpetskill',
        'id name:text icon:text tips:text position propType type kind level layer skillId '
        'preSkillKind preSkillLevel needSP costSP maxLevel',
    )
    ids, package_ids = count(80001), count(70001)
    attribute_icons, battle_icons = count(701), count(311)
    for node in NODES:
        node.require(
            bool(node.skillId) == bool(node.tips) != bool(node.attribute),
            'wanted either an `attribute`, or a `skillId` with `tips`',
        )
        shared = place(node)
        if node.skillId:
            skills.add(
                **shared,
                id=next(ids),
                icon=f'icon_skill_{next(battle_icons)}',
                tips=node.tips,
                type=BATTLE_NODE,
                level=1,
                skillId=node.skillId,
                costSP=BATTLE_NODE_COST,
                maxLevel=1,
            )
            continue
        icon = f'icon_skill_{next(attribute_icons)}'
        tree = ATTRIBUTES[PRIMARY[shared['propType'] - 1]].label
        for level, cost in enumerate(COSTS, 1):
            package = packages.add(
                id=next(package_ids),
                name=f'{tree}{shared["position"]}_{level}',
                icon=icon,
                fixedAttrs=[PETS.id(node.attribute, level)],
            )
            skills.add(
                **shared,
                id=next(ids),
                icon=icon,
                tips=tip(node.attribute, level),
                type=ATTRIBUTE_NODE,
                level=level,
                skillId=package['id'],
                costSP=cost,
                maxLevel=len(COSTS),
            )
    return [skills, packages]
