#pragma once

#include "battle/ui/battle_screens.h"
#include "match.h"
#include "support/hud/noted_controls.h"
#include "theatre.h"

namespace battle {

// Reads the bars of the real in-battle screen as a player does, and compares them with the fighters
// of the rules. The screen has a director of its own, so that its bars can come to rest at any
// moment without moving the fight.
class ScreenCheck {
public:
    explicit ScreenCheck(ui::Frame& frame) : mFrame(frame) {}

    // Notes what the match's rules do from now on.
    void follow(Match& match);
    // Lays a new screen over the theatre, and looks whenever its playback moves on.
    void cover(Theatre& theatre, FightData& data);
    void uncover() { mScreens.reset(); }
    // Looks if a duel is opening under a screen.
    void afterFrame();

    // Set during the viewer's skip, which breaks a skill off before its bars have moved.
    bool skipping = false;
    int openingFrames = 0;
    int skills = 0;

private:
    struct Gauge {
        Amount percent() const { return maximum > 0 ? value * 100 / maximum : 0; }

        Amount value = 0;
        Amount maximum = 0;
    };
    struct Gauges {
        Gauge hp, mp, sp;
        bool affordsUltimate = false; // the rage bar may then be shown full
    };
    // Index 1 is the left side.
    using Sides = std::array<Gauges, 2>;

    void noteRules(const Driver& driver);
    void afterSkill();
    // Null before the playback has started.
    const EventEntry* lastPlayed() const;
    void expectShown(const Sides& sides, int index);

    ui::Frame& mFrame;
    // By the index of the last event of a batch.
    std::map<int, Sides> mTruth;
    int mBatchAfter = 0;
    int mLastNoted = 0;

    const FightData* mData = nullptr;
    NotedControls mControls;
    SlideState mSlides;
    std::optional<BattleScreens> mScreens;
};

} // namespace battle
