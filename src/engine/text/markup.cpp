/*
 * Turns UTF-8 text with colour tags into letters and one optional colour for each. The parser
 * walks from the front: a "<" that opens a valid tag changes the current colour, and anything else
 * is copied as a run up to the next "<". The helpers cut what they accept off the view they are
 * given, so a tag is tried on a copy and the text stays whole when it fails.
 */
#include "engine/text/markup.h"

#include "base/utf8.h"

#include <charconv>
#include <cstdint>

namespace engine {
namespace {

// Takes one of `choices` off the front, with any blanks before it.
bool take(std::string_view& text, std::string_view choices)
{
    const std::size_t at = text.find_first_not_of(' ');
    if (at == std::string_view::npos || choices.find(text[at]) == std::string_view::npos)
        return false;
    text.remove_prefix(at + 1);
    return true;
}

void skipAll(std::string_view& text, char letter)
{
    while (text.starts_with(letter))
        text.remove_prefix(1);
}

std::optional<Color> takeColor(std::string_view& text)
{
    constexpr std::size_t kDigits = 8;
    skipAll(text, ' ');
    if (text.size() < kDigits)
        return std::nullopt;
    std::uint32_t value = 0;
    const char* const end = text.data() + kDigits;
    // Stops short of the end at the first letter that is no hex digit, so fewer than eight digits
    // are no colour.
    if (std::from_chars(text.data(), end, value, 16).ptr != end)
        return std::nullopt;
    text.remove_prefix(kDigits);
    // "FF000080" gives the colour FF0000 with the alpha 80.
    return Color::rgb(value >> 8, value & 0xFF);
}

// When a tag stands at the front of `text`, takes it off and makes `color` what it asks for.
bool takeTag(std::string_view& text, std::optional<Color>& color)
{
    std::string_view rest = text;
    skipAll(rest, '<');
    const bool closing = take(rest, "/");
    if (!take(rest, "cC"))
        return false;

    std::optional<Color> opened;
    if (!closing && !(take(rest, "=") && (opened = takeColor(rest))))
        return false;
    // An opening tag may lack its bracket, so "<c=FF0000FFHi" still colours "Hi". A closing one
    // may not, and "</c" stays text.
    if (take(rest, ">"))
        skipAll(rest, '>');
    else if (closing)
        return false;

    text = rest;
    color = opened;
    return true;
}

} // namespace

MarkedText parseMarkup(std::string_view text)
{
    MarkedText marked;
    std::optional<Color> color;
    while (!text.empty()) {
        if (text.front() == '<' && takeTag(text, color))
            continue;
        // The search starts behind the first letter, because a "<" that began no tag must be taken
        // as text. From 0 the run would be empty and the loop would not end.
        const std::string_view run = text.substr(0, text.find('<', 1));
        marked.letters += utf8::decode(run);
        marked.colors.resize(marked.letters.size(), color);
        text.remove_prefix(run.size());
    }
    return marked;
}

MarkedText plainText(std::string_view text)
{
    MarkedText marked{utf8::decode(text), {}};
    marked.colors.resize(marked.letters.size());
    return marked;
}

} // namespace engine
