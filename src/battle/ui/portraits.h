// The paths of the pictures by which the screens show a fighter.
#pragma once

#include <string>

namespace fight {
struct FighterPublic;
}
namespace ui {
class Frame;
}

namespace battle {

struct Portrait {
    int quality = 1;
    std::string icon;
    std::string typeIcon;
};

// Of a model without a hero card, the lowest quality and no icon.
Portrait portraitOf(const ui::Frame& frame, const fight::FighterPublic& fighter);

} // namespace battle
