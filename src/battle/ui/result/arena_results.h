// The ends of fights between players; each screen serves a victory and a defeat.
#pragma once

#include "battle/ui/result/bureau_panel.h"
#include "battle/ui/result/result_ui.h"
#include "engine/sprite.h"
#include "engine/text/label.h"

namespace battle {

// The arena: rank, honour, reputation and military rank, and how each has moved.
class PvPResultUI : public ResultUI {
public:
    using ResultUI::ResultUI;
    void bind(engine::Binder& b) override;

private:
    struct Standing {
        void show(std::string now, std::int64_t change);

        engine::Handle<engine::Label> value, changed; // the military rank shows no change
        engine::Handle<engine::Sprite> arrow;
    };

    bool fill() override;
    void setAward(const fight::SPVPFightAward& award);

    Standing mRank, mHonor, mRepu, mLevel;
};

// The world arena: the duels, the medals won, and rank and group before and after.
class JJCUI : public ResultUI {
public:
    using ResultUI::ResultUI;
    void bind(engine::Binder& b) override;

private:
    bool fill() override;

    BureauPanel mBureaus;
    engine::Handle<engine::Label> mTxtMedal, mTxtRank1, mTxtRank2, mTxtLevel1, mTxtLevel2;
};

} // namespace battle
