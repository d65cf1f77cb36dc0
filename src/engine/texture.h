#pragma once

#include "engine/image.h"

#include <map>
#include <memory>
#include <set>
#include <span>
#include <string>

namespace engine {

class Resources;
class Texture;
using TexturePtr = std::shared_ptr<const Texture>;

// A picture that can be drawn. It never changes, and keeps its pixels or their file, so
// that it comes back by itself when a phone has taken the graphics memory away.
class Texture {
public:
    // `density` is the image's pixels a design unit; `file` is where it can be read again.
    static TexturePtr create(Image image, float density = 1, std::filesystem::path file = {});
    Texture(Image image, float density, std::filesystem::path file);

    // A spare row follows its last one, so that a painter may read ahead without looking.
    const Image& image() const
    {
        if (mImage.pixels.empty())
            readAgain();
        return mImage;
    }
    PixelRect bounds() const { return mImage.bounds(); }
    float density() const { return mDensity; }
    Size size() const { return {float(mImage.width) / mDensity, float(mImage.height) / mDensity}; }

    // The memory of its pixels, with the copies below.
    std::size_t bytes() const;

    // Said when a frame notes it. The cache then has its pixels there before a painter gets it.
    void keepForPainting() const { mIsPainted = true; }
    // For what that was said since the last call.
    enum class Painted { Nothing, HalvedCopy, Itself };
    Painted takePainted() const;

    // Gives up its own pixels until they are needed, if they have a file. The copies stay: a small
    // window paints only the halved one, which is a fifth of the memory.
    void dropPixels() const;
    void dropCopies() const { mHalved = mGreyed = nullptr; }
    bool hasPixels() const { return !mImage.pixels.empty(); }

    // Made at first use and kept: the picture at half its pixels, and without its colours.
    const TexturePtr& halved() const;
    const TexturePtr& greyed() const;

    // The columns of a row that hold anything.
    struct RowExtent {
        int begin = 0;
        int end = 0;
    };
    const std::vector<RowExtent>& rowExtents() const;

private:
    void pad() const;
    void readAgain() const;

    mutable Image mImage;
    float mDensity;
    std::filesystem::path mFile;
    mutable bool mIsPainted = false;
    mutable TexturePtr mHalved;
    mutable TexturePtr mGreyed;
    mutable std::vector<RowExtent> mRowExtents;
};

// A texture or a part of one, with what the art says about it. An empty one draws nothing.
struct SpriteFrame {
    TexturePtr texture;
    PixelRect pixels;
    // The anchor that a sprite of it starts with.
    Vec2 pivot{0.5f, 0.5f};
    Insets insets;

    SpriteFrame() = default;
    SpriteFrame(TexturePtr whole);
    SpriteFrame(TexturePtr texture, PixelRect pixels, Vec2 pivot = {0.5f, 0.5f});

    explicit operator bool() const { return texture != nullptr; }
    // In design units.
    Size size() const;
    // Its own insets, or a third of it on each side when it has none.
    Insets sliceInsets() const;
    bool operator==(const SpriteFrame&) const = default;
};

// Pictures shown one after the other; `act::animate` plays them.
struct FrameAnimation {
    std::vector<SpriteFrame> frames;
    double delayPerFrame = 0.1;
    int loops = 1;
    bool restoresOriginalFrame = false;
};

// Loads each picture once. A PNG file may state its density, pivot and insets in a text chunk
// named "nimbrel": "density=2 pivot=0.5,0.12 insets=22,30,22,28".
//
// Above its budget the cache forgets the pictures that nothing shows or holds, those unused for
// longest first. If those that are held come to a third more, the ones that were not painted
// for longest give up their pixels: those of hidden and covered screens.
class TextureCache {
public:
    explicit TextureCache(const Resources& resources);

    // Empty when the file is missing or broken; that is logged once and kept in `missing`.
    SpriteFrame frame(std::string_view path);
    // The same without complaint, for a picture that need not exist.
    SpriteFrame optionalFrame(std::string_view path);
    // Decodes those that are not loaded yet a few at a time, and returns when all are there.
    void loadTogether(std::span<const std::string_view> paths);
    const std::set<std::string, std::less<>>& missing() const { return mMissing; }

    void addAnimation(std::string name, FrameAnimation animation);
    const FrameAnimation* animation(std::string_view name) const;

    // Every picture that is asked for from now on stays whole, whatever the budget, until
    // `releaseUnused`: for a scene that must not wait for a file.
    void keepWhatIsAskedFor() { mKeepsWhatIsAskedFor = true; }
    // Forgets every picture that nothing shows or holds.
    void releaseUnused();
    // What the last frames did not show gives up its pixels and its copies: before a scene that
    // needs much memory.
    void dropUnshown();
    // Between noting a frame and painting it. Reads again, side by side, what it shows and has no
    // pixels.
    void noteFrame();
    std::size_t size() const { return mFrames.size(); }
    std::size_t bytes() const;
    void setBudget(std::uint32_t bytes) { mBudget = bytes; }

private:
    struct Entry {
        SpriteFrame frame;
        std::uint64_t lastUse = 0;
        // Since it was last asked for or painted: at its full size, and at any.
        std::uint64_t idleFrames = 0;
        std::uint64_t unshownFrames = 0;
        bool isKept = false;
    };

    SpriteFrame read(std::string_view path) const;
    void keep(std::string_view path, const SpriteFrame& frame);
    void noteUse(Entry& entry);
    // For `coming` more bytes, also at the cost of pictures that were idle for `idleFrames`.
    void makeRoom(std::size_t coming, std::uint64_t idleFrames);
    void forgetUnused(std::size_t excess);
    void dropIdlePixels(std::size_t excess, std::uint64_t idleFrames);

    const Resources& mResources;
    std::uint32_t mBudget;
    bool mKeepsWhatIsAskedFor = false;
    std::uint64_t mUses = 0;
    std::map<std::string, Entry, std::less<>> mFrames;
    std::map<std::string, FrameAnimation, std::less<>> mAnimations;
    std::set<std::string, std::less<>> mMissing;
};

} // namespace engine
