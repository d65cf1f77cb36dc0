#pragma once

#include <nlohmann/json.hpp>
#include <optional>
#include <string_view>

namespace auth {

// Reads a JSON object that came from outside: nothing when `text` is anything else, or is larger
// or nested deeper than any honest one. For the source files of this folder only.
std::optional<nlohmann::json> parseJsonObject(std::string_view text);

// The member `name` when it is a text.
std::optional<std::string> textMember(const nlohmann::json& object, const char* name);

// Never fails: bytes that are not UTF-8 are replaced.
std::string writeJson(const nlohmann::json& value);

} // namespace auth
