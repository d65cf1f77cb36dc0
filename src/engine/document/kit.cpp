/*
 * Rewrites XML elements before nodes are made from them. `Kit::use` and `Kit::learn` collect
 * styles and widgets, and `Kit::resolve` then applies them to one element until its name is no
 * longer a widget's. Definitions must therefore be learned before the elements that need them are
 * resolved. `unrolled` turns a repeat into its copies, and `resolveShares` turns percentages into
 * lengths once the parent's size is known. Both work on copies or on the element passed in, not on
 * the kit.
 */
#include "engine/document/kit.h"

#include "base/strings.h"

#include <fmt/core.h>

#include <utility>

namespace engine {
namespace {

// Bounds both the styles that build on styles and the widgets made of widgets, so that a circle
// ends in an error instead of running on.
constexpr int kDeepest = 16;
constexpr int kMostRepeats = 1000;

using Parameters = std::map<std::string, std::string>;

// Replaces "{name}" by the parameter's value and tells whether it did so. With n = 12, "x{n}y"
// becomes "x12y", and the search goes on behind the 12, so inserted text is not expanded again. An
// unknown name stays as written, which lets the "{n}" of a repeat pass through a widget that has
// no such parameter.
bool substitute(std::string& text, const Parameters& parameters)
{
    bool replaced = false;
    for (std::size_t open = 0; (open = text.find('{', open)) != text.npos;) {
        const std::size_t length = text.find('}', open) - open;
        const auto parameter = parameters.find(text.substr(open + 1, length - 1));
        if (parameter == parameters.end()) {
            ++open;
            continue;
        }
        text.replace(open, length + 1, parameter->second);
        open += parameter->second.size();
        replaced = true;
    }
    return replaced;
}

// An attribute that an empty parameter leaves empty counts as not written.
void substitute(XmlElement& element, const Parameters& parameters)
{
    // An empty "if" has to stay, because `Kit::resolve` takes it as a no; dropping it would bring
    // the element back. An attribute that was written empty, with nothing replaced in it, stays
    // too.
    for (XmlElement::Attribute& attribute : std::exchange(element.attributes, {}))
        if (!substitute(attribute.value, parameters) || !attribute.value.empty() ||
            attribute.name == "if")
            element.attributes.push_back(std::move(attribute));
    substitute(element.content, parameters);
    for (XmlElement& child : element.children)
        substitute(child, parameters);
}

// Puts the content where the first slot stands, looking through the direct children before going
// deeper. One slot is filled and the search ends; empty content just removes it.
bool fillSlot(XmlElement& element, const std::vector<XmlElement>& content)
{
    auto& children = element.children;
    const auto slot = std::ranges::find(children, "slot", &XmlElement::name);
    if (slot != children.end()) {
        children.insert(children.erase(slot), content.begin(), content.end());
        return true;
    }
    return std::ranges::any_of(children,
                               [&](XmlElement& child) { return fillSlot(child, content); });
}

// The widget's body in the place of `use`, so that mistakes are reported where it is used.
void expand(XmlElement& use, const XmlElement& widget)
{
    // The widget's attributes declare its parameters, and their values are the defaults. With
    // label="OK" on the widget, a use without `label` gets "OK".
    Parameters parameters;
    for (const XmlElement::Attribute& parameter : widget.attributes)
        if (parameter.name != "name")
            parameters[parameter.name] = use.text(parameter.name, parameter.value);

    XmlElement body = widget.children.front();
    // Comes before anything of the use is merged in, so braces in the use's own attributes and
    // children are not filled with this widget's parameters.
    substitute(body, parameters);
    // What is not a parameter, such as `at`, goes to the body's outer element and replaces the
    // value there.
    for (const XmlElement::Attribute& attribute : use.attributes)
        if (!parameters.contains(attribute.name))
            body.set(attribute.name, attribute.value);
    if (!fillSlot(body, use.children))
        body.children.insert(body.children.end(), use.children.begin(), use.children.end());

    use.name = std::move(body.name);
    use.attributes = std::move(body.attributes);
    use.children = std::move(body.children);
    if (use.content.empty())
        use.content = std::move(body.content);
}

// Removes the attribute and returns its value. None means that it was not written, which `resolve`
// must tell apart from an empty value.
std::optional<std::string> take(XmlElement& element, std::string_view name)
{
    if (!element.has(name))
        return std::nullopt;
    std::string value = element.text(name);
    std::erase_if(element.attributes,
                  [&](const auto& attribute) { return attribute.name == name; });
    return value;
}

// With a whole of 200, "50%+10" gives 200 * 50 / 100 + 10 = 110, and "50%-10" gives 90. A word
// without a percent sign, or with parts that are not numbers, comes back unchanged.
std::string resolvedShare(const std::string& word, float whole)
{
    const auto pieces = split(word, '%');
    if (pieces.size() != 2)
        return word;
    const std::string_view rest = pieces[1].starts_with('+') ? pieces[1].substr(1) : pieces[1];
    const auto percent = parseNumber<float>(pieces[0]);
    const auto offset = rest.empty() ? 0.0f : parseNumber<float>(rest);
    return percent && offset ? fmt::format("{}", whole * *percent / 100 + *offset) : word;
}

} // namespace

Kit::Kit(const Resources& resources, std::string resourceRoot, std::shared_ptr<XmlErrors> errors)
    : mResources(resources), mResourceRoot(std::move(resourceRoot)), mErrors(std::move(errors))
{
}

void Kit::use(const std::string& path)
{
    // Entered before the file is loaded, so kits that use each other end here instead of loading
    // in a circle.
    if (!mUsed.insert(path).second)
        return;
    auto file = XmlElement::load(mResources, path, mErrors);
    if (!file)
        return;
    // `learn` takes out what it knows, so the children that remain are the strays.
    learn(*file);
    for (const XmlElement& stray : file->children)
        stray.error("a kit holds only <style>, <widget> and <use>");
}

// Moves the definitions out of the holder and leaves its other children in their order. A later
// definition replaces an earlier one of the same name, including one from a file used before it.
void Kit::learn(XmlElement& holder)
{
    for (XmlElement& child : std::exchange(holder.children, {})) {
        if (child.name == "use") {
            child.resourceRoot = mResourceRoot;
            use(child.path("file", mResources));
        } else if (child.name == "style") {
            mStyles[child.required("name")] = child;
        } else if (child.name != "widget") {
            holder.children.push_back(std::move(child));
        } else if (child.children.size() == 1) {
            // `expand` takes the first child as the body without checking, and relies on this
            // condition.
            mWidgets[child.required("name")] = child;
        } else {
            child.error("a widget holds exactly one element");
        }
    }
}

// Adds the attributes of the named styles and notes in `styled` which ones came from there. With
// style="a b", b is applied first, and a then fills just what is still absent.
void Kit::applyStyles(XmlElement& element, std::set<std::string>& styled, int depth) const
{
    const auto names = element.words("style");
    take(element, "style");
    // The element's own attributes win, then the later style.
    for (auto name = names.rbegin(); name != names.rend(); ++name) {
        const auto found = mStyles.find(*name);
        if (found == mStyles.end() || depth == kDeepest) {
            element.error(fmt::format("the style \"{}\" {}", *name,
                                      depth == kDeepest ? "uses itself" : "does not exist"));
            continue;
        }
        // A copy, so that a style's own styles are merged into it without changing the stored one.
        XmlElement style = found->second;
        std::set<std::string> inherited;
        applyStyles(style, inherited, depth + 1);
        for (const XmlElement::Attribute& attribute : style.attributes) {
            if (attribute.name == "name" || element.has(attribute.name))
                continue;
            element.set(attribute.name, attribute.value);
            styled.insert(attribute.name);
        }
    }
}

// None means that the element is to be left out. The condition is tested in each round, because a
// widget's body can bring an "if" of its own. Styles come before `expand`, so they can also fill
// the widget's parameters.
std::optional<std::set<std::string>> Kit::resolve(XmlElement& element) const
{
    std::set<std::string> styled;
    for (int depth = 0; depth < kDeepest; ++depth) {
        if (const auto condition = take(element, "if"); condition == "" || condition == "false")
            return std::nullopt;
        applyStyles(element, styled, 0);
        const auto widget = mWidgets.find(element.name);
        if (widget == mWidgets.end())
            return styled;
        expand(element, widget->second);
    }
    element.error(fmt::format("the widget <{}> is made of itself", element.name));
    return std::nullopt;
}

std::vector<XmlElement> unrolled(const XmlElement& repeat, Size parentSize)
{
    // A count of zero or less yields no copies.
    const int count = std::min(repeat.integer("count", 1), kMostRepeats);
    const int first = repeat.integer("from", 1);
    const int columns = repeat.integer("columns");
    const Vec2 step = repeat.point("step");

    std::vector<XmlElement> copies;
    for (int index = 0; index < count; ++index) {
        // With step {10, 20} and 3 columns, index 4 lies in column 1 of row 1, at {10, 20}.
        // Without columns it would lie at {40, 80}.
        const Vec2 offset =
            columns > 0 ? Vec2{step.x * float(index % columns), step.y * float(index / columns)}
                        : step * float(index);
        for (XmlElement copy : repeat.children) {
            // Widened before the addition, so a large `from` cannot overflow an int.
            substitute(copy, {{"n", std::to_string(std::int64_t(first) + index)}});
            // Must come before `at` is read as a point, since the offset is added to plain
            // numbers.
            resolveShares(copy, parentSize);
            const Vec2 at = copy.point("at") + offset;
            if (offset != Vec2{})
                copy.set("at", fmt::format("{} {}", at.x, at.y));
            copies.push_back(std::move(copy));
        }
    }
    return copies;
}

// Changes the element itself and not its children, whose shares refer to another parent. In a
// parent of 200 by 100, "50% 30" becomes "100 30".
void resolveShares(XmlElement& element, Size parentSize)
{
    for (const char* name : {"at", "size"}) {
        const auto attribute =
            std::ranges::find(element.attributes, name, &XmlElement::Attribute::name);
        if (attribute == element.attributes.end() ||
            attribute->value.find('%') == std::string::npos)
            continue;
        const auto words = element.words(name);
        // A single word is both front and back, so it counts for both axes: "50%" becomes "100 50"
        // in that parent. Longer lists stay as they are.
        if (words.size() <= 2)
            element.set(name, resolvedShare(words.front(), parentSize.width) + ' ' +
                                  resolvedShare(words.back(), parentSize.height));
    }
}

} // namespace engine
