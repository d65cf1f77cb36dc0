// The battle's screens over real fights from the game server.

#include "base/log.h"
#include "battle/figures/figures.h"
#include "battle/module/fight_scene.h"
#include "protocols/fuben/messages.h"
#include "support/files/game_config.h"
#include "support/game/game_test.h"

namespace {

using enum fight::FightType;

class EndScreens : public GameTest {
protected:
    EndScreens() : GameTest({.headStart = true, .seed = 7}), roleId(launchAsPlayer())
    {
        tap("mBtnEnterGame");
        waitUntil([&] { return isInWorld(); });
    }

    // At the design size, on a wide phone and on a 4:3 tablet.
    void photograph(const std::string& name)
    {
        for (const auto& [width, height] : {std::pair{1664, 768}, {1024, 768}, {1136, 768}}) {
            client().director.windowResized(width, height);
            finger().wait(0.05);
            EXPECT_TRUE(finger().picture(fmt::format("fight_{}_{}", name, width)));
        }
    }

    void leaveBy(std::string_view button)
    {
        tap(button);
        waitUntil([&] { return client().director.sceneCount() == 1; });
    }

    const protocols::RoleId roleId;
};

TEST_F(EndScreens, ComputedFightsAreSkippedToTheirScreensAndLeft)
{
    struct Case {
        std::string screen;
        fight::FightType type;
        bool wins;
        std::string wayOut = "onReturn";
    };
    const battle::Team strong = battle::stageTeam(gameConfig(), 10320);
    const LogCapture log;
    std::optional<fight::ReportId> stored;
    const auto skipTo = [&](const std::string& screen, const std::string& wayOut) {
        const std::string skips[] = {"onSkipBattle"};
        ASSERT_TRUE(finger().tapUntil([&] { return shows(wayOut); }, skips, 60)) << screen;
        EXPECT_TRUE(client().documents.documentControllers[screen]) << screen;
        finger().wait(1.2);
        photograph(screen);
        leaveBy(wayOut);
    };
    for (const auto& [screen, type, wins, wayOut] :
         {Case{"loserUI", FIGHT_TYPE_PVE, false, "onSkip"},
          {"bloodWinnerUI", FIGHT_TYPE_FB_BLOOD, true},
          {"bloodLoserUI", FIGHT_TYPE_ROB, false, "onSkip"},
          {"pvpResult", FIGHT_TYPE_JJC, true}}) {
        server::FightOrder order{.type = type, .resId = 10208};
        (wins ? order.active : order.passive) = strong;
        (wins ? order.passive : order.active) = battle::stageTeam(gameConfig(), 10208);
        order.pvpAward = fight::SPVPFightAward{10, 3, 100, 12, 40, 5, 20001, 20002};
        order.award = fight::SFightAward{1200, 350};
        stored = server.startFight(roleId, order);
        skipTo(screen, wayOut);
    }
    client().world.playBattle(stored.value());
    skipTo("reportUI", "onReturn");

    // The world arena offers no skip.
    server.startFight(roleId, {.type = FIGHT_TYPE_WORDL_JJC,
                               .resId = 10208,
                               .worldJjcAward = fight::SWorldJJCFightAward{30, 131, 118, 2, 3}});
    fightUntil("mTxtMedal");
    finger().wait(1.2);
    EXPECT_EQ(finger().find("mTxtRank2")->caption(), "118");
    photograph("jjcUI");
    leaveBy("onReturn");
    EXPECT_EQ(log.problems(), std::vector<std::string>());
}

TEST_F(EndScreens, AnEliteStageIsFoughtByHandAndASecondCardIsBought)
{
    const role::OwnRole& self = client().clientRole.getSelf();
    server.startFight(roleId, {.type = FIGHT_TYPE_FUBEN,
                               .isLive = true,
                               .resId = 10013,
                               .award = fight::SFightAward{900, 120, {}, {10001, 10002, 80101}}});
    waitUntil([&] {
        return shows("mManual1") && finger().find("mManual1")->childByTag(10)->isVisible();
    });
    photograph("ready");
    finger().tap("mManual1");
    waitUntil([&] { return !finger().find("mManual1")->childByTag(2)->caption().empty(); });
    finger().wait(0.8);
    photograph("cooling");

    fightUntil("mStartBack");
    finger().wait(3.2);
    const int diamonds = self.getYuanBao();
    tap("back2");
    tap("back1");
    tap("ตกลง");
    waitFor("20 เพชร");
    EXPECT_EQ(self.getYuanBao(), diamonds - 10);
    finger().wait(1.1);
    photograph("awardUI");
    tap("mBtnConfirm");
    finger().wait(1.2);
    photograph("winnerUI");
    tap("onReplay");
    finger().wait(4);
    photograph("replay");
    tap("onSkipBattle");
    leaveBy("onReturn");
}

} // namespace
