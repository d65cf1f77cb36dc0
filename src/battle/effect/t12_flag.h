#pragma once

#include "battle/effect/effect.h"

namespace battle {

// A marker that does nothing itself; the conditions of skills and effects look for it.
class Flag : public Effect {
public:
    using Effect::Effect;
};

} // namespace battle
