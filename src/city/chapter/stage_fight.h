#pragma once

#include "engine/handle.h"
#include "protocols/fight/messages.h"
#include "protocols/fuben/messages.h"

namespace ui {
class Frame;
}

namespace city {

// One try at a stage: it asks the server, and hears how the fight ends while the battle has
// the screen.
class StageFight : public engine::Tracked {
public:
    enum class Outcome { None, Lost, Won, FirstWin };

    explicit StageFight(ui::Frame& frame);

    void enter(int stageId);
    // Of a fight that has ended since the last call. A first win plays the stage's closing scene.
    Outcome tellOutcome();
    void forget() { mTry.reset(); }

private:
    struct Try {
        int stageId = 0;
        bool wasPassed = false;
        std::optional<fight::SEndFight> end;
    };

    void request(int stageId);
    void onReconnected();
    void onRefused(const fuben::SResultCode& refusal);

    ui::Frame& mFrame;
    std::optional<Try> mTry;
    bool mAwaitsStart = false;
    bool mIsOwnFight = false; // the latest fight; not the tutorial that may follow a loss
};

} // namespace city
