// Fight messages in no sensible order, mixed with everything that the player can do.

#include "base/log.h"
#include "battle/figures/figures.h"
#include "battle/module/fight_scene.h"
#include "battle/referee/referee.h"
#include "support/files/environment.h"
#include "support/files/game_config.h"
#include "support/game/game_test.h"

namespace {

constexpr int kFightCannotGoOn = 460;
constexpr int kStage = 10012;

class StrayMessages : public GameTest {
protected:
    StrayMessages() : GameTest({.headStart = true, .seed = 7}), roleId(launchAsPlayer()) {}

    template <class Message>
    void receive(const Message& message)
    {
        client().net.dispatch(protocols::encode(message));
    }

    void startFight()
    {
        using enum fight::FightType;
        const fight::FightType types[] = {FIGHT_TYPE_FUBEN, FIGHT_TYPE_JJC, FIGHT_TYPE_FB_BLOOD};
        server.startFight(roleId, {.type = types[dice.between(0, 2)],
                                   .isLive = dice.between(0, 1) == 1,
                                   .resId = kStage});
    }

    void receiveStrayMessage()
    {
        const auto win = fight::FIGHT_RESULT_ACTIVE_WIN;
        const auto any = [&] { return dice.between(0, 4); };
        const battle::Team team = battle::stageTeam(gameConfig(), kStage);
        battle::Referee referee(fight::FightType(dice.between(0, 12)), team, team);
        fight::SStartBureau bureau = *referee.nextBureau();
        bureau.bureauNum = any();
        bureau.passiveFighterInfo.fighterId = any();
        switch (dice.between(0, 10)) {
        case 0:
            return receive(referee.startFight(any(), kStage, any() % 2));
        case 1:
            return receive(fight::SStartFight{.isManualFight = any() % 2 == 0});
        case 2:
            return receive(bureau);
        case 3:
            return receive(fight::SEndFight{any(), win, win});
        case 4:
            return receive(fight::SFightAward{1, 1, {"x"}, {any(), 10001}});
        case 5:
            return receive(fight::SStartFightReport{});
        case 6:
            return receive(fight::SEndFightReport{fight::ReportId(any())});
        case 7:
            return receive(fight::SResumeFight{any() > 0, any() * any()});
        case 8:
            return receive(fight::SConfirmProto{any() * any()});
        case 9:
            return receive(fight::FighterDead{any()});
        default:
            return receive(fight::SPVPFightAward{});
        }
    }

    void act()
    {
        battle::BattleModule& module = client().battleModule;
        constexpr std::string_view kButtons[] = {"mManual1", "mSuper1",  "mBtnAuto",  "mBtnSkip",
                                                 "onReplay", "onReturn", "onTutorial"};
        switch (dice.between(0, 11)) {
        case 0:
            return startFight();
        case 1:
            return module.playBattle(dice.between(0, 1) ? kStage : dice.between(0, 4));
        case 2:
            return module.pauseBattle();
        case 3:
            return module.resumeBattle();
        case 4:
            return module.skipBureau();
        case 5:
            return module.skipBattle();
        case 6:
        case 7:
            for (const std::string_view button : kButtons)
                if (shows(button) && dice.between(0, 1))
                    finger().tap(button);
            return;
        default:
            return receiveStrayMessage();
        }
    }

    const protocols::RoleId roleId;
    battle::Dice dice{0};
};

TEST_F(StrayMessages, AlwaysLeaveAWayOut)
{
    const LogCapture expectedComplaints;
    const int rounds = fromEnvironment("NIMBREL_STRAY_ROUNDS", 10);
    const std::string waysOn[] = {"mBtnSkipScene",  "mSpeech",        "onHelpClose", "spotlight",
                                  "mBtnAuto",       "onResumeBattle", "mBtnConfirm", "onClose",
                                  "onLevelUpClose", "onReturn",       "onSkip"};
    for (int seed = 0; seed < rounds; ++seed) {
        SCOPED_TRACE(seed);
        dice = battle::Dice(seed);
        if (!isInWorld()) {
            tap("mBtnEnterGame");
            waitUntil([&] { return isInWorld(); });
        }
        startFight();
        finger().wait(dice.between(0, 6));
        for (int step = 0; step < 12 && !showsText(kFightCannotGoOn); ++step) {
            act();
            finger().wait(dice.between(0, 2) * dice.between(0, 20) * 0.1);
        }

        const auto isOut = [&] {
            return client().director.sceneCount() == 1 && !showsText(kFightCannotGoOn);
        };
        finger().wait(1);
        ASSERT_TRUE(finger().tapUntil(isOut, waysOn, 600))
            << testing::PrintToString(finger().captions());
        finger().wait(1);
        EXPECT_EQ(client().director.scheduler()->scaled(1), 1);
    }
}

} // namespace
