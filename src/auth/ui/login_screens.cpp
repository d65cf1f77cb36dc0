/*
 * Builds the login and creation screens as one block and keeps them alive as long as LoginScreens
 * itself. Their constructors do the registering, so the order of the members is also the order of
 * registration.
 */
#include "auth/ui/login_screens.h"

#include "auth/logic/auth_module.h"
#include "auth/ui/bind_pass_ui.h"
#include "auth/ui/change_pass_ui.h"
#include "auth/ui/create_player_ui.h"
#include "auth/ui/create_role_ui.h"
#include "auth/ui/formal_bind_pass_ui.h"
#include "auth/ui/login_init_ui.h"
#include "auth/ui/login_ui.h"
#include "auth/ui/name_forms.h"
#include "auth/ui/select_svr_ui.h"
#include "auth/ui/skip_ui.h"
#include "auth/ui/update_notice_ui.h"

namespace auth {

// They observe the gate's messages in this order.
struct LoginScreens::All {
    // The two references must stay above the screens: members are initialised in the order of
    // declaration, and the initialisers below use them.
    ui::Frame& frame;
    AuthModule& module;
    SelectSvrUI selectSvrUI{frame, module};
    UpdateNoticeUI updateNoticeUI{frame};
    SkipUI skipUI{frame};
    LoginUI loginUI{frame, module};
    LogininitUI logininitUI{frame, module};
    ChangePassUI changePassUI{frame, module};
    RegisterUI registerUI{frame, module};
    LoginbindUI loginbindUI{frame, module};
    FormalBindPassUI formalBindPassUI{frame, module};
    BindPassUI bindPassUI{frame, module};
    CreatePlayerUI createPlayerUI{frame, module.channel()};
    CreateRoleUI createRoleUI{frame};
};

// Only the references are given; each screen comes from its default initialiser.
LoginScreens::LoginScreens(ui::Frame& frame, AuthModule& module) : mAll(new All{frame, module}) {}

// Defined here because unique_ptr needs the complete type All to delete it.
LoginScreens::~LoginScreens() = default;

} // namespace auth
