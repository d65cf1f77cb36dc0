#pragma once

#include "protocols/fight/messages.h"
#include "protocols/fuben/messages.h"
#include "ui/request.h"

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
    void forget();

private:
    struct Try {
        int stageId = 0;
        bool wasPassed = false;
        std::optional<fight::SEndFight> end;
    };

    void request(int stageId);
    void onStart(const fight::SStartFight& start);
    void onRefused(const fuben::SResultCode& refusal);

    ui::Frame& mFrame;
    ui::Request<Try> mRequest;
    std::optional<Try> mTry; // the latest to have started
};

} // namespace city
