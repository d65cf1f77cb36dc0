/*
 * Makes one node from one XML element. `ElementKinds::make` finds the factory by the element's
 * name, lets it build the node from the attributes of its kind, and then has `applyNodeAttributes`
 * set what nodes have in common. The two steps share `size`, `color` and `anchor` through the read
 * marks on the element: what the factory has read is skipped afterwards. Most other common
 * attributes fall back to the node's present value, so what a factory chose survives when the
 * document is silent.
 */
#include "engine/document/element_kinds.h"

#include "engine/control.h"
#include "engine/controls/widget_kinds.h"
#include "engine/director.h"
#include "engine/particles.h"
#include "engine/progress.h"
#include "engine/sprite.h"

#include <fmt/core.h>

namespace engine {
namespace {

std::unique_ptr<Node> makeSprite(Director& director, const XmlElement& element)
{
    auto sprite = director.make<Sprite>(imageOf(director, element));
    // Reading `size` here marks it as read, so `applyNodeAttributes` does not set a content size
    // on top of `keepSize`.
    if (element.has("size"))
        sprite->keepSize(element.size("size"));
    sprite->setFlippedX(element.flag("flip-x"));
    sprite->setFlippedY(element.flag("flip-y"));
    return sprite;
}

std::unique_ptr<Node> makeNineSlice(Director& director, const XmlElement& element)
{
    auto slices = director.make<NineSlice>(imageOf(director, element));
    // The slices' own insets are the fallback, so an element without the attribute keeps them.
    slices->setInsets(element.insets("insets", slices->insets()));
    return slices;
}

std::unique_ptr<Node> makeFill(Director& director, const XmlElement& element)
{
    // The layer takes the color as it is made. Being read here, it is not applied again through
    // `setColor`.
    return director.make<ColorLayer>(element.color("color"));
}

std::unique_ptr<Node> makeProgress(Director& director, const XmlElement& element)
{
    using enum Progress::Shape;
    const auto shape =
        element.choice("shape", {{"bar", Bar}, {"stretch", Stretch}, {"radial", Radial}}, Bar);
    auto progress = director.make<Progress>(imageOf(director, element), shape);
    progress->setReversed(element.flag("reversed"));
    progress->setPercent(element.number("percent"));
    return progress;
}

std::unique_ptr<Node> makeParticles(Director& director, const XmlElement& element)
{
    if (element.has("file"))
        return director.make<Particles>(element.path("file", director.resources()));
    return director.make<Particles>(element);
}

// "left", "top right" and so on; none when another word is among them.
std::optional<Hang> edgesOf(const XmlElement& element, std::string_view attribute)
{
    Hang edges;
    // Words add up, but "all" replaces what stood before it. "centre" is accepted and adds no
    // edge, so "centre top" means the same as "top".
    for (const std::string& word : element.words(attribute)) {
        if (word == "all")
            edges = kFillWindow;
        else if (word == "left" || word == "right")
            (word == "left" ? edges.left : edges.right) = true;
        else if (word == "top" || word == "bottom")
            (word == "top" ? edges.top : edges.bottom) = true;
        else if (word != "centre" && word != "center")
            return std::nullopt;
    }
    return edges;
}

Vec2 anchorOf(const XmlElement& element, Vec2 otherwise)
{
    const auto edges = edgesOf(element, "anchor");
    if (!edges)
        return element.point("anchor", otherwise);
    return {0.5f + 0.5f * float(edges->right - edges->left),
            0.5f + 0.5f * float(edges->top - edges->bottom)};
}

} // namespace

ElementKinds::ElementKinds(Director& director) : mDirector(director)
{
    add("node", [](Director& maker, const XmlElement&) { return maker.make<Node>(); });
    add("sprite", makeSprite);
    add("nine-slice", makeNineSlice);
    add("fill", makeFill);
    add("progress", makeProgress);
    add("particles", makeParticles);
    addWidgetKinds(*this);
}

void ElementKinds::add(std::string name, Factory factory)
{
    // A name that is added again replaces the earlier factory.
    mFactories[std::move(name)] = std::move(factory);
}

// The read marks stay on the element after a call. Unless they are cleared first, a second node
// from the same element would miss its size, color and anchor, because the first call had already
// read them.
std::unique_ptr<Node> ElementKinds::make(const XmlElement& element) const
{
    const auto factory = mFactories.find(element.name);
    if (factory == mFactories.end()) {
        element.error(fmt::format("there is no element <{}>", element.name));
        return nullptr;
    }
    // The same element may be made many times, and each time the factory has its say first.
    for (const XmlElement::Attribute& attribute : element.attributes)
        if (attribute.name == "size" || attribute.name == "color" || attribute.name == "anchor")
            attribute.read = false;

    auto node = factory->second(mDirector, element);
    // A factory may return none after reporting why, and that result is passed on as it is.
    if (node)
        applyNodeAttributes(element, *node);
    return node;
}

std::string imageOf(Director& director, const XmlElement& element, std::string_view attribute)
{
    const std::string path = element.path(attribute, director.resources());
    // An element that names no picture passes without an error. For a path without a frame the
    // mistake is reported, and the factories above still make their node, with an empty path.
    if (path.empty() || director.textures().frame(path))
        return path;
    element.error(fmt::format("there is no picture \"{}\"", path));
    return {};
}

void applyNodeAttributes(const XmlElement& element, Node& node)
{
    // True for an attribute that is written and that the factory did not read. It must be asked
    // before the value is fetched, since fetching sets the mark.
    const auto isLeftOver = [&](std::string_view name) {
        return element.has(name) && !element.wasRead(name);
    };
    if (isLeftOver("size"))
        node.setContentSize(element.size("size", node.contentSize()));
    if (isLeftOver("color"))
        node.setColor(element.color("color"));
    if (isLeftOver("anchor"))
        node.setAnchor(anchorOf(element, node.anchor()));

    node.setName(element.text("name", node.name()));
    node.setTag(element.integer("tag", node.tag()));
    node.setZOrder(element.integer("z", node.zOrder()));
    node.setPosition(element.point("at", node.position()));
    node.setScale(element.point("scale", node.scale()));
    node.setRotation(element.number("rotation", node.rotation()));
    node.setSkew(element.point("skew", node.skew()));
    node.setAlpha(element.number("alpha", node.alpha()));
    node.setVisible(element.flag("visible", node.isVisible()));
    node.setGrey(element.flag("grey", node.isGrey()));
    node.setAdditive(element.flag("additive", node.isAdditive()));
    node.setClips(element.flag("clip", node.clips()));
    // These two have no present value as a fallback, so they are set just when written.
    if (element.has("glides"))
        node.setGlides(element.flag("glides"));
    if (element.has("cascade"))
        node.setCascades(element.flag("cascade", true));
    if (auto* control = dynamic_cast<Control*>(&node))
        control->setEnabled(element.flag("enabled", control->isEnabled()));

    // Without the attribute there are no words, so `edges` holds a value and no error arises. The
    // second test then leaves the node's own hang alone.
    if (const auto edges = edgesOf(element, "hang"); !edges)
        element.error("\"hang\" takes the words left, right, top, bottom and all");
    else if (element.has("hang"))
        node.setHang(*edges);
}

} // namespace engine
