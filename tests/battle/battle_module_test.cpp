#include "protocols/fuben/messages.h"
#include "support/game/game_test.h"
#include "ui/loading_ui.h"

namespace {

// A stage has been asked for; its first duel is where the trouble begins.
class UnseenFight : public GameTest {
protected:
    UnseenFight()
    {
        launchAsPlayer();
        tap("mBtnEnterGame");
        waitUntil([&] { return isInWorld(); });
        client().net.sendProtocol(fuben::CEnterFuben{.fubenId = 10001});
    }

    void atFirstDuel(std::function<void()> trouble)
    {
        client().net.addObserver<fight::SStartBureau>([this, trouble](const fight::SStartBureau&) {
            if (!std::exchange(mHasBegun, true))
                trouble();
        });
        waitUntil([&] { return mHasBegun; });
    }

    bool isLoadingShown() { return client().director.sceneCount() > 1; }

private:
    bool mHasBegun = false;
};

TEST_F(UnseenFight, GoesOnAfterADropAndGivesTheSceneBack)
{
    bool hasEnded = false;
    client().net.addObserver<fight::SEndFight>([&](const fight::SEndFight&) { hasEnded = true; });
    atFirstDuel([&] { client().net.fail(net::Failure::Dropped); });
    EXPECT_TRUE(isLoadingShown());

    waitUntil([&] { return !isLoadingShown(); });
    EXPECT_TRUE(hasEnded && isInWorld());
    EXPECT_FALSE(client().frame.loadingUI.isEnabled());
}

TEST_F(UnseenFight, ThatTheServerLeavesHangingEndsAtTheServerSelection)
{
    atFirstDuel([&] {
        client().net.registerProtoHandler<fight::SStartBureau>([](const fight::SStartBureau&) {});
        client().net.registerProtoHandler<fight::SEndFight>([](const fight::SEndFight&) {});
    });
    waitForText(460);
    tap("mBtnConfirm");
    waitFor("mBtnEnterGame");
    EXPECT_FALSE(isLoadingShown() || client().native.isConnected());
}

} // namespace
