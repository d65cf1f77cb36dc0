// What a player asks for while the connection is lost: the request or its answer goes down with it.
#include "base/files.h"
#include "engine/control.h"
#include "journey.h"
#include "protocols/fuben/messages.h"
#include "server/arena/state.h"
#include "server/features.h"
#include "support/peers/relay.h"
#include "ui/alert.h"
#include "ui/loading_ui.h"
#include "ui/ui_center.h"

namespace {

constexpr int kReconnecting = 472;
constexpr int kDidNotStart = 478;

class LostAnswers : public Journey {
protected:
    LostAnswers() : Journey({.headStart = true, .seed = 7})
    {
        std::string lines = readFile(server.sconFile()).value();
        const std::string gate = std::to_string(server.gatePort());
        for (auto at = lines.find(gate); at != lines.npos; at = lines.find(gate, at + 1))
            lines.replace(at, gate.size(), std::to_string(relay.port()));
        options.sconFile = mFolder.write("scon.lua", lines);
        alsoPoll = [this] { relay.poll(); };
    }

    // Everything at once: rewards of the day and of last week, and the arena's lists.
    void enterCityWithRewards()
    {
        launchAsPlayer();
        server.passTime((4 * 24 + 12) * 3600);
        tap("mBtnEnterGame");
        waitForCity();
        server->act([id = self().getId()](server::Game& game) {
            auto state = game.states.of<server::ArenaState>(id);
            state.today.wins = 99;
            game.states.save(id, state);
        });
    }

    // Loses the connection with the next message in that direction, and once more on the way back.
    // Nothing can be touched meanwhile, except in a fight.
    void loseNext(Relay::Stream& stream, const std::function<void()>& ask, std::size_t bytesLeft)
    {
        client().net.removeKeepAlive(); // until the next login
        stream.bytesLeft = bytesLeft;
        ask();
        waitUntil([&] { return client().clientRole.isReconnect(); });
        // Diamonds come and go for many reasons.
        server.changeRole(self().getId(), [](role::RoleInfo& info) { info.yuanbao += 7; });

        bool wasFighting = true;
        bool isOpenToTouch = false;
        bool isTold = false;
        const auto watchUntil = [&](const std::function<bool()>& condition) {
            waitUntil([&] {
                // A fight's scene is gone for one frame before the overlay can cover the next.
                isOpenToTouch |= client().clientRole.isReconnect() && !wasFighting &&
                                 !client().frame.loadingUI.isEnabled();
                wasFighting = isFighting();
                isTold |= showsText(kReconnecting);
                return condition();
            });
        };
        watchUntil([&] { return client().net.hasRole(); });
        relay.cut();
        watchUntil([&] { return !client().net.hasRole(); });
        watchUntil([&] { return client().net.hasRole() && isInWorld(); });
        EXPECT_TRUE(isTold && !isOpenToTouch);
    }

    bool isEnabled(std::string_view target)
    {
        const engine::Node* node = finger().find(target);
        return node && dynamic_cast<const engine::Control&>(*node).isEnabled();
    }

    void openArena()
    {
        tap("onArenaClick");
        waitFor("mFighter1Node");
        play("gone mSpeech 30 tapping mSpeech");
    }

    // The cards of an elite stage, the free one turned and the second asked for.
    void askForACard()
    {
        server.startFight(self().getId(),
                          {.type = fight::FIGHT_TYPE_FUBEN,
                           .isLive = true,
                           .resId = 10013,
                           .award = fight::SFightAward{900, 120, {}, {10001, 10002, 80101}}});
        fightUntil("mStartBack");
        finger().wait(3.2);
        tap("back2");
        tap("back1");
        waitFor("mBtnConfirm");
    }

    bool isFighting() { return client().loginPresenter.isFightRunning(); }
    bool isTurned(std::string_view face) { return finger().find(face)->scale().x > 0; }

    void goHome()
    {
        client().battleModule.closeBattle();
        settle();
        play("gone mSpeech 30 tapping mSpeech");
        if (client().frame.alert.isShowing())
            tap("mBtnConfirm");
        client().frame.center.call("mainUI", "popToMain");
        finger().wait(10); // so that the next loss has all its tries again
    }

