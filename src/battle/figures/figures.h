// Turns a hero card or a monster into the figures with which it fights. The client never does
// this: it is told them by the server.
#pragma once

#include <optional>
#include <span>

#include "battle/referee/contender.h"

namespace cfg {
class Config;
class Row;
} // namespace cfg

namespace battle {

// A hero card and how far its owner has brought it.
struct HeroBuild {
    int cardId = 0;
    int level = 1;
    int modelLevel = 0;          // steps of strengthening
    int superSkillLevel = 1;     // 1 to 10
    std::vector<int> roleSkills; // in order of liking; they fill what the card's own leave free
    std::vector<int> equipment;  // worn, whatever its level
};

// At full hp and mana and without rage; nothing when a row is missing. The fighter's id is 0 until
// a referee numbers it.
std::optional<Contender> heroContender(const cfg::Config& config, const HeroBuild& build);
std::optional<Contender> monsterContender(const cfg::Config& config, int monsterId,
                                          int levelsMore = 0);

// How far a player of this level has come: the hero as high as the level allows, all skills learnt,
// the best first, and for each part the best piece among the items that the hero can wear.
HeroBuild playerBuild(const cfg::Config& config, int cardId, int playerLevel,
                      std::span<const int> ownedItemIds);
std::optional<Contender> playerContender(const cfg::Config& config, int cardId, int playerLevel,
                                         std::span<const int> ownedItemIds);

// Monsters that one hero meets in a row: the more they are, the weaker each. Those without a row
// are left out, with a log line.
Team monsterTeam(const cfg::Config& config, std::span<const int> monsterIds);

// The monsters of a stage in their order, as strong as the kind of the stage makes them.
Team stageTeam(const cfg::Config& config, int fubenId);

// The percent of the stage's row of `cfubenstrength`.
int stagePercent(const cfg::Config& config, const cfg::Row& stage);

// The same team with this percent in its place.
Team stageTeam(const cfg::Config& config, const cfg::Row& stage, int percent);

// A blood fight is counted pair by pair, so there the one hero meets every monster afresh.
Team heroesForStage(const Contender& hero, const cfg::Row& stage);
fight::FightType fightTypeOf(const cfg::Row& stage);

} // namespace battle
