#pragma once

#include "engine/timeline.h"

#include <map>

namespace engine {

// The timelines of one loaded document. It may outlive the document's nodes, and then does nothing.
class AnimationManager {
public:
    static constexpr int kNoSequence = -1;

    // `targets` are the nodes by the names that tracks use. Time passes while `root` is ticking.
    AnimationManager(Node& root, std::vector<Timeline> timelines,
                     std::map<std::string, Handle<Node>, std::less<>> targets);

    // Plays from the start. What earlier timelines changed goes back to what it was before them.
    // An unknown name is logged and answers false.
    bool runAnimations(std::string_view name, float tween = 0);
    bool runAnimations(int sequenceId, float tween = 0);
    // The place of the timeline in the document, or `kNoSequence`.
    int sequenceId(std::string_view name) const;
    // Empty when nothing plays.
    std::string runningSequence() const;
    std::vector<std::string> sequenceNames() const;

    // Every keyframe callback once, as "type:function": 1 is the controller's, 2 the owner's.
    std::vector<std::string> keyframeCallbacks() const;
    void setKeyframeAction(std::string callback, Handler<void()> action);

    // The loader calls it from the root's update.
    void advance(float seconds) { mPlayer.advance(seconds); }

private:
    // What a property was before a timeline took it over.
    struct Rest {
        Handle<Node> node;
        std::string property;
        float value = 0;
    };

    Node* target(std::string_view name) const;
    void start(int sequenceId, float tween);
    void remember(Node& node, const std::string& property);
    void finished();

    Handle<Node> mRoot;
    std::vector<std::shared_ptr<const Timeline>> mTimelines;
    std::map<std::string, Handle<Node>, std::less<>> mTargets;
    std::vector<Rest> mRests;
    std::map<std::string, Handler<void()>, std::less<>> mKeyframeActions;
    TimelinePlayer mPlayer;
};

} // namespace engine
