#include "server/achievements/counts.h"

#include "cfg/enums.h"
#include "cfg/stage_family.h"

#include <algorithm>

namespace server {
namespace {

// The values of `cachievement.funcType` that the game has a feature for.
enum FuncType {
    YuanbaoSpent = 102,
    Friends = 301,
    FirstFriend = 303,
    GoldStageWins = 415,
    ArenaFights = 501,
    ArenaStreak = 502,
    ArenaWins = 503,
    DaysPlayed = 602,
    FirstEliteWin = 607,
    FirstPromotion = 608,
    HeroCards = 701,
    DifferentHeroCards = 703,
    Equipment = 801,
    BlueEquipment = 802,
    PurpleEquipment = 803,
    OrangeEquipment = 804,
};

constexpr std::pair<int, FuncType> kEquipmentFromQuality[] = {
    {cfg::CQualityType::GREEN, Equipment},
    {cfg::CQualityType::BLUE, BlueEquipment},
    {cfg::CQualityType::PURPLE, PurpleEquipment},
    {cfg::CQualityType::ORANGE, OrangeEquipment},
};

Count record(FuncType funcType, std::int64_t amount = 1)
{
    return {funcType, amount, true};
}

std::vector<Count> countsOfItem(const cfg::Config& config, const role::RoleInfo& info,
                                const Deed& deed)
{
    const auto isCard = [&](int itemId) { return config["citemcoat"].row(itemId) != nullptr; };
    if (isCard(deed.id)) {
        const auto different = std::ranges::count_if(info.items, isCard, &role::Item::itemId);
        return {{HeroCards, deed.amount}, record(DifferentHeroCards, different)};
    }

    std::vector<Count> counts;
    if (const cfg::Row* piece = config["citemequip"].row(deed.id))
        for (const auto& [quality, funcType] : kEquipmentFromQuality)
            if (piece->number("quality") >= quality)
                counts.push_back({funcType, deed.amount});
    return counts;
}

std::vector<Count> countsOfStage(const cfg::Config& config, int stageId)
{
    if (cfg::stageFamilyOf(stageId) == cfg::StageFamily::Gold)
        return {{GoldStageWins}};
    const cfg::Row* stage = config["cfuben"].row(stageId);
    if (stage && stage->number("fubenType") == cfg::CFubenType::Elite)
        return {record(FirstEliteWin)};
    return {};
}

} // namespace

std::vector<Count> countsOf(const cfg::Config& config, const role::RoleInfo& info, const Deed& deed)
{
    switch (deed.kind) {
    case Deed::DayPlayed:
        return {{DaysPlayed}};
    case Deed::YuanbaoSpent:
        return {{YuanbaoSpent, deed.amount}};
    case Deed::ItemGained:
        return countsOfItem(config, info, deed);
    case Deed::StageWon:
        return countsOfStage(config, deed.id);
    case Deed::ArenaFought:
        return {{ArenaFights}};
    case Deed::ArenaWon:
        return {{ArenaWins}, record(ArenaStreak, deed.amount)};
    case Deed::Promoted:
        return {record(FirstPromotion)};
    case Deed::FriendMade:
        return {{Friends}, record(FirstFriend)};
    }
    return {};
}

} // namespace server
