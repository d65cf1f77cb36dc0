/*
 * Turns XML elements into a Timeline and works out a channel's value at a given time. An element
 * passes down through `read`, `readTrack`, `readKey` and `addKey`, until its attributes lie as
 * keys in channels of numbers or as text keys. Keys are taken in rising time only: `valueAt`
 * searches them by halves, and `add` takes the last for the latest.
 */
#include "engine/timeline.h"

#include <fmt/core.h>

namespace engine {
namespace {

struct Pair {
    std::string_view attribute;
    std::string_view first;
    std::string_view second;
};

constexpr Pair kPairs[] = {
    {"at", "x", "y"},
    {"scale", "scale-x", "scale-y"},
    {"skew", "skew-x", "skew-y"},
    {"anchor", "anchor-x", "anchor-y"},
    {"size", "width", "height"},
};

// An unknown name is reported and then counts as absent, so a key falls back on its track's ease.
Ease easeOf(const XmlElement& element, Ease otherwise)
{
    if (!element.has("ease"))
        return otherwise;
    const auto ease = easeNamed(element.text("ease"));
    if (!ease)
        element.error(fmt::format("there is no ease \"{}\"", element.text("ease")));
    return ease.value_or(otherwise);
}

void addKey(Timeline::Track& track, std::string_view property, Timeline::Key key)
{
    auto channel = std::ranges::find(track.channels, property, &Timeline::Channel::property);
    // A channel comes into being only with its first key, because `valueAt` and `add` read a first
    // or last key without asking for one.
    if (channel == track.channels.end())
        channel = track.channels.insert(channel, {std::string(property), {}});
    channel->keys.push_back(key);
}

void readKey(const XmlElement& key, float time, Ease ease, Timeline::Track& track)
{
    for (const auto& [name, value, read] : key.attributes) {
        if (name == "t" || name == "ease")
            continue;
        const Pair* pair = std::ranges::find(kPairs, name, &Pair::attribute);
        const auto numbers = parseNumbers(value);
        // Asked before plain numbers: a scale of "2" is one number, yet sets both scale-x and
        // scale-y to 2.
        if (pair != std::end(kPairs)) {
            const Vec2 both = key.point(name);
            addKey(track, pair->first, {time, both.x, ease});
            addKey(track, pair->second, {time, both.y, ease});
        } else if (name == "color") {
            const Color color = key.color(name);
            addKey(track, "red", {time, float(color.r), ease});
            addKey(track, "green", {time, float(color.g), ease});
            addKey(track, "blue", {time, float(color.b), ease});
        } else if (value == "true" || value == "false") {
            addKey(track, name, {time, float(value == "true"), Ease::Hold});
        } else if (numbers && numbers->size() == 1) {
            addKey(track, name, {time, numbers->front(), name == "z" ? Ease::Hold : ease});
        } else {
            // Lists such as "1 2 3", an empty value and numbers that `parseNumbers` finds too
            // large also end here.
            track.textKeys.push_back({time, name, value});
        }
    }
}

} // namespace

float Timeline::Channel::valueAt(float time) const
{
    // Of keys at one time the last counts, which makes a jump: with 1 and then 3 at 0.5 s, the
    // value moves towards 1 and is 3 from there.
    const auto next = std::ranges::upper_bound(keys, time + float(kTimeSlack), {}, &Key::time);
    if (next == keys.begin())
        return keys.front().value;
    const Key& last = *std::prev(next);
    if (next == keys.end() || next->value == last.value)
        return last.value;
    // `next` lies later than `last`, so the divisor is above zero. From 10 at 0 s to 20 at 1 s,
    // 0.25 s gives a linear 12.5.
    const float share = (time - last.time) / (next->time - last.time);
    return mix(last.value, next->value, eased(next->ease, share));
}

const Timeline::Channel* Timeline::Track::channel(std::string_view property) const
{
    const auto found = std::ranges::find(channels, property, &Channel::property);
    return found == channels.end() ? nullptr : &*found;
}

Timeline::Track Timeline::readTrack(const XmlElement& element, std::string target)
{
    Track track{.target = std::move(target), .where = element.where()};
    const Ease trackEase = easeOf(element, Ease::Linear);
    float earliest = 0;
    for (const XmlElement& key : element.children) {
        if (key.name != "key")
            continue;
        const float time = key.number("t");
        // Starting at 0 refuses negative times too. A refused key leaves `earliest` alone, so the
        // next is measured by the last good one.
        if (time < earliest) {
            key.error("keys must stand in the order of their times, from 0 on");
            continue;
        }
        earliest = time;
        readKey(key, time, easeOf(key, trackEase), track);
    }
    return track;
}

void Timeline::add(Track track)
{
    for (const Channel& channel : track.channels)
        length = std::max(length, channel.keys.back().time);
    if (!track.textKeys.empty())
        length = std::max(length, track.textKeys.back().time);
    tracks.push_back(std::move(track));
}

Timeline Timeline::read(const XmlElement& element)
{
    Timeline timeline{
        .name = element.text("name"), .loops = element.flag("loop"), .next = element.text("next")};
    for (const XmlElement& child : element.children) {
        if (child.name == "track") {
            timeline.add(readTrack(child, child.required("node")));
            // Only after the track is read, when its attributes are marked. Its keys are not
            // checked, as any name there may be a property.
            child.reportUnread();
        } else if (child.name == "event") {
            timeline.events.push_back(
                {std::max(child.number("t"), 0.0f), child.required("name"), child.text("value")});
            timeline.length = std::max(timeline.length, timeline.events.back().time);
            child.reportUnread();
        }
    }
    std::ranges::stable_sort(timeline.events, {}, &Event::time);

    // A given length wins over the keys: 0.5 cuts off the way to a key at 0.6 s. An event at 0.6 s
    // pushes it out again, so that each pass reaches it.
    timeline.length = std::max(element.number("length", timeline.length), 0.0f);
    if (!timeline.events.empty() && timeline.events.back().time > timeline.length) {
        element.error("an event lies beyond the timeline's length");
        timeline.length = timeline.events.back().time;
    }
    return timeline;
}

} // namespace engine
