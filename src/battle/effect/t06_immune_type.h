/*
 * Marks the holder as immune and, when asked about an incoming effect, answers 1 if its type is
 * listed.
 */
#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Refuses new effects of the listed kinds.
class ImmuneType : public Effect {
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
        const CEffect* incoming = rules().ceffect(incomingId);
        // An unknown id is let through. Refusing does not count as a use.
        return incoming && std::ranges::count(cfg().param3List, incoming->type) > 0 ? 1 : 0;
    }
};

} // namespace battle
