#pragma once

#include "cfg/config.h"

#include <functional>

namespace cfg {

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

    // A chapter opens with the last normal stage of the one before it.
    bool isChapterOpen(int chapterId) const;

    // A stage opens with the one before it, a harder kind with enough stars in the easier one.
    bool isFubenOpen(int fubenId) const;

private:
    bool hasStars(int fubenId, int stars) const { return mStarsOf(fubenId).value_or(-1) >= stars; }

    const Config& mConfig;
    int mPlayerLevel;
    StarsOf mStarsOf;
};

} // namespace cfg
