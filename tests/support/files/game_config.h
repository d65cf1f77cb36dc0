#pragma once

#include "cfg/config.h"

// The game's real tables, loaded once for the test program.
const cfg::Config& gameConfig();
