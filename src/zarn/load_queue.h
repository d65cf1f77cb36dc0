#pragma once

#include "zarn/animation/animation_file.h"

#include <deque>
#include <functional>
#include <set>

namespace zarn {

// Loads animations, pictures and figures before they are shown, a few in each frame, and makes the
// copies of their pictures that painting needs at this window's size. All of it stays in the
// director's caches until `releaseUnused`. Each path is loaded once, however often it is added.
class LoadQueue {
public:
    explicit LoadQueue(engine::Director& director) : mDirector(director) {}

    // With its pictures and the animations nested in it.
    void addAnimation(std::string_view path);
    void addPicture(std::string_view path);
    // What the node draws at its own size. It is made, drawn out of sight and dropped.
    void addNode(std::function<std::unique_ptr<engine::Node>()> make);

    // Loads until about so many pixels were decoded, and at least one thing. True when none is
    // left.
    bool step(int pixels);

private:
    // Answers what it cost, in pixels.
    using Job = std::function<int(LoadQueue&)>;

    int loadAnimation(const std::string& path);
    int loadPicture(const std::string& path);
    void addPartsOf(const std::vector<AnimationFile::Piece>& pieces);
    int prepareForPainting(engine::Node& node);

    engine::Director& mDirector;
    std::deque<Job> mJobs;
    std::set<std::string, std::less<>> mAdded;
};

} // namespace zarn
