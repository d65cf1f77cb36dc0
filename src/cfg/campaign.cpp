/*
 * Works out from the tables and the player's best results which chapters and stages are open. A
 * stage needs an open chapter and, if one comes before it, that stage won with enough stars; a
 * chapter needs the player's level and no stage that bars it. Results are asked for through
 * mStarsOf each time, and 0 stands for no stage or no chapter.
 */
#include "cfg/campaign.h"

#include <algorithm>

namespace cfg {

namespace {

constexpr int kGoldNotice = 60011;

int lastNormalStage(const Row& chapter)
{
    // Without a normalFubenNum, the last listed stage counts. The count itself serves as the
    // position.
    const int normalCount = chapter.number("normalFubenNum");
    const int last = normalCount > 0 ? normalCount : std::ssize(chapter.numbers("fubenId"));
    return chapter.numberAt("fubenId", last).value_or(0);
}

} // namespace

int chapterOf(const Config& config, const Row& stage)
{
    if (const int named = stage.number("chapterId"))
        return named;
    for (const Row* chapter : config["cchapter"].rows())
        if (std::ranges::count(chapter->numbers("fubenId"), stage.id()) > 0)
            return chapter->id();
    return 0;
}

int stageBefore(const Row& chapter, const Row& stage)
{
    if (const int normal = stage.number("normalFubenId"))
        return normal;
    // In a list of 101, 102 and 103, stage 102 gives 101, and stage 101 gives 0.
    int previous = 0;
    for (int listed : chapter.numbers("fubenId")) {
        if (listed == stage.id())
            return previous;
        previous = listed;
    }
    return stage.id() - 1; // the later elite stages, which no chapter lists
}

int Campaign::stageBarring(const Row& chapter) const
{
    const Row* before = mConfig["cchapter"].row(chapter.number("preChapterId"));
    const Row* notice = ChapterType(chapter.number("chapterType")) == ChapterType::Gold
                            ? mConfig["cfunctiontips"].row(kGoldNotice)
                            : nullptr;
    // Candidates of 0 are skipped. Asking for 0 stars asks only for a pass, since a stage not
    // passed counts as -1.
    for (const int stage :
         {chapter.number("branchPreFubenId"), before ? lastNormalStage(*before) : 0,
          notice ? notice->number("openFubenId") : 0})
        if (stage != 0 && !hasStars(stage, 0))
            return stage;
    return 0;
}

bool Campaign::isChapterOpen(int chapterId) const
{
    const Row* chapter = mConfig["cchapter"].row(chapterId);
    return chapter && mPlayerLevel >= chapter->number("levelLimit") && stageBarring(*chapter) == 0;
}

int Campaign::starsInChapter(int chapterId) const
{
    int stars = 0;
    for (const Row* stage : mConfig["cfuben"].rows())
        if (stage->number("chapterId") == chapterId)
            stars += mStarsOf(stage->id()).value_or(0);
    return stars;
}

bool Campaign::isFubenOpen(int fubenId) const
{
    const Row* stage = mConfig["cfuben"].row(fubenId);
    const Row* chapter = stage ? mConfig["cchapter"].row(chapterOf(mConfig, *stage)) : nullptr;
    if (!chapter || !isChapterOpen(chapter->id()))
        return false;
    const int before = stageBefore(*chapter, *stage);
    // With an openNeedStar of 2, a best result of 1 keeps the stage closed.
    return before == 0 || hasStars(before, stage->number("openNeedStar"));
}

} // namespace cfg
