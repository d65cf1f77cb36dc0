#pragma once

#include "engine/director.h"
#include "zarn/animation/animation_file.h"
#include "zarn/figure/dress.h"
#include "zarn/figure/mount.h"
#include "zarn/figure/skeleton.h"

namespace zarn {

// What all figures and animations of one director share: `director.shared<Library>()`. Each file
// is read once, and a missing or broken one is reported once.
class Library {
public:
    explicit Library(engine::Director& director) : mDirector(director) {}

    bool loadSkeleton(std::string_view path);
    bool loadMountConf(std::string_view path);
    // Never none: the game's own file unless another was loaded, and empty if that is broken.
    const std::shared_ptr<const Skeleton>& skeleton();
    const std::shared_ptr<const Mount>& mount();

    // "role/krut", "weapon/sword_003". Kept while somebody wears it, so that its picture can go.
    std::shared_ptr<const Dress> dress(std::string_view path);
    std::shared_ptr<const AnimationFile> animation(std::string_view path);
    // Forgets the animation files that nothing plays.
    void releaseUnused();

    std::map<int, engine::Vec2> reportedPositions;

private:
    engine::Director& mDirector;
    std::shared_ptr<const Skeleton> mSkeleton;
    std::shared_ptr<const Mount> mMount;
    std::map<std::string, std::weak_ptr<const Dress>, std::less<>> mDresses;
    std::set<std::string, std::less<>> mMissingDresses;
    // By the path of the file; none for one that is missing or broken.
    std::map<std::string, std::shared_ptr<const AnimationFile>, std::less<>> mAnimations;
};

} // namespace zarn
