#include "server/arena/duel.h"

#include "arena/rules/rules.h"
#include "server/arena/state.h"
#include "server/bonuses.h"
#include "server/computed_fight.h"
#include "server/features.h"
#include "server/progress.h"
#include "server/teams.h"

namespace server {
namespace {

constexpr std::size_t kMostRecords = 20;

// A boost is looked at here, as nothing is settled for a defender who is away.
battle::Team boostedTeam(Game& game, const Role& role)
{
    battle::Team team = teamOf(game, role);
    const auto state = game.states.of<ArenaState>(role.id);
    const cfg::Row* boost = arena::boostRow(game.config, state.boosts);
    if (boost && game.clock.now() < state.boostEnd)
        for (battle::Contender& hero : team) {
            raiseHp(hero.detailInfo, boost->number("upPct"));
            raiseAttack(hero.detailInfo, boost->number("upPct"));
        }
    return team;
}

// Gives the true change.
int addHonour(Game& game, Role& role, int change)
{
    role::RoleInfo& info = role.info;
    change = std::max(change, -info.honour);
    info.honour += change;
    const int rank = militaryRankOf(game.config, info.honour);
    if (std::exchange(info.militaryRank, rank) < rank)
        noteDeed(game, role, {.kind = Deed::Promoted, .id = rank});
    return change;
}

void countFight(Game& game, Role& attacker, bool isWon)
{
    auto state = game.states.of<ArenaState>(attacker.id);
    ++state.fights;
    state.wins += isWon;
    state.today.wins += isWon;
    state.streak = isWon ? state.streak + 1 : 0;
    game.states.save(attacker.id, state);
    game.ladder.noteStreak(attacker.id, state.streak);
    attacker.info.winRate = state.winRate() / 100;

    noteDeed(game, attacker, {Deed::ArenaFought});
    if (isWon)
        noteDeed(game, attacker, {Deed::ArenaWon, state.streak});
}

void addRecord(Game& game, const Role& role, const Role& other, jjc::FightRecord record)
{
    record.targetRoleId = other.id;
    record.targetName = other.info.name;
    record.time = game.clock.now();

    auto state = game.states.of<ArenaState>(role.id);
    state.hasNewRecord |= record.recordType == jjc::JJCRECORD_TYPE_UNDER;
    state.records.push_back(std::move(record));
    if (state.records.size() > kMostRecords)
        state.records.erase(state.records.begin());
    game.states.save(role.id, state);
}

// Rank, honour and reputation.
DuelOutcome payOut(Game& game, Role& attacker, Role& defender, const DuelTerms& terms, bool isWon)
{
    role::RoleInfo& info = attacker.info;
    const arena::Stakes stakes = arena::stakesOf(game.config, terms.section, info.level,
                                                 info.fightPower, terms.defenderPower);
    info.reputation += isWon ? stakes.winReputation : stakes.lostReputation;
    if (isWon && defender.info.rank < info.rank)
        std::swap(info.rank, defender.info.rank);
    const int honour = isWon ? stakes.winHonor : -stakes.lostHonor;
    return {isWon, addHonour(game, attacker, honour), addHonour(game, defender, -honour)};
}

fight::SPVPFightAward awardBetween(const role::RoleInfo& before, const role::RoleInfo& after)
{
    return {.oldRank = before.rank,
            .changeRank = before.rank - after.rank,
            .oldHonor = before.honour,
            .changeHonor = after.honour - before.honour,
            .oldReputation = before.reputation,
            .changeReputation = after.reputation - before.reputation,
            .oldMilitaryRankId = before.militaryRank,
            .newMilitaryRankId = after.militaryRank};
}

} // namespace

DuelOutcome fightDuel(Game& game, Role& attacker, Role& defender, const DuelTerms& terms)
{
    const battle::Referee referee(fight::FIGHT_TYPE_JJC, boostedTeam(game, attacker),
                                  boostedTeam(game, defender));
    const battle::PlayedFight played = battle::playFight(game.rules, referee, game.dice.next());
    const bool isWon = played.end.result == fight::FIGHT_RESULT_ACTIVE_WIN;
    const Stream stream = streamOf(played);
    const fight::ReportId report = game.reports.add({stream, attacker.id, defender.id});

    const role::RoleInfo before = attacker.info;
    const DuelOutcome outcome = payOut(game, attacker, defender, terms, isWon);
    countFight(game, attacker, isWon);
    addRecord(game, attacker, defender,
              {.result = isWon,
               .recordType = terms.type,
               .changeHonor = std::abs(outcome.attackerHonour),
               .reportId = report});
    addRecord(game, defender, attacker,
              {.result = !isWon,
               .recordType = jjc::JJCRECORD_TYPE_UNDER,
               .changeHonor = std::abs(outcome.defenderHonour),
               .reportId = report});

    saveAndTell(game, defender);
    sendBaseInfo(game, defender.id);
    saveAndTell(game, attacker);
    if (Session* session = game.sessionOf(attacker.id)) {
        Stream award;
        award.add(awardBetween(before, attacker.info));
        sendFight(*session, stream, award);
    }
    return outcome;
}

int militaryRankOf(const cfg::Config& config, int honour)
{
    int reached = 0;
    for (const cfg::Row* rank : config["cjjcmilitaryrank"].rows())
        if (rank->number("needHonor") <= honour)
            reached = rank->id();
    return reached;
}

} // namespace server
