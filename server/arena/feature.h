#pragma once

#include "server/features.h"

namespace server {

// The arena's requests, its place on the ladder for each role, and its days, weeks and boosts.
Feature arenaFeature();

} // namespace server
