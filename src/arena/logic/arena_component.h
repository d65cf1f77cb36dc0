#pragma once

#include "arena/rules/rules.h"
#include "protocols/jjc/messages.h"
#include "role/own_role.h"

#include <deque>
#include <functional>

namespace arena {

using enum jjc::OpponentStatus;

// What the server last said of the player's arena, and what the player has selected. Sections and
// positions count from 1. Counts read 0 until the first `SJJCBaseInfo`.
class ArenaComponent : public role::Component {
public:
    static constexpr std::string_view kName = "arena";

    using Opponents = std::vector<jjc::Opponent>;
    using Records = std::vector<jjc::FightRecord>;

    // `onNewDay` follows every `dailyClean`.
    ArenaComponent(const cfg::Config& config, const role::OwnRole& self,
                   std::function<void()> onNewDay = {});

    // The player's day

    void setBaseInfo(const jjc::SJJCBaseInfo& info);
    bool getIsNewReport() const { return mInfo.newReport; }
    int getWinNum() const { return mInfo.winNum; }
    int getMaxWinStreak() const { return mInfo.maxWinStreak; }
    bool getIsGetWeekReward() const { return mInfo.getWeekReward; } // true until it is claimed
    int getWeekRank() const { return mInfo.WeekRewardRank; }
    void setChallengeNum(int num) { mInfo.challengeNum = num; }
    int getChallengeNum() const { return mInfo.challengeNum; }
    void setBuyChallengeNum(int num) { mInfo.buyChallengeNum = num; }
    int getBuyChallengeNum() const { return mInfo.buyChallengeNum; }
    void setStatusUpNum(int num) { mInfo.proAddNum = num; }
    int getStatusUpNum() const { return mInfo.proAddNum; }
    // Seconds left of the boost; the arena screen counts them down.
    void setStatusUpTime(double seconds) { mStatusUpTime = seconds; }
    double getStatusUpTime() const { return mStatusUpTime; }
    void dailyClean() override;
    void onEnterWorld() override;

    // Prices. They rise with each purchase, and no request names the one that the player was shown.

    void setRefreshPrice(int price) { mInfo.flashPrice = price; }
    int getRefreshPrice() const { return mInfo.flashPrice; }
    // Until the next `setBaseInfo`.
    void forgetPrices() { mHasPrices = false; }
    bool knowsPrices() const { return mHasPrices; }

    // The daily win tiers, from 0

    // One bit for each claimed tier.
    void setDayWinReward(int claimed) { mInfo.winReward = claimed; }
    int getDayWindReward() const { return mInfo.winReward; }
    // The highest that today's wins reach, or -1.
    int getRewardIdx() const;
    bool isClaimed(int tier) const { return (getDayWindReward() & dayTierBit(tier)) != 0; }
    bool isShowDayReward() const;

    // The opponents

    void addFighter(int num, Opponents fighterInfo);
    const std::map<int, Opponents>& getFightersList() const { return mFightersList; }
    void removeFightersList();
    // In the selected section; null when nobody stands there.
    const jjc::Opponent* getFighter(int pos) const;
    int getFighterStatus(int pos) const;
    // Adds `honour`, down to 0 at most. An empty position changes nothing.
    void changeFihterInfo(int num, int pos, int status, std::int64_t honour);

    void setNextFreshTime(std::int64_t time) { mNextFreshTime = time; }
    std::optional<std::int64_t> getNextFreshTime() const { return mNextFreshTime; }
    bool isNeedFreshFighter() const;

    void setSection(int num) { mSelectedSection = num; }
    int getSection() const { return mSelectedSection; }
    void setRolePos(int pos) { mRolePos = pos; }
    int getRolePos() const { return mRolePos; }

    struct Place {
        int section = 0;
        int pos = 0;
    };
    // Notes the selected opponent for the answer, since several challenges may be on their way.
    void noteChallenge() { mChallenged.push_back({mSelectedSection, mRolePos}); }
    // Whom the next answer or refusal is about: nobody if the lists were dropped since, and without
    // a challenge the selected opponent.
    Place takeChallenged();

    // Oldest first.
    void setFightRecordList(Records recordList) { mRecordList = std::move(recordList); }
    const Records& getFightRecordList() const { return mRecordList; }

    // Whether a tutorial is leading through the arena. Without an argument this clears the flag.
    void setIsGuide(bool isGuide = false) { mIsGuide = isGuide; }
    bool getIsGuide() const { return mIsGuide; }

    // Look-ups

    // The `cjjcmilitaryrank` row: the highest for an id above it, the lowest for any other
    // stranger.
    const cfg::Row& getMilitaryRank(int rank) const;
    // "role/<resId>"; an unknown card looks like the first of the table.
    std::string getCoatResId(int coatId) const;

private:
    const cfg::Config& mConfig;
    const role::OwnRole& mSelf;
    std::function<void()> mOnNewDay;

    jjc::SJJCBaseInfo mInfo;
    bool mHasPrices = false;
    double mStatusUpTime = 0;
    std::map<int, Opponents> mFightersList;
    std::optional<std::int64_t> mNextFreshTime;
    Records mRecordList;
    int mSelectedSection = 1;
    int mRolePos = 1;
    std::deque<Place> mChallenged; // oldest first, as the server answers
    bool mIsGuide = false;
};

} // namespace arena
