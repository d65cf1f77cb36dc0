#include "server/chapters.h"

#include "server/bag.h"
#include "server/router.h"

#include <algorithm>

namespace server {
namespace {

struct ChapterState {
    static constexpr std::string_view kName = "chapters";
    std::vector<fuben::StarReward> taken;
    std::vector<int> winsToday; // a stage with a daily count, once for each win
    PROTOCOL_FIELDS(taken, winsToday)
};

void startDay(Game& game, Role& role)
{
    auto state = game.states.of<ChapterState>(role.id);
    state.winsToday.clear();
    game.states.save(role.id, state);
}

void onDeed(Game& game, Role& role, const Deed& deed)
{
    const cfg::Row* stage =
        deed.kind == Deed::StageWon ? game.config["cfuben"].row(deed.id) : nullptr;
    if (!stage || stage->number("dailyFreeNum") == 0)
        return;
    auto state = game.states.of<ChapterState>(role.id);
    state.winsToday.push_back(deed.id);
    game.states.save(role.id, state);
}

void onEnterWorld(Game& game, Role& role)
{
    sendStarRewards(game, role);
    const auto fight = game.fights.of(role.id);
    game.send(role.id, fuben::SBoughtCards{fight ? fight->boughtCards : 0});
}

} // namespace

Feature chaptersFeature()
{
    return {.addRoutes = addFubenRoutes,
            .startDay = startDay,
            .onEnterWorld = onEnterWorld,
            .onDeed = onDeed};
}

cfg::Campaign campaignOf(const Game& game, const role::RoleInfo& info)
{
    return {game.config, info.level, [&info](int fubenId) { return info.starsIn(fubenId); }};
}

bool hasWinsLeftToday(Game& game, const Role& role, const cfg::Row& stage)
{
    const int most = stage.number("dailyFreeNum");
    return most == 0 ||
           std::ranges::count(game.states.of<ChapterState>(role.id).winsToday, stage.id()) < most;
}

std::optional<fuben::ResultCode> claimStarReward(Game& game, Role& role, fuben::StarReward reward)
{
    const cfg::Row* chapter = game.config["cchapter"].row(reward.chapterId);
    const auto offers =
        chapter ? chapter->filledRecords("startReward") : std::vector<const cfg::Record*>();
    auto state = game.states.of<ChapterState>(role.id);
    if (reward.index < 0 || reward.index >= std::ssize(offers) ||
        std::ranges::count(state.taken, reward) > 0)
        return fuben::REFUSED;

    const cfg::Record& offer = *offers[reward.index];
    if (campaignOf(game, role.info).starsInChapter(reward.chapterId) < offer.number("startNum"))
        return fuben::REFUSED;
    if (!addItem(game, role, offer.number("giftId")))
        return fuben::PKG_FULL;
    state.taken.push_back(reward);
    game.states.save(role.id, state);
    return std::nullopt;
}

void sendStarRewards(Game& game, Role& role)
{
    game.send(role.id, fuben::SStarRewards{game.states.of<ChapterState>(role.id).taken});
}

} // namespace server
