// The small tables of tests/fights/cfg, and fighters made for them.
#pragma once

#include <filesystem>

#include "battle/data/dice.h"
#include "battle/data/rulebook.h"
#include "battle/referee/contender.h"

std::filesystem::path recordingsFolder();
const battle::Rulebook& testRules();

// 1000 hp, 100 mana, an attack of exactly 100, velocity 200 and no ratings; the normal attack is
// added to the skills.
battle::Contender plainContender(int fighterId, std::vector<int> skills = {});
// Any figures and a handful of any skills.
battle::Team randomTeam(battle::Dice& dice, int size);

// The name and the values of an event: "Effect 2 60110 -40 0 0".
std::string brief(const fight::Event& event);
