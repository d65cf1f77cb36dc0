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

bool isOfTheStory(const cfg::Row& stage);
// The map's button for the next stage leads from each normal stage to the next one, and never to an
// elite stage or a harder kind.
bool isOnRoad(const cfg::Row& stage);
std::vector<const cfg::Row*> storyRoad(const cfg::Config& config);

class Player {
public:
    Player(const cfg::Config& config, int cardId) : mConfig(config), mCardId(cardId) {}

    int level() const { return mLevel; }
    battle::Contender hero() const;
    void win(const cfg::Row& stage, battle::Dice& dice);

private:
    const cfg::Config& mConfig;
    int mCardId;
    int mLevel = 1;
    int mExp = 0;
    std::vector<int> mItems;
};

// A player as it comes to a stage.
struct Visitor {
    int level = 0;
    int power = 0;
    battle::Contender hero;
};

// By stage, the players who come to it, the five starting heroes in turn. All follow the road and
// win each stage once. They visit every other stage as soon as it is open and its card shows no
// red, but grow by it only when the road has ended. For biographies and gold stages the card alone
// decides, since many open so late that anyone would win.
std::map<int, std::vector<Visitor>> playJourneys(const cfg::Config& config, int journeysAHero);

battle::PlayedFight playStage(const Game& game, const cfg::Row& stage,
                              const battle::Contender& hero, battle::Team monsters,
                              std::uint64_t seed);

struct Try {
    bool isRed = false; // the stage's card shows the player as too weak
    bool isWon = false;
};

// A player on the road who tries every stage once, and its harder kinds right after it.
std::vector<Try> playHastily(const Game& game, int cardId, std::uint64_t seed);

} // namespace balance
