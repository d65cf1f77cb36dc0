#pragma once

#include "engine/easing.h"
#include "engine/node.h"
#include "engine/xml.h"

namespace engine {

// Changes of named targets over time, with events on the way. Screen documents, animation files,
// maps and figures all write it the same way:
//
//     <timeline name="login" length="0.6" loop="false" next="default">
//       <track node="logo">
//         <key t="0" at="568 500" alpha="1"/>
//         <key t="0.3" at="568 560" alpha="0" ease="out"/>
//       </track>
//       <event t="0.6" name="effect"/>
//     </timeline>
//
// Times are seconds; `length` is that of the last key or event unless given. `ease` shapes the way
// that leads to its key; on the track it holds for all keys. Before its first key a property has
// that key's value.
//
// Every node has the properties x, y, scale-x, scale-y, skew-x, skew-y, anchor-x, anchor-y, width,
// height, rotation, alpha, red, green, blue, and the stepping ones z, visible, grey, additive.
// `at`, `scale`, `skew`, `anchor`, `size` and `color` set several at once. Any other attribute
// goes to `Node::setProperty` if it is a number, and else, once when its key is passed, to
// `Node::setTextProperty`.
struct Timeline {
    struct Key {
        float time = 0;
        float value = 0;
        Ease ease = Ease::Linear;
    };
    // One number of one target.
    struct Channel {
        std::string property;
        std::vector<Key> keys;

        float valueAt(float time) const;
    };
    struct TextKey {
        float time = 0;
        std::string property;
        std::string value;
    };
    struct Track {
        std::string target;
        std::vector<Channel> channels;
        std::vector<TextKey> textKeys;
        // "file:line", for complaints.
        std::string where;

        const Channel* channel(std::string_view property) const;
    };
    struct Event {
        float time = 0;
        std::string name;
        // Free for the kind of file: the event's attribute `value`.
        std::string value;
    };

    std::string name;
    float length = 0;
    bool loops = false;
    // The timeline that follows, for whoever has several.
    std::string next;
    std::vector<Track> tracks;
    // By time; those of one time as they are written.
    std::vector<Event> events;

    // Reads the `track` and `event` children and the attributes above from an element of any name.
    // Other children and attributes are left to the caller.
    static Timeline read(const XmlElement& element);
    // Reads the `key` children of an element of any name.
    static Track readTrack(const XmlElement& element, std::string target);
    // Adds a track, and grows `length` to hold it.
    void add(Track track);
};

// Plays one timeline at a time on nodes. Whoever owns it calls `advance` from a node's update.
//
// Every event is delivered exactly once a pass, in order, however long the step, with the targets
// posed at the event's time. A handler may do anything: stop the player, play something else (the
// old timeline's later events are then dropped), or destroy it.
class TimelinePlayer : public Tracked {
public:
    // The node that a track's target names; none leaves the track out.
    using Resolver = std::function<Node*(std::string_view target)>;

    // Poses the targets at time 0; events of time 0 come with the first `advance`. For `tween`
    // seconds the targets blend over from where they were.
    void play(std::shared_ptr<const Timeline> timeline, const Resolver& resolver, float tween = 0);
    void stop();
    // From a handler: the present `advance` ends at this event, and the next goes on from there.
    void interrupt() { ++mRun; }
    void advance(float seconds);
    // Jumps, without the events in between.
    void seek(float time);
    // The same without the text keys in between, for texts that start something.
    void skipTo(float time);

    // Overrides the timeline's own `loops` until the next `play`.
    void setLoops(bool loops) { mLoops = loops; }
    void setEventHandler(Handler<void(const Timeline::Event&)> handler);
    // Once, after the last event of a timeline that does not loop.
    void setEndHandler(Handler<void()> handler) { mEndHandler = std::move(handler); }

    bool isPlaying() const { return mPlaying; }
    float time() const { return float(mTime); }
    const Timeline* timeline() const { return mTimeline.get(); }

private:
    struct Binding {
        const Timeline::Track* track = nullptr;
        Handle<Node> node;
        std::vector<std::optional<float>> tweenFrom;
        std::size_t nextTextKey = 0;
    };

    void pose();
    void rewind();

    std::shared_ptr<const Timeline> mTimeline;
    std::vector<Binding> mBindings;
    Handler<void(const Timeline::Event&)> mEventHandler;
    Handler<void()> mEndHandler;
    double mTime = 0;
    float mTween = 0;
    float mTweened = 0;
    std::size_t mNextEvent = 0;
    unsigned mRun = 0; // changes whenever a handler may have taken the player elsewhere
    bool mLoops = false;
    bool mPlaying = false;
};

} // namespace engine
