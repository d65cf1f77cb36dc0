#pragma once

#include "arena/ui/arena_screen.h"
#include "zarn/role_armature.h"

namespace arena {

// The player against the selected opponent, with what a win and a loss would bring.
class ChallengeUI : public ArenaScreen {
public:
    explicit ChallengeUI(ui::Frame& frame);

    void bind(engine::Binder& b) override;

protected:
    void onInit() override { loadView("ccb/pvpvs.ccbi"); }
    void onShow(bool visible) override;

private:
    struct Side {
        engine::Handle<zarn::RoleArmature> figure;
        engine::Handle<engine::Sprite> militaryIcon;
        Label name, level, military, rank, honour, winRate, fightPower;
    };

    void initChallenge(const jjc::Opponent& opponent);
    void showSide(const Side& side, const jjc::Opponent& who, std::string winRate);
    void onChallengeClick();
    void onFightRsp(const jjc::SJJCFight&);
    void onFighterInfoRsp(const jjc::SJJCFighterInfo&);

    Side mSelf;
    Side mFighter;
    Label mTxtWin1, mTxtWin2, mTxtLost1, mTxtLost2;
    protocols::RoleId mShownId = 0;
};

} // namespace arena
