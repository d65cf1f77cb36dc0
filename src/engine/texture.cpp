#include "engine/texture.h"

#include "base/files.h"
#include "base/log.h"
#include "base/strings.h"
#include "engine/png_chunks.h"
#include "engine/resources.h"
#include "engine/xml.h"

#include <algorithm>
#include <future>
#include <utility>

namespace engine {
namespace {

constexpr std::size_t kDefaultBudget = 56 << 20;

// The text of the PNG chunk in which the art states a picture's facts.
std::string_view factsOf(std::string_view png)
{
    using namespace std::string_view_literals;
    constexpr std::string_view kKeyword = "nimbrel\0"sv;
    for (const auto& [type, data] : pngChunks(png))
        if (type == "tEXt" && data.starts_with(kKeyword))
            return data.substr(kKeyword.size());
    return {};
}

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
    const std::size_t padded = std::size_t(mImage.width) * (mImage.height + 1) + kReadAhead;
    // Growing alone would double the memory.
    mImage.pixels.reserve(padded);
    mImage.pixels.resize(padded);
}

void Texture::readAgain() const
{
    auto image = Image::load(mFile);
    if (image && image->bounds() == bounds())
        mImage = std::move(*image);
    else
        logWarning("The picture {} has changed or gone, and stays blank", mFile.string());
    pad();
}

void Texture::keepForPainting() const
{
    image();
    mIsPainted = true;
}

void Texture::dropUnpainted() const
{
    if (!std::exchange(mIsPainted, false) && !mFile.empty())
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
    return insets != Insets{} ? insets : Insets{width / 3, height / 3, width / 3, height / 3};
}

TextureCache::TextureCache(const Resources& resources)
    : mResources(resources), mBudget(kDefaultBudget)
{
}

SpriteFrame TextureCache::frame(std::string_view path)
{
    SpriteFrame found = optionalFrame(path);
    if (!found && !path.empty() && mMissing.emplace(path).second)
        logWarning("The picture \"{}\" is missing or broken", path);
    return found;
}

SpriteFrame TextureCache::optionalFrame(std::string_view path)
{
    if (const auto known = mFrames.find(path); known != mFrames.end()) {
        known->second.lastUse = ++mUses;
        return known->second.frame;
    }
    const SpriteFrame loaded = read(path);
    keep(path, loaded);
    return loaded;
}

void TextureCache::loadTogether(std::span<const std::string_view> paths)
{
    std::vector<std::pair<std::string_view, std::future<SpriteFrame>>> reading;
    for (const std::string_view path : paths)
        if (!mFrames.contains(path))
            reading.emplace_back(path, std::async([this, path] { return read(path); }));
    for (auto& [path, frame] : reading)
        keep(path, frame.get());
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
    mFrames.emplace(path, Entry{frame, ++mUses});
    keepToBudget();
}

std::size_t TextureCache::bytes() const
{
    std::size_t sum = 0;
    for (const auto& [path, entry] : mFrames)
        sum += entry.frame.texture->bytes();
    return sum;
}

void TextureCache::keepToBudget()
{
    std::size_t held = bytes();
    if (held <= mBudget)
        return;
    std::vector<decltype(mFrames)::iterator> unused;
    for (auto entry = mFrames.begin(); entry != mFrames.end(); ++entry) {
        if (entry->second.frame.texture.use_count() == 1)
            unused.push_back(entry);
        else
            entry->second.lastUse = mUses;
    }
    std::ranges::sort(unused, {}, [](const auto& entry) { return entry->second.lastUse; });
    for (auto entry = unused.begin(); entry != unused.end() && held > mBudget; ++entry) {
        held -= (*entry)->second.frame.texture->bytes();
        mFrames.erase(*entry);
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

void TextureCache::dropUnpainted()
{
    for (const auto& [path, entry] : mFrames)
        entry.frame.texture->dropUnpainted();
}

void TextureCache::releaseUnused()
{
    mBudget = kDefaultBudget;
    std::erase_if(mFrames,
                  [](const auto& entry) { return entry.second.frame.texture.use_count() == 1; });
}

} // namespace engine
