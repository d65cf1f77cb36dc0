#include "server/head_start.h"

#include "camp/rules/rules.h"
#include "cfg/enums.h"
#include "server/bag.h"
#include "server/features.h"

namespace server {
namespace {

constexpr int kLevel = 40;
constexpr int kLastStage = camp::kOpeningStage;
constexpr int kStars = 3;
constexpr int kYuanbao = 20'000;

// Two gems for the weapon, and the stones that make it glow.
constexpr std::pair<int, int> kItems[] = {{80601, 1}, {80602, 1}, {10002, 21}};

} // namespace

void giveHeadStart(Game& game, Role& role)
{
    role.info.level = kLevel;
    role.info.yuanbao += kYuanbao;
    for (const auto& [itemId, count] : kItems)
        std::ignore = addItem(game, role, itemId, count);

    // The elite stages are left to be won, with their cards.
    for (const cfg::Row* stage : game.config["cfuben"].rows()) {
        if (stage->id() > kLastStage || stage->number("fubenType") != cfg::CFubenType::Normal)
            continue;
        role.info.passedFubens.push_back({.fubenId = stage->id(), .starNum = kStars});
        for (const int drop : stage->numbers("showDrop"))
            std::ignore = addItem(game, role, drop);
    }
    callFeatures(&Feature::giveHeadStart, game, role);
}

} // namespace server
