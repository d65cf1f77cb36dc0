#pragma once

#include <memory>

namespace cfg {
class Config;
}
namespace engine {
class Director;
class Documents;
} // namespace engine
namespace native {
class HttpClient;
class Native;
class Settings;
} // namespace native
namespace net {
class Net;
}
namespace role {
class ClientRole;
class World;
} // namespace role

namespace ui {

class Alerts;
class AudioWrapper;
class Guide;
class HelpView;
class LoadingUI;
class StringTable;
class UICenter;
class UIHelper;
class Util;

// What the UI framework uses. The client owns these, and they outlive it.
struct Services {
    const cfg::Config& config;
    engine::Director& director;
    engine::Documents& documents;
    native::Native& native;
    native::Settings& settings;
    native::HttpClient& http;
    net::Net& net;
    role::ClientRole& clientRole;
    role::World& world;
};

// The UI framework: the services that a screen or a feature may use, and the shared pieces.
// Include the header of each piece that you call.
class Frame : public Services {
    struct Pieces;
    std::unique_ptr<Pieces> mPieces;

public:
    explicit Frame(const Services& services);
    ~Frame();

    const StringTable& strtb;   // ui/strtb.h
    Util& util;                 // ui/util.h
    UICenter& center;           // ui/ui_center.h
    AudioWrapper& audioWrapper; // ui/audio_wrapper.h
    UIHelper& uiHelper;         // ui/ui_helper.h
    Alerts& alert;              // ui/alert.h
    LoadingUI& loadingUI;       // ui/loading_ui.h
    HelpView& helpView;         // ui/help_view.h
    Guide& guide;               // ui/guide.h

private:
    struct Screens;
    std::unique_ptr<Screens> mScreens;
};

} // namespace ui
