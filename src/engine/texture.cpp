/*
 * Decodes PNG files into textures and caches them by path within a memory budget. A texture loaded
 * from a file can drop its pixels and read them again later, while its size and the frames that
 * point to it stay valid. Once a frame, noteFrame collects what was painted; the counts it keeps
 * tell makeRoom and dropUnshown which pixels can go. Requests, loads and frames all update the
 * same entries, and only the decoding itself is spread over threads.
 */
#include "engine/texture.h"

#include "base/files.h"
#include "base/log.h"
#include "base/program.h"
#include "base/side_by_side.h"
#include "base/strings.h"
#include "engine/png_chunks.h"
#include "engine/resources.h"
#include "engine/xml.h"

#include <algorithm>
#include <utility>

namespace engine {
namespace {

constexpr std::uint32_t kDefaultBudget = 56 << 20;
// A picture that fades in is asked for some frames before it is painted.
constexpr std::uint64_t kFramesUntilIdle = 5;
// Below this, reading a picture again is not worth the memory.
constexpr std::size_t kLeastBytesToDrop = 32 << 10;
// Worth making room for, and worth giving back to the system.
constexpr std::size_t kLargeAmount = 2 << 20;
constexpr std::size_t kDecodingThreads = 3;

// The text of the PNG chunk in which the art states a picture's facts.
std::string_view factsOf(std::string_view png)
{
    using namespace std::string_view_literals;
    // The null that ends a PNG keyword belongs to the match. The sv suffix keeps it, where a view
    // made from a plain C string would stop before it.
    constexpr std::string_view kKeyword = "nimbrel\0"sv;
    for (const auto& [type, data] : pngChunks(png))
        if (type == "tEXt" && data.starts_with(kKeyword))
            return data.substr(kKeyword.size());
    return {};
}

// Looks through entries of the form key=numbers, set apart by blanks. One that does not parse or
// has another count of numbers is passed over, as if it were absent.
std::optional<std::vector<float>> fact(std::string_view facts, std::string_view key,
                                       std::size_t count)
{
    for (const std::string_view entry : split(facts, ' ')) {
        const auto sides = split(entry, '=');
        if (sides.size() != 2 || sides[0] != key)
            continue;
        if (auto numbers = parseNumbers(sides[1]); numbers && numbers->size() == count)
            return numbers;
    }
    return std::nullopt;
}

SpriteFrame decodeFrame(std::string_view png, const std::filesystem::path& file)
{
    auto image = Image::decode(png);
    if (!image)
        return {};
    const std::string_view facts = factsOf(png);
    const auto density = fact(facts, "density", 1);
    SpriteFrame frame(Texture::create(std::move(*image), density ? density->front() : 1, file));
    if (const auto pivot = fact(facts, "pivot", 2))
        frame.pivot = {(*pivot)[0], (*pivot)[1]};
    if (const auto insets = fact(facts, "insets", 4))
        frame.insets = {(*insets)[0], (*insets)[1], (*insets)[2], (*insets)[3]};
    return frame;
}

std::size_t wholeBytesOf(const TexturePtr& texture)
{
    // Reckoned from the bounds, which outlast the pixels, so it tells what a dropped picture will
    // need: 1024 by 1024 takes 4 MiB.
    return sizeof(std::uint32_t) * texture->bounds().width * texture->bounds().height;
}

} // namespace

TexturePtr Texture::create(Image image, float density, std::filesystem::path file)
{
    return std::make_shared<const Texture>(std::move(image), density, std::move(file));
}

Texture::Texture(Image image, float density, std::filesystem::path file)
    : mImage(std::move(image)), mDensity(density > 0 ? density : 1), mFile(std::move(file))
{
    pad();
}

void Texture::pad() const
{
    constexpr std::size_t kReadAhead = 8;
    // One more row and eight more pixels, all zero, follow the picture, so reads slightly past its
    // end stay inside the vector. A picture of 100 by 50 holds 100 * 51 + 8 = 5108 pixels.
    const std::size_t padded = std::size_t(mImage.width) * (mImage.height + 1) + kReadAhead;
    // Growing alone would double the memory.
    mImage.pixels.reserve(padded);
    mImage.pixels.resize(padded);
}

void Texture::readAgain() const
{
    auto image = Image::load(mFile);
    // Frames hold pixel rectangles within the old bounds, so a file of another size is refused.
    // The pixels are then still empty, and padding fills them with zeros.
    if (image && image->bounds() == bounds())
        mImage = std::move(*image);
    else
        logWarning("The picture {} has changed or gone, and stays blank", mFile.string());
    pad();
}

Texture::Painted Texture::takePainted() const
{
    // The copy is asked before the early return below, so that its mark is cleared as well and
    // does not count for a later frame.
    const bool asCopy = mHalved && mHalved->takePainted() != Painted::Nothing;
    if (std::exchange(mIsPainted, false))
        return Painted::Itself;
    return asCopy ? Painted::HalvedCopy : Painted::Nothing;
}

void Texture::dropPixels() const
{
    // Assigning a new vector frees the memory, which clear() would keep. A texture without a file,
    // such as a halved or greyed copy, could not be read again and keeps its pixels.
    if (!mFile.empty())
        mImage.pixels = std::vector<std::uint32_t>();
}

std::size_t Texture::bytes() const
{
    return mImage.pixels.size() * sizeof(std::uint32_t) + (mHalved ? mHalved->bytes() : 0) +
           (mGreyed ? mGreyed->bytes() : 0);
}

const TexturePtr& Texture::halved() const
{
    if (!mHalved)
        mHalved = create(image().halved(), mDensity / 2);
    return mHalved;
}

const TexturePtr& Texture::greyed() const
{
    if (!mGreyed)
        mGreyed = create(image().greyed(), mDensity);
    return mGreyed;
}

const std::vector<Texture::RowExtent>& Texture::rowExtents() const
{
    // Goes on after the rows measured so far. Once all are known no pixels are touched, so dropped
    // ones need not come back. A row of 6 with ink at 2 and 3 gives 2 to 4; an empty row gives 6
    // to 6.
    for (int y = int(mRowExtents.size()); y < mImage.height; ++y) {
        const std::uint32_t* row = image().row(y);
        RowExtent extent{0, mImage.width};
        while (extent.begin < extent.end && row[extent.begin] == 0)
            ++extent.begin;
        while (extent.begin < extent.end && row[extent.end - 1] == 0)
            --extent.end;
        mRowExtents.push_back(extent);
    }
    return mRowExtents;
}

SpriteFrame::SpriteFrame(TexturePtr whole) : texture(std::move(whole))
{
    if (texture)
        pixels = texture->bounds();
}

SpriteFrame::SpriteFrame(TexturePtr texture, PixelRect pixels, Vec2 pivot)
    : texture(std::move(texture)), pixels(pixels), pivot(pivot)
{
}

Size SpriteFrame::size() const
{
    if (!texture)
        return {};
    return {float(pixels.width) / texture->density(), float(pixels.height) / texture->density()};
}

Insets SpriteFrame::sliceInsets() const
{
    const auto [width, height] = size();
    // Without insets of its own a picture is cut in thirds: 90 by 60 gives 30, 20, 30 and 20.
    return insets != Insets{} ? insets : Insets{width / 3, height / 3, width / 3, height / 3};
}

TextureCache::TextureCache(const Resources& resources)
    : mResources(resources), mBudget(kDefaultBudget)
{
}

SpriteFrame TextureCache::frame(std::string_view path)
{
    SpriteFrame found = optionalFrame(path);
    // Failed pictures are not cached, so each request tries the file again, but the set lets the
    // warning through just once a path.
    if (!found && !path.empty() && mMissing.emplace(path).second)
        logWarning("The picture \"{}\" is missing or broken", path);
    return found;
}

SpriteFrame TextureCache::optionalFrame(std::string_view path)
{
    if (const auto known = mFrames.find(path); known != mFrames.end()) {
        noteUse(known->second);
        return known->second.frame;
    }
    const SpriteFrame loaded = read(path);
    keep(path, loaded);
    return loaded;
}

void TextureCache::loadTogether(std::span<const std::string_view> paths)
{
    // Each thread writes its own slot and merely looks into the map, which changes only after all
    // have finished. The slots also hold the textures, so making room for one does not throw out
    // another of the same batch.
    std::vector<SpriteFrame> frames(paths.size());
    const auto decode = [&](std::size_t index) {
        if (!mFrames.contains(paths[index]))
            frames[index] = read(paths[index]);
    };
    sideBySide(paths.size(), decode, kDecodingThreads);
    for (std::size_t index = 0; index < paths.size(); ++index)
        keep(paths[index], frames[index]);
}

SpriteFrame TextureCache::read(std::string_view path) const
{
    const auto file = mResources.find(path);
    const auto bytes = file ? readFile(*file) : std::nullopt;
    return bytes ? decodeFrame(*bytes, *file) : SpriteFrame();
}

void TextureCache::keep(std::string_view path, const SpriteFrame& frame)
{
    if (!frame)
        return;
    // A path that is already known keeps its first entry, so a picture named twice in a batch
    // leaves one texture in the cache.
    noteUse(mFrames.emplace(path, Entry{frame}).first->second);
    makeRoom(0, kFramesUntilIdle);
}

void TextureCache::noteUse(Entry& entry)
{
    // A running number serves as the clock: the lower it is, the longer ago the entry was used.
    entry.lastUse = ++mUses;
    entry.idleFrames = entry.unshownFrames = 0;
    entry.isKept = mKeepsWhatIsAskedFor;
}

void TextureCache::noteFrame()
{
    using enum Texture::Painted;
    std::vector<TexturePtr> dropped;
    std::size_t coming = 0;
    for (auto& [path, entry] : mFrames) {
        const Texture& texture = *entry.frame.texture;
        const Texture::Painted painted = texture.takePainted();
        // When only the halved copy was painted, the picture itself counts as idle but not as
        // unshown. Its own pixels may then go in dropIdlePixels, while dropUnshown, which discards
        // copies too, leaves it alone.
        entry.idleFrames = painted == Itself ? 0 : entry.idleFrames + 1;
        entry.unshownFrames = painted != Nothing ? 0 : entry.unshownFrames + 1;
        if (painted == Itself && !texture.hasPixels()) {
            entry.isKept = mKeepsWhatIsAskedFor;
            // Holding the texture here also keeps forgetUnused from erasing its entry before it is
            // decoded.
            dropped.push_back(entry.frame.texture);
            coming += wholeBytesOf(entry.frame.texture);
        }
    }
    // Only for a change of screen: the frames of an animation must not push each other out.
    if (coming >= kLargeAmount)
        makeRoom(coming, 1);
    // The largest first, so that the threads end at about the same time.
    std::ranges::sort(dropped, std::greater(), wholeBytesOf);
    const auto decode = [&](std::size_t index) { dropped[index]->image(); };
    sideBySide(dropped.size(), decode, kDecodingThreads);
}

void TextureCache::dropUnshown()
{
    for (const auto& [path, entry] : mFrames) {
        const Texture& texture = *entry.frame.texture;
        // Entries stay in the map with their textures, so frames held elsewhere remain usable.
        if (entry.unshownFrames < kFramesUntilIdle || texture.bytes() < kLeastBytesToDrop)
            continue;
        texture.dropPixels();
        texture.dropCopies();
    }
}

std::size_t TextureCache::bytes() const
{
    std::size_t sum = 0;
    for (const auto& [path, entry] : mFrames)
        sum += entry.frame.texture->bytes();
    return sum;
}

void TextureCache::makeRoom(std::size_t coming, std::uint64_t idleFrames)
{
    const std::size_t before = bytes();
    // Works in two steps. Above the budget, entries that nobody else holds are forgotten; pixels
    // of pictures still held are dropped only above four thirds of it. With the default of 56 MiB
    // the second step starts at about 74.7 MiB.
    if (before + coming <= mBudget)
        return;
    forgetUnused(before + coming - mBudget);
    const std::size_t most = std::size_t(mBudget) * 4 / 3;
    if (const std::size_t wanted = bytes() + coming; wanted > most)
        dropIdlePixels(wanted - most, idleFrames);
    // While pictures are being kept, freed memory is not handed back here; releaseUnused does that
    // at the end.
    if (!mKeepsWhatIsAskedFor && before - bytes() >= kLargeAmount)
        returnFreeMemory();
}

void TextureCache::forgetUnused(std::size_t excess)
{
    std::vector<decltype(mFrames)::iterator> unused;
    for (auto entry = mFrames.begin(); entry != mFrames.end(); ++entry) {
        // A count of 1 means that the cache is the last owner. Entries in use get the current
        // number instead, so that after their release they rank as recently used.
        if (entry->second.frame.texture.use_count() == 1 && !entry->second.isKept)
            unused.push_back(entry);
        else
            entry->second.lastUse = mUses;
    }
    std::ranges::sort(unused, {}, [](const auto& entry) { return entry->second.lastUse; });
    std::size_t freed = 0;
    for (auto entry = unused.begin(); entry != unused.end() && freed < excess; ++entry) {
        freed += (*entry)->second.frame.texture->bytes();
        // Iterators to the other entries are still needed after this, so the map must keep them
        // valid when one is erased.
        mFrames.erase(*entry);
    }
}

void TextureCache::dropIdlePixels(std::size_t excess, std::uint64_t idleFrames)
{
    std::vector<const Entry*> idle;
    for (const auto& [path, entry] : mFrames)
        if (!entry.isKept && entry.idleFrames >= idleFrames &&
            entry.frame.texture->bytes() >= kLeastBytesToDrop)
            idle.push_back(&entry);
    std::ranges::stable_sort(idle, std::greater(), &Entry::idleFrames);
    std::size_t freed = 0;
    for (auto entry = idle.begin(); entry != idle.end() && freed < excess; ++entry) {
        const Texture& texture = *(*entry)->frame.texture;
        // Measured before and after, since copies and pictures without a file keep their bytes: 5
        // MiB with a copy of 1 MiB frees 4.
        freed += texture.bytes();
        texture.dropPixels();
        freed -= texture.bytes();
    }
}

void TextureCache::addAnimation(std::string name, FrameAnimation animation)
{
    mAnimations[std::move(name)] = std::move(animation);
}

const FrameAnimation* TextureCache::animation(std::string_view name) const
{
    const auto found = mAnimations.find(name);
    return found == mAnimations.end() ? nullptr : &found->second;
}

void TextureCache::releaseUnused()
{
    // Lifts the protection from all entries first, then erases those that only the cache holds,
    // whatever the budget.
    mKeepsWhatIsAskedFor = false;
    for (auto& [path, entry] : mFrames)
        entry.isKept = false;
    std::erase_if(mFrames,
                  [](const auto& entry) { return entry.second.frame.texture.use_count() == 1; });
    returnFreeMemory();
}

} // namespace engine
