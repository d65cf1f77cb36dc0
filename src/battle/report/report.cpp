/*
 * Gathers the messages of a computed fight into one FightData and has it linked duel by duel.
 * Every start, event and end becomes an entry, and mBureauIndex remembers where the open duel
 * begins. A later start or the end of the fight completes that duel, and closeBureau then links
 * it. After the end, further entries are refused, but awards and the report's id are still taken,
 * since they need only mData.
 */
#include "battle/report/report.h"

#include "base/log.h"
#include "battle/report/link_passes.h"

namespace battle {

Report::Report(const Rulebook& rules, std::string battleMusic)
    : mRules(rules), mBattleMusic(std::move(battleMusic))
{
}

std::shared_ptr<FightData> Report::onRecvStartFight(const fight::SStartFight& message)
{
    // A new object each time, so a fight kept in mHistory or by a caller is not overwritten.
    mData = std::make_shared<FightData>(message, mRules, mBattleMusic);
    mData->isReport = true;
    mBureauIndex = 1;
    mEnded = false;
    return mData;
}

bool Report::isReceiving(std::string_view messageName) const
{
    if (mData && !mEnded)
        return true;
    logWarning("{} belongs to no fight that is being received", messageName);
    return false;
}

void Report::onRecvStartBureau(const fight::SStartBureau& message)
{
    if (!isReceiving(message.getName()))
        return;
    for (const auto* detail : {&message.activeFighterInfo, &message.passiveFighterInfo}) {
        if (!mData->addFighterDetailInfo(*detail))
            logWarning("duel {} of fight {} names the unknown fighter {}", message.bureauNum,
                       mData->fightId, detail->fighterId);
    }
    // Duel 0 has no duel before it, so its lastBureauResult says nothing.
    if (message.bureauNum > 0)
        mData->addBureauResult(message.lastBureauResult, false);

    // Stored before closeBureau runs, because the stretch reaches to the end of the list and must
    // include this start.
    const int index = mData->addEntry(std::make_shared<const fight::SStartBureau>(message)).index;
    // Indices count from 1. A first start at index 1 closes nothing; if the next one gets index 9,
    // entries 1 to 9 are linked and 9 becomes the new beginning.
    if (mBureauIndex < index)
        closeBureau();
    mBureauIndex = index;
}

void Report::onRecvFightProto(const fight::Event& event)
{
    if (isReceiving(std::visit([](const auto& held) { return held.getName(); }, event)))
        mData->addEntry(std::make_shared<const fight::Event>(event));
}

void Report::onRecvEndFight(const fight::SEndFight& message)
{
    if (!isReceiving(message.getName()))
        return;
    mEnded = true;
    mData->fightStar = message.starNum;
    mData->fightResult = message.result;
    mData->addBureauResult(message.lastBureauResult, true);
    mData->addEntry(std::make_shared<const fight::SEndFight>(message));
    closeBureau();
}

// The newest entry completes the duel before it.
void Report::closeBureau()
{
    EventEntry::List stretch;
    for (auto at = mData->fightProto.begin() + mBureauIndex - 1; at != mData->fightProto.end();
         ++at)
        stretch.push_back(&*at);
    processFightProto(mRules, *mData, stretch);

    // Events that came ahead of the first start would head the stretch instead, and they are not
    // marked.
    if (stretch.front()->as<fight::SStartBureau>())
        stretch.front()->isReady = true;
    mData->isReady = true;
}

void Report::onRecvFightAward(const fight::SFightAward& message)
{
    if (mData)
        mData->storeAward(message);
}

void Report::onRecvPVPFightAward(const fight::SPVPFightAward& message)
{
    if (mData)
        mData->storeAward(message);
}

void Report::onRecvWorldJJCFightAward(const fight::SWorldJJCFightAward& message)
{
    if (mData)
        mData->storeAward(message);
}

void Report::onRecvEndFightReport(const fight::SEndFightReport& message)
{
    if (!mData)
        return;
    mData->uuid = message.uuid;
    mData->isFightReport = true;
    // With five reports stored, the sixth pushes out the oldest.
    if (mHistory.size() >= MAX_CACHE_NUM)
        mHistory.erase(mHistory.begin());
    mHistory.push_back(mData);
}

// A report whose end never came is asked for again rather than played cut off.
std::shared_ptr<FightData> Report::cached(fight::ReportId uuid) const
{
    for (const std::shared_ptr<FightData>& data : mHistory) {
        const auto& list = data->fightProto;
        // Reports are stored without a look at mEnded, so the last entry has to tell whether the
        // fight is complete.
        if (data->uuid == uuid && !list.empty() && list.back().as<fight::SEndFight>())
            return data;
    }
    return nullptr;
}

} // namespace battle
