#pragma once

#include "ui/screen.h"

namespace ui {

// What becomes of a screen's view when it closes.
enum class Closing {
    ByDevice, // detached on iPad and iPhone or with `CloseDelete`, and only hidden elsewhere
    Detach,
    Hide,
};

// The life cycle of a screen: built at first use, opened, closed by its rule, and built again if
// that detached it. `UICenter` reaches it as "init", "show", "popup" and "hide".
class UIBase : public Screen {
public:
    UIBase(Frame& frame, std::string name, Closing closing = Closing::ByDevice)
        : Screen(frame, std::move(name)), mClosing(closing)
    {
    }

    void init() { show(true); }
    void show(bool visible);
    // The first argument says whether to open; all of them go on to `onPopup`.
    void popup(const Arguments& arguments);
    void popup(bool visible) { popup(Arguments(std::vector<Value>{visible})); }
    // Opens with a view fresh from its document, for a screen that is about to show other data.
    void reopen();
    // Harmless when the screen is closed already.
    void close() { show(false); }

    std::optional<Value> perform(std::string_view operation, const Arguments& arguments) override;

protected:
    // Calls `loadView`. It runs again after the screen was detached.
    virtual void onInit() = 0;
    // Opens or closes the view. An override adds its own work and calls this one.
    virtual void onShow(bool visible);
    virtual void onPopup(const Arguments& arguments) { onShow(arguments[0].flag()); }
    // A phone's back key, or Escape, unless `onInit` gave the view a key handler of its own.
    virtual void onBackKey() { close(); }

    // In `onShow` and `onPopup`: the view was built for this very call.
    bool isNewView() const { return mNewView; }
    // Brings the view above the others of its z order. One that was not visible fades in, and a
    // node named "panel" in it grows.
    void openView();
    // Hides or detaches, by the screen's rule.
    void closeView();

private:
    void build();

    Closing mClosing;
    bool mNewView = false;
};

} // namespace ui
