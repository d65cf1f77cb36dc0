#pragma once

#include "engine/handle.h"
#include "protocols/fight/messages.h"
#include "protocols/fuben/messages.h"

namespace ui {
class Frame;
}

namespace city {

// One try at a stage: it asks the server, hears how the fight ends while the battle has the
// screen, and tells the player afterwards.
class StageFight : public engine::Tracked {
public:
    enum class Outcome { None, Lost, Won, FirstWin };

    explicit StageFight(ui::Frame& frame);

    void enter(int stageId);
    // Opens the window of a fight that has ended since the last call.
    Outcome tellOutcome();
    void forget() { mTry.reset(); }

private:
    struct Try {
        int levelBefore = 0;
        bool wasPassed = false;
        std::optional<fight::SEndFight> end;
        fight::SFightAward award;
    };

    void onReconnected();
    void onRefused(const fuben::SResultCode& refusal);
    void showWindow(const Try& ended, bool won) const;

    ui::Frame& mFrame;
    std::optional<Try> mTry;
    bool mAwaitsStart = false;
};

} // namespace city
