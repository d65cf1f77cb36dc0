/*
 * Moves a timeline's time forward and writes the values of that moment to the nodes. `play` binds
 * tracks to nodes, `advance` goes from event to event, and `pose` sets the numbers and passes the
 * texts. Texts and handlers may call back into the player, so whatever takes it elsewhere raises
 * `mRun`, and the loops compare that before they go on.
 */
#include "engine/timeline.h"

namespace engine {

void TimelinePlayer::play(std::shared_ptr<const Timeline> timeline, const Resolver& resolver,
                          float tween)
{
    // Ends an `advance` or `pose` that this was called from. The bindings go before the timeline,
    // as they point into its tracks.
    stop();
    mBindings.clear();
    mTimeline = std::move(timeline);
    if (!mTimeline)
        return;

    for (const Timeline::Track& track : mTimeline->tracks) {
        Binding binding{&track, resolver ? resolver(track.target) : nullptr};
        if (binding.node && tween > 0)
            for (const Timeline::Channel& channel : track.channels)
                binding.tweenFrom.push_back(binding.node->property(channel.property));
        mBindings.push_back(std::move(binding));
    }
    mTween = tween;
    mTweened = 0;
    mLoops = mTimeline->loops;
    // Before `pose`, whose texts of time 0 may stop the player or start something else; theirs
    // must be the last word.
    mPlaying = true;
    rewind();
    pose();
}

void TimelinePlayer::stop()
{
    mPlaying = false;
    ++mRun;
}

void TimelinePlayer::setEventHandler(Handler<void(const Timeline::Event&)> handler)
{
    mEventHandler = std::move(handler);
}

void TimelinePlayer::rewind()
{
    mTime = 0;
    mNextEvent = 0;
    for (Binding& binding : mBindings)
        binding.nextTextKey = 0;
}

void TimelinePlayer::seek(float time)
{
    if (!mTimeline)
        return;
    ++mRun;
    if (time < mTime)
        rewind();
    mTime = std::clamp(time, 0.0f, mTimeline->length);
    const auto& events = mTimeline->events;
    // Events at `time` itself stay ahead for the next `advance`. A jump back from 0.5 to 0.2
    // passes an event at 0.1 again and leaves one at 0.2.
    while (mNextEvent < events.size() && events[mNextEvent].time + kTimeSlack < mTime)
        ++mNextEvent;
    pose();
}

void TimelinePlayer::skipTo(float time)
{
    // Rewound here already, so that `seek` does not do it and lose the text positions counted
    // below.
    if (time < mTime)
        rewind();
    for (Binding& binding : mBindings) {
        const auto& keys = binding.track->textKeys;
        while (binding.nextTextKey < keys.size() &&
               keys[binding.nextTextKey].time + kTimeSlack < time)
            ++binding.nextTextKey;
    }
    seek(time);
}

void TimelinePlayer::advance(float seconds)
{
    if (!mPlaying)
        return;
    const auto timeline = mTimeline;
    const auto& events = timeline->events;
    // `self` is asked first, as `mRun` cannot be read once the player is gone.
    const auto isInterrupted = [self = Handle(this), run = mRun] {
        return !self || self->mRun != run;
    };
    mTweened += seconds;

    // Each round is one pass. At 0.5 of a loop of 0.6, a step of 0.3 aims at 0.8: the events up to
    // 0.6 come, then, after `rewind`, those up to 0.2.
    for (double goal = mTime + std::max(seconds, 0.0f);; goal -= timeline->length) {
        while (mNextEvent < events.size() && events[mNextEvent].time <= goal + kTimeSlack) {
            // Counted before the handler runs, so that an interruption here does not bring the
            // event twice.
            const Timeline::Event& event = events[mNextEvent++];
            mTime = event.time;
            pose();
            if (!isInterrupted())
                mEventHandler(event);
            if (isInterrupted())
                return;
        }

        const bool atEnd = goal + kTimeSlack >= timeline->length;
        mTime = atEnd ? timeline->length : std::max(goal, 0.0);
        // A timeline shorter than its tween still ends on its own last values.
        if (atEnd && !mLoops)
            mTweened = mTween;
        pose();
        if (isInterrupted() || !atEnd)
            return;
        if (!mLoops) {
            // Cleared first, so that a `play` from the end handler stays in force. The player is
            // not touched after that call, which may destroy it.
            mPlaying = false;
            return mEndHandler();
        }
        // A loop of no length is a pose that is held.
        if (timeline->length <= kTimeSlack)
            return;
        rewind();
    }
}

void TimelinePlayer::pose()
{
    const auto timeline = mTimeline;
    const Handle self(this);
    const unsigned run = mRun;
    // With 0.1 s gone of a tween of 0.4 s this is 0.25, so a value on its way from 100 to 200 is
    // 125.
    const float blend = mTweened < mTween ? mTweened / mTween : 1;

    for (Binding& binding : mBindings) {
        const Timeline::Track& track = *binding.track;
        for (std::size_t index = 0; binding.node && index < track.channels.size(); ++index) {
            const Timeline::Channel& channel = track.channels[index];
            float value = channel.valueAt(float(mTime));
            const bool steps = channel.keys.front().ease == Ease::Hold;
            // A property that the node could not tell when `play` asked has nothing to blend from
            // and takes its new value at once.
            if (blend < 1 && !steps && index < binding.tweenFrom.size())
                value = mix(binding.tweenFrom[index].value_or(value), value, blend);
            binding.node->setProperty(channel.property, value);
        }
        while (binding.node && binding.nextTextKey < track.textKeys.size() &&
               track.textKeys[binding.nextTextKey].time <= mTime + kTimeSlack) {
            const Timeline::TextKey& key = track.textKeys[binding.nextTextKey++];
            binding.node->setTextProperty(key.property, key.value);
            // A text may start something, and that may be another timeline on this player.
            if (!self || mRun != run)
                return;
        }
    }
}

} // namespace engine
