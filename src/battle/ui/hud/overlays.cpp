#include "battle/ui/hud/overlays.h"

#include <utility>

namespace battle {

using namespace engine;

std::unique_ptr<ResumeUI> ResumeUI::createResumeUI(const ScreenContext& context)
{
    std::unique_ptr<ResumeUI> screen(new ResumeUI(context, "resumeUI"));
    if (!screen->loadView("battlepause", Layer::Pause, true))
        screen->leaveByAnyTap([&controls = context.controls] { controls.resumeBattle(); });
    return screen;
}

void ResumeUI::bind(Binder& b)
{
    b.callback("onResumeBattle", [&controls = mControls] { controls.resumeBattle(); });
}

// Nameless, because the intro's skip screen is "skipUI" too and releasing one would release both.
std::unique_ptr<SkipUI> SkipUI::createSkipUI(const ScreenContext& context)
{
    std::unique_ptr<SkipUI> screen(new SkipUI(context, {}));
    screen->loadView("battlechaoshatiaoguo", Layer::Skip, false);
    return screen;
}

void SkipUI::bind(Binder& b)
{
    b.outlet("mBtnSkip", mBtnSkip);
    b.callback("onSkip", [this] {
        const Hud::Done onSkip = mOnSkip;
        hide();
        if (onSkip)
            onSkip();
    });
}

void SkipUI::show(Hud::Done onSkip)
{
    mOnSkip = std::move(onSkip);
    mBtnSkip->setVisible(true);
}

void SkipUI::hide()
{
    mOnSkip = nullptr;
    mBtnSkip->setVisible(false);
}

BattleHelp::BattleHelp(const ScreenContext& context, std::string_view name)
    : BattleScreen(context, std::string(name))
{
}

void BattleHelp::bind(Binder& b)
{
    b.callback("onHelpClose", [this] { close(); });
}

void BattleHelp::show(Hud::Done done)
{
    mDone = std::move(done);
    if (!loadView(ownerTag(), Layer::Help, true))
        close();
}

void BattleHelp::close()
{
    mView->removeFromParent();
    if (const Hud::Done done = std::exchange(mDone, nullptr))
        done();
}

} // namespace battle
