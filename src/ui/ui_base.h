#pragma once

#include "ui/screen.h"

namespace ui {

// A screen that builds its view at first use. A full view is opened with `init` and closed with
// `show(false)`; a window over it is opened and closed with `popup`. All three can be called by
// name through `UICenter`.
class UIBase : public Screen {
public:
    using Screen::Screen;

    void init();
    void show(bool visible);
    // The first argument says whether to open; all of them go on to `onPopup`.
    void popup(const Arguments& arguments);
    void popup(bool visible) { popup(Arguments(std::vector<Value>{visible})); }

    std::optional<Value> perform(std::string_view operation, const Arguments& arguments) override;

protected:
    // Calls `loadView`. It runs again after the screen was detached.
    virtual void onInit() = 0;
    virtual void onShow(bool visible);
    virtual void onPopup(const Arguments& arguments) { onShow(arguments[0].flag()); }

    // Shows the view above the others of its z order; a node named "panel" in it grows softly.
    void openView();
    // Detaches where memory is scarce, and only hides elsewhere.
    void closeView();

private:
    void build();
};

} // namespace ui
