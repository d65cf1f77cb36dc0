/*
 * Reads a list of parts from XML and cuts the fill and the line of each out of one page. A missing
 * list or page ends the loading at once, while errors in single parts are gathered and tested at
 * the end, so one run can report several.
 */
#include "zarn/figure/dress.h"

namespace zarn {

using namespace engine;

namespace {

// "x y width height pivot-x pivot-y", in pixels from the page's top left.
SpriteFrame readFrame(const XmlElement& element, std::string_view attribute, const TexturePtr& page)
{
    // A part may lack either picture; the empty frame is no error.
    if (!element.has(attribute))
        return {};
    const std::vector<float> n = element.numbers(attribute);
    const auto inside = [](float from, float span, int limit) {
        return from >= 0 && span >= 1 && from + span <= float(limit);
    };
    // The count is tested first, since the other tests index into the numbers. A span of at least
    // 1 also keeps the divisions below from zero.
    if (n.size() != 6 || !inside(n[0], n[2], page->bounds().width) ||
        !inside(n[1], n[3], page->bounds().height)) {
        element.error("the part does not lie on the picture");
        return {};
    }
    // The pivot becomes a share of the size, with y from the bottom: 10 20 in a picture of 40 by
    // 80 gives 0.25 and 0.75.
    return {page, {int(n[0]), int(n[1]), int(n[2]), int(n[3])}, {n[4] / n[2], 1 - n[5] / n[3]}};
}

} // namespace

std::shared_ptr<const Dress> Dress::load(Director& director, std::string_view path)
{
    const auto root = XmlElement::load(director.resources(), std::string(path) + ".xml");
    if (!root)
        return nullptr;
    const TexturePtr page = director.textures().frame(pictureOf(path)).texture;
    if (!page)
        return nullptr;

    Dress dress{root->text("build"), root->number("size", 1), root->text("kind"),
                root->text("weapon"), root->flag("legless")};
    for (const XmlElement& element : root->children) {
        const Bone drawn{element.point("at"), element.number("angle"),
                         element.point("scale", {1, 1})};
        // Holds turn and stretch but no place, since the inverse below must undo only how the part
        // was drawn; the carrying bone gives the place.
        const Bone turned{{}, drawn.angle, drawn.scale * dress.size};
        dress.parts.push_back(
            {element.required("name"), readFrame(element, "fill", page),
             readFrame(element, "line", page), drawn,
             turned.transform().inverted().value_or(Affine{}) * Affine::scaling(1, -1)});
    }
    return root->errors().empty() ? std::make_shared<const Dress>(std::move(dress)) : nullptr;
}

const Dress::Part* Dress::part(std::string_view name) const
{
    const auto found = std::ranges::find(parts, name, &Part::name);
    return found == parts.end() ? nullptr : &*found;
}

} // namespace zarn
