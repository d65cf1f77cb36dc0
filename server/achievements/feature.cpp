#include "server/achievements/feature.h"

#include "protocols/achievement/messages.h"
#include "server/achievements/counts.h"
#include "server/achievements/state.h"
#include "server/bonuses.h"
#include "server/router.h"

#include <map>
#include <utility>

namespace server {
namespace {

constexpr int kHeadStartPoints = 795; // one step short of the last title

int stepsReached(const cfg::Row& row, std::int64_t count)
{
    return std::ranges::count_if(row.filledRecords("listAchvInfo"), [&](const cfg::Record* step) {
        return count >= step->number("finishNum");
    });
}

void announce(Game& game, const Role& role, AchievementState& state, int achvId, int step)
{
    if (Session* session = game.sessionOf(role.id); session && session->phase == Phase::InWorld) {
        session->send(achievement::SNewAchv{.achvId = achvId, .step = step});
    } else {
        state.untoldAchvId = achvId;
        state.untoldStep = step;
    }
}

void advance(Game& game, const Role& role, AchievementState& state, const cfg::Row& row,
             const Count& count)
{
    std::int64_t& total = state.tallyOf(row.id()).count;
    const int before = stepsReached(row, total);
    total = count.isRecord ? std::max(total, count.amount) : total + count.amount;
    if (const int reached = stepsReached(row, total); reached > before)
        announce(game, role, state, row.id(), reached);
}

void onDeed(Game& game, Role& role, const Deed& deed)
{
    const std::vector<Count> counts = countsOf(game.config, role.info, deed);
    if (counts.empty() || role.isComputer())
        return;
    auto state = game.states.of<AchievementState>(role.id);
    for (const Count& count : counts)
        for (const cfg::Row* row : game.config["cachievement"].rows())
            if (row->number("funcType") == count.funcType)
                advance(game, role, state, *row, count);
    game.states.save(role.id, state);
}

// An achievement with a reward that waits, for each tab that has one.
std::map<int, int> waitingByTab(const Game& game, const AchievementState& state)
{
    std::map<int, int> waiting;
    for (const Tally& tally : state.tallies) {
        const cfg::Row* row = game.config["cachievement"].row(tally.achvId);
        if (row && stepsReached(*row, tally.count) > tally.claimedSteps)
            waiting[row->number("showType")] = row->id();
    }
    return waiting;
}

// What still waits is named without a step, since it is no news. A waiting gift shows in the title.
void onEnterWorld(Game& game, Role& role)
{
    auto state = game.states.of<AchievementState>(role.id);
    game.send(role.id, state.title());
    std::map<int, int> waiting = waitingByTab(game, state);
    const int untold = std::exchange(state.untoldAchvId, 0);
    const cfg::Row* news = game.config["cachievement"].row(untold);
    if (news)
        waiting.erase(news->number("showType"));
    for (const auto& [tab, achvId] : waiting)
        game.send(role.id, achievement::SNewAchv{.achvId = achvId});
    if (news) {
        game.states.save(role.id, state);
        game.send(role.id, achievement::SNewAchv{.achvId = untold, .step = state.untoldStep});
    }
}

// What the head start's items have finished can be claimed, but is no news.
void giveHeadStart(Game& game, Role& role)
{
    auto state = game.states.of<AchievementState>(role.id);
    state.points = kHeadStartPoints;
    state.untoldAchvId = 0;
    game.states.save(role.id, state);
}

void strengthen(Game& game, const Role& role, fight::FighterDetail& hero)
{
    if (role.isComputer())
        return;
    const int titleId = game.states.of<AchievementState>(role.id).giftTitleId;
    if (const cfg::Row* title = game.config["cachvtitle"].row(titleId))
        addPackage(game.config, hero, title->number("proSkillId"));
}

} // namespace

Feature achievementsFeature()
{
    return {.addRoutes = addAchievementRoutes,
            .onEnterWorld = onEnterWorld,
            .onDeed = onDeed,
            .giveHeadStart = giveHeadStart,
            .strengthen = strengthen};
}

} // namespace server
