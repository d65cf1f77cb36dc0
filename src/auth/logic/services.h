#pragma once

#include "auth/logic/presenter.h"
#include "native/http_client.h"
#include "native/native.h"
#include "native/settings.h"
#include "net/net.h"
#include "role/client_role.h"
#include "role/world.h"

namespace auth {

// What the login stands on. All of it outlives the login.
struct Services {
    native::Native& native;
    native::Settings& settings;
    native::HttpClient& http;
    net::Net& net;
    role::ClientRole& clientRole;
    role::World& world;
    Presenter& presenter;
};

// The keys under which the login keeps its settings.
namespace setting {
inline constexpr std::string_view kUserName = "user_name";
inline constexpr std::string_view kUserToken = "user_token";
inline constexpr std::string_view kPlatformUid = "platformUid";
inline constexpr std::string_view kLastLine = "last_line";
inline constexpr std::string_view kNoticeId = "noticeId";
inline constexpr std::string_view kCurVersion = "curVersion";
} // namespace setting

} // namespace auth
