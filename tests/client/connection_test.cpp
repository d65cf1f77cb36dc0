/*
 * Plays the full client against a test server and checks how it takes a lost connection, a login
 * from another device and the end of the show fight. A second, bare client creates the player and
 * later logs in again to push the first one out. The fixture ties the client's frames to the
 * polling of the session test, so that waiting for a condition also moves the client on.
 */
#include "client/client.h"
#include "support/session/session_test.h"
#include "support/stage/stage.h"
#include "ui/constants.h"
#include "ui/loading_ui.h"
#include "ui/strtb.h"

namespace {

// The whole client with its screens, on the game server.
class Connection : public SessionTest {
protected:
    Connection()
    {
        // Without this step the client would stand still while a test waits, and the conditions
        // would not come true.
        alsoPoll = [this] { client.step(1.0 / 60); };
    }

    bool sees(int textId) const
    {
        const std::string text = client.frame.strtb.localstring(textId);
        // Looks for the first line alone; a text without a line break is used whole.
        return finger.sees(text.substr(0, text.find('\n')));
    }

    // Members are built in this order: the client needs the server's files from the base class,
    // and the finger needs the client's director.
    client::Client client{{.tableFolder = NIMBREL_SOURCE_DIR "/cfg",
                           .resourceFolders = gameResourceFolders(),
                           .sconFile = server.sconFile(),
                           .gateKeyFile = server.gateKeyFile()}};
    engine::Finger finger{client.director, pictureFolder()};
};

TEST_F(Connection, ComesBackAfterADropAndYieldsToAnotherDevice)
{
    // Makes a new player and hangs up. Its token then lets the real client enter as that same
    // player, which the name confirms.
    BareClient& other = addClient();
    enterAsNewGuest(other, "มะลิ");
    other.net.close();
    const auto isInWorld = [&] {
        return client.clientRole.isInGame() && !client.world.isAuthing();
    };

    client.clientRole.setToken(other.role.getToken());
    client.authModule.connect(other.role.getLastSelectLine(), [](bool) {});
    until(isInWorld);
    EXPECT_EQ(client.clientRole.getSelf().getName(), "มะลิ");

    // Neither a paused nor a fast fight may reach the network's timers.
    client.director.scheduler()->setTimeScale(0);
    server.stop();
    // Waits for the client to notice the loss and begin to log in again, before the server is
    // back.
    until([&] { return client.world.isAuthing(); });
    EXPECT_TRUE(sees(472) && client.frame.loadingUI.isEnabled());
    server.start();
    until(isInWorld);
    EXPECT_FALSE(client.frame.loadingUI.isEnabled());
    client.director.scheduler()->setTimeScale(1);

    // A second scene on the stack, so that the count of 1 at the end proves that being pushed out
    // clears it.
    client.director.pushScene(client.director.make<engine::Scene>());
    logIn(other);
    until([&] { return sees(471); });
    EXPECT_EQ(client.director.sceneCount(), 1u);
}

TEST_F(Connection, GoesOnWhenTheShowFightsSceneIsLeft)
{
    int returns = 0;
    const auto playFight = [&](const std::function<void()>& leave) {
        // The callback is set before the fight exists, and must stay silent until the scene is
        // left. The steps of length 0 let the client look at its scenes without time passing.
        client.loginPresenter.whenSceneReturns([&] { ++returns; });
        client.step(0);
        auto scene = client.director.make<engine::Scene>();
        scene->setTag(ui::constants::FIGHTING_TAG);
        client.director.pushScene(std::move(scene));
        client.step(0);
        EXPECT_TRUE(client.loginPresenter.isFightRunning());
        EXPECT_EQ(returns, 0);
        leave();
        client.step(0);
    };
    // The first round drops the presenter's work, so its callback must not come. The second leaves
    // the scene in the normal way and accounts for the single return. The check for 0 inside the
    // second round shows that the first added none.
    playFight([&] { client.loginPresenter.deallocAll(); });
    playFight([&] { client.director.popScene(); });
    EXPECT_EQ(returns, 1);
}

} // namespace
