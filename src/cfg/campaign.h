#pragma once

#include "cfg/config.h"

#include <functional>

namespace cfg {

// `cchapter.chapterType`.
enum class ChapterType { Story = 1, Gold, Biography };

// The chapter that lists the stage or that the stage names; 0 when it belongs to none.
int chapterOf(const Config& config, const Row& stage);

// The stage that opens this one, if it is won with the stars that this one needs: the one before it
// or, for a harder kind, the easier one. 0 for the first of the chapter.
int stageBefore(const Row& chapter, const Row& stage);

// Which chapters and stages are open to a player. The server refuses by it what the screens show
// as locked.
class Campaign {
public:
    // The best result in a stage; nothing when it has not been passed.
    using StarsOf = std::function<std::optional<int>(int fubenId)>;

    Campaign(const Config& config, int playerLevel, StarsOf starsOf)
        : mConfig(config), mPlayerLevel(playerLevel), mStarsOf(std::move(starsOf))
    {
    }

    // The stage that must be passed before the chapter opens, or 0: the last normal one of the
    // chapter before, a biography's stage of the story, or the stage that announces the gold
    // chapter.
    int stageBarring(const Row& chapter) const;
    bool isChapterOpen(int chapterId) const;

    // When its chapter is open, `stageBefore` decides.
    bool isFubenOpen(int fubenId) const;

    // Over all its stages, of every difficulty.
    int starsInChapter(int chapterId) const;

private:
    bool hasStars(int fubenId, int stars) const { return mStarsOf(fubenId).value_or(-1) >= stars; }

    const Config& mConfig;
    int mPlayerLevel;
    StarsOf mStarsOf;
};

} // namespace cfg
