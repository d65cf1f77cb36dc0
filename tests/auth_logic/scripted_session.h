/*
 * Plays a game client against a gate and HTTP services that live in the test itself. Nothing moves
 * by itself here: until() polls the gate and the web and runs client frames in turn, till a
 * condition holds. On top of it, tell() and catchUp() push an SMS message behind the real traffic
 * as a marker, so that a test knows when one side has dealt with all that came before. connect()
 * must come before the login messages, and logInToRole() stops short of SEnterWorld.
 */
#pragma once

#include "protocols/fight/messages.h"
#include "support/peers/canned_http.h"
#include "support/peers/scripted_gate.h"
#include "support/session/bare_client.h"

#include <stdexcept>

// Notes what the channel's SDK and the device are asked for.
struct NotedDevice : native::DeviceBridge {
    void sdkLogin() override { calls.push_back("sdkLogin"); }
    void sdkUserSwitch() override { calls.push_back("sdkUserSwitch"); }
    void loginSdk() override { calls.push_back("SdkGames.login"); }
    void sdkSubmitRoleData(const std::string& json) override { calls.push_back(json); }
    void tryIOSPay() override { calls.push_back("tryIOSPay"); }
    std::string getPushDeviceToken() override { return "ios-push"; }
    std::string getDevToken() override { return devToken; }
    void getXmlData(std::function<void(const std::string&)> receive) override
    {
        // The answer comes inside the call, so the receiver runs before getXmlData returns.
        receive(R"({"md": "m", "sd": "s", "ad": "a"})");
    }

    std::vector<std::string> calls;
    std::string devToken = "android-push";
};

// A client whose gate and HTTP services the test plays itself.
class ScriptedSession {
public:
    // Above the largest signed 64-bit number and beyond what a double holds exactly, so an id that
    // passes through either type no longer matches.
    static constexpr protocols::RoleId kRoleId = 18'000'000'000'000'000'001u;

    explicit ScriptedSession(native::PlatformFacts facts = {}) : client(optionsFor(facts))
    {
        client.net.addProtocolFactory(fight::factory());
        client.net.addObserver<gate::SendSmsCodeRe>([this](const auto&) { ++mMarks; });
    }

    void until(const std::function<bool()>& isDone)
    {
        // A condition that is never met ends in an exception, which fails the test instead of
        // letting it hang.
        if (!pumpUntil([this] { gate.poll(), web.poll(), client.frame(); }, isDone))
            throw std::runtime_error("waited in vain");
    }

    void untilHttpIsIdle()
    {
        until([this] { return client.http.isIdle(); });
    }

    template <class M>
    M await()
    {
        // A message received earlier counts too, so this may return at once, with the newest one.
        until([this] { return !gate.received<M>().empty(); });
        return gate.received<M>().back();
    }

    // Returns when the client has handled the message or lost the session, and the gate has all
    // that the client sent in answer.
    void tell(const auto& message)
    {
        // Read before the marker goes out: with 3 marks so far, the wait ends at the fourth.
        const int marks = mMarks;
        gate.send(message);
        gate.send(gate::SendSmsCodeRe{});
        // A message that ends the session, such as Broken, may keep the marker from being handled,
        // hence the second way out.
        until([&] { return mMarks > marks || !client.native.isConnected(); });
        catchUp();
    }

    void catchUp()
    {
        // The same trick in the other direction: once the gate has one more marker, it also has
        // what the client sent before it.
        const std::size_t marks = gate.received<gate::SendSmsCode>().size();
        client.net.sendProtocol(gate::SendSmsCode{});
        until([&] {
            return gate.received<gate::SendSmsCode>().size() > marks ||
                   !client.native.isConnected();
        });
    }

    void connect()
    {
        client.connect();
        until([this] { return client.native.isEncrypted(); });
        catchUp();
    }

    void logInToRole()
    {
        connect();
        tell(gate::AccountInfo{.token = "token"});
        tell(login::SRoleList{{{.roleId = kRoleId, .selectedHero = true}}});
        tell(login::SRoleData{kRoleId, {.name = "ดาว", .level = 9, .vipLevel = 2, .yuanbao = 50}});
    }

    // The order of these members matters. optionsFor() reads the gate, the web and the device
    // while the client is being built, and the client is destroyed first.
    ScriptedGate gate;
    CannedHttp web;
    std::shared_ptr<NotedDevice> device = std::make_shared<NotedDevice>();
    BareClient client;

private:
    BareClient::Options optionsFor(const native::PlatformFacts& facts) const
    {
        // All three zones lead to the one scripted gate, whichever of them the client picks.
        const std::vector<auth::GateAddress> gates = {{"127.0.0.1", gate.port()}};
        return {
            .scon = {.serverlist =
                         {{.zoneid = 11, .area = 1, .name = "S11", .payzoneid = 111, .gate = gates},
                          {.zoneid = 21, .area = 2, .gate = gates},
                          {.zoneid = 12, .area = 1, .mzoneid = 7, .gate = gates}},
                     .defaultZoneId = 11,
                     .accountAddress = web.address(),
                     .broadcastAddress = web.address() + "/news",
                     .activityAddress = web.address() + "/events"},
            .gateKey = gate.pinnedKey(),
            .updateUrl = web.address() + "/update",
            .facts = facts,
            .device = device};
    }

    int mMarks = 0;
};
