#include "auth/logic/json.h"

namespace auth {
namespace {
constexpr std::size_t kMaxBytes = 1 << 20;
constexpr int kMaxDepth = 8;
} // namespace

std::optional<nlohmann::json> parseJsonObject(std::string_view text)
{
    if (text.size() > kMaxBytes)
        return std::nullopt;
    bool tooDeep = false;
    const auto keep = [&](int depth, auto, const auto&) {
        tooDeep |= depth > kMaxDepth;
        return !tooDeep;
    };
    auto value = nlohmann::json::parse(text, keep, false);
    if (tooDeep || !value.is_object())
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
