#pragma once

#include "battle/exchange/driver.h"
#include "battle/report/report.h"

namespace net {
class Net;
}
namespace role {
class World;
}

namespace battle {

// The driver and the report stream on the real connection: the fight messages go to the one whose
// fight started last, and the driver's events and requests go out.
class FightConnection : private ServerConnection {
public:
    FightConnection(const cfg::Config& config, net::Net& net, role::World& world,
                    std::string battleMusic);

    Driver& driver() { return mDriver; }
    const Report& report() const { return mReport; }
    const Rulebook& rules() const { return mRules; }

    // Takes the fight messages over and starts the fight, which `scene` is to show.
    void startFight(const fight::SStartFight& message, LiveScene& scene);
    // The same for a fight that the server has computed; its data fills as the stream arrives.
    std::shared_ptr<FightData> startReport(const fight::SStartFight& message);

    // Once a frame, before the fight goes on: notices a lost connection. True when that has cut a
    // computed fight off.
    bool update();

private:
    void startListen(Driver& driver);
    void startListen(Report& report);

    void sendEvent(const fight::Event& event) override;
    void sendRequest(const fight::CRandNum& request) override;
    bool isAuthing() const override;
    bool probe() override;

    net::Net& mNet;
    role::World& mWorld;
    Rulebook mRules;
    Driver mDriver;
    Report mReport;
};

} // namespace battle
