// Turns a hero card or a monster into the figures with which it fights. The client never does
// this: it is told them by the server.
#pragma once

#include <optional>
#include <span>

#include "battle/referee/referee.h"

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
std::optional<Contender> monsterContender(const cfg::Config& config, int monsterId);

// How far a player of this level has come: the hero as high as the level allows, the newest skills
// learnt, and for each part the best piece among the items that the hero can wear.
HeroBuild playerBuild(const cfg::Config& config, int cardId, int playerLevel,
                      std::span<const int> ownedItemIds);
std::optional<Contender> playerContender(const cfg::Config& config, int cardId, int playerLevel,
                                         std::span<const int> ownedItemIds);

// The monsters of a stage in their order, as strong as their number and the kind of the stage make
// them. Those without a row are left out, with a log line.
Team stageTeam(const cfg::Config& config, int fubenId);

// A stage as one hero fights it. A blood fight goes pair by pair: the hero enters each duel afresh.
Referee stageReferee(const cfg::Config& config, const cfg::Row& stage, const Contender& hero);

} // namespace battle
