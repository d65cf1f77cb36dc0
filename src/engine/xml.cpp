/*
 * Reads XML into a tree of elements that own their strings and know their file and line, then
 * gives out attributes as typed values. Getters fetch the text through `value`, which marks the
 * attribute as read; numbers and colours are turned by `parsed`, which reports a bad value and
 * returns the caller's fallback. `reportUnread` names what was not fetched, so it belongs after
 * the getters. The elements of one document share one error list.
 */
#include "engine/xml.h"

#include "base/log.h"
#include "base/strings.h"
#include "engine/resources.h"

#include <pugixml.hpp>

#include <cmath>

namespace engine {
namespace {

// No place, size or time is larger, and products of such numbers stay finite.
constexpr float kLargestNumber = 1e6f;
constexpr std::string_view kBlanks = " \t\r\n";

// The words are views into `text`, which must outlive them. Separators in a row count as one:
// split at commas and blanks, "568, 500" gives two words and no empty one.
std::vector<std::string_view> wordsOf(std::string_view text, std::string_view separators)
{
    std::vector<std::string_view> words;
    for (std::size_t at = 0; (at = text.find_first_not_of(separators, at)) != text.npos;) {
        words.push_back(text.substr(at, text.find_first_of(separators, at) - at));
        at += words.back().size();
    }
    return words;
}

// The list is also the memory of what was logged: the same line is neither logged nor kept twice,
// as when a wrong attribute is read again.
void report(XmlErrors& errors, std::string line)
{
    if (std::ranges::find(errors, line) != errors.end())
        return;
    logError("{}", line);
    errors.push_back(std::move(line));
}

} // namespace

// Copies pugixml's tree into elements that know their lines.
class XmlParser {
public:
    // `text` is only viewed and must outlast the parser; the elements copy what they need.
    XmlParser(std::string_view text, std::string_view fileName, std::shared_ptr<XmlErrors> errors)
        : mText(text), mFile(std::make_shared<std::string>(fileName)), mErrors(std::move(errors))
    {
    }

    std::optional<XmlElement> parse()
    {
        pugi::xml_document document;
        // pugixml counts a text without any element as a failure, so there is a root once this has
        // succeeded.
        const auto result = document.load_buffer(mText.data(), mText.size(),
                                                 pugi::parse_default | pugi::parse_trim_pcdata,
                                                 pugi::encoding_utf8);
        if (result)
            return convert(document.document_element(), 0);
        report(*mErrors,
               fmt::format("{}:{}: {}", *mFile, lineAt(result.offset), result.description()));
        return std::nullopt;
    }

private:
    static constexpr int kDeepest = 100;

    // Offsets come in rising order.
    int lineAt(std::ptrdiff_t offset)
    {
        // Goes on from where the last call stopped, so that the newlines of a document are counted
        // only once. A smaller offset gives the present line again.
        for (; mCounted < std::min(offset, std::ssize(mText)); ++mCounted)
            mLine += mText[std::size_t(mCounted)] == '\n';
        return mLine;
    }

    XmlElement convert(pugi::xml_node node, int depth)
    {
        XmlElement element;
        element.name = node.name();
        element.content = node.child_value();
        element.mFile = mFile;
        // Taken before the children, whose offsets lie further on, since `lineAt` cannot go back.
        // File, line and error list must be set before `error` is called below.
        element.mLine = lineAt(node.offset_debug());
        element.mErrors = mErrors;
        for (const pugi::xml_attribute attribute : node.attributes()) {
            // Reported, but not fatal: the later value wins.
            if (element.has(attribute.name()))
                element.error(fmt::format("\"{}\" is given twice", attribute.name()));
            element.set(attribute.name(), attribute.value());
        }
        // The root has depth 0. An element at depth 100 is kept without its children, which bounds
        // this recursion.
        if (depth == kDeepest) {
            element.error("elements are nested too deeply");
            return element;
        }
        for (const pugi::xml_node child : node.children())
            if (child.type() == pugi::node_element)
                element.children.push_back(convert(child, depth + 1));
        return element;
    }

