"""cskill, and with it the effects and the AI records that skills need."""

from tablegen import effects, skill_ai
from tablegen import skill_codes as codes
from tablegen.roster import evolution_skills, hero_named
from tablegen.table import Table, facts

COLUMNS = """id name:text tag triggerPoint target category triggerCondition triggerParam
    bureauUpperLimit cdTime mpCost spCost spAttackerGet spDefenderGet canUseOnForbidden:bool
    cannotEvade:bool hitFormula:text attackFormula:text listReleaserEffect:int[]
    listTargetEffect:int[] duration validTimeMS segmentCount listSegmentAttack:csegmentattack[]
    attackCA:text deadCA:text icon:text"""

TROUBLED, HOLDS_KIND, NOBODY_HOLDS_KIND = 1, 3, 4
STUN_KIND, COMBO_KIND = 1, 12
FIRST_PET_SKILL, FIRST_SCRIPTED_SKILL = 53001, 56001
ULTIMATE_LEVELS, AWAKENING_LEVEL = 10, 6

# A round moves the duel's clock by about a second. Follow-ups and counters take little of it, so
# that a short stun from one of them still costs the opponent its next round.
ROUND = {'triggerPoint': codes.ATTACK, 'duration': 1000, 'spAttackerGet': 14, 'spDefenderGet': 9}
ASIDE = {'duration': 100, 'spAttackerGet': 2, 'spDefenderGet': 2}
USES = {
    'opening': {'triggerPoint': codes.BUREAU_START},
    'normal': ROUND,
    'attack': ROUND,
    'append': {'triggerPoint': codes.ATTACK_APPEND, **ASIDE},
    'counter': {'triggerPoint': codes.BEAT_BACK, **ASIDE},
    'manual': {'triggerPoint': codes.MANUAL},
    'ultimate': {'triggerPoint': codes.UNIQUE, 'duration': 500, 'spCost': 100, 'spDefenderGet': 10},
}
COMMANDED = codes.MANUAL, codes.UNIQUE

# Effects name skills by category: gloom strengthens 6, and a refresh readies 8, the arts of war.
CATEGORIES = {'steel': 8, 'wind': 8, 'lightning': 8, 'ice': 2, 'fire': 3, 'holy': 4}
CATEGORIES |= {'poison': 6, 'dark': 6}

TRAITS = {
    'sure': {'cannotEvade': True},
    'unbound': {'canUseOnForbidden': True},
    'troubled': {'triggerCondition': TROUBLED},
    'combo': {'triggerCondition': HOLDS_KIND, 'triggerParam': COMBO_KIND},
    'lone': {'triggerCondition': NOBODY_HOLDS_KIND, 'triggerParam': STUN_KIND},
}
# Traits that are a factor of the damage.
FACTORS = {
    'finisher': '(1.7-hpT/hpMaxT)',
    'fresh': '(0.7+0.5*hpT/hpMaxT)',
    'desperate': '(1.7-hp/hpMax)',
    'armoured': '(0.9+0.4*defence/(defence+300))',
}

# Milliseconds from the start of an animation to the frame at which its skill lands; an ultimate
# skill charges up before. See docs/animations.md.
LANDS = dict(swing=550, thrust=550, bolt=750, burst=650, curse=850, summon=950)
LANDS |= dict(shield=450, heal=550)
CHARGE = 1100
SHOOTING_WEAPONS = 'staff', 'box'
SHARES_BY_HITS = {1: [10000], 2: [4500, 5500], 3: [2500, 2500, 5000]}


def animation(skill, use, element):
    """The columns that show a skill."""
    family, _, hits = skill.moves.partition('_x')
    if use == 'normal':
        name, family = f'attack_{family}', 'bolt' if family in SHOOTING_WEAPONS else 'swing'
    elif use == 'ultimate':
        name, hits = f'ultimate_{family}_{element}', 3
    else:
        name = f'{family}_{element}' + (f'_x{hits}' if hits else '')
    shares = SHARES_BY_HITS[int(hits or 1)]
    return {
        'attackCA': name,
        'deadCA': 'common_death' if use == 'normal' else f'death_{element}',
        'icon': f'skill_{skill.icon}_{element}',
        'validTimeMS': LANDS[family] + (CHARGE if use == 'ultimate' else 0),
        'segmentCount': len(shares),
        'listSegmentAttack': [(share, 1) for share in shares],
    }


