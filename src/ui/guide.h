#pragma once

#include "engine/node.h"

namespace ui {

class Frame;

// The tutorial's hand, and what the guide has to say on her own. There is one hand at a time; it
// follows its node, and goes when the node does.
class Guide {
public:
    explicit Guide(Frame& frame) : mFrame(frame) {}

    // Darkens everything but the node, and lets only touches on it through, until `close`.
    void start(engine::Node& target);
    // Only points, and goes with the first touch on the node.
    void addHand(engine::Node& target);
    // Harmless when there is no hand.
    void close();

    // Says which stage opens a feature, and offers the way there.
    void guideAlert(int stageId) const;
    // Shows a tip of `constants::guideId`, unless this role has read it to its end. `then` follows
    // it, or comes at once.
    void showGuideMsg(int guideId, std::function<void()> then = {}) const;
    // For what each role is told once on this device. Note it at its end, so that what a lost
    // connection has cut off is told again.
    bool isTold(std::string_view topic, int id) const;
    void noteTold(std::string_view topic, int id) const;

private:
    std::string keyOf(std::string_view topic, int id) const;
    void point(engine::Node& target, bool insists);

    Frame& mFrame;
    engine::Handle<engine::Node> mHand;
};

} // namespace ui
