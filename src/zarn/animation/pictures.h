#pragma once

#include "engine/director.h"

namespace zarn {

// Decodes the pictures of an animation's own sprites and figures side by side, and returns when
// all are there.
void loadPicturesTogether(engine::Director& director, std::string_view animationPath);

} // namespace zarn
