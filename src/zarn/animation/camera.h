#pragma once

#include "engine/node.h"

namespace zarn {

// The <camera> of an animation. Its keys `pan` (to the right) and `zoom` move the layer tagged
// `CAMERA_TAG` that the animation plays in, if there is one.
class Camera : public engine::Node {
public:
    using Node::Node;

    // After the keys of a frame.
    void sync();
    bool setProperty(std::string_view name, float value) override;

protected:
    void onCleanup() override;

private:
    engine::Handle<engine::Node> mLayer;
    float mPan = 0;
    float mZoom = 1;
    bool mAway = false;
};

// A <layer> of a map. The further away it is, the less of the camera's way it follows.
class ParallaxLayer : public engine::Node {
public:
    // 0 for the stars, 1 for the ground under the fighters, more for what is nearer.
    ParallaxLayer(engine::Director& director, float follow) : Node(director), mFollow(follow) {}

    void sync(float seconds);

private:
    float mFollow;
    float mLean = 0;
};

} // namespace zarn
