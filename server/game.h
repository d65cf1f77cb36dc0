#pragma once

#include "battle/data/dice.h"
#include "battle/data/rulebook.h"
#include "cfg/config.h"
#include "protocols/codec.h"
#include "server/clock.h"
#include "server/options.h"
#include "server/phone_codes.h"
#include "server/store/accounts.h"
#include "server/store/fights.h"
#include "server/store/ladder.h"
#include "server/store/reports.h"
#include "server/store/roles.h"
#include "server/store/states.h"
#include "wire/keys.h"

#include <functional>
#include <set>

namespace server {

class Session;

// What every handler works on.
class Game {
public:
    // Throws when the store cannot be opened.
    Game(const cfg::Config& tables, Options given, const wire::Key& secret);

    // Runs `work` in one transaction. When the store fails, nothing of it is kept and nothing that
    // it has sent goes out, to anybody; the answer is then false. Steps do not nest.
    bool step(const std::function<void()>& work);

    // The connection on which a role is played; null when there is none.
    Session* sessionOf(protocols::RoleId id) const;
    std::vector<protocols::RoleId> connectedRoles() const;

    // Reaches the role if it is in the world, and is dropped otherwise.
    template <class Message>
    void send(protocols::RoleId to, const Message& message)
    {
        send(to, protocols::encode(message));
    }
    void send(protocols::RoleId to, const protocols::Packet& packet);

    const cfg::Config& config;
    const Options options;
    const wire::Key identity;

    Clock clock;
    battle::Dice dice;
    battle::Rulebook rules{config};
    // The first start of a world ends with the gate's public key.
    Database database{options.dataFolder / "world.sqlite",
                      !std::filesystem::exists(options.dataFolder / "gate.pub")};
    Accounts accounts{database, options.cheapHashes};
    Roles roles{database};
    States states{database};
    Ladder ladder{database};
    Fights fights{database};
    Reports reports{database, clock};
    PhoneCodes phoneCodes{options.dataFolder / "sms.txt", clock};
    std::set<Session*> sessions;

private:
    void saveTime();
};

} // namespace server
