#pragma once

#include "arena/ui/arena_screen.h"
#include "base/log.h"
#include "server/arena/state.h"
#include "support/game/game_test.h"
#include "zarn/role_armature.h"

#include <set>

// A player with the server's head start: level 40, rank 301, 98 wins today, 20,000 diamonds.
// Whatever a test does, the log must stay free of warnings.
class ArenaTest : public GameTest {
protected:
    using Change = std::function<void(role::RoleInfo&)>;

    ArenaTest() : GameTest({.headStart = true, .seed = 1}) {}
    void TearDown() override { EXPECT_EQ(mLog.problems(), std::vector<std::string>()); }

    const role::OwnRole& self() { return client().clientRole.getSelf(); }
    arena::ArenaComponent& arena() { return arena::componentOf(client().frame); }

    void enterCity(const Change& change = [](auto&) {}, const std::string& name = "มะลิ")
    {
        ASSERT_TRUE(server.changeRole(launchAsPlayer(name), change));
        tap("mBtnEnterGame");
        waitUntil([&] { return isInWorld() && shows("onArenaClick"); }, 60);
    }

    void openArena()
    {
        tap("onArenaClick");
        waitFor("mFighter1Node");
        play("gone mSpeech 30 tapping mSpeech");
        awaitAnswers();
    }

    void enterArena(const Change& change = [](auto&) {})
    {
        enterCity(change);
        openArena();
    }

    // Until the server has answered all that was asked, and all that those answers made us ask.
    void awaitAnswers()
    {
        if (mEchoCounters.insert(&client()).second)
            client().net.addObserver<gate::KeepLive>([this](const auto&) { ++mEchoes; });
        for (int round = 0; round < 2; ++round) {
            const int before = mEchoes;
            client().net.sendProtocol(gate::KeepLive{});
            until([&] {
                client().step(0);
                return mEchoes > before;
            });
        }
    }

    void press(std::string_view target)
    {
        tap(target);
        awaitAnswers();
    }

    void confirm(std::string_view target)
    {
        tap(target);
        press("mBtnConfirm");
    }

    void changeSelf(const Change& change)
    {
        ASSERT_TRUE(server.changeRole(self().getId(), change));
        awaitAnswers();
    }

    // Changes what the server keeps of the player's arena, and has the client hear of it.
    void changeState(const std::function<void(server::ArenaState&)>& change)
    {
        server->act([&, id = self().getId()](server::Game& game) {
            auto state = game.states.of<server::ArenaState>(id);
            change(state);
            game.states.save(id, state);
            server::sendBaseInfo(game, id);
        });
        awaitAnswers();
    }

    void passTime(std::int64_t seconds)
    {
        server.passTime(seconds);
        awaitAnswers();
    }

    void challenge(int pos)
    {
        tap(placeOf(pos));
        tap("onChallengeClick");
        watchTheFight();
    }

    // From the start of a fight back to the screen that asked for it.
    void watchTheFight()
    {
        fightUntil("onReturn");
        tap("onReturn");
        waitFor("mBtnClose");
        awaitAnswers();
    }

    // As if the server had sent it.
    void receive(const auto& message) { client().net.dispatch(protocols::encode(message)); }

    int numberOf(std::string_view target)
    {
        std::string digits = captionOf(target);
        std::erase(digits, ',');
        return std::stoi(digits);
    }

    bool hasRedMark(std::string_view button) { return finger().find(button)->childByTag(100); }

    static std::string placeOf(int pos) { return fmt::format("mFighter{}Node", pos); }

    std::string movementAt(int pos)
    {
        return finger().find(placeOf(pos))->childByTag<zarn::RoleArmature>(1)->playback().name;
    }

    // Whether the names on the screen are those of the selected section.
    bool showsSelectedSection()
    {
        for (int pos = 1; pos <= 5; ++pos) {
            const engine::Node* place = finger().find(placeOf(pos));
            const jjc::Opponent* opponent = arena().getFighter(pos);
            if (!place || !opponent || place->childByTag(2)->caption() != opponent->name)
                return false;
        }
        return true;
    }

    int countOf(int itemId)
    {
        int count = 0;
        for (const role::Item& item : self().getInfo().items)
            count += item.itemId == itemId ? item.num : 0;
        return count;
    }

    void keep(const std::string& name) { picture("arena/" + name); }

private:
    LogCapture mLog;
    std::set<const client::Client*> mEchoCounters;
    int mEchoes = 0;
};
