#include "zarn/animation/camera.h"

#include "engine/director.h"
#include "zarn/zarn.h"

#include <utility>

namespace zarn {

using namespace engine;

namespace {

// The share of the fighters' way by which the view goes along, and how fast it catches up.
constexpr float kLeanShare = 0.5f;
constexpr float kLeanRate = 9;

Node* cameraLayerOf(const Node& node)
{
    Node* layer = node.parent();
    while (layer && layer->tag() != CAMERA_TAG)
        layer = layer->parent();
    return layer;
}

// Where the camera layer lies when it looks straight at the fighters' chests.
Vec2 restingPlace(Director& director, float zoom)
{
    const Vec2 focus{director.windowSize().width / 2, 320};
    return getRelativePosition(director, anchor::kVisibleOrigin) + focus * (1 - zoom);
}

} // namespace

void Camera::sync()
{
    // At rest it leaves the layer to whichever animation moves it.
    const bool away = mPan != 0 || mZoom != 1;
    if (!std::exchange(mAway, away) && !away)
        return;
    if (!mLayer)
        mLayer = cameraLayerOf(*this);
    if (!mLayer)
        return;
    const float pan = toWorldTransform().a < 0 ? -mPan : mPan;
    mLayer->setScale(mZoom);
    mLayer->setPosition(restingPlace(director(), mZoom) - Vec2{pan, 0});
}

bool Camera::setProperty(std::string_view name, float value)
{
    if (name != "pan" && name != "zoom")
        return false;
    (name == "pan" ? mPan : mZoom) = value;
    return true;
}

void Camera::onCleanup()
{
    mPan = 0;
    mZoom = 1;
    sync();
}

void ParallaxLayer::sync(float seconds)
{
    const Node* camera = cameraLayerOf(*this);
    if (!camera)
        return;
    const auto x = [this](int number) { return getRelativePosition(director(), number).x; };
    const float moved = (x(anchor::kLeftFighterNow) - x(anchor::kLeftFighter) +
                         x(anchor::kRightFighterNow) - x(anchor::kRightFighter)) /
                        2;
    mLean = mix(mLean, moved * kLeanShare, std::min(1.0f, seconds * kLeanRate));
    const float pan = restingPlace(director(), camera->scale().x).x - camera->position().x;
    const float lag = (pan + mLean) * (1 - mFollow);

    // In a wide window it stops before its end comes into sight.
    const float zoom = std::max(camera->scale().x, 1.0f);
    const float spare = (kLargestView.width - director().windowSize().width / zoom) / 2;
    setPosition({std::clamp(lag, pan / zoom - spare, pan / zoom + spare), 0});
}

} // namespace zarn
