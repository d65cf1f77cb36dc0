"""The stages beside the main story."""

from tablegen.campaign import (
    FIRST_GUILD_STAGE,
    FIRST_WAR_STAGE,
    GOLD_CHAPTER_ID,
    NORMAL,
    biography_stages,
    fight_power,
    trials,
    zodiac_stages,
)
from tablegen.fragments import PIECE
from tablegen.hero_cards import hero_cards
from tablegen.item import in_quality
from tablegen.monsters import line_ups
from tablegen.table import facts

SPECIAL, GOLD = 2, 3  # values of fubenType

PLAIN = dict(
    res='map_gothic',
    fubenType=NORMAL,
    teamMemberLow=1,
    teamMemberUpper=1,
    tips='0',
    backgroundMusic='bg_battle',
    icon='0',
    monsterModelQuality=1,
)

FIRST_BIOGRAPHY_SCENARIO = 20301
BIOGRAPHY_PRIZE = 140010
UNDOUBLED_LAST_STAGE = 16053

# id: name, least money, third line of the tips
GOLD_STAGES = {
    18001: ('ด่าน Gold 3', 10000, 'ไม่เสีย Energy'),
    18002: ('ด่าน Gold 2', 40000, 'ไม่เสีย Energy'),
    18003: ('ด่าน Gold 3', 50000, 'ไม่เสียEnergy'),
}
GOLD_TIPS = (
    '1.เข้าร่วมได้วันละ 2 ครั้ง ระดับ VIP ยิ่งสูงจะได้รอบเพิ่มมากขึ้น\n'
    '2.ได้รับทองจำนวนมากหลังจากผ่านด่าน\n3.{}\n4.แนะนำเลเวล：{}'
)

TEAM_SCENE_SETS = {40: 18501, 80: 18751}  # the level in the name: first id
TEAM_SCENE_MAPS = 'hell', 'houshan', 'egypt', 'surya', 'gongdian'

# By the quality of the hero: money and experience, first line of the tips
TRIAL_AWARDS = {
    1: (400, 'ดรอป 5 ชิ้น หลังจากเลเวล40'),
    2: (600, 'ดรอป 5-7 ชิ้น หลังจากเลเวล50'),
    3: (900, 'ดรอป 5 ชิ้น หลังจากเลเวล40'),
}
TOP_TRIAL_POWER = 359829  # its level lies above the ladder

# Heroes whom the tips spell otherwise than their cards do, by category.
TRIAL_SPELLINGS = {
    3: lambda name: f'{name} ผู้พิทักษ์',
    11: lambda name: name[1:],
    14: lambda name: name.replace('ริ', 'รี'),
    20: lambda name: 'วัลแคน',
    22: lambda name: f'จอมธนู {name}',
    33: str.strip,
    38: lambda name: name.strip().replace('หิ', 'ฮิ'),
    39: lambda name: name.replace('เพชร', 'เพ็ชร'),
}


def stage(stage_id, name, money=0, **own):
    """The fight power counts two to five monsters, each as a third of the ladder's."""
    line_up = line_ups()[stage_id]
    if 'fighting' not in own:
        own['fighting'] = fight_power(line_up[0].level, thirds=min(len(line_up), 5))
    monsters = [monster.id for monster in line_up]
    awards = dict(moneyAwardMin=money, moneyAwardMax=money)
    return PLAIN | dict(id=stage_id, name=name, monsterId=monsters) | awards | own


def guild():
    for step, rank in enumerate(facts('stages/guild')):
        yield stage(FIRST_GUILD_STAGE + step, f'กิลด์{rank.number}', teamMemberUpper=5)
        money = max(500 * (step // 3), 100)
        yield stage(
            FIRST_WAR_STAGE + step,
            f'สงครามกิลด์{rank.number}',
            money,
            expAward=money // 2,
            teamMemberLow=6,
            teamMemberUpper=12,
        )


def map_at(maps, position):
    """`maps` reads "hellgate 7:houshan": the first map, then each other from its position on."""
    changes = (word.rpartition(':') for word in maps.split())
    return [name for start, _, name in changes if int(start or 1) <= position][-1]


def biographies():
    for scenario, told in enumerate(biography_stages(), FIRST_BIOGRAPHY_SCENARIO):
        biography = told.biography
        hero = hero_cards().rows[biography.card]['name']
        is_doubled = told.is_last and told.id != UNDOUBLED_LAST_STAGE
        yield stage(
            told.id,
            biography.names.format(title=biography.title or hero, hero=hero, n=told.position),
            biography.money * (2 if is_doubled else 1),
            res=f'map_{map_at(biography.maps, told.position)}',
            startScenario=scenario,
            canMercenary=True,
            showDrop=[BIOGRAPHY_PRIZE] if told.is_last else [],
        )


def gold():
    for stage_id, (name, money, free_of_energy) in GOLD_STAGES.items():
        yield stage(
            stage_id,
            name,
            money,
            moneyAwardMax=3 * money,
            fubenType=GOLD,
            canMercenary=True,
            tips=GOLD_TIPS.format(free_of_energy, line_ups()[stage_id][0].level),
            dailyFreeNum=2,
            chapterId=GOLD_CHAPTER_ID,
        )


def team_scenes():
    for level, first in TEAM_SCENE_SETS.items():
        for step, place in enumerate(TEAM_SCENE_MAPS):
            yield stage(
                first + step,
                f'เลเวล{level} ฉาก {step + 1}',
                res=f'map_{place}',
                fubenType=SPECIAL,
                teamMemberLow=1 if step < 2 else 2,
                teamMemberUpper=6,
                canMercenary=True,
            )


def zodiac():
    for star in zodiac_stages():
        name, exp = f'{star.sign.name} {star.position}', star.sign.exp
        yield stage(star.id, name, 100, res='map_universe', fubenType=SPECIAL, expAward=exp)


def hero_trials():
    for trial in trials():
        (hero,) = line_ups()[trial.id]
        card = hero.card
        award, promise = TRIAL_AWARDS[card['quality']]
        fragment = PIECE + TRIAL_SPELLINGS.get(card['category'], str)(card['name'])
        yield stage(
            trial.id,
            'ทดลองฝึกฮีโร่',
            award,
            expAward=award,
            res='map_surya',
            fubenType=SPECIAL,
            energyCost=10,
            lostEnergyCost=4,
            tips=f'{promise}\nดรอป {in_quality(2, fragment)}',
            monsterModelId=card['id'],
            monsterModelQuality=card['quality'],
            fighting=TOP_TRIAL_POWER if card['quality'] == 3 else fight_power(hero.level),
        )


def rows():
    families = guild, biographies, gold, team_scenes, zodiac, hero_trials
    return [row for family in families for row in family()]
