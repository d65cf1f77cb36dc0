/*
 * Loads the files that figures share and caches them, each kind with its own lifetime. The
 * skeleton and the mount are read at first use and then held, dresses are held weakly so that
 * their wearers decide how long they live, and animations stay until `releaseUnused` finds them
 * idle.
 */
#include "zarn/library.h"

namespace zarn {

using engine::XmlElement;

namespace {

template <class T>
bool readInto(std::shared_ptr<const T>& kept, const engine::Resources& resources,
              std::string_view path)
{
    // A file that cannot be loaded leaves the earlier object in place, or an empty one so that the
    // getters need not try again. A file with errors still replaces it, but the answer is false.
    const auto root = XmlElement::load(resources, path);
    if (root)
        kept = std::make_shared<const T>(*root);
    else if (!kept)
        kept = std::make_shared<const T>();
    return root && root->errors().empty();
}

// "x_right.ca" is "x.ca" unless it has a file of its own: its user mirrors it.
std::string fileOf(const engine::Resources& resources, std::string_view path)
{
    constexpr std::string_view kRight = "_right.ca";
    if (!path.ends_with(kRight) || resources.exists(path))
        return std::string(path);
    path.remove_suffix(kRight.size());
    return std::string(path) + ".ca";
}

} // namespace

bool Library::loadSkeleton(std::string_view path)
{
    return readInto(mSkeleton, mDirector.resources(), path);
}

bool Library::loadMountConf(std::string_view path)
{
    return readInto(mMount, mDirector.resources(), path);
}

const std::shared_ptr<const Skeleton>& Library::skeleton()
{
    if (!mSkeleton)
        loadSkeleton("role/skeleton.xml");
    return mSkeleton;
}

const std::shared_ptr<const Mount>& Library::mount()
{
    if (!mMount)
        loadMountConf("role/mount.xml");
    return mMount;
}

std::shared_ptr<const Dress> Library::dress(std::string_view path)
{
    if (mMissingDresses.contains(path))
        return nullptr;
    auto& kept = mDresses[std::string(path)];
    // `kept` is weak, so this local pointer is what holds the dress until the caller has it.
    auto dress = kept.lock();
    if (dress)
        mDirector.textures().frame(Dress::pictureOf(path)); // the cache must know that it is wanted
    else
        kept = dress = Dress::load(mDirector, path);
    if (!dress)
        mMissingDresses.emplace(path);
    return dress;
}

std::shared_ptr<const AnimationFile> Library::animation(std::string_view path)
{
    const auto found = mAnimations.find(path);
    if (found != mAnimations.end())
        return found->second;
    const std::string file = fileOf(mDirector.resources(), path);
    // Entries go by the file's own name, so "x_right.ca" shares the one of "x.ca" unless it exists
    // itself.
    if (file != path)
        return animation(file);
    return mAnimations[file] = AnimationFile::load(mDirector.resources(), file);
}

void Library::releaseUnused()
{
    // A count of 1 is the map's own hold. The entry of a failed file is null and counts 0, so it
    // stays.
    std::erase_if(mAnimations, [](const auto& entry) { return entry.second.use_count() == 1; });
}

} // namespace zarn
