#pragma once

#include "protocols/jjc/messages.h"
#include "server/game.h"

namespace server {

// A fight that no list has offered is rated as one of the middle section.
constexpr int kMiddleSection = 2;

struct DuelTerms {
    jjc::JJCRecordType type = jjc::JJCRECORD_TYPE_CHALLENGE;
    int section = kMiddleSection;
    int defenderPower = 0; // as the attacker was told it
};

struct DuelOutcome {
    bool isWon = false;
    int attackerHonour = 0; // true changes: honour stops at 0
    int defenderHonour = 0;
};

// Computes an arena fight and stores all that follows from it, for both roles and in both of their
// `ArenaState`s. The attacker is sent its record, the fight and the award; the defender its record
// and its base information.
DuelOutcome fightDuel(Game& game, Role& attacker, Role& defender, const DuelTerms& terms);

// The highest that this much honour reaches.
int militaryRankOf(const cfg::Config& config, int honour);

} // namespace server
