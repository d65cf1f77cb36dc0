#include "battle/logic/pacer.h"

namespace battle {
namespace {

// Far more than the effects and follow-up skills of any round.
constexpr int kMaxStepsWithoutTime = 10000;

} // namespace

int aiChanceDelay(int percent, int validTimeMS)
{
    return std::max(static_cast<int>(std::floor(percent * 0.01 * validTimeMS)), 1);
}

void Pacer::step(Fight& fight)
{
    if (fight.bureauTime() != mLastTime) {
        mLastTime = fight.bureauTime();
        mStepsAtThatTime = 0;
    }
    if (++mStepsAtThatTime > kMaxStepsWithoutTime) {
        fight.alertBattle("the clock of the duel stands still");
        return;
    }

    fight.nextTo();
    const Skill* skill = fight.startedSkill();
    if (!skill)
        return;
    const Id fighterId = skill->fighter().id();
    const int delay = aiChanceDelay(mDice.between(30, 70), skill->cskill().validTimeMS);
    fight.autoSkillTriggleAi(fighterId, skill->id(), delay, true);
    fight.autoSkillValide(fighterId, skill->id());
    // The scene asks only when the skill is the last thing to show.
    if (fight.endsWithSkill())
        fight.autoSkillTriggleAi(fighterId, skill->id(), 0, false);
}

} // namespace battle
