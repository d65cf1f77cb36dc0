#pragma once

#include "auth/logic/auth_module.h"

#include <algorithm>

class TestServer;

// Stands in for the display: notes what the login would show, as "hint 433", "alert 448",
// "tip 28001", "mainUI init" or "deallocAll".
class NotedDisplay : public auth::Presenter {
public:
    std::vector<std::string> shown;
    bool isLoading = false;
    bool showsAccountPanel = false;
    bool showsFight = false;
    Action onAlertButton;
    Action onTipClosed;
    Action onSceneReturn;

    bool has(std::string_view line) const { return std::ranges::count(shown, line) > 0; }

    std::string localstring(int id) const override { return "text " + std::to_string(id); }
    void showFlowHint(int id) override { shown.push_back("hint " + std::to_string(id)); }
    void showAlert(int id, Action onButton) override;
    void showGuideTip(int id, Action onClosed) override;
    void setLoading(bool on) override { isLoading = on; }
    void callScreen(std::string_view screen, std::string_view operation) override;
    bool isAccountPanelVisible() const override { return showsAccountPanel; }
    bool isFightRunning() const override { return showsFight; }
    void whenSceneReturns(Action action) override { onSceneReturn = std::move(action); }
    void popToRootScene() override { shown.push_back("popToRootScene"); }
    void releaseUnusedPictures() override {}
    void deallocAll() override { shown.push_back("deallocAll"); }
};

// The client below its screens, every part the real one.
class BareClient {
public:
    struct Options {
        auth::ServerConfig scon;
        std::string gateKey;
        std::string updateUrl;
        std::filesystem::path settingsFile; // none: nothing outlives the client
        native::PlatformFacts facts;
        std::shared_ptr<native::DeviceBridge> device;
    };

    // The server list and the key that `server` has published.
    static Options optionsFor(const TestServer& server);

    explicit BareClient(Options options);

    // One frame. Only the seconds given here pass for the network's timers, so a slow machine
    // runs into no time-out.
    void frame(double seconds = 0);

    // Connects to the selected line; the answer will be in `connected`.
    void connect();
    std::optional<bool> connected;

    bool isInWorld() const { return role.isInGame() && !auth.isAuthing(); }

    native::Native native;
    native::Settings settings;
    native::HttpClient http;
    net::Net net{native};
    role::ClientRole role;
    role::World world;
    NotedDisplay display;
    auth::AuthModule auth;
};
