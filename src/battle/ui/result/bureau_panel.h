#pragma once

#include "battle/data/fight_data.h"
#include "engine/document/owner.h"

namespace ui {
class Frame;
}

namespace battle {

// Who met whom in the three duels of a scored fight, and how each ended.
class BureauPanel {
public:
    void bind(engine::Binder& b);
    void fill(const ui::Frame& frame, const FightData& data);

private:
    engine::Handle<engine::Node> mLeftNode, mRightNode, mResultNode;
};

} // namespace battle
