/*
 * Declares the list row that AchieveUI places in its table cells and refills while the list
 * scrolls.
 */
#pragma once

#include "achievement/logic/achieve_component.h"
#include "engine/controls/button.h"
#include "engine/document/owner.h"
#include "engine/progress.h"

namespace ui {
class Frame;
}

namespace achievement {

// One row of the list. It is built once, and shows one entry after another.
class AchieveCell : public engine::Node {
public:
    static constexpr engine::Size kSize{700, 122};

    // The callback stays the same while the entries change, so it must find out for itself which
    // entry is shown when the button is clicked.
    AchieveCell(engine::Director& director, ui::Frame& frame, std::function<void()> onClaim);

    // Needs an entry with a step, and keeps no reference to it after the call.
    void show(const Entry& entry);

private:
    engine::Handle<engine::NineSlice> mReady;
    engine::Handle<engine::Sprite> mIcon;
    engine::Handle<engine::Label> mTxtName;
    engine::Handle<engine::Label> mTxtTips;
    engine::Handle<engine::Progress> mFill;
    engine::Handle<engine::Label> mTxtCount;
    engine::Handle<engine::Label> mTxtYuanbao;
    engine::Handle<engine::Button> mBtnClaim;
    engine::Handle<engine::Node> mStamp;
};

} // namespace achievement
