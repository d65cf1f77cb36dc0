#include "engine/render/draw_list.h"

#include <span>

namespace engine {
namespace {

constexpr std::size_t kMostBoxes = 12;

void addBox(std::vector<PixelRect>& boxes, PixelRect box)
{
    if (box.isEmpty())
        return;
    for (std::size_t index = 0; index < boxes.size();) {
        if (boxes.size() < kMostBoxes && boxes[index].intersected(box).isEmpty()) {
            ++index;
            continue;
        }
        // The grown box may now reach others that it had passed.
        box = box.united(boxes[index]);
        boxes.erase(boxes.begin() + std::ptrdiff_t(index));
        index = 0;
    }
    boxes.push_back(box);
}

} // namespace

std::vector<PixelRect> damageBetween(const DrawList& before, const DrawList& after)
{
    // The lists are compared place by place: from the front as far as the shorter one goes, but for
    // an end that they share.
    std::span<const DrawCommand> was(before);
    std::span<const DrawCommand> is(after);
    while (!was.empty() && !is.empty() && was.back() == is.back()) {
        was = was.first(was.size() - 1);
        is = is.first(is.size() - 1);
    }

    std::vector<PixelRect> boxes;
    for (std::size_t index = 0; index < std::max(was.size(), is.size()); ++index) {
        if (index < was.size() && index < is.size() && was[index] == is[index])
            continue;
        if (index < was.size())
            addBox(boxes, was[index].bounds);
        if (index < is.size())
            addBox(boxes, is[index].bounds);
    }
    return boxes;
}

} // namespace engine
