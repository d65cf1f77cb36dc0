#include "ui/alert.h"

#include "engine/controls/button.h"
#include "engine/director.h"
#include "role/client_role.h"
#include "ui/constants.h"
#include "ui/frame.h"
#include "ui/motion.h"
#include "ui/popup.h"
#include "ui/strtb.h"
#include "ui/ui_helper.h"

namespace ui {

using namespace engine;

namespace {

constexpr float kFoot = 170; // where the buttons lie

// The earliest that is not answered yet.
Popup* firstAlert(Node& scene)
{
    for (const auto& child : scene.children())
        if (auto* popup = dynamic_cast<Popup*>(child.get());
            popup && popup->zOrder() == constants::ZOrder::alert && popup->isOpen())
            return popup;
    return nullptr;
}

// It stands lower when its buttons would lie under the finger that has called for it: whoever taps
// there once more has not answered. Above it is the place of a hint.
void appear(Popup& alert)
{
    Input& input = alert.director().input();
    input.cancelTouches();
    alert.setVisible(true);
    if (Node* panel = alert.find("panel")) {
        const Rect box = panel->worldBox();
        if (Rect{box.x, box.y, box.width, kFoot}.contains(input.lastTouch()))
            panel->setPosition(panel->position() - Vec2{0, kFoot});
    }
}

// Not before it can have been seen.
void answer(Popup& alert, const Alert::Callback& then)
{
    if (!alert.director().input().isDeliberate())
        return;
    alert.close([&] {
        if (Popup* next = firstAlert(*alert.parent())) {
            appear(*next);
            fadeIn(*next);
        }
        if (then)
            then();
    });
}

} // namespace

Alert& Alert::withOneButton(Callback onConfirm)
{
    mOnConfirm = std::move(onConfirm);
    mAsks = false;
    return *this;
}

Alert& Alert::withTwoButtons(Callback onConfirm)
{
    mOnConfirm = std::move(onConfirm);
    mAsks = true;
    return *this;
}

void Alert::show()
{
    const bool waits = mFrame.alert.isShowing();
    // What the player agrees to would be lost while the connection is. The question stays instead.
    const auto confirmed = [&frame = mFrame, asks = mAsks, then = mOnConfirm](Popup& popup) {
        if (asks && frame.clientRole.isReconnect())
            frame.uiHelper.showFlowHint(frame.strtb.named("strReconnecting"));
        else
            answer(popup, then);
    };
    Handle<Label> text;
    Handle<Button> confirm, cancel;
    Popup& alert = Popup::open(
        mFrame, "ccb/alert.ccbi", constants::ZOrder::alert, [&](Binder& b, Popup& popup) {
            b.outlet("mText", text);
            b.outlet("mBtnConfirm", confirm);
            b.outlet("mBtnCancel", cancel);
            b.callback("onAlertConfirm", [&popup, confirmed] { confirmed(popup); });
            b.callback("onAlertCancel", [&popup] { answer(popup, {}); });
        });
    mFrame.uiHelper.liftHint();
    text->setText(mText);
    if (!mAsks) {
        cancel->setVisible(false);
        confirm->setPosition(mix(confirm->position(), cancel->position(), 0.5f));
    }
    if (waits)
        alert.setVisible(false);
    else
        appear(alert);

    const Callback onDismiss = mAsks ? Callback() : mOnConfirm;
    if (alert.isDeadEnd())
        alert.setTapHandler([&alert, onDismiss] { answer(alert, onDismiss); });
    alert.setKeyHandler([&alert, confirmed, onDismiss](KeyCode key) {
        const bool wasOpen = alert.isOpen();
        if (key == KeyCode::KEY_RETURN || key == KeyCode::KEY_ENTER)
            confirmed(alert);
        else if (key == KeyCode::KEY_BACK)
            answer(alert, onDismiss);
        return wasOpen;
    });
}

bool Alerts::isShowing() const
{
    return firstAlert(mFrame.director.runningScene());
}

Alert Alerts::create(std::string text) const
{
    return Alert(mFrame, std::move(text));
}

Alert Alerts::create(int stringId) const
{
    return create(mFrame.strtb.localstring(stringId));
}

} // namespace ui
