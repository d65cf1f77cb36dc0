#pragma once

#include "battle/data/battler.h"
#include "engine/document/owner.h"
#include "engine/progress.h"
#include "engine/sprite.h"
#include "engine/text/label.h"

namespace ui {
class Frame;
}

namespace battle {

// One side's corner of the in-battle screen: head, name, bars and the fighters still to come.
class FighterHeader {
public:
    FighterHeader(ui::Frame& frame, bool left) : mFrame(frame), mLeft(left) {}

    void bind(engine::Binder& b);

    void setFighter(const Battler& fighter, std::span<const Battler> team);
    void setHp(Amount hp);
    void setMp(Amount mp) { mMp.show(mp); }
    void setSp(Amount sp);
    void fillSp() { setSp(mSp.maximum.value_or(1)); }

    engine::Node& head() const { return *mHead; }

private:
    struct Gauge {
        // Answers the percentage that the bar moves to.
        float show(Amount value);

        engine::Handle<engine::Progress> bar;
        engine::Handle<engine::Label> label; // rage has none
        std::optional<Amount> maximum;
    };

    void showQueue(std::span<const Battler> coming);

    ui::Frame& mFrame;
    bool mLeft;
    Gauge mHp, mMp, mSp;
    engine::Handle<engine::Progress> mHpLost, mSpRing;
    engine::Handle<engine::Node> mHead, mPartnerGroup;
    engine::Handle<engine::Sprite> mHeadFrame, mType;
    engine::Handle<engine::Label> mTxtName, mTxtLevel;
};

} // namespace battle
