#include "server/arena/computer_roles.h"

#include "server/arena/duel.h"
#include "server/arena/state.h"
#include "server/progress.h"

namespace server {
namespace {

constexpr int kRolesPerLevel = 3;
constexpr int kFirstCard = 20001;
constexpr int kLastCard = 20023;
constexpr int kLevelsPerVipLevel = 10;

const cfg::Row* anyRow(battle::Dice& dice, const cfg::Table& table)
{
    return table.rows().empty() ? nullptr : table.rows()[dice.between(0, table.rows().size() - 1)];
}

std::string freeName(Game& game, battle::Dice& dice, int zoneId)
{
    const cfg::Row* words = anyRow(dice, game.config["crandname"]);
    const std::string word(words ? words->text("existName") : "");
    std::string name = word;
    for (int number = 2; name.empty() || game.roles.isNameTaken(zoneId, name); ++number)
        name = word + std::to_string(number);
    return name;
}

void makeRole(Game& game, battle::Dice& dice, int zoneId, int level, int rank)
{
    Role& role = game.roles.create(newRole(game, -rank, zoneId, freeName(game, dice, zoneId)));

    ArenaState state{.fights = dice.between(10, 20 + 5 * level)};
    state.wins = state.fights * dice.between(30, 80) / 100;
    game.states.save(role.id, state);
    game.ladder.noteStreak(role.id, std::min(dice.between(1, 3 + level / 8), state.wins));

    role::RoleInfo& info = role.info;
    if (const cfg::Row* lead = anyRow(dice, game.config["cprotagonist"]))
        info.playerId = lead->id();
    info.level = level;
    info.rank = rank;
    info.mainHeroId = dice.between(kFirstCard, kLastCard);
    info.vipLevel = dice.between(0, level / kLevelsPerVipLevel);
    info.honour = dice.between(level, 10 + level * level / 2);
    info.militaryRank = militaryRankOf(game.config, info.honour);
    info.winRate = state.winRate() / 100;
    saveAndTell(game, role);
}

} // namespace

void makeComputerRoles(Game& game, int zoneId)
{
    battle::Dice dice(zoneId);
    int rank = 0;
    for (int level = kTopComputerLevel; level > 0; --level)
        for (int made = 0; made < kRolesPerLevel; ++made)
            makeRole(game, dice, zoneId, level, ++rank);
}

} // namespace server
