/*
 * Keeps the role's arena figures, the opponents fetched for each section, and a queue of the
 * places that were challenged. A list is stored whole, changed in place after a fight, and dropped
 * when it is outdated. Lookups by position use the selected section, while changes name their
 * section, since the selection may have moved on. Configuration lookups fall back to a first row
 * for unknown ids.
 */
#include "arena/logic/arena_component.h"

#include "base/log.h"

#include <algorithm>
#include <limits>

namespace arena {
namespace {

// Works on const and mutable maps alike, and the pointer is const to match. Positions count from
// 1: in a list of five, 1 to 5 are found, while 0, 6 or an unknown section give null.
template <class Lists>
auto* opponentAt(Lists& lists, int num, int pos)
{
    const auto list = lists.find(num);
    const bool isThere = list != lists.end() && pos >= 1 && pos <= std::ssize(list->second);
    return isThere ? &list->second[pos - 1] : nullptr;
}

} // namespace

ArenaComponent::ArenaComponent(const cfg::Config& config, const role::OwnRole& self,
                               std::function<void()> onNewDay)
    : mConfig(config), mSelf(self), mOnNewDay(std::move(onNewDay))
{
}

void ArenaComponent::setBaseInfo(const jjc::SJJCBaseInfo& info)
{
    mInfo = info;
    mHasPrices = true;
}

// Nothing can be bought until the server has told the new day's figures.
void ArenaComponent::dailyClean()
{
    forgetPrices();
    mInfo.winNum = 0;
    setChallengeNum(kChallengesADay);
    setBuyChallengeNum(0);
    setStatusUpNum(kMostBoosts);
    // Called last, so that it finds the new day's figures in place. It may be empty.
    if (mOnNewDay)
        mOnNewDay();
}

// The server refuses challenges from an outdated list. The prices have come with the entry.
void ArenaComponent::onEnterWorld()
{
    removeFightersList();
    // Blanked places are not enough here: no answer to an earlier challenge is awaited after the
    // entry, so none may stay in the queue.
    mChallenged.clear();
}

int ArenaComponent::getRewardIdx() const
{
    // Searches from the top, so the highest reached tier is returned, or -1 when none is.
    for (int tier = kDayTiers - 1; tier >= 0; --tier)
        if (isDayTierReached(mConfig, tier, getWinNum()))
            return tier;
    return -1;
}

bool ArenaComponent::isShowDayReward() const
{
    // Looks at the lower tiers too, as an earlier reward may still be unclaimed. With -1 the loop
    // does not run.
    for (int tier = getRewardIdx(); tier >= 0; --tier)
        if (!isClaimed(tier))
            return true;
    return false;
}

void ArenaComponent::addFighter(int num, Opponents fighterInfo)
{
    for (const jjc::Opponent& o : fighterInfo)
        logPrintf("fighterInfo: {} {} {} {} {} {} {} {} {} {}", o.roleId, o.level, o.coatId, o.name,
                  o.militaryRank, o.honor, o.winRate, o.status, o.rank, o.fightPower);
    mFightersList[num] = std::move(fighterInfo);
}

void ArenaComponent::removeFightersList()
{
    mFightersList.clear();
    // Places are blanked but stay in the queue, so later answers still meet their own challenges.
    // With two pending and a third added afterwards, the first two answers take the blanks.
    std::ranges::fill(mChallenged, Place());
}

const jjc::Opponent* ArenaComponent::getFighter(int pos) const
{
    return opponentAt(mFightersList, mSelectedSection, pos);
}

int ArenaComponent::getFighterStatus(int pos) const
{
    const jjc::Opponent* opponent = getFighter(pos);
    return opponent ? opponent->status : NotFought;
}

void ArenaComponent::changeFihterInfo(int num, int pos, int status, std::int64_t honour)
{
    if (jjc::Opponent* opponent = opponentAt(mFightersList, num, pos)) {
        opponent->status = status;
        // Added in 64 bits and then clamped: 50 with a change of -80 gives 0, and a sum too large
        // for an int stops at its maximum.
        const std::int64_t sum = opponent->honor + honour;
        opponent->honor = int(std::clamp<std::int64_t>(sum, 0, std::numeric_limits<int>::max()));
    }
}

ArenaComponent::Place ArenaComponent::takeChallenged()
{
    // With no challenge recorded, the current selection stands in.
    if (mChallenged.empty())
        return {mSelectedSection, mRolePos};
    const Place oldest = mChallenged.front();
    mChallenged.pop_front();
    return oldest;
}

bool ArenaComponent::isNeedFreshFighter() const
{
    return mNextFreshTime && mSelf.getServerTime() >= *mNextFreshTime;
}

const cfg::Row& ArenaComponent::getMilitaryRank(int rank) const
{
    const cfg::Table& ranks = mConfig["cjjcmilitaryrank"];
    // A rank above the table counts as the highest one.
    const cfg::Row* row = ranks.row(std::min(rank, ranks.highestId()));
    return row ? *row : *ranks.rows().front();
}

std::string ArenaComponent::getCoatResId(int coatId) const
{
    const cfg::Table& cards = mConfig["citemcoat"];
    const cfg::Row* card = cards.row(coatId);
    return fmt::format("role/{}", (card ? card : cards.rows().front())->text("resId"));
}

} // namespace arena
