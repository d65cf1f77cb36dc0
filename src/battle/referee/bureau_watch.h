#pragma once

#include <array>
#include <optional>

#include "battle/data/vitals.h"

namespace battle {

// Follows the reported events of one duel without running the rules: what both fighters have left,
// and whether and how the duel has been decided. It takes the events on trust.
class BureauWatch {
public:
    explicit BureauWatch(const fight::SStartBureau& start);

    void follow(const fight::Event& event);

    const fight::SStartBureau& start() const { return mStart; }
    // Set once the duel is over. A time-out is a loss for the active side, which came to win.
    std::optional<fight::FightResult> result() const;
    const Vitals& vitals(bool active) const { return mVitals[active ? 0 : 1]; }

private:
    void on(const fight::SkillEach& record);
    void on(const fight::StartSkill& record);
    void on(const fight::SkillToSelf& record);
    void on(const fight::SkillToTarget& record);
    void on(const fight::EndSkill& record);
    void on(const fight::Effect& record);
    void on(const fight::FighterDead& record);
    void on(const fight::FighterRevive& record);
    void on(const fight::TimeOver& record);
    template <typename Record>
    void on(const Record&)
    {
    }

    // 0 for the active fighter, 1 for the passive one.
    std::optional<int> sideOf(Id fighterId) const;
    template <typename Source>
    void change(Id fighterId, const Source& source);

    // A skill's record comes first in its batch, but its damage falls after all its effects.
    struct PendingHit {
        Id skillId = 0;
        Id targetId = 0;
        Amount hpChange = 0;
    };

    fight::SStartBureau mStart;
    std::array<Vitals, 2> mVitals;
    bool mOpened = false;
    bool mInSkill = false;
    PendingHit mPendingHit;
    std::optional<int> mLoser;
};

} // namespace battle
