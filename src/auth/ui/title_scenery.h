#pragma once

#include "ui/frame.h"
#include "zarn/ca.h"

namespace auth {

// The living picture behind the server selection. That screen goes in the middle of the key
// exchange, well before the next one can come, so the picture outstays it: nobody looks into the
// dark while the server answers, or behind a panel that asks for the password again.
class TitleScenery {
public:
    explicit TitleScenery(ui::Frame& frame);

    // Starts the map in `holder`, in place of an earlier one. Without the map a still picture
    // serves, and the intro is over at once.
    void play(engine::Node& holder, std::function<void()> onIntroEnd = {});

    // Takes `holder` out of its view and keeps it below everything, until the player is in the
    // world or `clear` is called.
    void keep(engine::Node& holder);
    void clear();

private:
    ui::Frame& mFrame;
    engine::Handle<zarn::CA> mMap;
    engine::Handle<engine::Node> mKept;
    engine::Timer mFarewell;
};

} // namespace auth
