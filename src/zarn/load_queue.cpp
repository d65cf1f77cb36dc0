#include "zarn/load_queue.h"

#include "engine/canvas.h"
#include "engine/sprite.h"
#include "zarn/library.h"

namespace zarn {

using namespace engine;

namespace {

// Reading an animation file takes about as long as decoding so many pixels.
constexpr int kFileCost = 10'000;

int pixelsOf(const Texture& texture)
{
    return texture.bounds().width * texture.bounds().height;
}

} // namespace

void LoadQueue::addAnimation(std::string_view path)
{
    if (const auto [file, isNew] = mAdded.emplace(path); isNew)
        mJobs.push_back([path = *file](LoadQueue& queue) { return queue.loadAnimation(path); });
}

void LoadQueue::addPicture(std::string_view path)
{
    if (const auto [file, isNew] = mAdded.emplace(path); isNew)
        mJobs.push_back([path = *file](LoadQueue& queue) { return queue.loadPicture(path); });
}

void LoadQueue::addNode(std::function<std::unique_ptr<Node>()> make)
{
    mJobs.push_back([make](LoadQueue& queue) {
        const auto node = make();
        const int pixels = queue.prepareForPainting(*node);
        node->setScale(2); // a close-up needs all its pixels
        queue.prepareForPainting(*node);
        return pixels;
    });
}

bool LoadQueue::step(int pixels)
{
    // Nothing shows these pictures yet, so the cache would drop them to make room for each other.
    if (!mJobs.empty())
        mDirector.textures().keepWhatIsAskedFor();
    while (pixels > 0 && !mJobs.empty()) {
        const Job job = std::move(mJobs.front());
        mJobs.pop_front();
        pixels -= job(*this);
    }
    return mJobs.empty();
}

int LoadQueue::loadAnimation(const std::string& path)
{
    if (const auto file = mDirector.shared<Library>().animation(path))
        addPartsOf(file->pieces);
    return kFileCost;
}

void LoadQueue::addPartsOf(const std::vector<AnimationFile::Piece>& pieces)
{
    for (const AnimationFile::Piece& piece : pieces) {
        if (piece.element.name == "animation")
            addAnimation(piece.element.text("file"));
        else if (piece.element.name == "sprite" && piece.element.has("image"))
            addPicture(piece.element.path("image", mDirector.resources()));
        addPartsOf(piece.children);
    }
}

int LoadQueue::loadPicture(const std::string& path)
{
    const std::size_t known = mDirector.textures().size();
    Sprite sprite(mDirector, path);
    prepareForPainting(sprite);
    return mDirector.textures().size() > known ? pixelsOf(*sprite.frame().texture) : 0;
}

int LoadQueue::prepareForPainting(Node& node)
{
    // Noting a picture picks its resolution, and makes the smaller copy if it needs one.
    constexpr PixelRect kEverywhere{-100'000, -100'000, 200'000, 200'000};
    DrawList list;
    Canvas canvas(list, {.transform = mDirector.worldToPixels(), .clip = kEverywhere});
    node.visit(canvas);

    std::set<const Texture*> textures;
    int pixels = 0;
    for (const DrawCommand& command : list) {
        if (!command.texture || !textures.insert(command.texture.get()).second)
            continue;
        command.texture->image(); // it may have given up its pixels
        command.texture->rowExtents();
        pixels += pixelsOf(*command.texture);
    }
    return pixels;
}

} // namespace zarn
