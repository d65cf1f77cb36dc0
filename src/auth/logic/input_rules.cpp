#include "auth/logic/input_rules.h"

#include "auth/logic/texts.h"

#include <algorithm>

namespace auth {
namespace {

constexpr std::size_t kMinPasswordBytes = 6;
constexpr std::size_t kMaxPasswordBytes = 30;
constexpr std::size_t kPhoneDigits = 11;

bool isLetter(char c)
{
    return c >= 'a' && c <= 'z';
}

bool isDigit(char c)
{
    return c >= '0' && c <= '9';
}

std::optional<int> hintUnless(bool passes, int hint)
{
    return passes ? std::nullopt : std::optional(hint);
}

} // namespace

std::string trimmed(std::string_view text)
{
    constexpr std::string_view kSpace = " \t\n\v\f\r";
    const std::size_t first = text.find_first_not_of(kSpace);
    if (first == std::string_view::npos)
        return {};
    return std::string(text.substr(first, text.find_last_not_of(kSpace) + 1 - first));
}

std::optional<int> checkUserName(std::string_view name, OtherCharacters others)
{
    if (name.find('@') != std::string_view::npos)
        return text::kNameCharacters;
    for (const char c : name) {
        const bool isPlain = isLetter(c) || isDigit(c);
        if (!isPlain && others == OtherCharacters::Refused)
            return text::kNameCharacters;
        if (isPlain && !isLetter(name.front()))
            return text::kNameStart;
    }
    return std::nullopt;
}

std::optional<int> checkLoginPassword(std::string_view password)
{
    return hintUnless(password.size() >= kMinPasswordBytes && password.size() <= kMaxPasswordBytes,
                      text::kPasswordLength);
}

std::optional<int> checkEmailAddress(std::string_view address)
{
    return hintUnless(address.find('@') != std::string_view::npos, text::kBadEmailAddress);
}

std::optional<int> checkPhoneNumber(std::string_view number)
{
    return hintUnless(number.size() == kPhoneDigits && std::ranges::all_of(number, isDigit),
                      text::kBadPhoneNumber);
}

} // namespace auth
