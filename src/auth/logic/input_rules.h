#pragma once

#include <optional>
#include <string>
#include <string_view>

// What the account screens demand of typed text before anything is sent. A rule answers with
// the string id of the hint to show, or with nothing when the text passes.
namespace auth {

std::string trimmed(std::string_view text);

enum class OtherCharacters { Refused, PassedOver };

// For a name that is already lower-cased. An empty name breaks no rule.
std::optional<int> checkUserName(std::string_view name, OtherCharacters others);

std::optional<int> checkLoginPassword(std::string_view password);
std::optional<int> checkEmailAddress(std::string_view address);
std::optional<int> checkPhoneNumber(std::string_view number);

} // namespace auth
