// Which class each `type` of the effect table makes.
#include "battle/effect/t01_dizzy.h"
#include "battle/effect/t02_damage_add_percent.h"
#include "battle/effect/t03_effect_type_cleaner.h"
#include "battle/effect/t04_effect_id_cleaner.h"
#include "battle/effect/t05_damage_shield.h"
#include "battle/effect/t06_immune_type.h"
#include "battle/effect/t07_immune.h"
#include "battle/effect/t11_fire_damage.h"
#include "battle/effect/t12_flag.h"
#include "battle/effect/t15_damage_prevent_time.h"
#include "battle/effect/t16_evade_descend.h"
#include "battle/effect/t19_sp_add_percent.h"
#include "battle/effect/t20_velocity_descend_percent.h"
#include "battle/effect/t22_rebound_dam.h"
#include "battle/effect/t26_descend_debuf_time.h"
#include "battle/effect/t27_attack_add.h"
#include "battle/effect/t28_suck_mp_value.h"
#include "battle/effect/t31_suck_hp.h"
#include "battle/effect/t32_rebound_damage_de.h"
#include "battle/effect/t34_dark_damage.h"
#include "battle/effect/t35_descend_mp_once.h"
#include "battle/effect/t36_add_hp_once.h"
#include "battle/effect/t37_revive.h"
#include "battle/effect/t40_damage_aggregate.h"
#include "battle/effect/t41_additional_evade.h"
#include "battle/effect/t43_suck_sp.h"
#include "battle/effect/t45_mp_cost_rate.h"
#include "battle/effect/t47_sure_critical.h"
#include "battle/effect/t48_descend_damage.h"
#include "battle/effect/t49_descend_hp.h"
#include "battle/effect/t51_add_effect_damage.h"
#include "battle/effect/t52_add_hp.h"
#include "battle/effect/t53_descend_hit.h"
#include "battle/effect/t55_attack_change.h"
#include "battle/effect/t56_defence_change.h"
#include "battle/effect/t57_descend_mp.h"
#include "battle/effect/t58_recover_mp.h"
#include "battle/effect/t59_add_damage.h"
#include "battle/effect/t60_add_damage_firing.h"
#include "battle/effect/t61_add_hit_evading.h"
#include "battle/effect/t62_reset_skill_cd.h"
#include "battle/effect/t63_recover_mp_by_hp.h"
#include "battle/effect/t64_ban_auto_skill.h"
#include "battle/effect/t65_transfer_debuf.h"
#include "battle/effect/t66_ban_skill_category.h"
#include "battle/effect/t67_rebound_last_damage.h"
#include "battle/effect/t68_ban_manual_skill.h"
#include "battle/effect/t69_set_auto_skill_effect.h"

namespace battle {
namespace {

// Gives the constructors of the kinds one common signature, because a constructor has no address
// that the table could store. A kind fits when it derives from `Effect` and can be made from a
// `Release`, which an inherited constructor provides.
template <typename Kind>
std::unique_ptr<Effect> create(const Release& release)
{
    // The effect copies the `Release`, but that holds references, so the config row, the releaser
    // and the skill must outlive the effect. The caller gets a base pointer, which can delete any
    // kind through the virtual destructor of `Effect`.
    return std::make_unique<Kind>(release);
}

struct Creator {
    // The search key. The numbers have gaps, such as 8 to 10, so a row's position says nothing
    // about its type.
    int type;
    // A plain function pointer keeps the row a constant, so the order of the table can be checked
    // at compile time.
    std::unique_ptr<Effect> (*create)(const Release&);
};

// Sorted by type.
constexpr Creator creatorMap[] = {
    {1, create<Dizzy>},
    {2, create<DamageAddPercent>},
    {3, create<EffectTypeCleaner>},
    {4, create<EffectIdCleaner>},
    {5, create<DamageShield>},
    {6, create<ImmuneType>},
    {7, create<ImmuneId>},
    {11, create<FireDamage>},
    {12, create<Flag>},
    {15, create<DamagePreventTime>},
    {16, create<EvadeDescend>},
    {19, create<SpAddPercent>},
    {20, create<VelocityDescendPercent>},
    {22, create<ReboundDamage>},
    {26, create<DescendDebufTime>},
    {27, create<AttackAdd>},
    {28, create<SuckMpValue>},
    {31, create<SuckHpPercent>},
    {32, create<ReboundDamageDe>},
    {34, create<DarkDamage>},
    {35, create<DescendMpOnce>},
    {36, create<AddHpOnce>},
    {37, create<Revive>},
    {40, create<DamageAggregate>},
    {41, create<AdditionalEvade>},
    {43, create<SuckSpPercent>},
    {45, create<MpCostRate>},
    {47, create<SureCritical>},
    {48, create<DescendDamage>},
    {49, create<DescendHpValue>},
    {51, create<AddEffectDamage>},
    {52, create<AddHp>},
    {53, create<DescendHit>},
    {55, create<AttackChange>},
    {56, create<DefenceChange>},
    {57, create<DescendMp>},
    {58, create<RecoverMp>},
    {59, create<AddDamage>},
    {60, create<AddDamageFiring>},
    {61, create<AddHitFiring>},
    {62, create<ResetSkillCd>},
    {63, create<RecoverMpByHp>},
    {64, create<BanAutoSkill>},
    {65, create<TransferDebuf>},
    {66, create<BanSkillByCategory>},
    {67, create<ReboundLastDamage>},
    {68, create<BanManualSkill>},
    {69, create<SetAutoSkillAppendEffect>},
};
// The binary search in `newEffect` needs ascending types, so a row in the wrong place stops the
// build. Equal neighbours pass this check, and the search would find just the first of them, so
// each type must be listed once.
static_assert(std::ranges::is_sorted(creatorMap, {}, &Creator::type));

} // namespace

// The caller owns the result, which has no holder until it is attached.
std::unique_ptr<Effect> newEffect(const Release& release)
{
    const int type = release.ceffect.type;
    // Finds the first row whose type is not below the wanted one, which need not be a match: 12
    // gives its own row, 8 gives the row of 11, and 70 gives the end.
    const Creator* creator = std::ranges::lower_bound(creatorMap, type, {}, &Creator::type);
    // The end has to be ruled out before the row is read. For 8 the row found has type 11, so the
    // answer is null and not a burn.
    if (creator == std::end(creatorMap) || creator->type != type)
        return nullptr;
    return creator->create(release);
}

} // namespace battle
