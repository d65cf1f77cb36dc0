#pragma once

#include "cfg/row.h"

#include <string>

namespace cfg {

inline std::string iconPath(std::string_view icon)
{
    return "image/icon/" + std::string(icon) + ".png";
}

// The picture that a row's `icon` names.
inline std::string iconPath(const Row& row)
{
    return iconPath(row.text("icon"));
}

} // namespace cfg
