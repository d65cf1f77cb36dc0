#pragma once

#include "engine/render/draw_list.h"

namespace engine {

// Paints the part of a frame that lies in `area` with the processor alone. Any part comes out
// exactly as it does when the whole frame is painted.
//
// SDL's own software renderer puts turned pictures on whole pixels, which makes figures tremble,
// cannot skew, and allocates for every picture that it scales; hence this one.
void paintInSoftware(Image& frame, const DrawList& list, const PixelRect& area, Color background);

} // namespace engine