    std::string_view mText;
    std::shared_ptr<const std::string> mFile;
    std::shared_ptr<XmlErrors> mErrors;
    std::ptrdiff_t mCounted = 0;
    int mLine = 1;
};

// All or nothing: "1 x" gives no result rather than 1. An empty text is not wrong but gives an
// empty list, so a caller who needs a certain count must check it.
std::optional<std::vector<float>> parseNumbers(std::string_view text)
{
    std::vector<float> numbers;
    for (const std::string_view word : wordsOf(text, " ,\t\r\n")) {
        const auto number = parseNumber<float>(word);
        // The negated `<=` also refuses NaN, which compares false with every number.
        if (!number || !(std::abs(*number) <= kLargestNumber))
            return std::nullopt;
        numbers.push_back(*number);
    }
    return numbers;
}

std::optional<XmlElement> XmlElement::load(const Resources& resources, std::string_view path,
                                           std::shared_ptr<XmlErrors> errors)
{
    if (const auto text = resources.read(path))
        return parse(*text, path, std::move(errors));
    // Takes the line when the caller passed no list, so that it is still logged.
    XmlErrors unheard;
    report(errors ? *errors : unheard, fmt::format("{}: no such file", path));
    return std::nullopt;
}

std::optional<XmlElement> XmlElement::parse(std::string_view text, std::string_view fileName,
                                            std::shared_ptr<XmlErrors> errors)
{
    // Without a caller's list the elements get one of their own, since `error` writes to it
    // unasked.
    return XmlParser(text, fileName, errors ? errors : std::make_shared<XmlErrors>()).parse();
}

const XmlElement::Attribute* XmlElement::find(std::string_view attribute) const
{
    const auto found = std::ranges::find(attributes, attribute, &Attribute::name);
    return found == attributes.end() ? nullptr : &*found;
}

// The pointer holds only until `attributes` changes.
const std::string* XmlElement::value(std::string_view attribute) const
{
    const Attribute* found = find(attribute);
    if (!found)
        return nullptr;
    found->read = true;
    return &found->value;
}

bool XmlElement::has(std::string_view attribute) const
{
    return find(attribute) != nullptr;
}

bool XmlElement::wasRead(std::string_view attribute) const
{
    const Attribute* found = find(attribute);
    return found && found->read;
}

std::string XmlElement::text(std::string_view attribute, std::string_view otherwise) const
{
    const std::string* found = value(attribute);
    return found ? *found : std::string(otherwise);
}

// An absent attribute is reported and gives an empty text; one that is present but empty passes
// without a report.
std::string XmlElement::required(std::string_view attribute) const
{
    if (!has(attribute))
        error(fmt::format("<{}> needs \"{}\"", name, attribute));
    return text(attribute);
}

// An absent attribute is no mistake and yields `otherwise` silently; only a text that `parse`
// refuses is reported, with `expected` as the hint.
template <class Value, class Parse>
Value XmlElement::parsed(std::string_view attribute, Value otherwise, std::string_view expected,
                         Parse parse) const
{
    const std::string* found = value(attribute);
    if (!found)
        return otherwise;
    const std::optional<Value> result = parse(*found);
    if (!result)
        rejectValue(attribute, expected);
    return result.value_or(otherwise);
}

// Exactly `count` numbers, or one that stands for all; empty when absent or wrong.
std::vector<float> XmlElement::tuple(std::string_view attribute, std::size_t count) const
{
    const auto parse = [count](std::string_view text) {
        auto numbers = parseNumbers(text);
        // For a count of 2, "3" becomes 3 and 3, while "1 2 3" is refused. A good tuple has at
        // least one number, so the callers take an empty one as the sign to fall back.
        if (numbers && numbers->size() == 1)
            numbers = std::vector(count, numbers->front());
        return numbers && numbers->size() == count ? numbers : std::nullopt;
    };
    return parsed(attribute, std::vector<float>(),
                  count == 1   ? "a number"
                  : count == 2 ? "two numbers"
                               : "four numbers",
                  parse);
}

float XmlElement::number(std::string_view attribute, float otherwise) const
{
    const auto found = tuple(attribute, 1);
    return found.empty() ? otherwise : found[0];
}

int XmlElement::integer(std::string_view attribute, int otherwise) const
{
    // Not held to `kLargestNumber`, unlike the getters that go through `parseNumbers`.
    return parsed(attribute, otherwise, "a whole number", parseNumber<int>);
}

bool XmlElement::flag(std::string_view attribute, bool otherwise) const
{
    return choice(attribute, {{"true", true}, {"false", false}}, otherwise);
}

std::vector<float> XmlElement::numbers(std::string_view attribute) const
{
    // Any count will do: an empty attribute gives an empty list without a report.
    return parsed(attribute, std::vector<float>(), "numbers", parseNumbers);
}

std::vector<std::string> XmlElement::words(std::string_view attribute) const
{
    // Has to outlive `found`, whose words point into it.
    const std::string all = text(attribute);
    const auto found = wordsOf(all, kBlanks);
    return {found.begin(), found.end()};
}

Vec2 XmlElement::point(std::string_view attribute, Vec2 otherwise) const
{
    const auto found = tuple(attribute, 2);
    return found.empty() ? otherwise : Vec2{found[0], found[1]};
}

Size XmlElement::size(std::string_view attribute, Size otherwise) const
{
    // A single number gives a square, as `point` uses it for both.
    const Vec2 found = point(attribute, {otherwise.width, otherwise.height});
    return {found.x, found.y};
}

Insets XmlElement::insets(std::string_view attribute, Insets otherwise) const
{
    const auto found = tuple(attribute, 4);
    return found.empty() ? otherwise : Insets{found[0], found[1], found[2], found[3]};
}

Color XmlElement::color(std::string_view attribute, Color otherwise) const
{
    return parsed(attribute, otherwise, "a colour", Color::parse);
}

// A leading slash means from the top; it is cut off and nothing is looked up. Otherwise
// `resourceRoot` goes in front, with no slash added, unless the path starts with it already or
// exists only without it. With the root "ui/", "a.png" becomes "ui/a.png", also when neither file
// exists.
std::string XmlElement::path(std::string_view attribute, const Resources& resources) const
{
    const std::string given = text(attribute);
    if (given.starts_with('/'))
        return given.substr(1);
    const bool fromTop = given.empty() || resourceRoot.empty() || given.starts_with(resourceRoot) ||
                         (!resources.exists(resourceRoot + given) && resources.exists(given));
    return fromTop ? given : resourceRoot + given;
}

const XmlElement* XmlElement::child(std::string_view childName) const
{
    const auto found = std::ranges::find(children, childName, &XmlElement::name);
    return found == children.end() ? nullptr : &*found;
}

// A known attribute is replaced in its place, so the order of the list stays as it was.
void XmlElement::set(std::string_view attribute, std::string value)
{
    const auto found = std::ranges::find(attributes, attribute, &Attribute::name);
    if (found == attributes.end())
        attributes.push_back({std::string(attribute), std::move(value)});
    else
        *found = {std::string(attribute), std::move(value)};
}

std::string XmlElement::where() const
{
    return fmt::format("{}:{}", *mFile, mLine);
}

void XmlElement::error(std::string_view message) const
{
    report(*mErrors, fmt::format("{}: {}", where(), message));
}

void XmlElement::rejectValue(std::string_view attribute, std::string_view expected) const
{
    error(fmt::format("{}=\"{}\" should be {}", attribute, text(attribute), expected));
}

// Looks at this element alone, not at its children. An attribute that was only tested with `has`,
// or taken straight from `attributes`, still counts as unread.
void XmlElement::reportUnread() const
{
    for (const Attribute& attribute : attributes)
        if (!attribute.read)
            error(fmt::format("<{}> has no attribute \"{}\"", name, attribute.name));
}

} // namespace engine
