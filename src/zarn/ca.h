#pragma once

#include "engine/timeline.h"
#include "zarn/animation/animation_file.h"

#include <map>
#include <set>

namespace zarn {

class BoneSlot;
class Camera;
class FighterSlot;
class ParallaxLayer;

// Plays an animation file (".ca") or a map (".map"). It shows nothing before `play`, and its time
// passes while it is in the running scene.
class CA : public engine::Node {
public:
    // `name` is that of the part for "node_end", else the file's path.
    using ScriptHandler =
        engine::Handler<void(std::string_view name, std::string_view event, CA& node)>;

    // The hit of a skill on its target, and the ending of an animation that loops.
    static constexpr int kHitSession = 1;
    static constexpr int kEndingSession = 2;

    // None when the file is missing or broken. "x_right.ca" is "x.ca" unless it has its own file.
    static std::unique_ptr<CA> create(engine::Director& director, std::string_view path);
    // An empty animation: it ends at once.
    explicit CA(engine::Director& director);

    // From the start.
    void play();
    // Also holds the movements that the animation began on its fighters.
    void pausePlay();
    void resumePlay();
    bool isPlaying() const { return mPlayer.isPlaying() && !mHeld; }
    // Seconds, without repetitions.
    float length() const { return mFile->timeline.length; }

    // Gets every keyframe event, "node_end" and at last "ca_end" exactly once a pass, and nothing
    // after the animation was removed. It may do anything, such as remove the animation.
    void registerScriptHandler(ScriptHandler handler) { mHandler = std::move(handler); }
    void unregisterScriptHandler() { mHandler = nullptr; }
    // With `ofNode`, a second handler, for the node's own "exit" and "cleanup".
    void registerScriptHandler(ScriptHandler handler, bool ofNode);

    // All sessions start off. The hit holds for nested animations too.
    void activeSession(int session, bool on);

    // Shows the node in the middle of the element of that name. A slot that the file lacks takes
    // nothing, here and below.
    void addTarget(std::string_view slot, std::unique_ptr<engine::Node> node);
    // Lets the animation drive a fighter who stands elsewhere in the scene.
    void addArmatureTarget(std::string_view slot, engine::Node& fighter);
    // The same for one without a place: he becomes a part of the animation.
    void addArmatureTarget(std::string_view slot, std::unique_ptr<engine::Node> fighter);
    // Lets the fighter go, or removes what was put into the slot.
    void deactiveTarget(std::string_view slot);
    // Puts `child` under the name `slot` into the element `parentSlot`. With `inStep` it plays and
    // pauses with this animation; without, its caller plays it.
    void addChildTarget(std::string_view slot, std::unique_ptr<CA> child,
                        std::string_view parentSlot, bool inStep);

protected:
    void onExit() override;
    void onCleanup() override;
    void onWindowChanged() override { centre(); }

private:
    friend class CAArmatureNode;
    friend class CABuilder;

    // A node that shows only in a session or for a time.
    struct Gate {
        engine::Handle<engine::Node> node;
        const AnimationFile::Piece* piece = nullptr;
    };
    struct Slot {
        engine::Handle<FighterSlot> node;
        int session = 0;
        std::vector<engine::Handle<BoneSlot>> bones;
    };
    struct Nested {
        engine::Handle<CA> animation;
        float from = 0;
        bool started = false;
    };
    struct Cycle {
        std::shared_ptr<const engine::Timeline> timeline;
        std::unique_ptr<engine::TimelinePlayer> player;
    };

    bool isOn(int session) const { return session == 0 || mSessions.contains(session); }
    void centre();
    void advance(float seconds);
    void advanceTimeline(float seconds);
    void sync(float seconds);
    void tell(const AnimationFile::Signal& signal);
    void put(std::string_view slot, std::unique_ptr<engine::Node> node, engine::Node* place);
    // Draws what lies <behind> the fighters, on a canvas that stands in the space of `layer`.
    void drawBehind(engine::Canvas& canvas, const engine::Node& layer);
    void leaveBehindToLayer();

    std::shared_ptr<const AnimationFile> mFile;
    engine::Node& mContent;
    std::map<std::string, engine::Handle<engine::Node>, std::less<>> mPieces;
    std::map<std::string, engine::Handle<engine::Node>, std::less<>> mNamed;
    std::map<std::string, engine::Handle<engine::Node>, std::less<>> mTargets;
    std::vector<Gate> mGates;
    std::vector<Slot> mSlots;
    std::vector<Nested> mNested;
    std::vector<Cycle> mCycles;
    std::vector<engine::Handle<Camera>> mCameras;
    std::vector<engine::Handle<ParallaxLayer>> mLayers;
    std::vector<engine::Handle<engine::Node>> mBehind;

    engine::TimelinePlayer mPlayer;
    engine::Timer mTimer;
    ScriptHandler mHandler;
    ScriptHandler mNodeHandler;
    std::set<int> mSessions;
    // Seconds since `play`; unlike the timeline's time it never goes back.
    float mClock = 0;
    bool mHeld = false;
};

} // namespace zarn
