/*
 * Lets the keys of an animation drive a fighter who stands elsewhere in the scene, and lets its
 * nodes go along with him. Keys arrive through the two property setters; `sync` then converts
 * places between the two parents, and after it the bones read the figure. The slot remembers what
 * it did to the fighter, so that `bind` can undo it before taking another. The playback's serial
 * tells a movement that the slot began from one begun by others.
 */
#include "zarn/animation/fighter_slot.h"

#include "zarn/zarn.h"

#include <cmath>

namespace zarn {

using namespace engine;

FighterSlot::FighterSlot(Director& director, bool places, float glide, bool follows)
    : Node(director), mPlaces(places), mGlide(glide), mFollows(follows)
{
}

RoleArmature* FighterSlot::figure() const
{
    auto* bare = dynamic_cast<RoleArmature*>(mFighter.get());
    // A bare figure answers for itself, any other fighter is searched for its child under
    // `REAL_TAG`.
    return bare || !mFighter ? bare : mFighter->childByTag<RoleArmature>(REAL_TAG);
}

void FighterSlot::bind(Node* fighter)
{
    if (RoleArmature* last = figure()) {
        // `mHeld` counts too, since `hold` freezes the figure without setting `mFroze`.
        if (mFroze || mHeld)
            last->setFrozen(false);
        if (mTinted)
            last->restoreColor();
        // A run or a leap that is cut short would be held for ever.
        if (mPlaces && mCued == last->playback().serial && !last->playback().loops)
            last->playAnimation("stand", 1, true);
    }
    mFighter = fighter;
    mGlideFrom.reset();
    mCued.reset();
    mHeld.reset();
    mFroze = mTinted = false;
}

void FighterSlot::sync(float clock)
{
    // A fighter inside the slot already moves with it; going after him would make the slot chase
    // its own child.
    if (!mFighter || !mFighter->parent() || mFighter->isInside(*this) || !isRunning())
        return;
    if (mPlaces && mActing)
        placeFighter(clock);
    // During a glide this puts the slot where the fighter has got to, not at his goal, so the
    // children stay with him.
    setPosition(parent()->toNodeSpace(mFighter->parent()->toWorldSpace(mFighter->position())));
    if (mFollows)
        setAlpha(mFighter->isVisible() ? mFighter->alpha() : 0);
}

void FighterSlot::placeFighter(float clock)
{
    // The glide starts from where he stands now, also when the clock has gone back because the
    // animation was played again.
    if (!mGlideFrom || clock < mGlideStart) {
        mGlideFrom = mFighter->position();
        mGlideStart = clock;
    }
    const float gone = clock - mGlideStart;
    const Vec2 wanted = mFighter->parent()->toNodeSpace(parent()->toWorldSpace(position()));
    // With a `glide` of 0.4, 0.1 seconds give the eased value of 0.25. From 0.4 on the share is 1,
    // and a `glide` of 0 gets there without a division by zero.
    const float share = gone < mGlide ? eased(Ease::Out, gone / mGlide) : 1;
    mFighter->setPosition(mix(*mGlideFrom, wanted, share));
}

void FighterSlot::hold()
{
    // Another animation may take him elsewhere meanwhile.
    mGlideFrom.reset();
    // A movement that someone else has begun since has another serial and plays on.
    if (RoleArmature* held = figure(); held && mCued == held->playback().serial) {
        mHeld = held->playback();
        held->setFrozen(true);
    }
}

void FighterSlot::goOn()
{
    if (RoleArmature* held = figure(); held && mHeld)
        held->resumeFrom(*mHeld);
    mHeld.reset();
}

bool FighterSlot::setProperty(std::string_view name, float value)
{
    // The fight's shadow takes after the whole fighter; `restoreColor` cleans the figure inside.
    const bool ofFighter = name == "alpha" || name == "visible";
    const bool ofFigure =
        name == "red" || name == "green" || name == "blue" || name == "grey" || name == "additive";
    if (!ofFighter && !ofFigure)
        return Node::setProperty(name, value);
    if (Node* target = ofFighter ? mFighter.get() : figure(); target && mActing) {
        target->setProperty(name, value);
        mTinted |= ofFigure;
    }
    // The key counts as known even when no fighter is bound or the slot is not acting, so the
    // value is simply dropped.
    return true;
}

bool FighterSlot::setTextProperty(std::string_view name, std::string_view value)
{
    RoleArmature* target = mActing ? figure() : nullptr;
    if (!target)
        return true;
    if (name == "ice") {
        // Ice holds only someone who stands idle: a blow or a fall plays out.
        if (value == "holds" && target->playback().name != "stand")
            return true;
        mFroze = value == "holds";
        target->setFrozen(mFroze);
        return true;
    }
    const bool known = target->setTextProperty(name, value);
    // Read after the movement is set, for `bind` and `hold` to compare with later.
    if (name == "move")
        mCued = target->playback().serial;
    return known;
}

BoneSlot::BoneSlot(Director& director, std::vector<std::string> bones)
    : Node(director), mBones(std::move(bones))
{
}

void BoneSlot::sync(const RoleArmature* figure)
{
    for (const std::string& name : mBones) {
        const auto bone = figure ? figure->boneTransform(name) : std::nullopt;
        if (!bone)
            continue;
        const auto inParent = [&](Vec2 point) {
            return parent()->toNodeSpace(figure->toWorldSpace(bone->apply(point)));
        };
        // One step up along the bone, seen from the parent, gives both turn and size: (0, 2) is no
        // turn at scale 2, (1, 0) is 90 degrees at scale 1.
        const Vec2 up = inParent({0, 1}) - inParent({});
        setPosition(inParent({}));
        setRotation(std::atan2(up.x, up.y) / radians(1));
        setScale(up.length());
        return setAlpha(1);
    }
    // Without a figure, or with none of these bones on it, the node is hidden instead of staying
    // at its last place.
    setAlpha(0);
}

} // namespace zarn
