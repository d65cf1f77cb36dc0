// A new player on its way through the main story, growing as it does on the server.
#pragma once

#include <cstdint>
#include <map>

#include "battle/data/dice.h"
#include "battle/data/rulebook.h"
#include "battle/referee/auto_fight.h"

namespace balance {

inline constexpr int kFirstStartingHero = 20001;
inline constexpr int kStartingHeroes = 5;

struct Game {
    const cfg::Config& config;
    const battle::Rulebook& rules;
};

// The stages that need no stars; or all, each harder one when the player has come to its level.
enum class Route { Story, Everything };

std::vector<const cfg::Row*> stagesOf(const cfg::Config& config, Route route);

// A stage counts on the shortest route that leads to it.
bool countsOn(Route route, const cfg::Row& stage);

class Player {
public:
    Player(const cfg::Config& config, int cardId) : mConfig(config), mCardId(cardId) {}

    int level() const { return mLevel; }
    battle::Contender hero() const;
    void win(const cfg::Row& stage, bool isFirstWin, battle::Dice& dice);

private:
    const cfg::Config& mConfig;
    int mCardId;
    int mLevel = 1;
    int mExp = 0;
    std::vector<int> mItems;
};

battle::PlayedFight playStage(const Game& game, const cfg::Row& stage,
                              const battle::Contender& hero, battle::Team monsters,
                              std::uint64_t seed);

// One stage of a journey, up to its first win.
struct Visit {
    int level = 0; // of the player at the first try
    int power = 0; // the same
    int losses = 0;
    int stars = 0;
};

inline constexpr int kGivesUpAfter = 30; // losses on one stage

// On automatic through the stages that count on the route, by stage id; the others are taken as
// won. After each loss the player wins an easy stage once more. A journey given up lacks the later
// stages.
std::map<int, Visit> playJourney(const Game& game, int cardId, Route route, std::uint64_t seed);

// How often a hero must play a stage to win it with so many stars; at most `kGivesUpAfter`.
int triesForStars(const Game& game, const cfg::Row& stage, const battle::Contender& hero, int stars,
                  battle::Dice& dice);

struct Try {
    bool isRed = false; // the stage's card shows the player as too weak
    bool isWon = false;
};

// A player at the story's pace who tries every stage once, and its harder kinds right after it.
std::vector<Try> playHastily(const Game& game, int cardId, std::uint64_t seed);

} // namespace balance
