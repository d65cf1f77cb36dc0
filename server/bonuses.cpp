#include "server/bonuses.h"

#include <algorithm>

namespace server {
namespace {

using fight::FighterDetail;

constexpr int kWhole = 10000;

constexpr std::size_t kSockets = 3;
constexpr int kEnhancingStone = 10002;
constexpr int kTopStrengthLevel = 20;
constexpr int kAttackPerStrengthLevel = 500; // a share of the weapon's own attack

// What each `type` of `cfixedattr` raises, and by how much for each point of its `param`.
constexpr struct {
    int type;
    fight::Amount FighterDetail::* figure;
    int factor = 1;
} kAttributes[] = {
    {1, &FighterDetail::hp},         {1, &FighterDetail::hpMax},
    {2, &FighterDetail::mp},         {2, &FighterDetail::mpMax},
    {3, &FighterDetail::attackLow},                                 // strength
    {3, &FighterDetail::attackHigh}, {4, &FighterDetail::critical}, // agility
    {5, &FighterDetail::hp, 10},                                    // vitality
    {5, &FighterDetail::hpMax, 10},  {6, &FighterDetail::attackLow},
    {6, &FighterDetail::attackHigh}, {9, &FighterDetail::defence},
    {10, &FighterDetail::deDefence}, {11, &FighterDetail::hit},
    {12, &FighterDetail::evade},     {13, &FighterDetail::critical},
    {14, &FighterDetail::tenacity},  {17, &FighterDetail::velocity},
};
constexpr int kHpShareAttribute = 19;

// The n-th level takes n stones.
int strengthLevelOf(int stones)
{
    int level = 0;
    while (level < kTopStrengthLevel && stones > level)
        stones -= ++level;
    return level;
}

std::vector<const cfg::Row*> bestGems(const cfg::Config& config, const cfg::Row& weapon,
                                      std::span<const role::Item> bag)
{
    std::vector<const cfg::Row*> gems;
    for (const role::Item& item : bag) {
        const cfg::Row* gem = config["citemgem"].row(item.itemId);
        if (gem && (gem->number("inlaidEquipParts") >> weapon.number("part") & 1))
            gems.insert(gems.end(), std::min<std::size_t>(item.num, kSockets), gem);
    }
    std::ranges::stable_sort(gems, std::greater(),
                             [](const cfg::Row* gem) { return gem->number("level"); });
    gems.resize(std::min(gems.size(), kSockets));
    return gems;
}

} // namespace

void raiseHp(FighterDetail& hero, int share)
{
    hero.hp = hero.hpMax += hero.hpMax * share / kWhole;
}

void raiseAttack(FighterDetail& hero, int share)
{
    hero.attackLow += hero.attackLow * share / kWhole;
    hero.attackHigh += hero.attackHigh * share / kWhole;
}

void addFixedAttr(const cfg::Config& config, FighterDetail& hero, int attrId)
{
    const cfg::Row* attribute = config["cfixedattr"].row(attrId);
    if (!attribute)
        return;
    if (attribute->number("type") == kHpShareAttribute)
        raiseHp(hero, attribute->number("param"));
    for (const auto& [type, figure, factor] : kAttributes)
        if (type == attribute->number("type"))
            hero.*figure += factor * attribute->number("param");
}

void addPackage(const cfg::Config& config, FighterDetail& hero, int proSkillId)
{
    if (const cfg::Row* package = config["cpropskill"].row(proSkillId))
        for (const int attrId : package->filledNumbers("fixedAttrs"))
            addFixedAttr(config, hero, attrId);
}

void addMilitaryRank(const cfg::Config& config, FighterDetail& hero, int militaryRank)
{
    if (const cfg::Row* rank = config["cjjcmilitaryrank"].row(militaryRank)) {
        raiseHp(hero, rank->number("hpAdd"));
        hero.hit += rank->number("hitAdd");
    }
}

void improveWeapon(const cfg::Config& config, battle::Contender& hero,
                   std::span<const role::Item> bag)
{
    fight::ModelInfo& model = hero.pubInfo.modelInfo;
    const cfg::Row* weapon = config["citemequip"].row(model.weaponId);
    if (!weapon)
        return;

    for (const cfg::Row* gem : bestGems(config, *weapon, bag)) {
        model.weaponInlaidStones.push_back(gem->id());
        addFixedAttr(config, hero.detailInfo, gem->number("inlaidAttr"));
    }
    model.weaponInlaidStones.resize(kSockets);

    const auto stones = std::ranges::find(bag, kEnhancingStone, &role::Item::itemId);
    model.weaponStrengthLevel = stones != bag.end() ? strengthLevelOf(stones->num) : 0;
    const int attack =
        weapon->number("attack") * model.weaponStrengthLevel * kAttackPerStrengthLevel / kWhole;
    hero.detailInfo.attackLow += attack;
    hero.detailInfo.attackHigh += attack;
}

} // namespace server
