/*
 * Opens the arena's screens one after another by touch at three window sizes. A size goes into
 * options, the arena is entered, and each screen is opened by its button, looked at and closed by
 * its own onClose. The test is parameterised, so each window is a run of its own.
 */
#include "arena_test.h"

namespace {

struct Window {
    std::string name;
    int width;
    int height;
};

class ArenaWindows : public ArenaTest, public testing::WithParamInterface<Window> {
protected:
    // The window's name leads, giving "wide_main" for example, so the three runs do not use the
    // same name.
    void look(const std::string& name) { keep(GetParam().name + '_' + name); }
};

TEST_P(ArenaWindows, EveryScreenOpensAndClosesByFinger)
{
    options.width = GetParam().width;
    options.height = GetParam().height;
    enterArena([](role::RoleInfo& info) { info.honour = 30; });
    play("wait 5.2");
    look("main");

    const std::pair<const char*, const char*> screens[] = {
        {"mFighter3Node", "challengeUI"},    {"mBtnDayReward", "dayRewardUI"},
        {"mBtnWeekReward", "weekRewardUI"},  {"mBtnRecord", "fightRecordUI"},
        {"onFightKingClick", "fightKingUI"}, {"mBtnMilitary", "militaryUI"}};
    for (const auto& [button, screen] : screens) {
        press(button);
        EXPECT_TRUE(isOpen(screen)) << screen;
        play("wait 1");
        look(screen);
        tap("onClose");
        EXPECT_FALSE(isOpen(screen)) << screen;
    }

    // The shop is opened by a direct call, with no button pressed for it.
    client().frame.center.call("reputationShopUI", "init");
    look("reputationShopUI");
    tap("onClose");
    tap("onHelp");
    look("help");
    tap("onHelpClose");
    tap("mBtnClose");
    EXPECT_FALSE(isOpen("arenaUI"));
}

INSTANTIATE_TEST_SUITE_P(Arena, ArenaWindows,
                         testing::Values(Window{"design", 1136, 768}, Window{"wide", 1280, 590},
                                         Window{"tall", 1024, 768}),
                         [](const auto& info) { return info.param.name; });

} // namespace
