#include "server/live_fight.h"

#include "server/awards.h"

#include <random>

namespace server {
namespace {

// Far more than the rules and the time limits of its duels allow a fight.
constexpr int kMostEvents = 50'000;
constexpr std::size_t kLargestEvent = 1024; // bytes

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

void LiveFight::start(Game& game, Session& session, fight::FightType type, int resId,
                      battle::Team active, battle::Team passive)
{
    const battle::Referee referee(type, std::move(active), std::move(passive));
    FightRecord record{.start = referee.startFight(0, resId, true)};
    for (const bool isActive : {true, false})
        for (const battle::Contender& fighter : referee.team(isActive))
            record.details.push_back(fighter.detailInfo);
    game.fights.create(session.role.id, record);

    session.send(record.start);
    session.fight = std::make_shared<LiveFight>(game, session, std::move(record));
    session.fight->sendState();
}

bool LiveFight::resume(Game& game, Session& session, int fightId)
{
    auto record = game.fights.of(session.role.id);
    if (!record || record->start.fightId != fightId)
        return false;

    const auto resumed = std::make_shared<LiveFight>(game, session, std::move(*record));
    for (const protocols::Packet& packet : game.fights.events(fightId)) {
        const auto event = protocols::decodeOneOf<fight::Event>(packet);
        if (!event)
            return false;
        resumed->follow(*event);
    }
    session.fight = resumed;
    session.send(fight::SResumeFight{.ok = true, .willRecvSn = resumed->mEventCount});
    // The line may have taken the last word with it; a client that has it passes over the repeat.
    resumed->sendState();
    return true;
}

LiveFight::LiveFight(Game& game, Session& session, FightRecord record)
    : mGame(game), mSession(session), mRecord(std::move(record)), mReferee(refereeOf(mRecord)),
      mDealer(std::random_device()())
{
    mReferee.nextBureau();
}

void LiveFight::onEvent(const fight::Event& event)
{
    const protocols::Packet packet = protocols::encode(event);
    if (mEventCount == kMostEvents || packet.body.size() > kLargestEvent)
        return mSession.end(gate::Broken_ProtocolError);

    mGame.fights.addEvent(mRecord.start.fightId, mEventCount, packet);
    const bool isDecided = follow(event);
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

bool LiveFight::follow(const fight::Event& event)
{
    ++mEventCount;
    mReferee.follow(event);
    if (!mReferee.bureauOver())
        return false;
    mReferee.nextBureau();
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
    const cfg::Row* stage = mGame.config["cfuben"].row(mRecord.start.resId);
    const bool isStageWon = stage && end.result == fight::FIGHT_RESULT_ACTIVE_WIN;
    if (isStageWon && !mRecord.isSettled) {
        mRecord.award = awardStage(mGame, mSession, *stage, end.starNum);
        mRecord.isSettled = true;
        mGame.fights.save(mRecord);
    }
    mSession.send(end);
    if (isStageWon)
        mSession.send(mRecord.award);
}

} // namespace server
