#pragma once

#include "battle/playback/hud.h"
#include "engine/document/owner.h"
#include "ui/frame.h"

namespace battle {

// What every screen of one fight scene stands on. All of it outlives the screens.
struct ScreenContext {
    ui::Frame& frame;
    engine::Node& uilayer;
    FightData& data;
    Controls& controls;
};

// A screen that lives and dies with a fight's scene. Unlike `ui::Screen` it is unknown to the
// registry, and its view lies in the scene's screen layer. Its `create` function makes it and loads
// its document.
class BattleScreen : public engine::Owner {
public:
    ~BattleScreen() override;

    void setVisible(bool visible) { mView->setVisible(visible); }

protected:
    // Places in the screen layer. Only a screen at `Result` gets `mAnimationManager`.
    enum class Layer { Hud = 1, Skip = 2, Result = 3, Pause = 4, Help = 10000 };

    BattleScreen(const ScreenContext& context, std::string name);

    // Loads "ccb/<document>.ccbi". While a modal view is visible, it takes every touch that its
    // controls leave. False when mistakes in the document have left it without a control.
    bool loadView(std::string_view document, Layer layer, bool modal);
    // The way out of a view that has no control.
    void leaveByAnyTap(std::function<void()> leave);

    ui::Frame& mFrame;
    FightData& mData;
    Controls& mControls;
    engine::Handle<engine::Node> mView;

private:
    engine::Node& mUiLayer;
};

} // namespace battle
