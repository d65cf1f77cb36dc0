// How the levels of players and of monsters keep step through the story.
#pragma once

namespace cfg {

class Config;
class Row;

// A level's row in `clevelup` has this id plus the level.
inline constexpr int kLevelIdBase = 10000;

// A stage counts this many levels more for each star that it needs.
inline constexpr int kLevelsAStar = 5;

// The level of the players who meet a monster, and at which its card is read. It lags behind the
// monster's own between 12 and 40, where the monsters rise faster than a player can follow.
int fightingLevel(int monsterLevel);

// The level of the players that a stage is made for.
int playerLevelFor(const Config& config, const Row& stage);

// What the first win of a story stage gives beyond its `expAward`, to a player with this level and
// experience. The awards alone would end the story near level 40, among monsters of level 100 and
// with equipment that cannot be worn; so from chapter 5 on each stage closes a part of the gap.
int catchUpExp(const Config& config, const Row& stage, int level, int exp);

} // namespace cfg
