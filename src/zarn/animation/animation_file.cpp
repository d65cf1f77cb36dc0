/*
 * Turns the XML of an animation or map into one shared, constant description: a tree of pieces, a
 * timeline for the keys that do not repeat, and signals that the timeline's events refer to by
 * index. The reader goes through the tree depth first and fills the timeline and signals of the
 * file while it returns the pieces. Only afterwards are the events sorted and the length
 * stretched. Errors are weighed at the very end, so one load can report several.
 */
#include "zarn/animation/animation_file.h"

namespace zarn {

using engine::Timeline;
using engine::XmlElement;

namespace {

// What follows a loop is never empty, so that the timeline does not end on the loop's last moment.
constexpr float kShortestEnding = 0.001f;

class Reader {
public:
    explicit Reader(AnimationFile& file) : mFile(file) {}

    // Calls itself through `readPiece`. Events and keys make no piece: an event becomes a signal,
    // and a key belongs to the track of its parent.
    std::vector<AnimationFile::Piece> readPieces(const XmlElement& parent)
    {
        std::vector<AnimationFile::Piece> pieces;
        for (const XmlElement& element : parent.children) {
            if (element.name == "event") {
                signal(element.number("t"),
                       {mFile.path, element.required("name"), element.integer("session")});
                element.reportUnread();
            } else if (element.name != "key") {
                pieces.push_back(readPiece(element));
            }
        }
        return pieces;
    }

private:
    AnimationFile::Piece readPiece(const XmlElement& element)
    {
        // A parent takes its number before its children: a first piece "0" with two childless
        // children gives them "1" and "2", and its next sibling gets "3".
        AnimationFile::Piece piece{.element = element,
                                   .id = std::to_string(mPieceCount++),
                                   .session = element.integer("session"),
                                   .from = element.number("from")};
        if (element.has("until")) {
            piece.until = element.number("until");
            // An unnamed piece ends without a signal, and its `until` then does not lengthen the
            // timeline.
            if (element.has("name"))
                signal(*piece.until, {element.text("name"), "node_end", piece.session});
        }
        if (element.child("key")) {
            Timeline::Track track = Timeline::readTrack(element, piece.id);
            piece.isPlaced = track.channel("x") || track.channel("y");
            // A repeating track gets a timeline to itself, so it neither ends with the main one
            // nor adds to its length.
            if (element.flag("repeats")) {
                Timeline cycle{.loops = true};
                cycle.add(std::move(track));
                piece.cycle = std::make_shared<const Timeline>(std::move(cycle));
            } else {
                mFile.timeline.add(std::move(track));
            }
        }
        piece.children = readPieces(element);
        piece.element.attributes = element.attributes; // with the marks of what was read
        piece.element.children.clear();
        piece.element.children.shrink_to_fit(); // the room of its keys is most of a file's memory
        return piece;
    }

    void signal(float time, AnimationFile::Signal signal)
    {
        Timeline& timeline = mFile.timeline;
        // The number is taken before the signal is appended, so the first event holds "0" for
        // `signals[0]`. Sorting the events later leaves this link intact.
        timeline.events.push_back({time, signal.event, std::to_string(mFile.signals.size())});
        timeline.length = std::max(timeline.length, time);
        mFile.signals.push_back(std::move(signal));
    }

    AnimationFile& mFile;
    int mPieceCount = 0;
};

} // namespace

std::shared_ptr<const AnimationFile> AnimationFile::load(const engine::Resources& resources,
                                                         std::string_view path)
{
    const auto root = XmlElement::load(resources, path);
    if (!root)
        return nullptr;
    if (root->name != "animation" && root->name != "map")
        root->error("neither an <animation> nor a <map>");

    AnimationFile file{.path = std::string(path)};
    file.centred = root->choice(
        "centred", {{"across", Centred::Across}, {"window", Centred::InWindow}}, Centred::No);
    if (root->has("grows-from"))
        file.growsFrom = root->point("grows-from");
    file.pieces = Reader(file).readPieces(*root);
    Timeline& timeline = file.timeline;
    // Stable, so that events of the same moment keep the order in which they were read.
    std::ranges::stable_sort(timeline.events, {}, &Timeline::Event::time);
    timeline.length = std::max(timeline.length, root->number("length"));

    if (root->has("loop")) {
        const engine::Vec2 loop = root->point("loop");
        // A loop from 2 until 2.5 passes, one from 2 until 2 does not: a loop without length would
        // use up no time in `CA::advanceTimeline` and hold it there for ever.
        if (loop.x < 0 || loop.y < loop.x + 0.01f)
            root->error("a loop is \"from until\", in seconds");
        file.loop = Loop{loop.x, loop.y};
        timeline.length = std::max(timeline.length, loop.y + kShortestEnding);
    }
    root->reportUnread();
    return root->errors().empty() ? std::make_shared<const AnimationFile>(std::move(file))
                                  : nullptr;
}

} // namespace zarn
