#include "city/chapter/chapter_map.h"

#include "cfg/enums.h"

#include <algorithm>

namespace city {
namespace {

constexpr int kRoadKinds[ChapterMap::kDifficulties] = {
    cfg::CFubenType::Normal, cfg::CFubenType::Nightmare, cfg::CFubenType::Abyss};

int divideUp(int amount, int share)
{
    return (amount + share - 1) / share;
}

} // namespace

ChapterMap::ChapterMap(const cfg::Config& config, const role::RoleInfo& player, int chapterId,
                       int difficulty)
{
    const cfg::Campaign campaign(config, player.level, [&](int id) { return player.starsIn(id); });
    mIsChapterOpen = campaign.isChapterOpen(chapterId);

    // A chapter has one elite stage for each of its difficulties, in their order.
    int elites = 0;
    for (const cfg::Row* row : config["cfuben"].rows()) {
        if (row->number("chapterId") != chapterId)
            continue;
        const auto numbered = [&](int number) {
            return MapStage{row, number, campaign.isFubenOpen(row->id()),
                            player.starsIn(row->id())};
        };
        const int kind = row->number("fubenType");
        if (kind == kRoadKinds[difficulty])
            mRoad.push_back(numbered(static_cast<int>(mRoad.size()) + 1));
        else if (kind == cfg::CFubenType::Elite && elites++ == difficulty)
            mElite = numbered(0);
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

int ChapterMap::stars() const
{
    int stars = mElite ? mElite->stars.value_or(0) : 0;
    for (const MapStage& stage : mRoad)
        stars += stage.stars.value_or(0);
    return stars;
}

} // namespace city
