#include "client/client.h"

#include "base/log.h"

namespace client {

Client::Client(const Options& options)
    : config(options.tableFolder), director({.resourceFolders = options.resourceFolders,
                                             .headless = options.headless,
                                             .softwareOnly = options.softwareOnly,
                                             .title = "nimbrel",
                                             .width = options.width,
                                             .height = options.height}),
      settings(options.dataFolder.empty() ? "" : options.dataFolder / "settings")
{
    clientRole.init(net);
    director.realTime().schedule([this](float seconds) {
        http.poll();
        net.update(seconds);
        clientRole.getSelf().checkDailyReset();
    });
}

Client::~Client()
{
    // The nodes hear "exit" and "cleanup" while the screens that listen are still there.
    director.clearScenes();
}

bool Client::start()
{
    for (const std::string& mistake : config.mistakes())
        logError("{}", mistake);
    return config.mistakes().empty();
}

} // namespace client
