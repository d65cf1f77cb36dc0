#include "city/chapter/chapter_map.h"

#include "cfg/enums.h"

#include <algorithm>

namespace city {
namespace {

int divideUp(int amount, int share)
{
    return (amount + share - 1) / share;
}

// The last monster's card, where the stage names none.
int faceOf(const cfg::Config& config, const cfg::Row& stage)
{
    const auto monsters = stage.numbers("monsterId");
    const cfg::Row* last = monsters.empty() ? nullptr : config["cmonster"].row(monsters.back());
    const int named = stage.number("monsterModelId");
    return named != 0 || !last ? named : last->number("modelId");
}

} // namespace

// The tables end in chapters that are not in use: their first stage is absent or another's.
std::vector<int> chaptersOf(const cfg::Config& config, cfg::ChapterType type)
{
    std::vector<int> chapters;
    for (const cfg::Row* chapter : config["cchapter"].rows()) {
        const cfg::Row* first = config["cfuben"].row(chapter->numberAt("fubenId", 1).value_or(0));
        if (cfg::ChapterType(chapter->number("chapterType")) == type && first &&
            cfg::chapterOf(config, *first) == chapter->id())
            chapters.push_back(chapter->id());
    }
    return chapters;
}

int difficultyOf(const cfg::Row& stage)
{
    return stage.number("openNeedStar");
}

ChapterMap::ChapterMap(const cfg::Config& config, const role::RoleInfo& player, int chapterId,
                       int difficulty)
{
    const cfg::Row& chapter = *config["cchapter"].row(chapterId);
    const cfg::Campaign campaign(config, player.level, [&](int id) { return player.starsIn(id); });
    mStageBarring = campaign.stageBarring(chapter);
    const auto numbered = [&](const cfg::Row& row, std::size_t number) {
        return MapStage{&row, static_cast<int>(number), campaign.isFubenOpen(row.id()),
                        player.starsIn(row.id()), faceOf(config, row)};
    };

    if (cfg::ChapterType(chapter.number("chapterType")) != cfg::ChapterType::Story) {
        for (const int id : chapter.numbers("fubenId"))
            if (const cfg::Row* row = config["cfuben"].row(id); row && difficulty == 0)
                mStars += mRoad.emplace_back(numbered(*row, mRoad.size() + 1)).stars.value_or(0);
        return;
    }

    mStars = campaign.starsInChapter(chapterId);
    for (const cfg::Row* row : config["cfuben"].rows()) {
        if (row->number("chapterId") != chapterId || difficultyOf(*row) != difficulty)
            continue;
        if (row->number("fubenType") == cfg::CFubenType::Elite)
            mElite = numbered(*row, 0);
        else
            mRoad.push_back(numbered(*row, mRoad.size() + 1));
    }
}

bool ChapterMap::hasOpenStage() const
{
    return std::ranges::any_of(mRoad, &MapStage::isOpen);
}

int ChapterMap::pageCount() const
{
    return std::max(1, divideUp(static_cast<int>(mRoad.size()), kPlacesOnPage));
}

int ChapterMap::pageLength() const
{
    return divideUp(static_cast<int>(mRoad.size()), pageCount());
}

std::span<const MapStage> ChapterMap::page(int index) const
{
    const auto rest = std::span(mRoad).subspan(index * pageLength());
    return rest.first(std::min<std::size_t>(rest.size(), pageLength()));
}

const MapStage* ChapterMap::find(int fubenId) const
{
    const auto isIt = [fubenId](const MapStage& stage) { return stage.row->id() == fubenId; };
    const auto found = std::ranges::find_if(mRoad, isIt);
    if (found != mRoad.end())
        return &*found;
    return mElite && isIt(*mElite) ? &*mElite : nullptr;
}

const MapStage* ChapterMap::next() const
{
    const auto waiting = std::ranges::find_if(mRoad, &MapStage::isWaiting);
    if (waiting != mRoad.end())
        return &*waiting;
    return mElite && mElite->isWaiting() ? &*mElite : nullptr;
}

int ChapterMap::pageOfNext() const
{
    if (const MapStage* stage = next(); stage && !stage->isElite())
        return (stage->number - 1) / pageLength();
    return !isEmpty() && mRoad.back().stars ? pageCount() - 1 : 0;
}

} // namespace city
