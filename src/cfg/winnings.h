// What a won stage gives. The server pays by it, the stage's card promises by it, and the players
// of tools/balance grow by it.
#pragma once

#include <functional>
#include <optional>

namespace cfg {

class Config;
class Row;

// A player before the win.
struct Winner {
    int level = 1;
    int exp = 0;          // towards the next level
    int militaryRank = 0; // cjjcmilitaryrank; one without a row adds nothing
    bool isFirstWin = false;
};

int expOfWin(const Config& config, const Row& stage, const Winner& winner);
// `drawn` lies between the stage's `moneyAwardMin` and `moneyAwardMax`.
int moneyOfWin(const Config& config, int drawn, const Winner& winner);

// The first win always drops one of the things that the stage shows, a later one every second time.
// `between` draws a number, both ends included.
std::optional<int> dropOfWin(const Row& stage, const Winner& winner,
                             const std::function<int(int low, int high)>& between);

// In diamonds, of the next card of a won stage; nothing beyond the last that is for sale.
std::optional<int> cardPrice(const Config& config, int boughtCards);

// Raises the level as far as the experience reaches. Answers the energy that the new levels give.
int levelUp(const Config& config, int& level, int& exp);

} // namespace cfg
