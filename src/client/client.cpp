#include "client/client.h"

#include "base/files.h"
#include "base/log.h"
#include "ui/ui_center.h"
#include "zarn/zarn.h"

namespace client {
namespace {

// Without the files that name a server the client still starts, with no server line to choose.
std::string contentOf(const std::filesystem::path& file)
{
    const auto content = readFile(file);
    if (!content && !file.empty())
        logWarning("Cannot read {}", file.string());
    return content.value_or("");
}

auth::ServerConfig serverConfigIn(const std::filesystem::path& file)
{
    const std::string content = contentOf(file);
    const auto scon = content.empty() ? std::nullopt : auth::parseServerConfig(content);
    return scon.value_or(auth::ServerConfig{});
}

} // namespace

Client::Client(const Options& options)
    : config(options.tableFolder), director({.resourceFolders = options.resourceFolders,
                                             .headless = options.headless,
                                             .softwareOnly = options.softwareOnly,
                                             .title = "nimbrel",
                                             .width = options.width,
                                             .height = options.height}),
      native(contentOf(options.gateKeyFile), options.facts, options.device),
      settings(options.dataFolder.empty() ? "" : options.dataFolder / "settings"),
      authModule({native, settings, http, net, clientRole, world, loginPresenter},
                 serverConfigIn(options.sconFile), options.updateUrl)
{
    clientRole.init(net);
    achieveModule.init(net);
    battleModule.init();
    arenaModule.init();
    authModule.init();
    campModule.init();
    director.realTime().schedule([this](float seconds) {
        http.poll();
        net.update(seconds);
        authModule.update(seconds);
        clientRole.getSelf().checkDailyReset();
    });
    zarn::addElementKinds(director);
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
    if (!config.mistakes().empty())
        return false;
    frame.center.call("selectSvrUI", "init");
    return true;
}

} // namespace client
