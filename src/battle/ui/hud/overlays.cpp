#include "battle/ui/hud/overlays.h"

#include <utility>

namespace battle {

using namespace engine;

ResumeUI::ResumeUI(const ScreenContext& context) : BattleScreen(context, "resumeUI")
{
    if (!loadView("battlepause", Layer::Pause, true))
        leaveByAnyTap([&controls = mControls] { controls.resumeBattle(); });
}

void ResumeUI::bind(Binder& b)
{
    b.callback("onResumeBattle", [&controls = mControls] { controls.resumeBattle(); });
}

// Nameless, because the intro's skip screen is "skipUI" too and releasing one would release both.
SkipUI::SkipUI(const ScreenContext& context) : BattleScreen(context, {})
{
    loadView("battlechaoshatiaoguo", Layer::Skip, false);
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