    Relay relay{server.gatePort()};

private:
    TempFolder mFolder;
};

TEST_F(LostAnswers, LeaveNothingWaitingAndNothingOutdated)
{
    enterCityWithRewards();
    const auto tapping = [&](const char* target) { return [=, this] { finger().tap(target); }; };
    Relay::Stream& request = relay.toGate;
    Relay::Stream& answer = relay.toClient;
    std::string nextStage;
    const struct {
        const char* name;
        std::function<void()> prepare;
        std::function<void()> ask;
        Relay::Stream& lost;
        std::function<bool()> isRight; // soon after the return
        std::size_t bytesLeft = 0;
        std::vector<std::string> taps = {}; // that are still needed
    } cases[] = {
        {"the way into the arena", [] {}, tapping("onArenaClick"), request,
         [&] { return isOpen("arenaUI"); }},
        {"a daily reward",
         [&] {
             openArena();
             tap("mBtnDayReward");
         },
         tapping("tier2/mBtnClaim"), answer, [&] { return !isEnabled("tier2/mBtnClaim"); }},
        {"a weekly reward",
         [&] {
             openArena();
             tap("mBtnWeekReward");
         },
         tapping("onGetRewardClick"), answer, [&] { return !shows("onGetRewardClick"); }},
        {"the win streaks", [&] { openArena(); }, tapping("onFightKingClick"), answer,
         [&] { return shows("mEntry"); }},
        {"the achievements", [] {}, tapping("onAchieveClick"), request,
         [&] { return shows("795/20") && shows("achievement10001"); }},
        {"an achievement's reward",
         [&] {
             tap("onAchieveClick");
             tap("onCoatClick");
             waitFor("achievement10034/mBtnClaim");
         },
         tapping("achievement10034/mBtnClaim"), answer,
         [&] {
             return shows("800/20") && shows("achievement10034") &&
                    !isEnabled("achievement10034/mBtnClaim");
         }},
        {"the last rewards of a hall that is left meanwhile",
         [&] {
             server->act([&](server::Game& game) {
                 server::noteDeed(game, game.roles[self().getId()], {server::Deed::FriendMade});
             });
             tap("onAchieveClick");
             tap("onEquipClick");
             waitFor("achievement10013/mBtnClaim");
         },
         [&] {
             server.setFrozen(true);
             tap("achievement10013/mBtnClaim");
             tap("mBtnGift");
             tap("onClose");
             server.setFrozen(false);
         },
         answer, [&] { return !shows("mAchieveMark"); }},
        {"a card that is paid for", [&] { askForACard(); }, tapping("ตกลง"), answer,
         [&] { return isTurned("face1") && shows("20 เพชร"); }},
        {"a card that is not paid for",
         [&] { askForACard(); },
         tapping("ตกลง"),
         request,
         [&] { return isTurned("face1") && shows("20 เพชร"); },
         0,
         {"ตกลง", "back1"}},
        {"a stage",
         [&] {
             tap("onFuBenClick");
             tap("onNextStageClick");
         },
         tapping("onFightClick"), request, [&] { return showsText(kDidNotStart); }},
        {"nothing, in a fight that is left meanwhile",
         [&] {
             server.startFight(self().getId(), {.isLive = true, .resId = 10013});
             waitUntil([&] { return isFighting(); });
         },
         [&] {
             relay.cut();
             waitUntil([&] { return client().clientRole.isReconnect(); });
             client().battleModule.closeBattle();
             finger().wait(0.1);
         },
         request, [&] { return !isFighting(); }},
        {"a win that was heard of only by the server",
         [&] {
             tap("onFuBenClick");
             nextStage = captionOf("mTxtNextStage");
         },
         [&] {
             relay.cut();
             waitUntil([&] { return client().clientRole.isReconnect(); });
             server.changeRole(self().getId(),
                               [](role::RoleInfo& info) { pass(info, 10217, 10217, 3); });
         },
         request, [&] { return captionOf("mTxtNextStage") != nextStage; }},
        {"the first duel of a computed fight",
         [&] {
             server.changeRole(self().getId(), [](role::RoleInfo& info) { info.level = 100; });
             openArena();
             tap("mFighter1Node");
         },
         tapping("onChallengeClick"), answer,
         [&] { return !isFighting() && isOpen("arenaUI") && !isOpen("challengeUI"); }, 5000},
        {"the last duel of a computed fight", [] {},
         [&] { server.startFight(self().getId(), {.resId = 10208}); }, answer,
         [&] { return !isFighting(); }, 10000},
    };
    for (const auto& [name, prepare, ask, lost, isRight, bytesLeft, taps] : cases) {
        SCOPED_TRACE(name);
        prepare();
        settle();
        loseNext(lost, ask, bytesLeft);
        EXPECT_TRUE(finger().tapUntil(isRight, taps, 10))
            << testing::PrintToString(finger().captions());
        goHome();
    }
}

} // namespace
