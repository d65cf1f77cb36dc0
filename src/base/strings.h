#pragma once

#include <charconv>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The pieces between separators, empty ones too; an empty text is one empty piece.
inline std::vector<std::string_view> split(std::string_view text, char separator,
                                           std::size_t expected = 4)
{
    std::vector<std::string_view> pieces;
    pieces.reserve(expected);
    for (std::size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        pieces.push_back(text.substr(0, end));
    pieces.push_back(text);
    return pieces;
}

// The number that the whole text spells, if it does and the type can hold it.
template <class Number = int>
std::optional<Number> parseNumber(std::string_view text)
{
    Number number{};
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    if (error != std::errc{} || stop != end)
        return std::nullopt;
    return number;
}

// Only the ASCII letters change.
inline std::string lowerCase(std::string_view text)
{
    std::string lower(text);
    for (char& letter : lower)
        if (letter >= 'A' && letter <= 'Z')
            letter += 'a' - 'A';
    return lower;
}
