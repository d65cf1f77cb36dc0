#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace auth {

// All that the login shows or asks of the display. The client answers it with its screens; a
// login without any runs on another answer.
class Presenter {
public:
    using Action = std::function<void()>;

    virtual ~Presenter() = default;

    virtual std::string localstring(int id) const = 0;
    virtual void showFlowHint(int id) = 0;
    virtual void showAlert(int id, Action onButton) = 0;
    virtual void showGuideTip(int id, Action onClosed) = 0;
    virtual void setLoading(bool on) = 0;
    virtual void callScreen(std::string_view screen, std::string_view operation) = 0;

    // A panel on which the player types name and password, and can simply try again.
    virtual bool isAccountPanelVisible() const = 0;
    // A fight's loading scene, or the fight itself.
    virtual bool isFightRunning() const = 0;

    // Runs `action` once, when the scenes that are about to be pushed have all been popped.
    virtual void whenSceneReturns(Action action) = 0;
    virtual void popToRootScene() = 0;
    virtual void releaseUnusedPictures() = 0;

    // Leaves an empty root scene: no fight, no screen.
    virtual void deallocAll() = 0;
};

} // namespace auth
