#pragma once

#include "cfg/campaign.h"
#include "protocols/role/messages.h"

namespace city {

// The chapters of one type that can be played, in their order.
std::vector<int> chaptersOf(const cfg::Config& config, cfg::ChapterType type);

// A chapter's stages need one star more with each difficulty.
int difficultyOf(const cfg::Row& stage);

// A stage as the map shows it to one player.
struct MapStage {
    const cfg::Row* row = nullptr;
    int number = 0; // along the road, from 1; 0 for the elite stage beside it
    bool isOpen = false;
    std::optional<int> stars; // none until it is passed
    int faceId = 0;           // the hero card that stands for the stage

    bool isElite() const { return number == 0; }
    bool isWaiting() const { return isOpen && !stars; }
};

// The stages of one chapter at one difficulty, laid out on pages, with the player's progress.
class ChapterMap {
public:
    static constexpr int kDifficulties = 3; // normal, nightmare, abyss
    static constexpr int kPlacesOnPage = 10;

    ChapterMap(const cfg::Config& config, const role::RoleInfo& player, int chapterId,
               int difficulty);

    bool isEmpty() const { return mRoad.empty(); }
    // The stage that keeps the chapter closed, or 0.
    int stageBarring() const { return mStageBarring; }
    bool hasOpenStage() const;

    // At least one. The stages are shared out evenly, so that no page is left with a stump.
    int pageCount() const;
    std::span<const MapStage> page(int index) const;
    const std::optional<MapStage>& elite() const { return mElite; }
    // Null when the stage is not on this map.
    const MapStage* find(int fubenId) const;

    // The first stage that is open and not passed; the elite one comes last.
    const MapStage* next() const;
    // Where `next` is. Without one, the last page if the road has been travelled, else the first.
    int pageOfNext() const;

    // In the story over all difficulties, as the star rewards count them.
    int stars() const { return mStars; }
    int stageCount() const { return static_cast<int>(mRoad.size()) + (mElite ? 1 : 0); }

private:
    int pageLength() const;

    int mStageBarring = 0;
    int mStars = 0;
    std::vector<MapStage> mRoad;
    std::optional<MapStage> mElite;
};

} // namespace city
