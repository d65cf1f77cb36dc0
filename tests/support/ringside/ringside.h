#pragma once

#include "support/game/game_test.h"

// The whole client, in the world and with the game server, for programs that watch fights frame by
// frame. A step that cannot be made throws.
class Ringside : protected GameTest {
public:
    // A hero against the monsters of a stage.
    struct Bout {
        int stageId = 0;
        int cardId = 0;
        int playerLevel = 1;
        std::uint64_t seed = 1;
        // A live fight is fought on auto, and differs from run to run.
        bool isLive = false;
    };

    explicit Ringside(int pixelWidth = 1136, int pixelHeight = 768,
                      server::Options serverOptions = {});

    using GameTest::client;
    using GameTest::finger;

    // Returns when the loading scene has given way to the fight.
    void start(const Bout& bout);
    // The server's share of a frame, and the client's; neither paints.
    void stepServer() { pollOthers(); }
    void stepClient() { client().step(client().director.frameInterval()); }
    bool showsResult() { return shows("onReplay"); }
    // Back to the city, with the fight's pictures released.
    void leave();

private:
    void TestBody() override {}

    protocols::RoleId mRoleId;
};
