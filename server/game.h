#pragma once

#include "battle/data/rulebook.h"
#include "cfg/config.h"
#include "server/options.h"
#include "server/phone_codes.h"
#include "server/store/accounts.h"
#include "server/store/fights.h"
#include "server/store/roles.h"
#include "wire/keys.h"

#include <set>

namespace server {

class Session;

// What every handler works on.
struct Game {
    const cfg::Config& config;
    Options options;
    wire::Key identity;

    battle::Rulebook rules{config};
    Database database{options.dataFolder / "world.sqlite"};
    Accounts accounts{database, options.cheapHashes};
    Roles roles{database};
    Fights fights{database};
    PhoneCodes phoneCodes{options.dataFolder / "sms.txt"};
    std::set<Session*> sessions = {};
};

} // namespace server
