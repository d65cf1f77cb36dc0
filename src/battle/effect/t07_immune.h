/*
 * Marks the holder as immune and, when asked about an incoming id, answers 1 if it is listed.
 */
#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Refuses new effects with the listed ids.
class ImmuneId : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        if (cfg().param3List.empty())
            return false;
        holder.addStatus(FST_Immune, cfgId());
        return true;
    }

    void undo(Fighter& holder) override { holder.removeStatus(FST_Immune, cfgId()); }

    Id onProcess(Fighter&, Id incomingId) override
    {
        if (std::ranges::count(cfg().param3List, incomingId) == 0)
            return 0;
        // Only a refusal costs a use; questions about other ids are free.
        deCount();
        return 1;
    }
};

} // namespace battle
