#pragma once

#include "cfg/config.h"
#include "protocols/achievement/messages.h"
#include "role/own_role.h"

#include <set>

namespace achievement {

// An achievement at the step that the player stands at.
struct Entry {
    int achvId = 0;
    const cfg::Record* step = nullptr; // of `cachvstepinfo`
    std::int64_t curNum = 0;
    bool reward = false; // it was taken

    bool isReached() const { return curNum >= step->number("finishNum"); }
    bool isClaimable() const { return isReached() && !reward; }
};

// What the server has told of the role's achievements and its title. A show type is a tab of the
// screen, a `CAchvShowType`.
class AchieveComponent : public role::Component {
public:
    static constexpr std::string_view kName = "achieve";

    explicit AchieveComponent(const cfg::Config& config) : mConfig(config) {}

    // Makes the tab's list anew: what can be claimed, what is under way, what the records do not
    // mention, what is claimed.
    void addAchieveList(int showType, std::span<const Progress> records);
    // Null while the tab has no list.
    const std::vector<Entry>* getAchieveList(int showType) const;
    // The counts of what can be claimed stay.
    void removeAchieveList() { mAchieveList.clear(); }
    void onEnterWorld() override;
    int getFinishRewardNum(int showType) const;

    // Counted from 1. Null for an unknown achievement, and beyond its ten records.
    const cfg::Record* getOneAchieveById(int achvId, int step) const;
    // The first title stands in for an unknown one.
    const cfg::Row& getAchieveTitle(int titleId) const;

    int getCurType() const { return mCurType; }
    void setCurType(int showType) { mCurType = showType; }
    int getTitleId() const { return mTitleId; }
    void setTitleId(int titleId) { mTitleId = titleId; }
    bool isHaveAchieveFinish() const { return mNewChvFinishFlag; }
    void setNewAchieveFinishFlag(bool isNew) { mNewChvFinishFlag = isNew; }

    // By a tab's last list, by an `SNewAchv` that came after it, or as the title's gift.
    bool isRewardWaiting() const;
    void noteWaitingReward(int achvId);
    void setGiftWaiting(bool isWaiting) { mIsGiftWaiting = isWaiting; }

private:
    std::vector<Entry> getDataFromCfg(int showType) const;

    const cfg::Config& mConfig;
    std::map<int, std::vector<Entry>> mAchieveList;
    std::map<int, int> mFinishNum;
    std::set<int> mWaitingTabs; // named by an `SNewAchv` since their last list
    int mCurType = 0;
    int mTitleId = 0;
    bool mIsGiftWaiting = false;
    bool mNewChvFinishFlag = false;
};

} // namespace achievement
