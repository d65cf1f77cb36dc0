#pragma once

#include "engine/node.h"

namespace cfg {
class Config;
}

namespace battle {

// What every fight begins with: one of the loading animations, and a tip to read meanwhile.
class LoadingScene : public engine::Scene {
public:
    LoadingScene(engine::Director& director, const cfg::Config& config);

    // It has stood long enough to be read.
    bool mayGiveWay() const { return mMayGiveWay; }

protected:
    void onWindowChanged() override;

private:
    engine::Handle<engine::Node> mTip;
    bool mMayGiveWay = false;
};

} // namespace battle
