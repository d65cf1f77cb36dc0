/*
 * Plays the timelines of a document on its nodes and undoes what earlier ones left behind.
 * `runAnimations` first puts back noted values, then `start` notes those the new timeline will
 * change and hands it to the player. As `advance` moves the player on, it calls back for events
 * and at the end, where the next timeline may follow. Nodes are held by handles, and a root that
 * is gone stops it all.
 */
#include "engine/document/animation_manager.h"

#include "base/log.h"

namespace engine {

AnimationManager::AnimationManager(Node& root, std::vector<Timeline> timelines,
                                   std::map<std::string, Handle<Node>, std::less<>> targets)
    : mRoot(root), mTargets(std::move(targets))
{
    for (Timeline& timeline : timelines)
        mTimelines.push_back(std::make_shared<const Timeline>(std::move(timeline)));

    // Both handlers hold `this`, so the manager must not be moved or copied after it is made.
    mPlayer.setEventHandler([this](const Timeline::Event& event) {
        const auto action = mKeyframeActions.find(event.name);
        if (mRoot && action != mKeyframeActions.end())
            action->second();
    });
    mPlayer.setEndHandler([this] { finished(); });
}

Node* AnimationManager::target(std::string_view name) const
{
    // Null for an unknown name as well as for a node that is gone.
    const auto found = mTargets.find(name);
    return found == mTargets.end() ? nullptr : found->second.get();
}

int AnimationManager::sequenceId(std::string_view name) const
{
    // Of two timelines with the same name, the first is found.
    const auto found = std::ranges::find(mTimelines, name, &Timeline::name);
    return found == mTimelines.end() ? kNoSequence : int(found - mTimelines.begin());
}

bool AnimationManager::runAnimations(std::string_view name, float tween)
{
    const int id = sequenceId(name);
    if (id == kNoSequence)
        logWarning("The document has no timeline \"{}\"", name);
    return runAnimations(id, tween);
}

bool AnimationManager::runAnimations(int sequenceId, float tween)
{
    if (!mRoot || sequenceId < 0 || sequenceId >= std::ssize(mTimelines))
        return false;

    // What the new timeline sets anyway is left as it is, to be blended from.
    const auto& tracks = mTimelines[std::size_t(sequenceId)]->tracks;
    // Say x was 10 before the first timeline. If the second one moves x too, the note of 10 stays
    // and x is not touched; if it does not, x goes back to 10 and the note is dropped.
    std::erase_if(mRests, [&](const Rest& rest) {
        const bool isTakenOver = std::ranges::any_of(tracks, [&](const Timeline::Track& track) {
            return rest.node == target(track.target) && track.channel(rest.property);
        });
        if (rest.node && !isTakenOver)
            rest.node->setProperty(rest.property, rest.value);
        return !isTakenOver;
    });
    start(sequenceId, tween);
    return true;
}

void AnimationManager::start(int sequenceId, float tween)
{
    const auto& timeline = mTimelines[std::size_t(sequenceId)];
    // The values must be noted before the player can change them.
    for (const Timeline::Track& track : timeline->tracks)
        if (Node* node = target(track.target))
            for (const Timeline::Channel& channel : track.channels)
                remember(*node, channel.property);
    mPlayer.play(timeline, [this](std::string_view name) { return target(name); }, tween);
}

void AnimationManager::remember(Node& node, const std::string& property)
{
    // The first note counts. If a timeline took x from 10 to 50 and the next one moves x as well,
    // 50 is no value to return to.
    const bool isKnown = std::ranges::any_of(
        mRests, [&](const Rest& rest) { return rest.node == &node && rest.property == property; });
    if (const auto value = node.property(property); value && !isKnown)
        mRests.push_back({node, property, *value});
}

void AnimationManager::finished()
{
    if (!mRoot)
        return;
    // Goes to `start` directly, so a following timeline builds on what this one left, without a
    // blend. The notes stay for the next `runAnimations`. A timeline that names itself repeats.
    if (const int next = sequenceId(mPlayer.timeline()->next); next != kNoSequence)
        start(next, 0);
}

std::string AnimationManager::runningSequence() const
{
    return mRoot && mPlayer.isPlaying() ? mPlayer.timeline()->name : std::string();
}

std::vector<std::string> AnimationManager::sequenceNames() const
{
    std::vector<std::string> names;
    for (const auto& timeline : mTimelines)
        names.push_back(timeline->name);
    return names;
}

std::vector<std::string> AnimationManager::keyframeCallbacks() const
{
    std::vector<std::string> callbacks;
    // In the order of first appearance, though several timelines may share a callback.
    for (const auto& timeline : mTimelines)
        for (const Timeline::Event& event : timeline->events)
            if (std::ranges::find(callbacks, event.name) == callbacks.end())
                callbacks.push_back(event.name);
    return callbacks;
}

void AnimationManager::setKeyframeAction(std::string callback, Handler<void()> action)
{
    // Replaces an earlier action of the same name. A name that no event bears is accepted and
    // never called.
    mKeyframeActions[std::move(callback)] = std::move(action);
}

} // namespace engine
