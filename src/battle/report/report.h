#pragma once

#include <memory>
#include <utility>

#include "battle/data/fight_data.h"

namespace battle {

// Receives a fight that the server has computed. Each duel is linked, and may be played, once the
// next duel or the end of the fight has arrived. Messages that belong to no fight being received
// are dropped with a log line.
class Report {
public:
    static constexpr std::size_t MAX_CACHE_NUM = 5;

    // The music is played where a fight has none of its own.
    Report(const Rulebook& rules, std::string battleMusic);

    // The answer goes to the loading scene, which waits for its `isReady`.
    std::shared_ptr<FightData> onRecvStartFight(const fight::SStartFight& message);
    void onRecvStartBureau(const fight::SStartBureau& message);
    void onRecvFightProto(const fight::Event& event);
    void onRecvEndFight(const fight::SEndFight& message);
    void onRecvFightAward(const fight::SFightAward& message);
    void onRecvPVPFightAward(const fight::SPVPFightAward& message);
    void onRecvWorldJJCFightAward(const fight::SWorldJJCFightAward& message);
    void onRecvEndFightReport(const fight::SEndFightReport& message);

    // The rest will not come. True once, for a fight that was still arriving.
    bool breakOff() { return mData && !std::exchange(mEnded, true); }

    // The latest fight; null before the first.
    const std::shared_ptr<FightData>& data() const { return mData; }
    // One of the latest stored reports, or null.
    std::shared_ptr<FightData> cached(fight::ReportId uuid) const;

private:
    bool isReceiving(std::string_view messageName) const;
    void closeBureau();

    const Rulebook& mRules;
    std::string mBattleMusic;
    std::shared_ptr<FightData> mData;
    int mBureauIndex = 1; // of the latest duel's start
    bool mEnded = false;
    std::vector<std::shared_ptr<FightData>> mHistory; // oldest first
};

} // namespace battle
