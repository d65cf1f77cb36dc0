#pragma once

#include "arena/ui/cells.h"
#include "engine/sprite.h"
#include "engine/text/label.h"

namespace ui {
class Frame;
}

namespace arena {

// A step of a reward ladder: a stretch of the track with its number, and the item that it earns.
// All but the track lies outside the cell.
class TierCell : public Cell {
public:
    static constexpr engine::Size kSize{150, 36};

    TierCell(engine::Director& director, ui::Frame& frame) : Cell(director), mFrame(frame) {}

    void bind(engine::Binder& b) override;

protected:
    void showTier(int number, int itemId, bool isMarked);

private:
    void showTip() const;

    ui::Frame& mFrame;
    engine::Handle<engine::Sprite> mIcon;
    engine::Handle<engine::Node> mMarker;
    engine::Handle<engine::Label> mTxtNumber;
    engine::Handle<engine::Label> mTxtItem;
    int mItemId = 0;
};

} // namespace arena
