#include "server/game.h"

#include "server/session.h"

#include <sodium.h>

#include <algorithm>

namespace server {
namespace {

struct ClockState {
    static constexpr std::string_view kName = "clock";
    std::int64_t seconds = 0; // the clock's shift
    std::int64_t lead = 0;
    std::int64_t latest = 0; // at which anything was saved; 0 in an older save
    PROTOCOL_FIELDS(seconds, lead, latest)
};

std::uint64_t randomSeed()
{
    std::uint64_t seed = 0;
    randombytes_buf(&seed, sizeof seed);
    return seed;
}

} // namespace

Game::Game(const cfg::Config& tables, Options given, const wire::Key& secret)
    : config(tables), options(std::move(given)), identity(secret),
      dice(options.seed.value_or(randomSeed()))
{
    clock.set(options.time);
    const ClockState saved = states.of<ClockState>(States::kWorld);
    clock.resume(saved.seconds, saved.lead, saved.latest != 0 ? saved.latest : roles.latestTime());
    clock.skip(options.clockShift);
    saveTime();
}

bool Game::step(const std::function<void()>& work)
{
    clock.advance();
    for (Session* session : sessions)
        session->markOutput();
    const bool isKept = database.transact([&] {
        const std::int64_t changes = database.changeCount();
        work();
        if (database.changeCount() != changes)
            saveTime();
    });
    roles.forgetLoaded();
    if (!isKept)
        for (Session* session : sessions)
            session->dropOutputSinceMark();
    return isKept;
}

// With whatever else a step saves, so that no save is later than its clock.
void Game::saveTime()
{
    states.save(States::kWorld, ClockState{clock.shift(), clock.lead(), clock.now()});
}

Session* Game::sessionOf(protocols::RoleId id) const
{
    for (Session* session : sessions)
        if (session->hasRole() && session->roleId == id)
            return session;
    return nullptr;
}

std::vector<protocols::RoleId> Game::connectedRoles() const
{
    std::vector<protocols::RoleId> ids;
    for (const Session* session : sessions)
        if (session->hasRole())
            ids.push_back(session->roleId);
    std::ranges::sort(ids);
    return ids;
}

void Game::send(protocols::RoleId to, const protocols::Packet& packet)
{
    if (Session* session = sessionOf(to); session && session->phase == Phase::InWorld)
        session->send(packet);
}

} // namespace server
