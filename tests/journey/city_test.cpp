#include "base/log.h"
#include "cfg/enums.h"
#include "city/plain/features.h"
#include "journey.h"
#include "ui/audio_wrapper.h"
#include "ui/constants.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"

namespace {

class City : public Journey {};

TEST_F(City, ShowsTheRoleAsItIsNow)
{
    enterCityAs([](role::RoleInfo& info) {
        info.money = 1284500;
        info.energy = 130; // a bar that is not full would grow by the clock
    });
    EXPECT_EQ(captionOf("mTxtMoney"), "1,284,500");
    EXPECT_EQ(captionOf("mTxtEnergy"), "130/120");
    EXPECT_EQ(client().frame.audioWrapper.music(), ui::constants::Musics::city);

    client().net.dispatch(protocols::encode(role::SYuanbao{.num = 3260}));
    client().net.dispatch(protocols::encode(role::SLevelUp{.level = 48}));
    settle();
    EXPECT_EQ(captionOf("mTxtDiamonds"), "3,260");
    EXPECT_EQ(captionOf("mTxtLevel"), "48");
}

TEST_F(City, EveryEntryOpensAScreenThatClosesAgain)
{
    enterCityAs([](role::RoleInfo& info) {
        for (const int item : {10042, 31029, 31041, 190014, 80001})
            info.items.push_back({.uuid = info.items.size() + 1, .itemId = item, .num = 3});
    });
    LogCapture log;
    const std::pair<std::string, const char*> entries[] = {
        {"Head", "strProfile"}, {"Guild", "strGuild"},   {"Shop", "strShop"}, {"Mail", "strMail"},
        {"Quest", "strQuests"}, {"Heroes", "strHeroes"}, {"Bag", "strBag"}};
    for (const auto& [entry, title] : entries) {
        tap("on" + entry + "Click");
        EXPECT_EQ(captionOf("mTxtTitle"), client().frame.strtb.named(title));
        if (entry == "Head" || entry == "Bag")
            keep(entry == "Bag" ? "bag" : "profile");
        tap("onClose");
        EXPECT_FALSE(isOpen("plainUI"));
    }
    for (const city::Feature& feature : city::plainFeatures()) {
        client().frame.center.call(feature.screen, "init");
        EXPECT_EQ(captionOf("mTxtTitle"), client().frame.strtb.named(feature.title));
    }
    tap("onClose");

    tap("mBtnAccount");
    EXPECT_TRUE(isOpen("bindPassUI"));
    EXPECT_EQ(log.problems(), std::vector<std::string>());
}

TEST_F(City, TheSkillsPageListsWhatTheHeroTakesIntoAFight)
{
    enterCityAs([](role::RoleInfo& info) {
        info.mainHeroId = 20001;
        info.level = 2;
    });
    client().frame.center.call("skillUI", "init");
    settle();
    keep("skills");
    // Its ultimate skill, and the one that level 2 teaches.
    for (const auto text : {"ทวนเพลิงทะลวงทัพ", "ท่าไม้ตาย", "ตั้งการ์ด", "กดใช้", "โจมตีปกติ"})
        EXPECT_TRUE(shows(text)) << text;
    EXPECT_FALSE(shows("สะเก็ดเพลิง")) << "the skill of level 3";
}

TEST_F(City, PopToMainClosesAllAboveIt)
{
    enterCityAs();
    tap("onGateClick");
    tap("onNextStageClick");
    client().frame.center.call("shopUI", "init");

    client().frame.center.call("mainUI", "popToMain");
    for (const auto screen : {"chapterBackUI", "stageCardUI", "plainUI"})
        EXPECT_FALSE(isOpen(screen)) << screen;
    tap("onFuBenClick");
    tap("onNextStageClick");
    play("press back");
    EXPECT_TRUE(isOpen("chapterBackUI") && !isOpen("stageCardUI"));
}

struct Window {
    const char* name;
    int width;
    int height;
};

class Windows : public Journey, public testing::WithParamInterface<Window> {
protected:
    void expectInReach(const engine::Node& node)
    {
        if (!node.isVisible() || node.clips()) // what a list holds is scrolled into reach
            return;
        if (dynamic_cast<const engine::Control*>(&node)) {
            const engine::Rect box = node.worldBox();
            const engine::Size window = client().director.windowSize();
            EXPECT_GE(std::min(box.width, box.height), 60) << node.name();
            EXPECT_TRUE(box.x >= 0 && box.y >= 0 && box.right() <= window.width &&
                        box.top() <= window.height)
                << node.name();
        }
        for (const auto& child : node.children())
            expectInReach(*child);
    }

    void check(const std::string& screen)
    {
        play("wait 1.2");
        keep(screen + '_' + GetParam().name);
        expectInReach(client().director.runningScene());
    }
};

TEST_P(Windows, KeepEveryControlLargeAndInReach)
{
    options.width = GetParam().width;
    options.height = GetParam().height;
    launchToLeads();
    tap("mCharFour");
    check("leads");
    tap("onCreateRoleConfirm");
    hearTheGuide();
    check("heroes");
    setOutWith("on3rdClick");
    check("city");
    tap("onAtlasClick");
    check("atlas");
    tap("onClose");
    tap("onAchieveClick");
    check("achievements");
    tap("onClose");
    tap("onFuBenClick");
    check("map");
    tap("onNextStageClick");
    check("card");
}

INSTANTIATE_TEST_SUITE_P(Journey, Windows,
                         testing::Values(Window{"wide", 1280, 590}, Window{"tall", 1024, 768}),
                         [](const auto& info) { return info.param.name; });

} // namespace
