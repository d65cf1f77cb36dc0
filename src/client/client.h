#pragma once

#include "achievement/logic/achieve_module.h"
#include "achievement/ui/achieve_screens.h"
#include "arena/module/arena_module.h"
#include "atlas/ui/atlas_ui.h"
#include "auth/logic/auth_module.h"
#include "auth/ui/frame_presenter.h"
#include "auth/ui/login_screens.h"
#include "battle/module/battle_module.h"
#include "camp/ui/camp_module.h"
#include "cfg/config.h"
#include "city/city_module.h"
#include "client/options.h"
#include "engine/director.h"
#include "engine/document/documents.h"
#include "native/http_client.h"
#include "native/native.h"
#include "native/settings.h"
#include "net/net.h"
#include "role/client_role.h"
#include "role/world.h"
#include "ui/frame.h"

namespace client {

// The whole game: it owns one of everything, each member standing on those above it. A test can
// make two in one process and step them by hand.
class Client {
public:
    explicit Client(const Options& options);
    ~Client();

    // Opens the first screen. False, with the reasons in the log, when the tables are malformed.
    bool start();
    // One frame of `seconds`, without painting. Whatever must be polled every frame does so on the
    // director's `realTime`, so this is all there is to drive.
    void step(double seconds) { director.step(seconds); }

    const cfg::Config config;
    engine::Director director;
    engine::Documents documents{director};

    native::Native native;
    native::Settings settings;
    native::HttpClient http;
    net::Net net{native};
    role::ClientRole clientRole{config, settings};
    role::World world;
    ui::Frame frame{{config, director, documents, native, settings, http, net, clientRole, world}};

    auth::FramePresenter loginPresenter{frame};
    auth::AuthModule authModule;
    auth::LoginScreens loginScreens{frame, authModule};
    achievement::AchieveModule achieveModule{config, clientRole};
    achievement::AchieveScreens achieveScreens{frame};
    atlas::AtlasUI atlasUI{frame};
    battle::BattleModule battleModule{frame};
    arena::ArenaModule arenaModule{frame};
    city::CityModule cityModule{frame};
    camp::CampModule campModule{frame};
};

} // namespace client
