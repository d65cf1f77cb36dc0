#include "arena/rules/rules.h"
#include "server/arena/duel.h"
#include "server/arena/opponents.h"
#include "server/bag.h"
#include "server/progress.h"
#include "server/router.h"

#include <algorithm>

namespace server {
namespace {

constexpr int kBoostSeconds = kHour;
constexpr int kChallengesPerAttack = 5;

// The base information follows, since a client that asks in vain has lost track of it.
void refuse(Game& game, Session& session, jjc::ResultCode code = jjc::REFUSED)
{
    session.send(jjc::SResultCode{.resultCode = code});
    sendBaseInfo(game, session.roleId);
}

bool maySee(const Role& role, int section)
{
    return role.info.starsIn(arena::kOpeningStage) && section >= 1 && section <= arena::kSections;
}

void saveBoth(Game& game, Role& role, const ArenaState& state)
{
    game.states.save(role.id, state);
    saveAndTell(game, role);
}

void onBaseInfo(Game& game, Session& session, const jjc::CJJCBaseInfo&)
{
    sendBaseInfo(game, session.roleId);
}

void onFighterInfo(Game& game, Session& session, const jjc::CJJCFighterInfo& request)
{
    if (!maySee(session.role(), request.num))
        return refuse(game, session);

    auto state = game.states.of<ArenaState>(session.roleId);
    if (state.opponentsEnd <= game.clock.now()) {
        drawOpponents(game, session.role(), state);
        game.states.save(session.roleId, state);
    }
    session.send(fighterInfoOf(game, state, request.num));
}

void onUpdateFighter(Game& game, Session& session, const jjc::CUpdateJJCFighter& request)
{
    Role& role = session.role();
    auto state = game.states.of<ArenaState>(role.id);
    if (!maySee(role, request.num) || !spendYuanbao(game, role, state.today.refreshPrice()))
        return refuse(game, session);

    ++state.today.refreshes;
    drawOpponents(game, role, state);
    saveBoth(game, role, state);
    session.send(jjc::SUpdateJJCFighter{.num = request.num,
                                        .nextFlashPrice = state.today.refreshPrice(),
                                        .fighterList = listOf(game, state, request.num)});
}

void onBuyChallenge(Game& game, Session& session, const jjc::CBuyChallenge&)
{
    Role& role = session.role();
    auto state = game.states.of<ArenaState>(role.id);
    if (!spendYuanbao(game, role, arena::challengePrice(state.today.challengesBought)))
        return refuse(game, session);

    ++state.today.challengesBought;
    saveBoth(game, role, state);
    session.send(jjc::SBuyChallenge{.challengeNum = state.today.challengesLeft(),
                                    .buyNum = state.today.challengesBought});
}

void onPropertyUp(Game& game, Session& session, const jjc::CPropertyUp&)
{
    Role& role = session.role();
    auto state = game.states.of<ArenaState>(role.id);
    const cfg::Row* next = arena::boostRow(game.config, state.boosts + 1);
    if (role.info.level < arena::kBoostLevel || state.boosts >= arena::kMostBoosts || !next ||
        !spendYuanbao(game, role, next->number("cost")))
        return refuse(game, session);

    ++state.boosts;
    state.boostEnd = game.clock.now() + kBoostSeconds;
    saveBoth(game, role, state);
    session.send(jjc::SPropertyUp{.proAddNum = state.boosts, .proAddTime = kBoostSeconds});
}

void onFight(Game& game, Session& session, const jjc::CJJCFight& request)
{
    Role& role = session.role();
    auto state = game.states.of<ArenaState>(role.id);
    const auto listed = std::ranges::find(state.opponents, request.roleId, &ListedOpponent::roleId);
    if (listed == state.opponents.end() || state.opponentsEnd <= game.clock.now() ||
        listed->status == jjc::Beaten || state.today.challengesLeft() <= 0)
        return refuse(game, session);

    const auto place = listed - state.opponents.begin();
    const DuelOutcome outcome =
        fightDuel(game, role, game.roles[request.roleId],
                  {.section = listed->section, .defenderPower = listed->fightPower});
    state = game.states.of<ArenaState>(role.id);
    state.opponents[place].status = outcome.isWon ? jjc::Beaten : jjc::Victorious;
    ++state.today.challengesUsed;
    ++state.challenges;
    game.states.save(role.id, state);
    // The client adds this to the honour of a beaten opponent, and takes it from a winner's.
    session.send(jjc::SJJCFight{.roleId = request.roleId,
                                .result = outcome.isWon,
                                .rank = role.info.rank,
                                .changeHonor = -std::abs(outcome.defenderHonour)});

    // So that a lone player has defences to watch and to avenge.
    std::vector changed{role.id, request.roleId};
    if (state.challenges % kChallengesPerAttack == 0)
        if (Role* attacker = drawAttacker(game, role)) {
            fightDuel(game, *attacker, role, {.defenderPower = role.info.fightPower});
            changed.push_back(attacker->id);
        }
    tellOfChanged(game, changed);
}

void onRecordList(Game& game, Session& session, const jjc::CFightRecordList&)
{
    auto state = game.states.of<ArenaState>(session.roleId);
    jjc::SFightRecordList answer{.recordList = state.records};
    state.hasNewRecord = false;
    state.recordsSent.clear();
    for (jjc::FightRecord& record : answer.recordList) {
        record.costRevenge = canBeAvenged(record) && state.today.revenges > 0;
        state.recordsSent.push_back(record.reportId);
    }
    game.states.save(session.roleId, state);
    session.send(answer);
}

// By the list that the client holds, which later fights may have shifted.
jjc::FightRecord* recordSentAt(ArenaState& state, int index)
{
    if (index < 1 || index > std::ssize(state.recordsSent))
        return nullptr;
    const auto record =
        std::ranges::find(state.records, state.recordsSent[index - 1], &jjc::FightRecord::reportId);
    return record != state.records.end() ? &*record : nullptr;
}

void onRevenge(Game& game, Session& session, const jjc::CRevenge& request)
{
    Role& role = session.role();
    auto state = game.states.of<ArenaState>(role.id);
    jjc::FightRecord* record = recordSentAt(state, request.index);
    if (!record || !canBeAvenged(*record) ||
        !spendYuanbao(game, role, state.today.revenges > 0 ? arena::kRevengePrice : 0))
        return refuse(game, session);

    record->revenge = true;
    // The client's list still calls every revenge free, so it would not ask before paying.
    if (state.today.revenges++ == 0)
        state.recordsSent.clear();
    game.states.save(role.id, state);
    Role& target = game.roles[record->targetRoleId];
    const DuelOutcome outcome =
        fightDuel(game, role, target,
                  {.type = jjc::JJCRECORD_TYPE_REVENGE, .defenderPower = target.info.fightPower});
    session.send(jjc::SRevenge{.rank = role.info.rank, .changeHonor = outcome.attackerHonour});
    sendBaseInfo(game, role.id);
    tellOfChanged(game, {role.id, target.id});
}

void onDailyWinReward(Game& game, Session& session, const jjc::CGetDailyWinReward& request)
{
    if (request.num < 1 || request.num > arena::kDayTiers)
        return refuse(game, session);
    Role& role = session.role();
    auto state = game.states.of<ArenaState>(role.id);
    const int tier = request.num - 1;
    if (!arena::isDayTierReached(game.config, tier, state.today.wins) ||
        (state.today.claimedTiers & arena::dayTierBit(tier)))
        return refuse(game, session);
    if (!addItem(game, role, arena::dayTierOf(game.config, tier)->number("itemId")))
        return refuse(game, session, jjc::PKG_FULL);

    state.today.claimedTiers |= arena::dayTierBit(tier);
    saveBoth(game, role, state);
    session.send(jjc::SGetDailyWinReward{.winReward = state.today.claimedTiers});
}

void onWeeklyReward(Game& game, Session& session, const jjc::CGetWeeklyReward&)
{
    Role& role = session.role();
    const Ladder::Standing standing = game.ladder.standingOf(role.id);
    const cfg::Row* band = arena::weekBandOf(game.config, standing.weekRank);
    if (!standing.isWeekRewardWaiting || !band)
        return refuse(game, session);
    if (!addItem(game, role, band->number("itemId")))
        return refuse(game, session, jjc::PKG_FULL);

    game.ladder.noteWeekRewardTaken(role.id);
    saveAndTell(game, role);
    session.send(jjc::SGetWeeklyReward{.giftId = band->number("itemId")});
}

} // namespace

void addJjcRoutes(Router& router)
{
    router.add(Phase::InWorld, onBaseInfo);
    router.add(Phase::InWorld, onFighterInfo);
    router.add(Phase::InWorld, onUpdateFighter);
    router.add(Phase::InWorld, onBuyChallenge);
    router.add(Phase::InWorld, onPropertyUp);
    router.add(Phase::InWorld, onFight);
    router.add(Phase::InWorld, onRecordList);
    router.add(Phase::InWorld, onRevenge);
    router.add(Phase::InWorld, onDailyWinReward);
    router.add(Phase::InWorld, onWeeklyReward);
}

} // namespace server
