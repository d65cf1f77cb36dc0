#pragma once

#include <memory>

namespace engine {
class ActionManager;
class Director;
class Scheduler;
} // namespace engine
namespace net {
class Net;
}

namespace battle {

// While it lives, the director runs on fresh clocks: all that was made before stands still, and
// what is made meanwhile moves. It keeps the connection alive through the wait.
class Pause {
public:
    Pause(engine::Director& director, net::Net& net);
    ~Pause();
    Pause(const Pause&) = delete;
    Pause& operator=(const Pause&) = delete;

private:
    engine::Director& mDirector;
    net::Net& mNet;
    std::shared_ptr<engine::Scheduler> mScheduler;
    std::shared_ptr<engine::ActionManager> mActionManager;
};

} // namespace battle
