#pragma once

#include "battle/playback/stage.h"
#include "zarn/ca.h"

namespace battle {

// What the playback holds of an animation node.
class StagedAnimation final : public Animation {
public:
    // No listener is called once `owner` is released.
    StagedAnimation(zarn::CA& node, engine::OwnerTag owner);

    void activeSession(int session, bool on) override;
    void play(Listener listener) override;
    void release(Slot slot) override;

private:
    engine::Handle<zarn::CA> mNode;
    engine::OwnerTag mOwner;
};

// Starts an animation that nobody waits for; it removes itself at its end.
void playOnce(zarn::CA& animation);

} // namespace battle
