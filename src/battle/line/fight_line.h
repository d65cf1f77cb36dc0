#pragma once

#include "battle/exchange/driver.h"

namespace net {
class Net;
}
namespace role {
class World;
}

namespace battle {

// The driver on the real connection: the server's live-fight messages go to it, and its events and
// requests go out.
class FightLine : private ServerLine {
public:
    FightLine(const cfg::Config& config, net::Net& net, role::World& world,
              std::string battleMusic);

    Driver& driver() { return mDriver; }
    const Rulebook& rules() const { return mRules; }

    // Takes the fight messages over and starts the fight, which `scene` is to show.
    void startFight(const fight::SStartFight& message, LiveScene& scene);

    // Once a frame, before the fight goes on: notices a lost line.
    void update();

private:
    void startListen();

    void sendEvent(const fight::Event& event) override;
    void sendRequest(const fight::CRandNum& request) override;
    bool isAuthing() const override;

    net::Net& mNet;
    role::World& mWorld;
    Rulebook mRules;
    Driver mDriver;
};

} // namespace battle
