#include "server/awards.h"

#include "cfg/winnings.h"
#include "protocols/task/messages.h"
#include "server/bag.h"
#include "server/cards.h"
#include "server/features.h"
#include "server/progress.h"

#include <fmt/core.h>

#include <algorithm>

namespace server {
namespace {

constexpr int kBossDiamondPack = 140002;

void notePassed(role::RoleInfo& info, int fubenId, int starNum)
{
    const auto passed = std::ranges::find(info.passedFubens, fubenId, &role::PassedFuben::fubenId);
    if (passed != info.passedFubens.end())
        passed->starNum = std::max(passed->starNum, starNum);
    else
        info.passedFubens.push_back({.fubenId = fubenId, .starNum = starNum});
}

// False for an item without a row, or without room in the bag: an award only names what it gave.
bool give(Game& game, Role& role, int itemId)
{
    return game.config["citembase"].row(itemId) && addItem(game, role, itemId);
}

void dropItem(Game& game, Role& role, const cfg::Row& stage, const cfg::Winner& winner,
              fight::SFightAward& award)
{
    const auto itemId =
        cfg::dropOfWin(stage, winner, std::bind_front(&battle::Dice::between, &game.dice));
    if (!itemId || !give(game, role, *itemId))
        return;
    // A pack has been opened. The client reads a uuid that its bag lacks as an item's id.
    const role::Item* held = findItem(role.info, *itemId);
    award.itemIds.push_back(fmt::format("{:x}", held ? held->uuid : *itemId));
}

void tellFinishedTasks(Game& game, const Role& role, int fubenId)
{
    task::STaskChange change;
    for (const cfg::Row* task : game.config["ctask"].rows())
        if (task->number("fubenId") == fubenId)
            change.taskInfo.push_back({.taskId = task->id(), .finished = true});
    if (!change.taskInfo.empty())
        game.send(role.id, change);
}

} // namespace

void awardStage(Game& game, Role& role, const cfg::Row& stage, int starNum, FightRecord& fight)
{
    role::RoleInfo& info = currentInfo(game, role);
    const bool isFirstWin = !info.starsIn(stage.id());
    const cfg::Winner winner{info.level, info.exp, info.militaryRank, isFirstWin};
    const int least = stage.number("moneyAwardMin");
    const int money = game.dice.between(least, std::max(least, stage.number("moneyAwardMax")));
    fight.award = {.money = cfg::moneyOfWin(game.config, money, winner),
                   .exp = cfg::expOfWin(game.config, stage, winner)};

    notePassed(info, stage.id(), starNum);
    info.energy -= stage.number("energyCost") - stage.number("lostEnergyCost");
    info.money += fight.award.money;
    addExp(game.config, info, fight.award.exp);

    dropItem(game, role, stage, winner, fight.award);
    layOutCards(game, role, fight, drawCards(game, stage));
    if (isFirstWin && stage.flag("isBoss") && give(game, role, kBossDiamondPack))
        fight.afterEnd.add(role::SDropYuanbao{.itemList = {kBossDiamondPack}});
    fight.hasAward = true;

    noteDeed(game, role, {Deed::StageWon, isFirstWin, stage.id()});
    saveAndTell(game, role);
    if (isFirstWin)
        tellFinishedTasks(game, role, stage.id());
}

} // namespace server
