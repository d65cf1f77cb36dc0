#pragma once

#include "battle/ui/result/bureau_panel.h"
#include "battle/ui/result/result_ui.h"
#include "engine/controls/button.h"
#include "ui/tip_ui.h"

namespace battle {

// A victory with its stars, spoils and finished tasks: "winnerUI", or with the duels of a scored
// fight "bloodWinnerUI".
class WinnerUI : public ResultUI {
public:
    static constexpr const char* kDocument = "zhandoushengli";

    using ResultUI::ResultUI;
    void bind(engine::Binder& b) override;

private:
    static constexpr int kSlots = 3; // of drops, of stars and of tasks

    struct Drop {
        engine::Handle<engine::Button> button;
        engine::Handle<engine::Sprite> icon;
        std::optional<role::ItemObject> item;
    };

    bool fill() override;
    void setAward(const fight::SFightAward& award);
    void setDrop(Drop& drop, const role::ItemObject& item);
    void showTasks();
    void showDiamondDrops();
    void showTip(const Drop& drop);
    void onReturn();

    BureauPanel mBureaus;
    ui::ItemTip mTipUI{mFrame};
    std::array<Drop, kSlots> mDrop;
    std::array<engine::Handle<engine::Node>, kSlots> mStar;
    std::array<engine::Handle<engine::Label>, kSlots> mTask;
    engine::Handle<engine::Label> mTxtDropGold, mTxtDropExp;
    engine::Handle<engine::Node> mDrops, mTxtNoDrop;
};

} // namespace battle
