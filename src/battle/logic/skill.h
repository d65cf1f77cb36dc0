#pragma once

#include <optional>

#include "base/log.h"
#include "battle/data/records.h"

namespace battle {

class Fighter;
class SkillTo;

// The skill that gives the skill AI an opportunity to answer.
struct AiSource {
    Id srcFighterId = 0;
    int srcPoint = 0;
    Id srcSkillId = 0;
    bool beforeSrc = false; // the source has not taken effect yet
};

// One skill of one fighter in one duel: whether it is ready, what it costs and what it does.
class Skill {
public:
    struct Costs {
        double mp = 0;
        double sp = 0;
    };

    // Only manual and ultimate skills have an AI record.
    Skill(Fighter& fighter, const CSkill& cskill, const CSkillAi* cskillAi);

    Id id() const { return mCSkill.id; }
    Fighter& fighter() const { return mFighter; }
    const CSkill& cskill() const { return mCSkill; }
    const CSkillAi* cskillAi() const { return mCSkillAi; }
    int curCd() const { return mCurCd; }
    int countOnBureau() const { return mCountOnBureau; }

    SkillUse usage() const;
    bool canPerform() const
    {
        return debugPrintEnabled() ? traceReadiness() : mCurCd <= 0 && usage() == SU_Ok;
    }
    // The AI record's windows for hp and mana.
    bool checkAi0() const;
    // Whether the AI record answers this source.
    bool checkAi1(const AiSource& source) const;

    // Starts an automatic skill; nothing, and no change, when the fighter cannot pay.
    std::optional<Costs> start();
    void perform(Fighter& target, SkillTo& writer);
    // Releases the skill's effects; true when a fighter fell, which ends the skill.
    bool playEffects(Fighter& target, fight::TargetAction action, SkillTo& writer);

    void ban();
    void unban();
    void resetSkillCd();
    void deSkillCd(int delta) { mCurCd = mCurCd > delta ? mCurCd - delta : 0; }

private:
    bool traceReadiness() const;
    bool checkSkillTriggerCond() const;
    bool checkEffectTriggerCond(const CEffect& ceffect) const;
    std::optional<Costs> deMpSp();
    // Gives rage only: to the releaser, and after a hit to the target.
    void addMpSp(Fighter& target, bool hitted, SkillTo& writer);
    fight::TargetAction hit(Fighter& target);
    // Attaches one effect to `holder`, which may be the releaser too. True when a fighter fell.
    bool playTargetEffect(const CEffect& ceffect, Fighter& holder, Fighter& target,
                          fight::TargetAction action, SkillTo& writer);
    void damage(Fighter& defender, SkillTo& writer);
    double rawDamage(const Fighter& defender);
    bool isCritical(const Fighter& defender);

    Fighter& mFighter;
    const CSkill& mCSkill;
    const CSkillAi* mCSkillAi;
    int mBanCount = 0;
    int mCountOnBureau = 0;
    int mCurCd = 0;
};

} // namespace battle
