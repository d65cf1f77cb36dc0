#include "support/session/session_test.h"

#include "protocols/fight/messages.h"

#include <fmt/ranges.h>

void SessionTest::pollOthers()
{
    server.poll();
    if (alsoPoll)
        alsoPoll();
    for (BareClient& client : mClients)
        client.frame();
}

void SessionTest::until(const std::function<bool()>& isDone)
{
    if (!pumpUntil([this] { pollOthers(); }, isDone))
        throw std::runtime_error(fmt::format("waited in vain; the last client has shown {}",
                                             mClients.back().display.shown));
}

void SessionTest::untilShown(const BareClient& client, std::string_view line)
{
    until([&] { return client.display.has(line); });
}

void SessionTest::registerGuest(BareClient& client)
{
    client.auth.authLogic().setOneKeyRegister(true);
    client.connect();
    until([&] { return client.role.getBrokenReason() == gate::Broken_RapidRegOk; });
}

void SessionTest::createRole(BareClient& client, const std::string& name, int initRoleId)
{
    client.net.addProtocolFactory(fight::factory());
    client.connect();
    untilShown(client, "createPlayerUI init");
    client.net.sendProtocol(login::CCreateRole{.name = name, .avatarId = 70001});
    untilShown(client, "tip 28001");
    client.display.onTipClosed();
    client.net.sendProtocol(login::CSelectHero{.roleId = client.role.getSelf().getId(),
                                               .initRoleTemplateId = initRoleId});
    until([&] { return client.display.onSceneReturn != nullptr; });
}

void SessionTest::leaveShowFight(BareClient& client)
{
    std::exchange(client.display.onSceneReturn, nullptr)();
    until([&] { return client.isInWorld(); });
}

void SessionTest::enterAsNewGuest(BareClient& client, const std::string& name)
{
    registerGuest(client);
    createRole(client, name);
    leaveShowFight(client);
}

void SessionTest::logIn(BareClient& client)
{
    client.connect();
    until([&] { return client.isInWorld(); });
}

BareClient& SessionTest::addPlayer(const std::string& name)
{
    BareClient& client = addClient();
    enterAsNewGuest(client, name);
    return client;
}

void SessionTest::awaitEcho(BareClient& client)
{
    client.auth.lastRecvKeepAliveTime = 0;
    client.net.sendProtocol(gate::KeepLive{});
    until([&] { return client.auth.lastRecvKeepAliveTime != 0; });
}

void SessionTest::changeRole(BareClient& client, const std::function<void(role::RoleInfo&)>& change)
{
    if (!server.changeRole(client.role.getSelf().getId(), change))
        throw std::runtime_error("the server has not changed the role");
    awaitEcho(client);
}
