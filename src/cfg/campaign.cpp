#include "cfg/campaign.h"

namespace cfg {

bool Campaign::isChapterOpen(int chapterId) const
{
    const Row* chapter = mConfig["cchapter"].row(chapterId);
    if (!chapter || mPlayerLevel < chapter->number("levelLimit"))
        return false;
    if (const int branch = chapter->number("branchPreFubenId"); branch && !hasStars(branch, 0))
        return false;

    const Row* before = mConfig["cchapter"].row(chapter->number("preChapterId"));
    if (!before)
        return true;
    const int normalCount = before->number("normalFubenNum");
    const int last = normalCount > 0 ? normalCount : std::ssize(before->numbers("fubenId"));
    return hasStars(before->numberAt("fubenId", last).value_or(0), 0);
}

bool Campaign::isFubenOpen(int fubenId) const
{
    const Row* stage = mConfig["cfuben"].row(fubenId);
    const int chapterId = stage ? stage->number("chapterId") : 0;
    if (!isChapterOpen(chapterId))
        return false;

    const int stars = stage->number("openNeedStar");
    if (const int normal = stage->number("normalFubenId"))
        return hasStars(normal, stars);

    int previous = 0;
    for (int listed : mConfig["cchapter"].row(chapterId)->numbers("fubenId")) {
        if (listed == fubenId)
            return previous == 0 || hasStars(previous, stars);
        previous = listed;
    }
    return hasStars(fubenId - 1, stars); // the later elite stages, which no chapter lists
}

} // namespace cfg
