"""The stages beside the main story."""

from tablegen.campaign import (
    FIRST_GUILD_STAGE,
    FIRST_WAR_STAGE,
    GOLD_CHAPTER_ID,
    GUILD_RANKS,
    NORMAL,
    TEAM_SCENE_SETS,
    biography_stages,
    fight_power,
    trials,
    zodiac_stages,
)
from tablegen.facts import end_of
from tablegen.fragments import PIECE
from tablegen.item import in_quality
from tablegen.monsters import line_up, line_ups
from tablegen.monsters.side import IRREGULAR, OF_BIOGRAPHIES, TEAM_SCENES
from tablegen.table import in_band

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


def stage(monsters, name, money=0, **own):
    """The stage of these monsters. Its fight power counts two to five of them, each as a third of
    the ladder's."""
    if 'fighting' not in own:
        own['fighting'] = fight_power(monsters[0], thirds=min(len(monsters), 5))
    ids = dict(id=monsters[0].stage, monsterId=[monster.id for monster in monsters])
    return PLAIN | ids | dict(name=name, moneyAwardMin=money, moneyAwardMax=money) | own


def guild():
    for step, rank in enumerate(GUILD_RANKS):
        yield stage(line_ups()[FIRST_GUILD_STAGE + step], f'กิลด์{rank.number}', teamMemberUpper=5)
        money = max(500 * (step // 3), 100)
        yield stage(
            line_ups()[FIRST_WAR_STAGE + step],
            f'สงครามกิลด์{rank.number}',
            money,
            expAward=money // 2,
            teamMemberLow=6,
            teamMemberUpper=12,
        )


def map_at(biography, position):
    starts = [start for start, _ in biography.maps]
    biography.require(
        starts[0] == 1 and starts == sorted(set(starts)) and starts[-1] <= biography.stages,
        'wanted `maps` as in "hellgate 7:houshan": the first, then others from later stages on',
    )
    return in_band(dict(biography.maps), position)


def biographies():
    for told in biography_stages().values():
        biography = told.biography
        hero = biography.card['name']
        is_doubled = told.is_last and told.id != UNDOUBLED_LAST_STAGE
        yield stage(
            line_up(biography, told.id, OF_BIOGRAPHIES.file),
            biography.names.format(title=biography.title or hero, hero=hero, n=told.position),
            biography.money * (2 if is_doubled else 1),
            res=f'map_{map_at(biography, told.position)}',
            startScenario=told.scenario,
            canMercenary=True,
            showDrop=[BIOGRAPHY_PRIZE] if told.is_last else [],
        )


def gold():
    for stage_id, (name, money, free_of_energy) in GOLD_STAGES.items():
        monsters = line_up(end_of(IRREGULAR.file), stage_id, IRREGULAR.file)
        yield stage(
            monsters,
            name,
            money,
            moneyAwardMax=3 * money,
            fubenType=GOLD,
            canMercenary=True,
            tips=GOLD_TIPS.format(free_of_energy, monsters[0].level),
            dailyFreeNum=2,
            chapterId=GOLD_CHAPTER_ID,
        )


def team_scenes():
    for level, ids in TEAM_SCENE_SETS.items():
        for step, place in enumerate(TEAM_SCENE_MAPS):
            yield stage(
                line_up(end_of(TEAM_SCENES.file), ids[step], TEAM_SCENES.file),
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
        monsters = line_ups()[star.id]
        yield stage(monsters, name, 100, res='map_universe', fubenType=SPECIAL, expAward=exp)


def hero_trials():
    for trial in trials():
        (hero,) = line_ups()[trial.id]
        card = hero.card
        award, promise = TRIAL_AWARDS[card['quality']]
        fragment = PIECE + TRIAL_SPELLINGS.get(card['category'], str)(card['name'])
        yield stage(
            [hero],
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
            fighting=TOP_TRIAL_POWER if card['quality'] == 3 else fight_power(hero),
        )


def rows():
    families = guild, biographies, gold, team_scenes, zodiac, hero_trials
    return [row for family in families for row in family()]
