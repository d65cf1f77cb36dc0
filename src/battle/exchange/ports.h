// What the live exchange needs of the client around it. It knows no socket and no node.
#pragma once

#include <memory>

#include "battle/data/fight_data.h"

namespace battle {

// The connection to the game server. What is sent while it is down must be lost, never kept
// for the next connection: the exchange sends it again itself.
class ServerConnection {
public:
    virtual ~ServerConnection() = default;

    virtual void sendEvent(const fight::Event& event) = 0;
    virtual void sendRequest(const fight::CRandNum& request) = 0;
    // A login is under way.
    virtual bool isAuthing() const = 0;
    // Asks the server for a sign of life, without which the connection soon counts as lost. False
    // while the last such question is unanswered.
    virtual bool probe() { return true; }
};

// Whoever shows a live fight and pulls it forward through the driver.
class LiveScene {
public:
    virtual ~LiveScene() = default;

    // A fight has started; its first duel has arrived once `isReady` is set.
    virtual void loading(const std::shared_ptr<FightData>& data) = 0;
    // The server has added to the list. The driver may be called from here.
    virtual void resume() = 0;
    // These two come from inside a step, so they must not call the driver.
    virtual void playManualSkill(EventEntry&) {}
    virtual void playSuperSkill(EventEntry&) {}
    // The duel that the player sees, which may lag behind the simulation.
    virtual int currentBureauNum() const = 0;

    // The server will not resume the fight.
    virtual void closeBattle() = 0;
    // The fight cannot go on. May come from inside a step.
    virtual void alertBattle() = 0;
};

} // namespace battle
