#pragma once

#include "client/client.h"
#include "engine/finger.h"
#include "support/session/session_test.h"

// The whole client and the game server in one process, played by the scripted finger. Time is the
// game's: a frame takes no longer than its work. A step that cannot be made throws, with what the
// screen shows, which fails the test.
//
// Clients without screens (`addClient`) run alongside, to prepare accounts or to interfere.
class GameTest : public SessionTest {
protected:
    explicit GameTest(server::Options serverOptions = {});

    // Starts the client with `options`, in place of a running one. Its settings stay.
    void launch();
    client::Client& client() { return *mClient; }
    engine::Finger& finger() { return *mFinger; }
    // Changes between two players' devices, each with its own client, settings and finger. The
    // client that is put aside runs on.
    void switchDevice();

    // A script of the finger; docs/engine.md lists the commands.
    void play(std::string_view script);
    // Waits until the target shows and nothing is under way, and taps it.
    void tap(std::string_view target);
    // Replaces the text of an edit box, key by key.
    void fill(std::string_view box, std::string_view text);
    void waitFor(std::string_view target);
    // For a row of the string table: an alert's text or a hint.
    void waitForText(int id);
    void waitUntil(const std::function<bool()>& condition, double seconds = 30);
    // Plays on through a fight until the target shows: listens to the guide, does what she says,
    // and switches the automatic mode on.
    void fightUntil(std::string_view target);
    // Until every HTTP request is answered, no overlay is up, and panels have come to rest.
    void settle();
    // "<name>.png" in the build's folder of pictures, once all is at rest.
    void picture(std::string_view name);

    bool shows(std::string_view target) { return finger().find(target) != nullptr; }
    // Waits until the target shows.
    std::string captionOf(std::string_view target);
    bool showsText(int id);
    bool isOpen(std::string_view screen);
    bool isInWorld();

    // Launches, lets the intro pass and closes the news, if there is any.
    void launchToSelection();
    // From a first start to the server selection with a new guest's token; "mBtnEnterGame" is next.
    void launchAsNewGuest();
    // The same for a guest who has a role already, with the offer to bind declined.
    protocols::RoleId launchAsPlayer(const std::string& name = "มะลิ");

    client::Options options;

private:
    void frame();
    void require(bool succeeded);

    TempFolder mDataFolder;
    std::unique_ptr<client::Client> mClient;
    std::unique_ptr<engine::Finger> mFinger;
    std::filesystem::path mOtherDataFolder;
    std::unique_ptr<client::Client> mOtherClient;
    std::unique_ptr<engine::Finger> mOtherFinger;
    int mFramesWaited = 0;
};
