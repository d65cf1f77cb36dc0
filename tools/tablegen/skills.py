"""cskill, and with it the effects and the AI records that skills need."""

from tablegen import effects, skill_ai
from tablegen import skill_codes as codes
from tablegen.art import SKILL_SHAPE
from tablegen.cells import TEXT, between, list_of, matching, one_of, optional
from tablegen.facts import Facts
from tablegen.roster import HERO, HEROES, WEAPON_TYPES, evolution_skills, hero_word
from tablegen.skill_codes import CATEGORIES, ELEMENT, ULTIMATE_LEVELS
from tablegen.table import Table

COLUMNS = """id name:text tag triggerPoint target category triggerCondition triggerParam
    bureauUpperLimit cdTime mpCost spCost spAttackerGet spDefenderGet canUseOnForbidden:bool
    cannotEvade:bool hitFormula:text attackFormula:text listReleaserEffect:int[]
    listTargetEffect:int[] duration validTimeMS segmentCount listSegmentAttack:csegmentattack[]
    attackCA:text deadCA:text icon:text"""

TROUBLED, HOLDS_KIND, NOBODY_HOLDS_KIND = 1, 3, 4
STUN_KIND, COMBO_KIND = 1, 12
FIRST_PET_SKILL, FIRST_SCRIPTED_SKILL = 53001, 56001
AWAKENING_LEVEL = 6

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

POWER, TRAIT_LIST = between(1, 10000), list_of(one_of([*TRAITS, *FACTORS]), least=0)
MOVES = matching('[a-z]+(_x[23])?', 'a word such as swing, or swing_x2 or swing_x3')
SKILL_COLUMNS = dict(
    moves=MOVES,
    icon=SKILL_SHAPE,
    power=optional(POWER),
    wait=optional(between(0, 1000)),
    mana=optional(between(0, 10000)),
    **dict.fromkeys(('own', 'foe'), list_of(effects.EFFECTS.named, least=0)),
    traits=TRAIT_LIST,
)


def effect_of_ultimate(text):
    """A kind of cell: the line of an effect, and whether a + lets it come at the awakening."""
    return effects.EFFECTS.named(text.removeprefix('+')), text.startswith('+')


def hero_or_id(text):
    return (codes.FIRST_OF_ULTIMATE if text[:1].isdigit() else hero_word)(text)


COMMON = Facts(
    'skills/common',
    dict(id=between(50001, 59999), name=TEXT, element=ELEMENT, use=one_of(USES), **SKILL_COLUMNS),
    needs=codes.FIRST_COMMON_SKILLS,
)
OF_HEROES = Facts(
    'skills/heroes',
    dict(
        hero=HERO,
        name=TEXT,
        use=one_of(use for use in USES if use not in ('normal', 'ultimate')),
        **SKILL_COLUMNS,
    ),
    key='hero name',
)
ULTIMATES = Facts(
    'skills/ultimates',
    dict(
        hero=hero_or_id,
        name=TEXT,
        moves=one_of(LANDS),
        icon=SKILL_SHAPE,
        power=POWER,
        peak=POWER,
        **dict.fromkeys(('own', 'foe'), list_of(effect_of_ultimate, least=0)),
        traits=TRAIT_LIST,
        element=optional(ELEMENT),
    ),
    needs=(54461, 54471),
)


def animation(skill, use, element):
    """The columns that show a skill."""
    family, _, hits = skill.moves.partition('_x')
    known = WEAPON_TYPES if use == 'normal' else LANDS
    skill.require(family in known, f'`moves` has "{family}"; wanted one of {", ".join(known)}')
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
    traits = skill.traits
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


def check_playable(skill):
    if skill.use not in ('opening', 'normal', 'ultimate'):
        skill.require((skill.wait or 0) >= 2, 'wanted a `wait` of 2 seconds or more')
    is_on_user = not (skill.power or skill.foe)
    skill.require(
        not is_on_user or skill.use in ('manual', 'opening'),
        'wanted a `power` or a `foe`: only manual and opening skills are cast on their user',
    )
    skill.require(
        is_on_user == skill.moves.startswith(('shield', 'heal')),
        'wanted `moves` shield or heal with neither `power` nor `foe`, and only then',
    )


