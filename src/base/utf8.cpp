#include "base/utf8.h"

#include <bit>

namespace utf8 {

std::optional<char32_t> takeCharacter(std::string_view& text)
{
    const auto lead = static_cast<unsigned char>(text.front());
    text.remove_prefix(1);
    if (lead < 0x80)
        return lead;

    const std::size_t following = std::countl_one(lead) - 1;
    if (following < 1 || following > 3 || following > text.size())
        return std::nullopt;
    char32_t character = lead & (0x3F >> following);
    for (char byte : text.substr(0, following)) {
        if ((byte & 0xC0) != 0x80)
            return std::nullopt;
        character = character << 6 | (byte & 0x3F);
    }

    constexpr char32_t kSmallest[] = {0, 0x80, 0x800, 0x10000};
    const bool isSurrogate = character >= 0xD800 && character <= 0xDFFF;
    if (character < kSmallest[following] || character > 0x10FFFF || isSurrogate)
        return std::nullopt;
    text.remove_prefix(following);
    return character;
}

bool isValid(std::string_view text)
{
    while (!text.empty()) {
        // Nearly all of the game's megabytes of text are Thai or ASCII.
        if (text.size() >= 3 && text[0] == '\xE0' && (text[1] & 0xFE) == 0xB8 &&
            (text[2] & 0xC0) == 0x80)
            text.remove_prefix(3);
        else if ((text[0] & 0x80) == 0)
            text.remove_prefix(1);
        else if (!takeCharacter(text))
            return false;
    }
    return true;
}

std::u32string decode(std::string_view text)
{
    std::u32string characters;
    while (!text.empty())
        characters += takeCharacter(text).value_or(U'\uFFFD');
    return characters;
}

std::string encode(std::u32string_view characters)
{
    constexpr unsigned kLead[] = {0, 0xC0, 0xE0, 0xF0};
    std::string text;
    for (char32_t character : characters) {
        int following = (character >= 0x80) + (character >= 0x800) + (character >= 0x10000);
        text += static_cast<char>(kLead[following] | character >> (6 * following));
        while (following-- > 0)
            text += static_cast<char>(0x80 | (character >> (6 * following) & 0x3F));
    }
    return text;
}

} // namespace utf8
