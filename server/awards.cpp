#include "server/awards.h"

#include "protocols/task/messages.h"
#include "server/progress.h"

#include <fmt/core.h>
#include <sodium.h>

#include <algorithm>

namespace server {
namespace {

int drawBetween(int low, int high)
{
    return low + randombytes_uniform(std::max(high - low, 0) + 1);
}

void saveAndTell(Game& game, Session& session)
{
    session.send(role::SRoleInfo{.info = currentInfo(session.role)});
    game.roles.save(session.role);
}

// True for the first win.
bool notePassed(role::RoleInfo& info, int fubenId, int starNum)
{
    const auto passed = std::ranges::find(info.passedFubens, fubenId, &role::PassedFuben::fubenId);
    if (passed != info.passedFubens.end()) {
        passed->starNum = std::max(passed->starNum, starNum);
        return false;
    }
    info.passedFubens.push_back({.fubenId = fubenId, .starNum = starNum});
    return true;
}

void tellFinishedTasks(Game& game, Session& session, int fubenId)
{
    task::STaskChange change;
    for (const cfg::Row* task : game.config["ctask"].rows())
        if (task->number("fubenId") == fubenId)
            change.taskInfo.push_back({.taskId = task->id(), .finished = true});
    if (!change.taskInfo.empty())
        session.send(change);
}

} // namespace

bool payForStage(Game& game, Session& session, const cfg::Row& stage)
{
    if (currentInfo(session.role).energy < stage.number("energyCost"))
        return false;
    session.role.info.energy -= stage.number("lostEnergyCost");
    saveAndTell(game, session);
    return true;
}

fight::SFightAward awardStage(Game& game, Session& session, const cfg::Row& stage, int starNum)
{
    role::RoleInfo& info = session.role.info;
    fight::SFightAward award{
        .money = drawBetween(stage.number("moneyAwardMin"), stage.number("moneyAwardMax")),
        .exp = stage.number("expAward")};
    // What has grown back during the fight comes first, or it would make up for the cost.
    const int rest = stage.number("energyCost") - stage.number("lostEnergyCost");
    info.energy = currentInfo(session.role).energy - rest;
    info.money += award.money;

    // The first win always drops one of the things that the stage shows, a later one every second
    // time.
    const bool isFirstWin = notePassed(info, stage.id(), starNum);
    const auto drops = stage.numbers("showDrop");
    if (!drops.empty() && (isFirstWin || drawBetween(0, 1) == 1)) {
        const role::Item& item = addItem(info, drops[drawBetween(0, drops.size() - 1)]);
        award.itemIds.push_back(fmt::format("{:x}", item.uuid));
    }

    const int oldLevel = info.level;
    addExp(game.config, info, award.exp);
    saveAndTell(game, session);
    if (info.level > oldLevel)
        session.send(role::SLevelUp{.level = info.level});
    if (isFirstWin)
        tellFinishedTasks(game, session, stage.id());
    return award;
}

} // namespace server
