#include "support/session/bare_client.h"

#include "base/files.h"
#include "protocols/achievement/messages.h"
#include "protocols/camp/messages.h"
#include "support/files/game_config.h"
#include "support/session/test_server.h"

void NotedDisplay::showAlert(int id, Action onButton)
{
    shown.push_back("alert " + std::to_string(id));
    onAlertButton = std::move(onButton);
}

void NotedDisplay::showGuideTip(int id, Action onClosed)
{
    shown.push_back("tip " + std::to_string(id));
    onTipClosed = std::move(onClosed);
}

void NotedDisplay::callScreen(std::string_view screen, std::string_view operation)
{
    shown.push_back(std::string(screen) + ' ' + std::string(operation));
}

BareClient::Options BareClient::optionsFor(const TestServer& server)
{
    auto scon = auth::parseServerConfig(readFile(server.sconFile()).value()).value();
    return {.scon = scon,
            .gateKey = readFile(server.gateKeyFile()).value(),
            .updateUrl = scon.accountAddress};
}

BareClient::BareClient(Options options)
    : native(options.gateKey, options.facts, options.device), settings(options.settingsFile),
      role(gameConfig(), settings),
      auth({native, settings, http, net, role, world, display}, options.scon, options.updateUrl)
{
    role.init(net);
    net.addProtocolFactory(achievement::factory());
    net.addProtocolFactory(camp::factory());
    auth.init();
}

void BareClient::frame(double seconds)
{
    http.poll();
    net.update(seconds);
    auth.update(seconds);
    role.getSelf().checkDailyReset();
}

void BareClient::connect()
{
    connected.reset();
    auth.connect(auth.authLogic().getSelectLineZoneId(), [this](bool is) { connected = is; });
}
