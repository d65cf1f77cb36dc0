#include "server/game.h"

#include "server/session.h"

#include <sodium.h>

#include <algorithm>

namespace server {
namespace {

struct ClockShift {
    static constexpr std::string_view kName = "clock";
    std::int64_t seconds = 0;
    PROTOCOL_FIELDS(seconds)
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
    // The save keeps its shift: a clock that went back would hold up energy, days and weeks.
    ClockShift shift = states.of<ClockShift>(States::kWorld);
    shift.seconds += options.clockShift;
    states.save(States::kWorld, shift);
    clock.setShift(shift.seconds);
    clock.set(options.time);
}

bool Game::step(const std::function<void()>& work)
{
    for (Session* session : sessions)
        session->markOutput();
    const bool isKept = database.transact(work);
    roles.forgetLoaded();
    if (!isKept)
        for (Session* session : sessions)
            session->dropOutputSinceMark();
    return isKept;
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
    if (Session* session = sessionOf(to); session && session->stage == Stage::InWorld)
        session->send(packet);
}

} // namespace server
