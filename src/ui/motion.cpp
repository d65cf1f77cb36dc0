#include "ui/motion.h"

#include "engine/director.h"

namespace ui {

using namespace engine;

Timer runInRealTime(Node& node, const Action& action)
{
    const auto timer = std::make_shared<Timer>();
    const auto tick = [&node, run = action.start(node), timer](float seconds) {
        if (run(node, seconds))
            timer->cancel();
    };
    return *timer = node.director().realTime().schedule(tick, 0, &node);
}

void growIn(Node& panel)
{
    panel.setScale(0.9f);
    runInRealTime(panel, act::scaleTo(0.2, 1, Ease::BackOut));
}

void fadeIn(Node& node)
{
    node.setAlpha(0);
    runInRealTime(node, act::fadeIn(0.15, Ease::Out));
}

// A node that changes its z order comes to lie on top of its new equals.
void bringToFront(Node& node)
{
    const int z = node.zOrder();
    node.setZOrder(z + 1);
    node.setZOrder(z);
}

} // namespace ui