def attack_formula(power, traits):
    factors = [FACTORS[trait] for trait in traits if trait in FACTORS]
    return '*'.join(['attack', f'{power / 100:g}', *factors]) if power else ''


def row(skill, use, element, power, own, foe):
    """All columns but the id and the costs."""
    traits = skill.traits.split()
    columns = {
        'name': skill.name,
        'target': codes.ENEMY if power or foe else codes.SELF,
        'category': CATEGORIES[element],
        'cannotEvade': use == 'ultimate',
        'hitFormula': 'hit',
        'attackFormula': attack_formula(power, traits),
        'listReleaserEffect': own,
        'listTargetEffect': foe,
        **USES[use],
        **animation(skill, use, element),
    }
    for trait in traits:
        if trait not in FACTORS:
            columns |= TRAITS[trait]
    return columns


class SkillWriter:
    """Fills cskill, allotting the rows of ceffect on the way."""

    def __init__(self):
        self.table = Table('cskill', COLUMNS)
        self.allotment = effects.Allotment()

    def take(self, words, family, label, level=1):
        return [i for word in words for i in self.allotment.take(word, family, label, level)]

    def add(self, skill_id, skill, element, family, label):
        own, foe = (self.take(words.split(), family, label) for words in (skill.own, skill.foe))
        self.table.add(
            id=skill_id,
            cdTime=1000 * (skill.wait or 0),
            mpCost=skill.mana,
            **row(skill, skill.use, element, skill.power, own, foe),
        )

    def add_ultimate(self, first_id, skill, element, owner):
        own, foe = (self.by_level(words, skill.name, owner) for words in (skill.own, skill.foe))
        for step in range(ULTIMATE_LEVELS):
            power = skill.power + (skill.peak - skill.power) * step // (ULTIMATE_LEVELS - 1)
            self.table.add(
                id=first_id + step, **row(skill, 'ultimate', element, power, own[step], foe[step])
            )

    def by_level(self, words, name, owner):
        """The effects that each level of an ultimate skill lists."""
        lists = [[] for _ in range(ULTIMATE_LEVELS)]
        for word in words.split():
            if word.startswith('+'):
                ids = self.take([word[1:]], effects.HEROES, f'เสริม {name} {owner}')
                steps = [[]] * (AWAKENING_LEVEL - 1) + [ids] * ULTIMATE_LEVELS
            elif effects.grows(word):
                steps = [
                    self.take([word], effects.ULTIMATES, f'{name} {owner} เลเวล {level}', level)
                    for level in range(1, ULTIMATE_LEVELS + 1)
                ]
            else:
                ids = self.take([word], effects.ULTIMATES, f'{name} {owner}')
                steps = [ids] * ULTIMATE_LEVELS
            for listed, ids in zip(lists, steps):
                listed += ids
        return lists


def family_of(skill_id):
    if skill_id < FIRST_PET_SKILL:
        return effects.ROLE
    return effects.PETS if skill_id < FIRST_SCRIPTED_SKILL else effects.ULTIMATES


def tables():
    writer = SkillWriter()
    for skill in facts('skills/common'):
        writer.add(skill.id, skill, skill.element, family_of(skill.id), skill.name)
    for hero in facts('heroes'):
        own = [skill for skill in facts('skills/heroes') if skill.hero == hero.word]
        for skill_id, skill in zip(evolution_skills(hero), own, strict=True):
            label = f'อัป {skill.name} {hero.name}'
            writer.add(skill_id, skill, hero.element, effects.HEROES, label)
    for skill in facts('skills/ultimates'):
        if skill.element:
            writer.add_ultimate(skill.hero, skill, skill.element, 'มอนสเตอร์')
        else:
            hero = hero_named(skill.hero)
            writer.add_ultimate(hero.ultimate, skill, hero.element, hero.name)
    commanded = [i for i, skill in writer.table.rows.items() if skill['triggerPoint'] in COMMANDED]
    return [
        writer.table,
        effects.effect_table(writer.allotment.labels),
        skill_ai.ai_table(),
        skill_ai.role_ai_table(commanded),
    ]
