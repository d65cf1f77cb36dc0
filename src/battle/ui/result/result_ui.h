#pragma once

#include "battle/ui/battle_screen.h"

namespace battle {

// What the seven screens at the end of a fight share. One is made for a scene, and shown again
// after every replay.
class ResultUI : public BattleScreen {
public:
    ResultUI(const ScreenContext& context, std::string name);

    void bind(engine::Binder& b) override;

    // Loads the document, hidden. The sequence is that of a screen for one end only; one for both
    // runs "shengli" or "shibai".
    void load(std::string_view document, std::string_view sequence);
    // A screen that needs an award stays hidden until that has come, but not for ever: then it
    // shows without figures, since it is the only way out of the scene.
    void show();

protected:
    // Runs once, before the first showing, and answers whether the screen is complete.
    virtual bool fill() = 0;

    // For `fill`: runs `step` with the award now, or when it has come and then shows the screen.
    template <class Award, class Step>
    bool withAward(const std::optional<Award>& award, std::function<void(const Award&)>& slot,
                   Step step)
    {
        if (award) {
            step(*award);
            return true;
        }
        slot = [self = engine::Handle<ResultUI>(this), step](const Award& late) {
            if (!self)
                return;
            step(late);
            self->stopWaiting();
        };
        return false;
    }

    // The buttons that lead to where a team becomes stronger.
    void bindAdvice(engine::Binder& b, bool withLottery = true);

    bool isWon() const { return mData.fightResult == fight::FIGHT_RESULT_ACTIVE_WIN; }

private:
    void addHero();
    void stopWaiting();
    void showAnimation();
    void onBuyStone();
    void open(const char* screen);

    std::string mSequence;
    bool mFilled = false;
    engine::Timer mAwardWait;
    engine::Handle<engine::Node> mRoleNode;
};

// The screen for the kind and the result of the context's fight.
std::unique_ptr<ResultUI> createResultUI(const ScreenContext& context);

} // namespace battle
