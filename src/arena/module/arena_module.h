#pragma once

#include <memory>

namespace ui {
class Frame;
}

namespace arena {

// The arena as the client sees it: stores what the server says in the role's `ArenaComponent`, and
// owns the screens, which observe the same messages afterwards. Others reach them by name.
class ArenaModule {
public:
    explicit ArenaModule(ui::Frame& frame);
    ~ArenaModule();

    // Once at start-up.
    void init();

private:
    struct Screens;

    void onPrepare();

    ui::Frame& mFrame;
    std::unique_ptr<Screens> mScreens;
};

} // namespace arena
