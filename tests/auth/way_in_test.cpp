#include "support/game/game_test.h"

namespace {

class WayIn : public GameTest {};

TEST_F(WayIn, ANewGuestGoesFromTheFirstStartToTheCreationOfAPlayer)
{
    launch();
    play("picture login_first_frame\nwait 0.6\npicture login_intro");
    waitFor("gengxingonggao");
    picture("login_news");
    tap("onClose");
    picture("login_welcome");
    tap("onLogin");
    picture("login_by_name");
    tap("onCancelClick");
    tap("onRegister");
    picture("login_register");
    tap("onRegCancelClick");
    tap("onOneKeyRegister");
    waitForText(433);
    play("wait 3");
    picture("login_servers");
    tap("mBtnSelectedSvr");
    picture("login_server_list");
    tap("onRecommendClick");
    tap("mBtnChangePass");
    picture("login_account");
    play("press back");
    tap("mBtnBind");
    picture("login_bind_name");
    tap("onCancelClick");
    tap("mBtnEnterGame");
    waitUntil([&] { return !isOpen("selectSvrUI"); });
    play("picture login_through_the_gate");
}

TEST_F(WayIn, AReturningPlayerIsInTheWorldWithinASecond)
{
    launchAsPlayer();
    tap("mBtnEnterGame");
    waitUntil([&] { return isInWorld(); }, 1);
}

} // namespace
