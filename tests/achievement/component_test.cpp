#include "achievement/logic/achieve_component.h"
#include "base/log.h"
#include "support/files/game_config.h"

#include <gtest/gtest.h>

namespace {

using namespace achievement;

constexpr int kCollection = 3; // 10032 to 10038

TEST(AchievementLists, PutWhatCanBeClaimedFirstAndWhatIsClaimedLast)
{
    const struct {
        std::vector<Progress> records;
        std::vector<int> order;
        int claimable;
        std::size_t warnings = 0;
    } cases[] = {
        {{{10032, 1, 9}, {10033, 1, 10}, {10034, 3, 1000, true}, {10035, 2, 5000}},
         {10035, 10033, 10032, 10036, 10037, 10038, 10034},
         2},
        {{{10032, 2, 10}, {10033, 1, 1}}, {10033, 10032, 10034, 10035, 10036, 10037, 10038}, 0},
        // Of another tab, unknown, and at steps that have no record.
        {{{10001, 1, 5}, {777, 1, 5}, {10038, 0, 99}, {10037, 11, 99}},
         {10032, 10033, 10034, 10035, 10036, 10037, 10038},
         0,
         4},
    };
    AchieveComponent component(gameConfig()); // each reply replaces the one before
    for (const auto& [records, order, claimable, warnings] : cases) {
        LogCapture log;
        component.addAchieveList(kCollection, records);
        std::vector<int> ids;
        for (const Entry& entry : *component.getAchieveList(kCollection))
            ids.push_back(entry.achvId);
        EXPECT_EQ(ids, order);
        EXPECT_EQ(log.problems().size(), warnings);

        component.removeAchieveList();
        EXPECT_EQ(component.getAchieveList(kCollection), nullptr);
        EXPECT_EQ(component.getFinishRewardNum(kCollection), claimable);
    }
    EXPECT_EQ(component.getAchieveTitle(0).id(), 20001);
}

} // namespace
