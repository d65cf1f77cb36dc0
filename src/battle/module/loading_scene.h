#pragma once

#include "battle/scene/preloader.h"
#include "engine/node.h"

namespace battle {

// What every fight begins with: one of the loading animations, and a tip to read while the first
// duel arrives and its pictures are loaded. Its checks are its own timers, so they end with it.
class LoadingScene : public engine::Scene {
public:
    struct Outcomes {
        std::function<void()> ready;
        std::function<void()> gaveUp;
    };

    // One of the outcomes is called, once, unless the scene is left or stopped before.
    LoadingScene(engine::Director& director, const Rulebook& rules,
                 std::shared_ptr<const FightData> data, Outcomes outcomes);

    void stop() { mChecks.cancel(); }

protected:
    void onWindowChanged() override;

private:
    void check();
    bool preload();

    const Rulebook& mRules;
    std::shared_ptr<const FightData> mData;
    Outcomes mOutcomes;
    std::optional<Preloader> mPreloader;
    engine::Handle<engine::Node> mTip;
    engine::Timer mChecks;
    int mUnreadyChecks = 0;
};

} // namespace battle
