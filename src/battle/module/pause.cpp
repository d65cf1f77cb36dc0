/*
 * Swaps the director's scheduler and action manager for new ones, and on destruction puts back the
 * saved pair.
 */
#include "battle/module/pause.h"

#include "engine/director.h"
#include "net/net.h"
#include "protocols/gate/messages.h"

namespace battle {
namespace {

constexpr double kKeepAliveSeconds = 20;

} // namespace

Pause::Pause(engine::Director& director, net::Net& net)
    : mDirector(director), mNet(net), mScheduler(director.scheduler()),
      mActionManager(director.actionManager())
{
    net.sendProtocol(gate::KeepLive{});
    director.setScheduler(std::make_shared<engine::Scheduler>());
    director.setActionManager(std::make_shared<engine::ActionManager>());
    // Must follow the swap: on the saved scheduler this timer would stand still with the fight,
    // and no message would go out.
    director.scheduler()->schedule([&net](float) { net.sendProtocol(gate::KeepLive{}); },
                                   kKeepAliveSeconds);
}

Pause::~Pause()
{
    mNet.sendProtocol(gate::KeepLive{});
    mDirector.setScheduler(mScheduler);
    mDirector.setActionManager(mActionManager);
}

} // namespace battle
