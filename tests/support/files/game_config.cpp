#include "support/files/game_config.h"

const cfg::Config& gameConfig()
{
    static const cfg::Config config(NIMBREL_SOURCE_DIR "/cfg");
    return config;
}
