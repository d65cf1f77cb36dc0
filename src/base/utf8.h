#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace utf8 {

// Takes the first character off a text that is not empty; for a malformed one, takes one byte
// and gives nothing.
std::optional<char32_t> takeCharacter(std::string_view& text);

bool isValid(std::string_view text);

// Malformed bytes become U+FFFD.
std::u32string decode(std::string_view text);
std::string encode(std::u32string_view characters);

} // namespace utf8
