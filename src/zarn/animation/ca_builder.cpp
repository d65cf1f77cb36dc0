/*
 * Builds a `CA` by walking the pieces of its file, parents before children, and making a node for
 * each. Along the way it fills the lists that `CA` works through in every frame, such as gates,
 * slots, cameras and nested animations. The first node that cannot be made marks the builder as
 * broken; later pieces are then skipped and `build` returns null, so a caller gets a whole
 * animation or none.
 */
#include "zarn/animation/ca_builder.h"

#include "engine/document/element_kinds.h"
#include "zarn/animation/camera.h"
#include "zarn/animation/fighter_slot.h"
#include "zarn/library.h"
#include "zarn/zarn.h"

namespace zarn {

using namespace engine;

namespace {

// Deeper than this, a file nests itself.
constexpr int kDeepest = 4;
// `make` hands every name outside this list to `ElementKinds`, so a new kind of the animation's
// own needs an entry here as well as a branch in `makeOwnKind`.
constexpr std::string_view kOwnKinds[] = {"animation", "behind",  "bone",
                                          "camera",    "fighter", "layer"};

} // namespace

std::unique_ptr<CA> CABuilder::build(Director& director, std::string_view path, int depth)
{
    const auto file = director.shared<Library>().animation(path);
    if (!file)
        return nullptr;
    // The director shares the registry among all animations, and "figure" is the test for whether
    // it has been filled.
    if (!director.shared<ElementKinds>().has("figure"))
        addElementKinds(director);

    auto animation = director.make<CA>();
    animation->mFile = file;
    animation->centre();
    CABuilder builder(*animation, depth);
    for (const Piece& piece : file->pieces)
        builder.add(piece, animation->mContent);
    return builder.mIsBroken ? nullptr : std::move(animation);
}

void CABuilder::add(const Piece& piece, Node& parent)
{
    std::unique_ptr<Node> made = mIsBroken ? nullptr : make(piece);
    if (!made) {
        mIsBroken = true;
        return;
    }
    piece.element.reportUnread();

    Node* place = &parent;
    if (piece.session != 0 || piece.from > 0 || piece.until) {
        // The gate is a separate node, so that showing by time and session does not overwrite a
        // `visible` key of the piece itself. It takes the z order along, because it now stands
        // among the siblings in the piece's stead.
        place = &place->addChild(parent.director().make(), made->zOrder());
        // The pointer leads into the file's pieces, which live as long as the animation holds
        // `mFile`.
        mAnimation.mGates.push_back({place, &piece});
    }
    if (piece.element.name == "behind") {
        // This cover can be hidden without touching the node inside, which `CA::drawBehind` then
        // draws at another turn.
        place = &place->addChild(parent.director().make(), -1);
        mAnimation.mBehind.push_back(made.get());
    }
    Node& node = place->addChild(std::move(made));
    // Timelines look nodes up by id, callers by name. Of two nodes with the same name `emplace`
    // keeps the first.
    mAnimation.mPieces[piece.id] = node;
    if (!node.name().empty())
        mAnimation.mNamed.emplace(node.name(), node);
    if (piece.cycle)
        mAnimation.mCycles.push_back({piece.cycle, std::make_unique<TimelinePlayer>()});
    for (const Piece& child : piece.children)
        add(child, node.contentNode());
}

std::unique_ptr<Node> CABuilder::make(const Piece& piece)
{
    const XmlElement& element = piece.element;
    if (std::ranges::find(kOwnKinds, element.name) == std::end(kOwnKinds))
        return mAnimation.director().shared<ElementKinds>().make(element);

    std::unique_ptr<Node> node = makeOwnKind(piece);
    if (node) {
        node->setName(element.text("name"));
        node->setZOrder(element.integer("z"));
        node->setPosition(element.point("at"));
        node->setScale(element.point("scale", {1, 1}));
    }
    return node;
}

std::unique_ptr<Node> CABuilder::makeOwnKind(const Piece& piece)
{
    const XmlElement& element = piece.element;
    Director& director = mAnimation.director();
    if (element.name == "fighter") {
        auto slot = director.make<FighterSlot>(piece.isPlaced, element.number("glide"),
                                               element.flag("follows"));
        slot->setActing(piece.session == 0);
        mAnimation.mSlots.push_back({slot.get(), piece.session});
        return slot;
    }
    if (element.name == "bone") {
        if (mAnimation.mSlots.empty()) {
            element.error("a <bone> stands inside a <fighter>");
            return nullptr;
        }
        auto bone = director.make<BoneSlot>(element.words("is"));
        // Parents are made before their children, so a bone joins the slot made most recently.
        mAnimation.mSlots.back().bones.push_back(bone.get());
        return bone;
    }
    if (element.name == "camera") {
        auto camera = director.make<Camera>();
        mAnimation.mCameras.push_back(camera.get());
        return camera;
    }
    if (element.name == "layer") {
        auto layer = director.make<ParallaxLayer>(element.number("follow", 1));
        mAnimation.mLayers.push_back(layer.get());
        return layer;
    }
    return element.name == "animation" ? makeNested(piece) : director.make();
}

std::unique_ptr<Node> CABuilder::makeNested(const Piece& piece)
{
    const std::string path = piece.element.required("file");
    // Depths 0 to 4 are built, five animations in a chain. A file that nests itself fails at the
    // next level, and that failure passes up until the outermost build returns null.
    auto nested = mDepth < kDeepest ? build(mAnimation.director(), path, mDepth + 1) : nullptr;
    if (!nested) {
        piece.element.error("cannot nest " + path);
        return nullptr;
    }
    // The outer animation advances it from `CA::sync`; with its own timer still running it would
    // move twice in a frame.
    nested->mTimer.cancel();
    mAnimation.mNested.push_back({nested.get(), piece.from});
    return nested;
}

} // namespace zarn
