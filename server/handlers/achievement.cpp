#include "protocols/achievement/messages.h"
#include "server/achievements/state.h"
#include "server/bag.h"
#include "server/progress.h"
#include "server/router.h"

namespace server {
namespace {

using namespace achievement;

void refuse(Session& session, ResultCode code = REFUSED)
{
    session.send(SResultCode{.result = code});
}

// An achievement stands at its first step that is not claimed, or else at its last.
Progress progressOf(const cfg::Row& row, const Tally& tally)
{
    const int steps = std::ssize(row.filledRecords("listAchvInfo"));
    return {.achvId = row.id(),
            .step = std::min(tally.claimedSteps + 1, steps),
            .curValue = tally.count,
            .getReward = tally.claimedSteps >= steps};
}

// Null while its points are not reached.
const cfg::Row* earnedTitle(const Game& game, const AchievementState& state)
{
    const cfg::Row* title = game.config["cachvtitle"].row(state.titleId);
    return title && state.points >= title->number("point") ? title : nullptr;
}

// The gift's items may count for achievements, so the state is read after they are given.
bool giveGift(Game& game, Session& session, const cfg::Row& title)
{
    Role& role = session.role();
    if (!addItem(game, role, title.number("giftId")))
        return false;
    auto state = game.states.of<AchievementState>(role.id);
    state.giftTitleId = title.id();
    game.states.save(role.id, state);
    saveAndTell(game, role);
    session.send(SGetTitleReward{.titleId = title.id()});
    return true;
}

void onAchvInfo(Game& game, Session& session, const CAchvInfo& request)
{
    SAchvInfo answer{.showType = request.showType};
    for (const Tally& tally : game.states.of<AchievementState>(session.roleId).tallies) {
        const cfg::Row* row = game.config["cachievement"].row(tally.achvId);
        if (row && row->number("showType") == request.showType)
            answer.achvList.push_back(progressOf(*row, tally));
    }
    // The client puts each one before those that it has placed.
    std::ranges::sort(answer.achvList, std::greater(), &Progress::achvId);
    session.send(answer);
}

void onAchvTitle(Game& game, Session& session, const CAchvTitle&)
{
    session.send(game.states.of<AchievementState>(session.roleId).title());
}

void onGetAchvReward(Game& game, Session& session, const CGetAchvReward& request)
{
    Role& role = session.role();
    const cfg::Row* row = game.config["cachievement"].row(request.achvId);
    if (!row)
        return refuse(session);

    auto state = game.states.of<AchievementState>(role.id);
    Tally& tally = state.tallyOf(row->id());
    const auto steps = row->filledRecords("listAchvInfo");
    if (tally.claimedSteps >= std::ssize(steps) ||
        tally.count < steps[tally.claimedSteps]->number("finishNum"))
        return refuse(session);

    const cfg::Record& step = *steps[tally.claimedSteps++];
    state.points += step.number("point");
    role.info.yuanbao += step.number("yuanbao");
    role.info.money += step.number("money");
    game.states.save(role.id, state);
    saveAndTell(game, role);
    session.send(SGetAchvReward{.achvId = row->id()});
}

void onTitleUp(Game& game, Session& session, const CTitleUp&)
{
    auto state = game.states.of<AchievementState>(session.roleId);
    const cfg::Row* title = earnedTitle(game, state);
    if (!title || !game.config["cachvtitle"].row(title->id() + 1))
        return refuse(session);
    if (!state.isGiftTaken() && !giveGift(game, session, *title))
        return refuse(session, PKG_FULL);

    state = game.states.of<AchievementState>(session.roleId);
    ++state.titleId;
    game.states.save(session.roleId, state);
    session.send(STitleUp{.newTitleId = state.titleId});
    session.send(state.title());
}

void onGetTitleReward(Game& game, Session& session, const CGetTitleReward& request)
{
    const auto state = game.states.of<AchievementState>(session.roleId);
    const cfg::Row* title = earnedTitle(game, state);
    if (!title || title->id() != request.titleId || state.isGiftTaken())
        return refuse(session);
    if (!giveGift(game, session, *title))
        return refuse(session, PKG_FULL);
    session.send(game.states.of<AchievementState>(session.roleId).title());
}

} // namespace

void addAchievementRoutes(Router& router)
{
    router.add(Phase::InWorld, onAchvInfo);
    router.add(Phase::InWorld, onAchvTitle);
    router.add(Phase::InWorld, onGetAchvReward);
    router.add(Phase::InWorld, onTitleUp);
    router.add(Phase::InWorld, onGetTitleReward);
}

} // namespace server
