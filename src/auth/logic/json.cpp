#include "auth/logic/json.h"

#include <algorithm>

namespace auth {
namespace {

constexpr std::size_t kMaxBytes = 1 << 20;
constexpr int kMaxDepth = 8;

bool isWithinDepth(const nlohmann::json& value, int depth)
{
    return depth >= 0 &&
           (value.is_primitive() || std::all_of(value.begin(), value.end(), [&](const auto& inner) {
                return isWithinDepth(inner, depth - 1);
            }));
}

} // namespace

std::optional<nlohmann::json> parseJsonObject(std::string_view text)
{
    if (text.size() > kMaxBytes)
        return std::nullopt;
    // The depth is judged afterwards: with a callback the parser takes quadratic time over a list.
    auto value = nlohmann::json::parse(text, nullptr, false);
    if (!value.is_object() || !isWithinDepth(value, kMaxDepth))
        return std::nullopt;
    return value;
}

std::optional<std::string> textMember(const nlohmann::json& object, const char* name)
{
    const auto member = object.find(name);
    if (member == object.end() || !member->is_string())
        return std::nullopt;
    return member->get<std::string>();
}

std::string writeJson(const nlohmann::json& value)
{
    return value.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

} // namespace auth
