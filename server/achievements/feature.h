#pragma once

#include "server/features.h"

namespace server {

// Counts the deeds of players, announces finished steps, and adds the title's bonus to the hero.
Feature achievementsFeature();

} // namespace server
