#include "support/game/game_test.h"

#include "engine/controls/edit_box.h"
#include "support/stage/stage.h"
#include "ui/loading_ui.h"
#include "ui/screen.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"

#include <fmt/format.h>

#include <thread>

namespace {

constexpr double kPanelSeconds = 0.45;
constexpr double kLongestFight = 900;

} // namespace

GameTest::GameTest(server::Options serverOptions) : SessionTest(std::move(serverOptions))
{
    options = {.tableFolder = NIMBREL_SOURCE_DIR "/cfg",
               .resourceFolders = gameResourceFolders(),
               .dataFolder = mDataFolder.path(),
               .sconFile = server.sconFile(),
               .gateKeyFile = server.gateKeyFile()};
}

void GameTest::launch()
{
    mFinger.reset();
    mClient.reset();
    mClient = std::make_unique<client::Client>(options);
    mFinger =
        std::make_unique<engine::Finger>(mClient->director, pictureFolder(), [this] { frame(); });
    if (!mClient->start())
        throw std::runtime_error("the client did not start");
}

void GameTest::switchDevice()
{
    if (mOtherDataFolder.empty())
        std::filesystem::create_directory(mOtherDataFolder = mDataFolder.path() / "other");
    std::swap(options.dataFolder, mOtherDataFolder);
    std::swap(mClient, mOtherClient);
    std::swap(mFinger, mOtherFinger);
}

void GameTest::frame()
{
    pollOthers();
    if (mOtherClient)
        mOtherClient->step(mOtherClient->director.frameInterval());
    mClient->step(mClient->director.frameInterval());
    // The game's time must not run away from what the system does on threads of its own. The
    // longer a wait lasts, the slower its frames pass, so that a busy machine meets no time-out.
    const bool isWaiting = !mClient->http.isIdle() || mClient->frame.loadingUI.isEnabled();
    mFramesWaited = isWaiting ? mFramesWaited + 1 : 0;
    if (isWaiting)
        std::this_thread::sleep_for(
            std::chrono::milliseconds(std::min(1 + mFramesWaited / 30, 30)));
}

void GameTest::require(bool succeeded)
{
    if (!succeeded)
        throw std::runtime_error(fmt::format("{}; the screen shows: {}", finger().failure(),
                                             fmt::join(finger().captions(), " | ")));
}

void GameTest::play(std::string_view script)
{
    require(finger().play(script));
}

void GameTest::tap(std::string_view target)
{
    waitFor(target);
    settle();
    require(finger().tap(target));
}

void GameTest::fill(std::string_view box, std::string_view text)
{
    tap(box);
    const auto* focus = dynamic_cast<engine::EditBox*>(client().director.input().textFocus());
    if (!focus)
        throw std::runtime_error(fmt::format("{} did not take the typing", box));
    finger().press(engine::KeyCode::KEY_END);
    while (!focus->text().empty())
        finger().press(engine::KeyCode::KEY_BACKSPACE);
    require(finger().type(text));
}

void GameTest::waitFor(std::string_view target)
{
    require(finger().waitFor(target, 30));
}

void GameTest::waitForText(int id)
{
    waitUntil([&] { return showsText(id); });
}

void GameTest::waitUntil(const std::function<bool()>& condition, double seconds)
{
    require(finger().waitUntil(condition, seconds));
}

void GameTest::fightUntil(std::string_view target)
{
    const std::string helps[] = {"mBtnSkipScene", "mSpeech", "onHelpClose", "spotlight",
                                 "mBtnAuto"};
    require(finger().tapUntil([&] { return shows(target); }, helps, kLongestFight));
}

void GameTest::settle()
{
    waitUntil([&] { return client().http.isIdle() && !client().frame.loadingUI.isEnabled(); });
    finger().wait(kPanelSeconds);
}

void GameTest::picture(std::string_view name)
{
    settle();
    require(finger().picture(name));
}

std::string GameTest::captionOf(std::string_view target)
{
    waitFor(target);
    return finger().find(target)->caption();
}

bool GameTest::showsText(int id)
{
    // The finger reads without the colour mark-up, which no text begins with.
    const std::string text = client().frame.strtb.localstring(id);
    return finger().sees(text.substr(0, text.find('<')));
}

bool GameTest::isOpen(std::string_view screen)
{
    const ui::Screen* found = client().frame.center.getZelf(screen);
    return found && found->isVisible();
}

bool GameTest::isInWorld()
{
    return client().clientRole.isInGame() && !client().world.isAuthing();
}

void GameTest::launchToSelection()
{
    launch();
    waitFor("mBtnEnterGame");
    settle();
    if (isOpen("updateNoticeUI") && !shows("mBtnConfirm"))
        tap("gengxingonggao/onClose");
}

void GameTest::launchAsNewGuest()
{
    launchToSelection();
    tap("onOneKeyRegister");
    waitFor("mBtnBind");
}

protocols::RoleId GameTest::launchAsPlayer(const std::string& name)
{
    BareClient::Options bare = BareClient::optionsFor(server);
    bare.settingsFile = options.dataFolder / "settings";
    mFinger.reset();
    mClient.reset();
    BareClient& player = addClient(bare);
    enterAsNewGuest(player, name);
    const protocols::RoleId id = player.role.getSelf().getId();
    player.net.close();

    launchToSelection();
    tap("mBtnCancel");
    if (isOpen("updateNoticeUI"))
        tap("gengxingonggao/onClose");
    return id;
}
