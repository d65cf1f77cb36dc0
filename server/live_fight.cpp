#include "server/live_fight.h"

#include "base/log.h"
#include "battle/data/constants.h"
#include "server/awards.h"
#include "server/cards.h"
#include "server/progress.h"

namespace server {
namespace {

// In bytes. A duel may report about three times what the busiest one that the rules produce does.
constexpr std::size_t kAllowanceASecond = 4000; // of its time limit
constexpr std::size_t kLeastCharge = 100;       // since every event is a row to store and to read
constexpr std::size_t kLargestEvent = 1024;

battle::Referee refereeOf(const FightRecord& record)
{
    auto detail = record.details.begin();
    const auto teamOf = [&](const std::vector<fight::FighterPublic>& fighters) {
        battle::Team team;
        for (const fight::FighterPublic& fighter : fighters)
            if (detail != record.details.end())
                team.push_back({fighter, *detail++});
        return team;
    };
    battle::Team active = teamOf(record.start.activeFighters);
    return {record.start.fightType, std::move(active), teamOf(record.start.passiveFighters)};
}

} // namespace

void LiveFight::start(Game& game, Session& session, const battle::Referee& referee, int resId,
                      FightRecord record)
{
    record.start = referee.startFight(0, resId, true);
    if (!record.isOrdered)
        record.seed = game.dice.next();
    for (const bool isActive : {true, false})
        for (const battle::Contender& fighter : referee.team(isActive))
            record.details.push_back(fighter.detailInfo);
    game.fights.create(session.roleId, record);

    session.send(record.start);
    session.fight = std::make_shared<LiveFight>(game, session, std::move(record));
    session.fight->sendState();
}

std::shared_ptr<LiveFight> LiveFight::restore(Game& game, Session& session, int fightId)
{
    auto record = game.fights.of(session.roleId);
    if (!record || record->start.fightId != fightId)
        return nullptr;

    const auto restored = std::make_shared<LiveFight>(game, session, std::move(*record));
    for (const protocols::Packet& packet : game.fights.events(fightId)) {
        const auto event = protocols::decodeOneOf<fight::Event>(packet);
        if (!event) {
            logError("event {} of fight {} is damaged", restored->mEventCount, fightId);
            return nullptr;
        }
        restored->follow(*event, packet.body.size());
    }
    return restored;
}

bool LiveFight::resume(Game& game, Session& session, int fightId)
{
    // Reading a long fight back holds up every other player, so a session does it only once.
    const bool isHeld = session.fight && session.fight->mRecord.start.fightId == fightId;
    const auto resumed = isHeld ? session.fight : restore(game, session, fightId);
    if (!resumed)
        return false;

    // Not the numbers that the fight began with all over again.
    resumed->mDealer = battle::Dealer(game.dice.next());
    session.fight = resumed;
    session.send(fight::SResumeFight{.ok = true, .willRecvSn = resumed->mEventCount});
    // The last message may have been lost; a client that has it passes over the repeat.
    resumed->sendState();
    return true;
}

LiveFight::LiveFight(Game& game, Session& session, FightRecord record)
    : mGame(game), mSession(session), mRecord(std::move(record)), mReferee(refereeOf(mRecord)),
      mDealer(mRecord.seed)
{
    mReferee.nextBureau();
}

void LiveFight::onEvent(const fight::Event& event)
{
    const protocols::Packet packet = protocols::encode(event);
    const std::size_t allowance =
        kAllowanceASecond * battle::MAX_BUREAU_TIME(mRecord.start.fightType) / 1000;
    if (mChargedInDuel >= allowance || packet.body.size() > kLargestEvent)
        return mSession.end(gate::Broken_ProtocolError);

    takeEnergyDue();
    // The step that decides the last duel may have further events. They change nothing.
    if (mReferee.bureau())
        mGame.fights.addEvent(mRecord.start.fightId, mEventCount, packet);
    const bool isDecided = follow(event, packet.body.size());
    if (isDecided || std::holds_alternative<fight::EndSkill>(event))
        mSession.send(fight::SConfirmProto{.sn = mEventCount});
    if (isDecided)
        sendState();
}

void LiveFight::onRandNum(const fight::CRandNum& request)
{
    if (const battle::BureauWatch* bureau = mReferee.bureau())
        if (const auto numbers = mDealer.refill(bureau->start(), request))
            mSession.send(*numbers);
}

// Not before the first event: a start that never reaches the client must cost nothing.
void LiveFight::takeEnergyDue()
{
    if (mRecord.energyDue == 0)
        return;
    currentInfo(mGame, mSession.role()).energy -= std::exchange(mRecord.energyDue, 0);
    saveAndTell(mGame, mSession.role());
    mGame.fights.save(mRecord);
}

bool LiveFight::follow(const fight::Event& event, std::size_t bytes)
{
    ++mEventCount;
    mChargedInDuel += std::max(bytes, kLeastCharge);
    mReferee.follow(event);
    if (!mReferee.bureauOver())
        return false;
    mReferee.nextBureau();
    mChargedInDuel = 0;
    return true;
}

void LiveFight::sendState()
{
    if (const battle::BureauWatch* bureau = mReferee.bureau()) {
        for (const fight::SInitRandNum& numbers : mDealer.deal(bureau->start()))
            mSession.send(numbers);
        return mSession.send(bureau->start());
    }

    const fight::SEndFight end = mReferee.endFight();
    if (!mRecord.isSettled)
        settle(end);
    // The end comes last: a client that has it asks for nothing again.
    mSession.send(mRecord.afterEnd);
    if (mRecord.hasAward)
        mSession.send(mRecord.award);
    mSession.send(end);
}

void LiveFight::settle(const fight::SEndFight& end)
{
    Role& role = mSession.role();
    const cfg::Row* stage = mGame.config["cfuben"].row(mRecord.start.resId);
    if (mRecord.isOrdered) {
        layOutCards(mGame, role, mRecord, std::exchange(mRecord.award.cardItemIds, {}));
        saveAndTell(mGame, role);
    } else if (stage && end.result == fight::FIGHT_RESULT_ACTIVE_WIN) {
        awardStage(mGame, role, *stage, end.starNum, mRecord);
    }
    mRecord.isSettled = true;
    mGame.fights.save(mRecord);
}

} // namespace server
