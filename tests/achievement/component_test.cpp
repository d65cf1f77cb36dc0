#include "achievement/logic/achieve_component.h"
#include "base/log.h"
#include "support/files/game_config.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

using namespace achievement;

constexpr int kCollection = 3; // from 10032

// The whole tab: `first`, then the others by their ids, then `last`.
std::vector<int> tabWith(const std::vector<int>& first, const std::vector<int>& last)
{
    std::vector<int> ids = first;
    for (const cfg::Row* row : gameConfig()["cachievement"].rows())
        if (row->number("showType") == kCollection && !std::ranges::count(first, row->id()) &&
            !std::ranges::count(last, row->id()))
            ids.push_back(row->id());
    ids.insert(ids.end(), last.begin(), last.end());
    return ids;
}

TEST(AchievementLists, PutWhatCanBeClaimedFirstAndWhatIsClaimedLast)
{
    const struct {
        std::vector<Progress> records;
        std::vector<int> first;
        std::vector<int> last;
        int claimable;
        std::size_t warnings = 0;
    } cases[] = {
        {{{10032, 1, 9}, {10033, 1, 10}, {10034, 3, 1000, true}, {10035, 2, 5000}},
         {10035, 10033, 10032},
         {10034},
         2},
        {{{10032, 2, 10}, {10033, 1, 1}}, {10033, 10032}, {}, 0},
        // Of another tab, unknown, and at steps that have no record.
        {{{10001, 1, 5}, {777, 1, 5}, {10038, 0, 99}, {10037, 11, 99}}, {}, {}, 0, 4},
    };
    AchieveComponent component(gameConfig()); // each reply replaces the one before
    for (const auto& [records, first, last, claimable, warnings] : cases) {
        LogCapture log;
        component.addAchieveList(kCollection, records);
        std::vector<int> ids;
        for (const Entry& entry : *component.getAchieveList(kCollection))
            ids.push_back(entry.achvId);
        EXPECT_EQ(ids, tabWith(first, last));
        EXPECT_EQ(log.problems().size(), warnings);

        component.removeAchieveList();
        EXPECT_EQ(component.getAchieveList(kCollection), nullptr);
        EXPECT_EQ(component.getFinishRewardNum(kCollection), claimable);
    }
    EXPECT_EQ(component.getAchieveTitle(0).id(), 20001);
}

} // namespace
