#pragma once

#include "battle/data/battler.h"
#include "engine/document/owner.h"
#include "engine/text/label.h"

#include <array>

namespace ui {
class Frame;
}

namespace battle {

// The attributes of the fighter of one side.
class AttrPanel : public engine::Owner {
public:
    // Adds its view to the in-battle screen's, just beyond that side of the window.
    static std::unique_ptr<AttrPanel> createAttrUI(ui::Frame& frame, engine::Node& screen,
                                                   bool left);

    void bind(engine::Binder& b) override;
    void setFighter(const Battler& fighter);
    engine::Node& view() const { return *mView; }

private:
    explicit AttrPanel(ui::Frame& frame) : mFrame(frame) {}

    ui::Frame& mFrame;
    engine::Handle<engine::Node> mView, mBg;
    // The hero's level, the fighter's name, and the attack.
    engine::Handle<engine::Label> mTxtCoatName, mTxtRoleName, mTxtGongji;
    std::array<engine::Handle<engine::Label>, 7> mTxtFigures;
};

} // namespace battle
