/*
 * Shows a dressed figure as a node and plays its movements. A change of clothes, race, weapon or
 * glow ends in `dress`, which builds the outfit anew and takes up the current playback again.
 * `start` installs a movement, `advance` moves its time on in each update, and `pose` works out
 * the moment that drawing and bone lookups share. Once `dress` is done, outfit and movement are
 * either both there or both absent, and `pose` relies on that. Each new playback gets a fresh
 * serial, by which others can tell it from the last.
 */
#include "zarn/role_armature.h"

#include "base/hash.h"
#include "base/log.h"
#include "base/strings.h"
#include "zarn/library.h"

#include <cmath>
#include <utility>

namespace zarn {

using namespace engine;

namespace {

// Seconds in which one movement gives way to the next.
constexpr float kFade = 0.08f;
// The top of the highest block, 220 + 120, and its border of 5.
constexpr float kStandInHeight = 345;

// A figure of blocks with a question mark for a face: it needs no file.
void drawStandIn(Canvas& canvas)
{
    constexpr Rect kBody[] = {{-60, 220, 120, 120}, {-50, 100, 100, 110}, {-88, 120, 28, 90},
                              {60, 120, 28, 90},    {-50, 0, 42, 90},     {8, 0, 42, 90}};
    constexpr Rect kMark[] = {{-26, 306, 52, 14},
                              {12, 280, 14, 30},
                              {-7, 274, 33, 14},
                              {-7, 260, 14, 16},
                              {-7, 236, 14, 14}};
    for (const Rect& block : kBody) {
        canvas.fill({block.x - 5, block.y - 5, block.width + 10, block.height + 10}, colors::kLine);
        canvas.fill(block, colors::kDim);
    }
    for (const Rect& stroke : kMark)
        canvas.fill(stroke, colors::kLacquer);
}

} // namespace

std::unique_ptr<RoleArmature> RoleArmature::create(Director& director, std::string_view path)
{
    return director.make<RoleArmature>(path);
}

RoleArmature::RoleArmature(Director& director, std::string_view path) : Node(director)
{
    setClothes(path);
    // Comes after the clothes, because the starting time of a looped "stand" depends on the
    // movement's length.
    playAnimation("stand", 1, true);
    scheduleUpdate([this](float seconds) { advance(seconds); });
}

void RoleArmature::setRace(std::string_view race)
{
    if (std::exchange(mRace, std::string(race)) != race)
        dress();
}

std::string RoleArmature::getRace() const
{
    return mRace.empty() && mOutfit && mOutfit->kind().isRace ? mOutfit->kind().name : mRace;
}

void RoleArmature::setClothes(std::string_view path)
{
    change(mClothes, {std::string(path), std::string(path)});
}

void RoleArmature::setWeapon(std::string_view path)
{
    change(mWeapon, {std::string(path), std::string(path)});
}

void RoleArmature::wear(std::string_view clothes, std::string_view race, std::string_view weapon)
{
    // Sets the three together so that the outfit is built once, not three times.
    mClothes = {std::string(clothes), std::string(clothes)};
    mRace = race;
    mWeapon = {std::string(weapon), std::string(weapon)};
    dress();
}

void RoleArmature::restoreClothes()
{
    change(mClothes, {mClothes.own, mClothes.own});
}

void RoleArmature::restoreWeapon()
{
    change(mWeapon, {mWeapon.own, mWeapon.own});
}

void RoleArmature::restoreColor()
{
    setColor(colors::kWhite);
    setGrey(false);
    setAdditive(false);
}

void RoleArmature::change(Worn& worn, Worn wanted)
{
    // What is the figure's own can change without a rebuild; just a change in what is shown needs
    // one.
    const bool shows = worn.shown != wanted.shown;
    worn = std::move(wanted);
    if (shows)
        dress();
}

void RoleArmature::dress()
{
    mOutfit = mClothes.shown.empty() ? std::nullopt
                                     : Outfit::make(director().shared<Library>(), mClothes.shown,
                                                    mRace, mWeapon.shown, mGlows);
    mMovement.reset();
    if (mOutfit && !start(mPlayback) && !start({.serial = ++mStarts}))
        mOutfit.reset();
    markChanged();
}

float RoleArmature::height() const
{
    const auto stance = mOutfit ? mOutfit->movement("stand") : std::nullopt;
    // Measured in the stance at time 0, so the height does not vary with the movement being
    // played.
    return stance ? mOutfit->height(stance->poseAt(0)) : kStandInHeight;
}

void RoleArmature::playAnimation(std::string_view name, float speed, bool loop)
{
    // A failed start leaves the old playback running. A looped "stand" then begins at a point set
    // by the clothes: a hash remainder of 40 gives 40 / 80, half its length.
    if (!start({std::string(name), 0, speed > 0 ? speed : 1, loop, ++mStarts}))
        return;
    mFrozen = false;
    // Those who stand side by side do not breathe and blink in step.
    if (mMovement && name == "stand" && loop)
        mPlayback.time = mMovement->length() * float(hashOf(mClothes.shown) % 64) / 80;
}

void RoleArmature::cue(std::string_view words)
{
    const auto pieces = split(words, ' ');
    const unsigned before = mPlayback.serial;
    playAnimation(pieces[0], 1, pieces[0] == "stand");
    // `playAnimation` returns nothing, so an unchanged serial is the sign that it failed.
    if (!mMovement || mPlayback.serial == before)
        return;
    mPlayback.loops = mMovement->loop && !mMovement->endsAtHome;
    const float lands = pieces.size() > 1 ? parseNumber<float>(pieces[1]).value_or(0) : 0;
    // The second word is the time in seconds at which the blow should land: with a hit at 0.6 and
    // a wish for 0.3, the speed is 2. A movement without a hit keeps its speed.
    if (lands > 0 && mMovement->hit > 0.0f)
        mPlayback.speed = *mMovement->hit / lands;
}

void RoleArmature::resumeFrom(const Playback& playback)
{
    mFrozen = false;
    // The same serial means that this playback is already running here, so its time is left alone.
    if (playback.serial != mPlayback.serial)
        start(playback);
}

bool RoleArmature::start(Playback playback)
{
    // Without an outfit the playback is just noted, and `dress` takes it up later.
    if (mOutfit) {
        auto movement = mOutfit->movement(playback.name);
        if (!movement) {
            logWarning("{} has no movement \"{}\"", mClothes.shown, playback.name);
            return false;
        }
        const bool fades = mMovement && isShown();
        // Must come before the movement, playback and fade time are replaced, since `pose` reads
        // all three. A fade still under way is thereby included.
        if (fades)
            mFadeFrom = pose();
        mFadeLeft = fades ? kFade : 0;
        mMovement = std::move(movement);
    }
    mPlayback = std::move(playback);
    markChanged();
    return true;
}

void RoleArmature::advance(float seconds)
{
    if (mFrozen || !mMovement)
        return;
    const float length = mMovement->length();
    // A pose held at its end needs no repainting, unless glows go on breathing over it.
    const bool moves = mPlayback.time < length || mFadeLeft > 0 || !mGlows.empty();
    if (moves && isShown())
        markChanged();
    mClock += seconds;
    mFadeLeft = std::max(0.0f, mFadeLeft - seconds);
    mPlayback.time += seconds * mPlayback.speed;
    if (mPlayback.time < length)
        return;

    const float from = mMovement->loop.value_or(0);
    // With a length of 2 and a loop from 0.5, a time of 2.3 becomes 0.5 + fmod(1.8, 1.5) = 0.8.
    // The test keeps the divisor above zero.
    if (mPlayback.loops && from < length)
        mPlayback.time = from + std::fmod(mPlayback.time - from, length - from);
    else if (mMovement->endsAtHome)
        start({.serial = ++mStarts});
    else
        mPlayback.time = length;
}

Pose RoleArmature::pose() const
{
    const Pose pose = mMovement->poseAt(mPlayback.time);
    // The share of the old pose falls from 1 to 0: with 0.06 of the 0.08 seconds left it is 0.75.
    return mFadeLeft > 0 ? blend(pose, mFadeFrom, mFadeLeft / kFade) : pose;
}

void RoleArmature::setBoneParticle(std::string_view bone, std::string_view path)
{
    const auto glow = Glow::load(director().resources(), path);
    // A glow that cannot be loaded also removes the one the bone had.
    if (!glow)
        return clearBoneParticle(bone);
    mGlows[std::string(bone)] = *glow;
    dress();
}

void RoleArmature::clearBoneParticle(std::string_view bone)
{
    if (mGlows.erase(std::string(bone)) > 0)
        dress();
}

std::optional<Affine> RoleArmature::boneTransform(std::string_view bone) const
{
    return mOutfit ? mOutfit->bone(bone, pose()) : std::nullopt;
}

bool RoleArmature::setTextProperty(std::string_view name, std::string_view value)
{
    if (name == "move")
        cue(value);
    else if (name == "clothes")
        change(mClothes, {mClothes.own, std::string(value)});
    else if (name == "weapon")
        change(mWeapon, {mWeapon.own, std::string(value)});
    else
        return Node::setTextProperty(name, value);
    return true;
}

void RoleArmature::draw(Canvas& canvas)
{
    if (mOutfit)
        mOutfit->draw(canvas, pose(), mClock);
    else if (!mClothes.shown.empty())
        drawStandIn(canvas);
}

} // namespace zarn
