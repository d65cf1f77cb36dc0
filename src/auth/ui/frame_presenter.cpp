#include "auth/ui/frame_presenter.h"

#include "auth/logic/texts.h"
#include "engine/director.h"
#include "ui/alert.h"
#include "ui/constants.h"
#include "ui/loading_ui.h"
#include "ui/screen.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"

namespace auth {

std::string FramePresenter::localstring(int id) const
{
    return mFrame.strtb.localstring(id);
}

void FramePresenter::showFlowHint(int id)
{
    mFrame.uiHelper.showFlowHint(id);
}

void FramePresenter::showAlert(int id, Action onButton)
{
    // The alert that is up has told of the same failure more exactly.
    if (id == text::kNetworkFailure && mFrame.alert.isShowing())
        return;
    mFrame.alert.create(id).withOneButton(std::move(onButton)).show();
}

void FramePresenter::showGuideTip(int id, Action onClosed)
{
    mFrame.center.call("guideTipUI", "popup", id, std::move(onClosed));
}

void FramePresenter::setLoading(bool on)
{
    if (on)
        mFrame.loadingUI.enable();
    else
        mFrame.loadingUI.disable();
}

void FramePresenter::callScreen(std::string_view screen, std::string_view operation)
{
    mFrame.center.call(screen, operation);
}

bool FramePresenter::isAccountPanelVisible() const
{
    const auto isVisible = [this](std::string_view name) {
        const ui::Screen* screen = mFrame.center.getZelf(name);
        return screen && screen->isVisible();
    };
    return isVisible("loginUI") || isVisible("changePassUI");
}

bool FramePresenter::isFightRunning() const
{
    const int tag = mFrame.director.runningScene().tag();
    return tag == ui::constants::LOADING_TAG || tag == ui::constants::FIGHTING_TAG;
}

void FramePresenter::whenSceneReturns(Action action)
{
    stopWatching();
    // The handler comes after the node's own first "enter", which would report the present scene.
    mFrame.director.settleScenes();
    mSceneWatch = mFrame.director.runningScene().add();
    mSceneWatch->setEventHandler([this, action = std::move(action)](engine::NodeEvent event) {
        if (event != engine::NodeEvent::Enter)
            return;
        stopWatching();
        action();
    });
}

void FramePresenter::popToRootScene()
{
    mFrame.director.popToRootScene();
}

void FramePresenter::releaseUnusedPictures()
{
    mFrame.director.textures().releaseUnused();
}

void FramePresenter::deallocAll()
{
    stopWatching();
    popToRootScene();
    // A fight cleans up as its scene leaves, and must not meet the screens that open next.
    mFrame.director.settleScenes();
    mFrame.center.detachAll();
}

void FramePresenter::stopWatching()
{
    if (mSceneWatch)
        mSceneWatch->removeFromParent();
}

} // namespace auth
