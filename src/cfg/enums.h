#pragma once

#include <array>

// The codes that table columns hold. They are plain numbers, since a column may also hold values
// that are no member (0 for "any") and the duel compares members of two enumerations. Tables and
// recorded fights store them: a value never changes once shipped.
namespace cfg {

// When a skill fires: `cskill.triggerPoint`, and `cskillai.point` where 0 is any point. A duel's
// logic point runs through these and ROUND_START in ascending order.
namespace CSkillTriggerPoint {
inline constexpr int BUREAU_START = 10;
inline constexpr int ATTACK = 30;
inline constexpr int ATTACK_APPEND = 40;
inline constexpr int BEAT_BACK = 50;
inline constexpr int MANUAL = 60;
inline constexpr int UNIQUE = 70;
} // namespace CSkillTriggerPoint

// When a held effect acts: `ceffect.processPoint`. Rows with 1 never act at a point.
namespace CEffectProcessPoint {
inline constexpr int ROUND_START = 20;
inline constexpr int DEADED = 170;
} // namespace CEffectProcessPoint

static_assert(CSkillTriggerPoint::BUREAU_START < CEffectProcessPoint::ROUND_START &&
                  CEffectProcessPoint::ROUND_START < CSkillTriggerPoint::ATTACK,
              "the skill AI stays silent below ROUND_START and must act from the attack on");

// How long an effect stays: `ceffect.durationType`. Rows with 0 stay until something removes them.
namespace CEffectDurationType {
inline constexpr int INSTANT = 1; // acts while it is attached and is not held
inline constexpr int TIME = 2;    // `durationParam` milliseconds of duel time
inline constexpr int NUM = 3;     // `durationParam` uses
inline constexpr int PROG = 4;    // until it ends itself
} // namespace CEffectDurationType

// The class of a skill or of an effect's damage: `category` of `cskill` and `ceffect`, 0 for none.
namespace CSkillCategory {
inline constexpr int FIRE = 3;
inline constexpr int DARK = 6;
} // namespace CSkillCategory

// `cskill.tag`. Title skills are not listed among the skills that a fighter fights with.
namespace CSkillTag {
inline constexpr int TITLE_SKILL = 1;
} // namespace CSkillTag

// Whom a skill acts on (`cskill.target`), and whose skills an AI record answers
// (`cskillai.target`).
namespace CSkillTarget {
inline constexpr int SELF = 1;
inline constexpr int ENEMY = 2;
} // namespace CSkillTarget

// What must hold, with `triggerParam`, before a skill may fire: `cskill.triggerCondition`.
namespace CTriggerCondition {
inline constexpr int NONE = 0;
inline constexpr int ANY_DOWNSIDE_EFFECT = 1;       // the fighter holds a debuff
inline constexpr int EFFECT_ID = 2;                 // it holds this effect
inline constexpr int EFFECT_TYPE = 3;               // it holds an effect of this kind
inline constexpr int EFFECT_TYPE_NOT_EXIST_ALL = 4; // neither fighter holds one of this kind
inline constexpr int HP_GRATE = 5;                  // its hp is above this amount
} // namespace CTriggerCondition

// `cskillai.beforeAfter`, where 0 answers a skill both before and after it takes effect.
namespace CSkillAIBeforeAfter {
inline constexpr int SKILL_BEFORE = 1;
inline constexpr int SKILL_AFTER = 2;
} // namespace CSkillAIBeforeAfter

// The kinds of main-story stages: `cfuben.fubenType`. A fight on an elite stage is a boss fight.
namespace CFubenType {
inline constexpr int Normal = 1;
inline constexpr int Elite = 6;
inline constexpr int Nightmare = 7;
inline constexpr int Abyss = 8;
} // namespace CFubenType

// The kind of an item: `type` of the item header.
namespace CItemType {
inline constexpr int MATERIAL = 1;
inline constexpr int WEAPON = 2;
inline constexpr int EQUIP = 3;
inline constexpr int COAT = 4;
inline constexpr int GEM = 5;
inline constexpr int PET_FOOD = 6;
inline constexpr int PET = 7;
inline constexpr int GIFT = 8;
inline constexpr int ESCORT = 9;
inline constexpr int EGG = 10;
inline constexpr int EXP_PROPS = 11;
inline constexpr int SKILL_BOOK = 13;
inline constexpr int FRAGMENT = 14;
inline constexpr int DIRECTIONAL_GIFT = 15;
inline constexpr int SPECIAL_BOOK = 16;
} // namespace CItemType

// `quality` of the item header. Hero cards go on to 7; those tiers sort with orange.
namespace CQualityType {
inline constexpr int GREEN = 1;
inline constexpr int BLUE = 2;
inline constexpr int PURPLE = 3;
inline constexpr int ORANGE = 4;
} // namespace CQualityType

// A family of attributes: `attrType1` and `attrType2` of a hero card, `citemequip.equipType`. These
// are not the attribute codes of `cfixedattr`, where strength is 3.
namespace CCoatAttrType {
inline constexpr int POWER = 1;
inline constexpr int AGILITY = 2;
inline constexpr int STAMINA = 3;
} // namespace CCoatAttrType

// A feature of the game (`cfunctiontips.funcType`) or a kind of VIP bonus (`cviplevel.vipAddNum`).
namespace CAchvType {
inline constexpr int CAMP = 9;
inline constexpr int JJC_FIGHT = 10;
inline constexpr int FUBEN_CARD_DROP_NUM = 901; // free card flips after a stage
inline constexpr int CAMP_VIP_INCOME = 902;     // rate of the player's training room, in percent
} // namespace CAchvType

// The four tabs of the achievement screen: `cachievement.showType`.
namespace CAchvShowType {
inline constexpr int GrowUp = 1;
inline constexpr int Interactive = 2;
inline constexpr int Collection = 3;
inline constexpr int SPECIAL = 4;
inline constexpr std::array kAll{GrowUp, Interactive, Collection, SPECIAL};
} // namespace CAchvShowType

} // namespace cfg
