"""Pets: the seeds and families, the conversions that give them, and their steps."""

from tablegen.attributes import ATTRIBUTES
from tablegen.cells import POSITIVE, TEXT, matching, one_of
from tablegen.facts import Facts
from tablegen.item import PET, ItemTable, source
from tablegen.table import Table, even_shares

FOLDER = matching('[0-9]{3}', 'three digits')
FAMILIES = Facts(
    'pets',
    dict(
        number=POSITIVE,
        petType=POSITIVE,
        attribute=ATTRIBUTES.named,
        figure=matching('[0-9]{2}', 'two digits'),
        folder=FOLDER,
        grownFolder=FOLDER,
        grownFlies=one_of(('true', 'false')),
        **dict.fromkeys(('name', 'description', 'grownName', 'grownDescription'), TEXT),
    ),
    needs=range(1, 10),
    closed="the ids of the pets' skills have room for nine families",
)

EVOLUTION_STONE = 10026

# The three forms of a family.
FORMS = (
    dict(quality=2, baseSP=5, baseProValue=6, stepUpNeedItemNum=5, stepMin=1, stepMax=10),
    dict(quality=3, baseSP=10, baseProValue=11, stepUpNeedItemNum=10, stepMin=11, stepMax=20),
    dict(quality=4, baseSP=15, baseProValue=26, stepUpNeedItemNum=0, stepMin=21, stepMax=30),
)

# A seed has no steps of its own: it is fed to other pets.
SEED = dict(
    name='ไข่สัตว์วิเศษ',
    description='ไข่อุ่นๆ จากป่าหิมพานต์ที่ไม่เคยฟัก '
    'แต่เปี่ยมด้วยพลังชีวิตที่ช่วยให้สัตว์เลี้ยงเติบโต',
    icon='icon_pet11_1',
    resId='014/pet11_1',
    petType=1,
    baseSP=5,
    baseProType=ATTRIBUTES['hp'].code,
    baseProValue=1,
    stepMin=1,
    stepMax=1,
)
SEED_EXP = 500, 800, 1000


def pet_id(family, form):
    """Both count from 0."""
    return 130004 + 3 * family + form


def looks(family, is_grown):
    figure = f'pet{family.figure}_{2 if is_grown else 1}'
    return {
        'name': family.grownName if is_grown else family.name,
        'description': family.grownDescription if is_grown else family.description,
        'icon': f'icon_{figure}',
        'resId': f'{family.grownFolder if is_grown else family.folder}/{figure}',
        'fly': is_grown and family.grownFlies == 'true',
    }


def pets():
    table = ItemTable(
        'citempet',
        'petType resId:text perStepAddExp baseSP baseProType baseProValue levelAddPro stepUpAddSP '
        'levelMax stepUpPetId stepUpNeedItemId stepUpNeedItemNum stepMin stepMax skillId showProb '
        'showPerStepProb fly:bool',
        type=PET,
        stackUpperLimit=1,
        salePrice=10,
        **source(210001),
        levelAddPro=1,
        stepUpAddSP=20,
        levelMax=100,
        showProb=2000,
        showPerStepProb=100,
    )
    for form, values in enumerate(FORMS):
        table.add(
            **(values | SEED),
            id=130001 + form,
            perStepAddExp=SEED_EXP[form],
            skillId=53001 + form % 2,
        )
        for number, family in enumerate(FAMILIES):
            is_young = form == 0
            table.add(
                **values,
                **looks(family, not is_young),
                id=pet_id(number, form),
                petType=family.petType,
                perStepAddExp=100,
                baseProType=family.attribute.code,
                stepUpPetId=pet_id(number, 1) if is_young else 0,
                stepUpNeedItemId=EVOLUTION_STONE if is_young else 0,
                skillId=53003 + 2 * number + form % 2,
            )
    return table


def conversions():
    """Four that give nothing, then one for each form. The last family takes the odd chance."""
    table = Table('citemconvert', 'id convert:cconvertinfo[20]')
    for number in range(4):
        table.add(id=150001 + number)
    chances = even_shares(10000, len(FAMILIES))[::-1]
    for form in range(len(FORMS)):
        outcomes = [(pet_id(family, form), chance) for family, chance in enumerate(chances)]
        table.add(id=150005 + form, convert=outcomes)
    return table


def step_exp(step):
    if step <= 3:
        return 80 if step == 2 else 100
    return 300 + 500 * (step - 4) if step <= 10 else 3300 + 700 * (step - 10)


def steps():
    table = Table('cpetstep', 'id step stepExp')
    for step in range(2, FORMS[-1]['stepMax'] + 1):
        table.add(id=19999 + step, step=step, stepExp=step_exp(step))
    return table


def tables():
    return [pets(), conversions(), steps()]
