// The numbers of a node that timelines change by name.

#include "engine/node.h"

namespace engine {
namespace {

// One row of the table: plain function pointers that read and write a property as a float,
// whatever type lies behind it.
struct Property {
    std::string_view name;
    float (*get)(const Node&);
    void (*set)(Node&, float);
};

template <class Number>
Number converted(float value)
{
    // Adding 0.5 before the cut rounds to the nearest, so 127.6 becomes 128, and the clamp holds
    // 300 at 255. Other types convert plainly: an int loses its fraction, 1.9 giving 1, and a bool
    // is true for anything but 0.
    if constexpr (std::is_same_v<Number, std::uint8_t>)
        return Number(std::clamp(value, 0.0f, 255.0f) + 0.5f);
    else
        return Number(value);
}

// The accessors are template arguments, so the lambdas capture nothing and can turn into the
// function pointers of Property.
template <class Number, Number (Node::*Get)() const, void (Node::*Set)(Number)>
constexpr Property whole(std::string_view name)
{
    return {name, [](const Node& node) { return float((node.*Get)()); },
            [](Node& node, float value) { (node.*Set)(converted<Number>(value)); }};
}

template <class Value, Value (Node::*Get)() const, void (Node::*Set)(Value), auto Field>
constexpr Property part(std::string_view name)
{
    return {name, [](const Node& node) { return float((node.*Get)().*Field); },
            [](Node& node, float number) {
                // The setter takes the whole value, so the present one is read first and a single
                // field replaced: setting "x" leaves y as it was.
                Value value = (node.*Get)();
                value.*Field = converted<std::remove_cvref_t<decltype(value.*Field)>>(number);
                (node.*Set)(value);
            }};
}

constexpr Property kProperties[] = {
    part<Vec2, &Node::position, &Node::setPosition, &Vec2::x>("x"),
    part<Vec2, &Node::position, &Node::setPosition, &Vec2::y>("y"),
    whole<float, &Node::alpha, &Node::setAlpha>("alpha"),
    whole<float, &Node::rotation, &Node::setRotation>("rotation"),
    part<Vec2, &Node::scale, &Node::setScale, &Vec2::x>("scale-x"),
    part<Vec2, &Node::scale, &Node::setScale, &Vec2::y>("scale-y"),
    part<Vec2, &Node::skew, &Node::setSkew, &Vec2::x>("skew-x"),
    part<Vec2, &Node::skew, &Node::setSkew, &Vec2::y>("skew-y"),
    part<Vec2, &Node::anchor, &Node::setAnchor, &Vec2::x>("anchor-x"),
    part<Vec2, &Node::anchor, &Node::setAnchor, &Vec2::y>("anchor-y"),
    part<Size, &Node::contentSize, &Node::setContentSize, &Size::width>("width"),
    part<Size, &Node::contentSize, &Node::setContentSize, &Size::height>("height"),
    part<Color, &Node::color, &Node::setColor, &Color::r>("red"),
    part<Color, &Node::color, &Node::setColor, &Color::g>("green"),
    part<Color, &Node::color, &Node::setColor, &Color::b>("blue"),
    whole<int, &Node::zOrder, &Node::setZOrder>("z"),
    whole<bool, &Node::isVisible, &Node::setVisible>("visible"),
    whole<bool, &Node::isGrey, &Node::setGrey>("grey"),
    whole<bool, &Node::isAdditive, &Node::setAdditive>("additive"),
};

const Property* propertyNamed(std::string_view name)
{
    // For an unknown name the search gives the end of the table, which must not be read.
    const Property* found = std::ranges::find(kProperties, name, &Property::name);
    return found == std::end(kProperties) ? nullptr : found;
}

} // namespace

// Progress and Particles test their own names first and pass the rest on to this. An unknown name
// changes nothing and gives false.
bool Node::setProperty(std::string_view name, float value)
{
    const Property* found = propertyNamed(name);
    if (found)
        found->set(*this, value);
    return found != nullptr;
}

std::optional<float> Node::property(std::string_view name) const
{
    const Property* found = propertyNamed(name);
    return found ? std::optional(found->get(*this)) : std::nullopt;
}

// A plain node has no property that takes text, so every name is refused.
bool Node::setTextProperty(std::string_view, std::string_view)
{
    return false;
}

} // namespace engine
