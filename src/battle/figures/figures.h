// Turns a hero card or a monster into the figures with which it fights. The client never does
// this: it is told them by the server.
#pragma once

#include <optional>

#include "battle/referee/contender.h"

namespace cfg {
class Config;
}

namespace battle {

// A hero card and how far its owner has brought it.
struct HeroBuild {
    int cardId = 0;
    int level = 1;
    int modelLevel = 0;          // steps of strengthening
    int superSkillLevel = 1;     // 1 to 10
    std::vector<int> roleSkills; // carried after the card's own
};

// At full hp and mana and without rage; nothing when a row is missing. The fighter's id is 0 until
// a referee numbers it.
std::optional<Contender> heroContender(const cfg::Config& config, const HeroBuild& build);
std::optional<Contender> monsterContender(const cfg::Config& config, int monsterId);

// The monsters of a stage in their order; those without a row are left out, with a log line.
Team stageTeam(const cfg::Config& config, int fubenId);

} // namespace battle
