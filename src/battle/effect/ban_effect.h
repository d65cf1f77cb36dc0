#pragma once

#include "battle/effect/effect.h"

namespace battle {

// An effect that keeps some of its holder's skills from being used.
class BanEffect : public Effect {
public:
    using Effect::Effect;

protected:
    template <typename Matches>
    void banSkills(Fighter& holder, Matches matches)
    {
        for (const Skill& skill : holder.skills()) {
            if (matches(skill.cskill())) {
                holder.banSkill(skill.id());
                mBanSkillList.push_back(skill.id());
            }
        }
    }

    void undo(Fighter& holder) final
    {
        for (const Id bannedId : mBanSkillList)
            holder.unbanSkill(bannedId);
        // After a transfer the next holder must not be freed of bans that it never had.
        mBanSkillList.clear();
    }

private:
    std::vector<Id> mBanSkillList;
};

} // namespace battle
