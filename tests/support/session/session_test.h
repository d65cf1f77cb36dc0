#pragma once

#include "support/peers/socket.h"
#include "support/session/bare_client.h"
#include "support/session/test_server.h"

#include <gtest/gtest.h>

#include <list>

// The game server and clients without screens, in one process. A step that does not come to its
// end throws, which fails the test.
class SessionTest : public testing::Test {
protected:
    explicit SessionTest(server::Options options = {}) : server(std::move(options)) {}

    // `until` gives it its frames for as long as the test lasts.
    BareClient& addClient() { return addClient(BareClient::optionsFor(server)); }
    BareClient& addClient(BareClient::Options options) { return mClients.emplace_back(options); }

    // Runs the server, the clients and `alsoPoll`: once, or until `isDone`.
    void pollOthers();
    void until(const std::function<bool()>& isDone);
    void untilShown(const BareClient& client, std::string_view line);

    void registerGuest(BareClient& client);
    // Logs an account without a role in and creates one, up to the role's record. The show fight
    // has been asked for then, and `leaveShowFight` goes on into the world.
    void createRole(BareClient& client, const std::string& name, int initRoleId = 40001);
    void leaveShowFight(BareClient& client);
    // All three of the above.
    void enterAsNewGuest(BareClient& client, const std::string& name = "มะลิ");
    void logIn(BareClient& client);
    // A further client whose new role is in the world.
    BareClient& addPlayer(const std::string& name);

    // Returns when the server has dealt with all that the client has sent, and the client with all
    // that the server has.
    void awaitEcho(BareClient& client);
    // Changes the client's role on the server, and waits until the client knows.
    void changeRole(BareClient& client, const std::function<void(role::RoleInfo&)>& change);

    TestServer server;
    std::function<void()> alsoPoll;

private:
    std::list<BareClient> mClients;
};
