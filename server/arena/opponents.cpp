#include "server/arena/opponents.h"

#include "arena/rules/rules.h"
#include "server/arena/computer_roles.h"

#include <algorithm>
#include <set>

namespace server {
namespace {

using Members = std::vector<Ladder::Member>;

// Levels above the player's.
struct Band {
    int low;
    int high;
};

constexpr Band kBands[arena::kSections] = {{-4, -2}, {-1, 1}, {2, 4}};
constexpr Band kAttackerBand{2, 2};

// A player belongs to the section on its side, however far away its level is.
int sectionOfPlayer(int levelsAbove)
{
    return levelsAbove <= kBands[0].high ? 1 : levelsAbove >= kBands[2].low ? 3 : 2;
}

// Takes those nearest to the band out of `members`; chance decides among equals.
Members takeNearest(battle::Dice& dice, Members& members, int level, Band band, std::size_t count)
{
    for (int place = std::ssize(members) - 1; place > 0; --place)
        std::swap(members[place], members[dice.between(0, place)]);
    std::ranges::stable_sort(members, {}, [&](const Ladder::Member& member) {
        return std::max({level + band.low - member.level, member.level - level - band.high, 0});
    });
    const auto end = members.begin() + std::min(count, members.size());
    Members taken(members.begin(), end);
    members.erase(members.begin(), end);
    return taken;
}

} // namespace

void drawOpponents(Game& game, const Role& role, ArenaState& state)
{
    const int level = role.info.level;
    Members computers;
    Members players[arena::kSections];
    for (const Ladder::Member& member : game.ladder.members(role.zoneId))
        if (member.isComputer)
            computers.push_back(member);
        else if (member.id != role.id)
            players[sectionOfPlayer(member.level - level) - 1].push_back(member);

    state.opponents.clear();
    state.opponentsEnd = (game.clock.now() / kHour + 1) * kHour;
    for (int turn = 0; turn < arena::kSections; ++turn) {
        // At either end of the levels the sections must share: the outer one chooses first.
        const int place = level < kTopComputerLevel / 2 ? turn : arena::kSections - 1 - turn;
        std::size_t wanted = arena::kOpponentsPerSection;
        for (Members* pool : {&players[place], &computers})
            for (const auto& member : takeNearest(game.dice, *pool, level, kBands[place], wanted)) {
                state.opponents.push_back({.roleId = member.id,
                                           .section = place + 1,
                                           .fightPower = game.roles[member.id].info.fightPower});
                --wanted;
            }
    }
}

std::vector<jjc::Opponent> listOf(Game& game, const ArenaState& state, int section)
{
    std::vector<jjc::Opponent> list;
    for (const ListedOpponent& listed : state.opponents) {
        if (listed.section != section)
            continue;
        const role::RoleInfo& info = game.roles[listed.roleId].info;
        list.push_back({.roleId = listed.roleId,
                        .level = info.level,
                        .coatId = info.mainHeroId,
                        .name = info.name,
                        .militaryRank = info.militaryRank,
                        .honor = info.honour,
                        .winRate = game.states.of<ArenaState>(listed.roleId).winRate(),
                        .status = listed.status,
                        .rank = info.rank,
                        .fightPower = listed.fightPower});
    }
    return list;
}

jjc::SJJCFighterInfo fighterInfoOf(Game& game, const ArenaState& state, int section)
{
    return {.num = section,
            .fighterList = listOf(game, state, section),
            .nextUpdateTime = state.opponentsEnd};
}

void tellOfChanged(Game& game, const std::vector<protocols::RoleId>& changed)
{
    for (const protocols::RoleId id : game.connectedRoles()) {
        const auto state = game.states.of<ArenaState>(id);
        if (state.opponentsEnd <= game.clock.now())
            continue;
        std::set<int> sections;
        for (const ListedOpponent& listed : state.opponents)
            if (std::ranges::count(changed, listed.roleId) > 0)
                sections.insert(listed.section);
        for (const int section : sections)
            game.send(id, fighterInfoOf(game, state, section));
    }
}

Role* drawAttacker(Game& game, const Role& role)
{
    Members members = game.ladder.members(role.zoneId);
    std::erase_if(members, [](const Ladder::Member& member) { return !member.isComputer; });
    const Members taken = takeNearest(game.dice, members, role.info.level, kAttackerBand, 1);
    return taken.empty() ? nullptr : &game.roles[taken.front().id];
}

} // namespace server
