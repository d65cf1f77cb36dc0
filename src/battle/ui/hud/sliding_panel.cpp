#include "battle/ui/hud/sliding_panel.h"

namespace battle {

using namespace engine;

namespace {

constexpr double kSlideSeconds = 0.75;

void slideTo(Node& node, Vec2 place, bool staysVisible)
{
    node.stopAllActions();
    node.setVisible(true);
    node.runAction(act::sequence({act::moveTo(kSlideSeconds, place, Ease::ExpoInOut),
                                  staysVisible ? act::show() : act::hide()}));
}

} // namespace

SlidingPanel::SlidingPanel(Node& panel, Node& button, bool left, bool& shown)
    : mPanel(panel), mButton(button), mPanelRest(panel.position()), mButtonRest(button.position()),
      mInward(left ? 1 : -1), mShown(shown)
{
    panel.setVisible(false);
    panel.setTouchListener({
        .began = [&panel](const Touch& touch) { return panel.containsWorldPoint(touch.location); },
        .ended = [this](const Touch&) { slide(false); },
    });
    if (shown)
        open();
}

void SlidingPanel::slide(bool in)
{
    mShown = in;
    const float way = in ? mInward : 0;
    slideTo(mPanel, mPanelRest + Vec2{way * mPanel.contentSize().width, 0}, in);
    slideTo(mButton, mButtonRest - Vec2{way * mButton.contentSize().width, 0}, !in);
}

} // namespace battle
