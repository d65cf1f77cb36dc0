#pragma once

#include <optional>

namespace cfg {

class Config;

// What a VIP level grants for a `CAchvType`; nothing for an unknown level or a bonus that it lacks.
std::optional<int> vipBonus(const Config& config, int vipLevel, int funcType);

} // namespace cfg
