#pragma once

#include "battle/ui/battle_screen.h"
#include "engine/text/label.h"
#include "protocols/fuben/messages.h"
#include "ui/request.h"

#include <array>

namespace battle {

// The cards that the player turns after a stage: the first free of charge, the rest for diamonds.
// Whichever card is touched, it shows the next award of the server's list.
class AwardUI : public BattleScreen {
public:
    static std::unique_ptr<AwardUI> createAwardUI(const ScreenContext& context);
    void bind(engine::Binder& b) override;

    // `done` comes when the player closes the screen.
    void show(std::vector<int> awards, Hud::Done done);

private:
    static constexpr int kCards = 4;

    using BattleScreen::BattleScreen;

    // Starts to listen for touches on the cards and for the server's answers.
    void onEnter();
    // Cards are counted from 1, as they are tagged.
    void onTouchAward(int card);
    void buyFlip(int card);
    void onRecvTurnCard();
    void onRefused(fuben::ResultCode why);
    void reveal(int card);
    void showFace(int card, int itemId);
    void showPrices();
    // Of the next flip; none while it is free, and when the table has no more.
    std::optional<int> nextPrice() const;
    void hide();

    std::vector<int> mAwards;
    std::array<bool, kCards> mTurned{};
    int mRevealed = 0;
    int mLeftTimes = 0; // free flips; below 0 it counts those that were paid
    bool mShuffled = false;
    ui::Request<int> mPaidCard{mFrame};
    Hud::Done mCallback;

    engine::Handle<engine::Node> mStartBack, mEndBack, mBtnConfirm;
    engine::Handle<engine::Label> mTxtFlipTimes;
};

} // namespace battle
