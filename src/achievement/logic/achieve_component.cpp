/*
 * Merges the configured achievements of a tab with the server's progress records, and keeps track
 * of which tabs have a reward to claim. A list starts with the tab's achievements at step 1, and
 * each valid record then moves its achievement to the group it belongs to. Counts and waiting
 * marks are stored apart from the lists, so a tab can still be marked after the lists are dropped.
 */
#include "achievement/logic/achieve_component.h"

#include "base/log.h"

#include <algorithm>

namespace achievement {

void AchieveComponent::addAchieveList(int showType, std::span<const Progress> records)
{
    std::vector<Entry>& list = mAchieveList[showType] = getDataFromCfg(showType);
    const auto claimable = [&] { return std::ranges::count_if(list, &Entry::isClaimable); };
    for (const Progress& record : records) {
        const auto listed = std::ranges::find(list, record.achvId, &Entry::achvId);
        const Entry entry{record.achvId, getOneAchieveById(record.achvId, record.step),
                          record.curValue, record.getReward};
        // The test for a missing step must come before isClaimable() and isReached(), which read
        // through it. A repeated record is found in the list again and replaces the earlier one.
        if (listed == list.end() || !entry.step) {
            logWarning("Tab {} has no achievement {} with a step {}", showType, record.achvId,
                       record.step);
            continue;
        }
        // Claimable entries stand at the front, so their number is the place right behind them.
        // With A claimable, B under way, C claimed and D not mentioned, the list A, B, C, D ends
        // as A, B, D, C.
        list.erase(listed);
        if (entry.isClaimable())
            list.insert(list.begin(), entry);
        else if (entry.isReached())
            list.push_back(entry);
        else
            list.insert(list.begin() + claimable(), entry);
    }
    mFinishNum[showType] = static_cast<int>(claimable());
    // The count now speaks for the tab. If the mark stayed, isRewardWaiting() would remain true
    // after the last claim.
    mWaitingTabs.erase(showType);
}

// The server has just named every tab with a waiting reward.
void AchieveComponent::onEnterWorld()
{
    removeAchieveList();
    // Drops counts from before the entry unless the tab was named: counts for tabs 1 and 3 with
    // only 3 waiting leave the one for 3.
    std::erase_if(mFinishNum, [&](const auto& tab) { return !mWaitingTabs.contains(tab.first); });
}

const std::vector<Entry>* AchieveComponent::getAchieveList(int showType) const
{
    const auto found = mAchieveList.find(showType);
    return found != mAchieveList.end() ? &found->second : nullptr;
}

int AchieveComponent::getFinishRewardNum(int showType) const
{
    const auto found = mFinishNum.find(showType);
    return found != mFinishNum.end() ? found->second : 0;
}

bool AchieveComponent::isRewardWaiting() const
{
    return mIsGiftWaiting || !mWaitingTabs.empty() ||
           std::ranges::any_of(mFinishNum, [](const auto& tab) { return tab.second > 0; });
}

void AchieveComponent::noteWaitingReward(int achvId)
{
    if (const cfg::Row* row = mConfig["cachievement"].row(achvId))
        mWaitingTabs.insert(row->number("showType"));
}

const cfg::Record* AchieveComponent::getOneAchieveById(int achvId, int step) const
{
    const cfg::Row* row = mConfig["cachievement"].row(achvId);
    if (!row)
        return nullptr;
    const auto steps = row->records("listAchvInfo");
    return step >= 1 && step <= std::ssize(steps) ? &steps[step - 1] : nullptr;
}

const cfg::Row& AchieveComponent::getAchieveTitle(int titleId) const
{
    const cfg::Table& titles = mConfig["cachvtitle"];
    const cfg::Row* title = titles.row(titleId);
    return title ? *title : *titles.rows().front();
}

std::vector<Entry> AchieveComponent::getDataFromCfg(int showType) const
{
    std::vector<Entry> list;
    for (const cfg::Row* row : mConfig["cachievement"].rows())
        if (row->number("showType") == showType)
            list.push_back({.achvId = row->id(), .step = getOneAchieveById(row->id(), 1)});
    return list;
}

} // namespace achievement
