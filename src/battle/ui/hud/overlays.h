// The small screens that lie over the in-battle screen for a while.
#pragma once

#include "battle/ui/battle_screen.h"

namespace battle {

// Stands over a paused fight and takes every touch.
class ResumeUI : public BattleScreen {
public:
    static std::unique_ptr<ResumeUI> createResumeUI(const ScreenContext& context);
    void bind(engine::Binder& b) override;

private:
    using BattleScreen::BattleScreen;
};

// The button that cuts an ultimate skill short. Touches beside it reach what lies below.
class SkipUI : public BattleScreen {
public:
    static std::unique_ptr<SkipUI> createSkipUI(const ScreenContext& context);
    void bind(engine::Binder& b) override;

    void show(Hud::Done onSkip);
    void hide();

private:
    using BattleScreen::BattleScreen;

    Hud::Done mOnSkip;
    engine::Handle<engine::Node> mBtnSkip;
};

// A page that holds the guide fight until the player closes it.
class BattleHelp : public BattleScreen {
public:
    BattleHelp(const ScreenContext& context, std::string_view name);
    void bind(engine::Binder& b) override;

    // `done` comes at once when the page is broken and could not be closed.
    void show(Hud::Done done);

private:
    void close();

    Hud::Done mDone;
};

} // namespace battle
