#include <algorithm>
#include <map>

#include "battle/figures/figures.h"
#include "cfg/config.h"
#include "cfg/pace.h"

namespace battle {
namespace {

bool canWear(const cfg::Row& piece, const cfg::Row& card, int playerLevel)
{
    const int weaponType = piece.number("weaponType");
    return piece.number("levelLimit") <= playerLevel &&
           (weaponType == 0 || weaponType == card.number("weaponType"));
}

// Among pieces for one part, a later series is better, then a higher grade: the order of the ids.
std::vector<int> bestEquipment(const cfg::Config& config, const cfg::Row& card, int playerLevel,
                               std::span<const int> itemIds)
{
    std::map<int, int> byPart;
    for (const int id : itemIds) {
        const cfg::Row* piece = config["citemequip"].row(id);
        if (!piece || !canWear(*piece, card, playerLevel))
            continue;
        int& best = byPart[piece->number("part")];
        best = std::max(best, id);
    }
    std::vector<int> worn;
    for (const auto& [part, id] : byPart)
        worn.push_back(id);
    return worn;
}

} // namespace

HeroBuild playerBuild(const cfg::Config& config, int cardId, int playerLevel,
                      std::span<const int> ownedItemIds)
{
    HeroBuild build{.cardId = cardId};
    for (int level = playerLevel; level > 0; --level) {
        const cfg::Row* row = config["clevelup"].row(cfg::kLevelIdBase + level);
        if (!row)
            continue;
        build.level = std::max(build.level, row->number("coatLevelMax"));
        if (const int skill = row->number("skill"))
            build.roleSkills.push_back(skill);
    }
    // A new skill must not push out a better one, or a level would make the hero weaker.
    std::ranges::stable_sort(build.roleSkills, std::greater(), [&](int skill) {
        const cfg::Row* row = config["croleskillworth"].row(skill);
        return row ? row->number("worth") : 0;
    });
    if (const cfg::Row* card = config["citemcoat"].row(cardId))
        build.equipment = bestEquipment(config, *card, playerLevel, ownedItemIds);
    return build;
}

std::optional<Contender> playerContender(const cfg::Config& config, int cardId, int playerLevel,
                                         std::span<const int> ownedItemIds)
{
    return heroContender(config, playerBuild(config, cardId, playerLevel, ownedItemIds));
}

} // namespace battle
