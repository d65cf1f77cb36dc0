/*
 * Lets the login logic show texts, screens and scenes through the Presenter interface by passing
 * its calls on to the services in ui::Frame. The one state it adds is a watch on the running
 * scene, which is removed before another is set.
 */
#pragma once

#include "auth/logic/presenter.h"
#include "engine/node.h"
#include "ui/frame.h"

namespace auth {

// Shows the login on the client's scenes, and reaches every screen by its name.
class FramePresenter : public Presenter {
public:
    explicit FramePresenter(ui::Frame& frame) : mFrame(frame) {}

    std::string localstring(int id) const override;
    void showFlowHint(int id) override;
    void showAlert(int id, Action onButton) override;
    void showGuideTip(int id, Action onClosed) override;
    void setLoading(bool on) override;
    void callScreen(std::string_view screen, std::string_view operation) override;
    bool isAccountPanelVisible() const override;
    bool isFightRunning() const override;
    void whenSceneReturns(Action action) override;
    void popToRootScene() override;
    void releaseUnusedPictures() override;
    void deallocAll() override;

private:
    void stopWatching();

    // Held by reference, so the frame must outlive the presenter.
    ui::Frame& mFrame;
    // A child of the scene that was running when whenSceneReturns() was called; its next Enter
    // event ends the watch and runs the action.
    engine::Handle<engine::Node> mSceneWatch;
};

} // namespace auth