class SkillWriter:
    """Fills cskill, allotting the rows of ceffect on the way."""

    def __init__(self):
        self.table = Table('cskill', COLUMNS)
        self.allotment = effects.Allotment()

    def take(self, skill_id, lines, family, label, level=1):
        allot = self.allotment.take
        return [i for line in lines for i in allot(skill_id, line, family, label, level)]

    def add(self, skill_id, skill, element, family, label):
        own, foe = (self.take(skill_id, lines, family, label) for lines in (skill.own, skill.foe))
        self.table.add(
            skill,
            id=skill_id,
            cdTime=1000 * (skill.wait or 0),
            mpCost=skill.mana,
            **row(skill, skill.use, element, skill.power, own, foe),
        )
        check_playable(skill)

    def add_ultimate(self, first_id, skill, element, owner):
        label = f'{skill.name} {owner}'
        own, foe = (self.by_level(first_id, named, label) for named in (skill.own, skill.foe))
        for step in range(ULTIMATE_LEVELS):
            power = skill.power + (skill.peak - skill.power) * step // (ULTIMATE_LEVELS - 1)
            columns = row(skill, 'ultimate', element, power, own[step], foe[step])
            self.table.add(skill, id=first_id + step, **columns)

    def by_level(self, first_id, named, label):
        """The effects that each level of an ultimate skill lists."""
        lists = [[] for _ in range(ULTIMATE_LEVELS)]
        for line, awakens in named:
            if awakens:
                ids = self.take(first_id, [line], effects.HEROES, f'เสริม {label}')
                steps = [[]] * (AWAKENING_LEVEL - 1) + [ids] * ULTIMATE_LEVELS
            elif effects.grows(line):
                steps = [
                    self.take(first_id, [line], effects.ULTIMATES, f'{label} เลเวล {level}', level)
                    for level in range(1, ULTIMATE_LEVELS + 1)
                ]
            else:
                steps = [self.take(first_id, [line], effects.ULTIMATES, label)] * ULTIMATE_LEVELS
            for listed, ids in zip(lists, steps):
                listed += ids
        return lists


def family_of(skill_id):
    if skill_id < FIRST_PET_SKILL:
        return effects.ROLE
    return effects.PETS if skill_id < FIRST_SCRIPTED_SKILL else effects.ULTIMATES


def own_skills(hero):
    """The four lines of a hero, each with its id."""
    ids, own = evolution_skills(hero), [skill for skill in OF_HEROES if skill.hero is hero]
    if len(own) > len(ids):
        raise own[-1].mistake(f'wanted {len(ids)} skills of {hero.word}, and no more')
    hero.require(
        len(own) == len(ids),
        f'this line needs {len(ids)} lines with `hero` {hero.word} in content/{OF_HEROES.file}',
    )
    return zip(ids, own)


def tables():
    writer = SkillWriter()
    for skill in COMMON:
        skill.require(
            skill.id // 1000 not in (52, 54),
            "wanted an `id` outside 52000-52999 and 54000-54999, which are the heroes'",
        )
        writer.add(skill.id, skill, skill.element, family_of(skill.id), skill.name)
    for hero in HEROES:
        for skill_id, skill in own_skills(hero):
            label = f'อัป {skill.name} {hero.name}'
            writer.add(skill_id, skill, hero.element, effects.HEROES, label)
        ULTIMATES.line_for(hero, hero.word)
    for skill in ULTIMATES:
        is_of_monsters = isinstance(skill.hero, int)
        skill.require(
            is_of_monsters == bool(skill.element),
            'wanted an `element` with an id, and none with a hero',
        )
        if is_of_monsters:
            writer.add_ultimate(skill.hero, skill, skill.element, 'มอนสเตอร์')
        else:
            hero = HERO(skill.hero)
            writer.add_ultimate(hero.ultimate, skill, hero.element, hero.name)
    commanded = {i for i, skill in writer.table.rows.items() if skill['triggerPoint'] in COMMANDED}
    return [
        writer.table,
        effects.effect_table(writer.allotment.labels),
        skill_ai.ai_table(),
        skill_ai.role_ai_table(commanded),
    ]
