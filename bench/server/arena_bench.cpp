/*
 * Times arena requests on a ladder of 10,000 roles, within one process. `FullLadder` fills the
 * game and puts a session straight into the world; `answerTo` then packs a request, lets the
 * session work on it and returns the bytes of the answer. In each iteration a challenge is bought,
 * the list of opponents is asked for, and the first of them is fought. Only the fight counts as
 * the iteration's time.
 */
#include "base/hash.h"
#include "server/arena/state.h"
#include "server/features.h"
#include "server/progress.h"
#include "server/router.h"
#include "support/files/game_config.h"
#include "support/files/temp_folder.h"

#include <benchmark/benchmark.h>
#include <fmt/core.h>

namespace {

using namespace server;

constexpr int kRoles = 10'000;
constexpr int kZone = 1;
constexpr int kChallenges = 200;

// One player's session on a full ladder: all but the socket and the cipher.
class FullLadder {
public:
    FullLadder()
    {
        callFeatures(&Feature::addRoutes, mRouter);
        mGame.step([this] {
            // Goes by places on the ladder, not by accounts, and ends when the last rank reaches
            // `kRoles`.
            for (int account = 1; mGame.ladder.lastRank(kZone) < kRoles; ++account) {
                Role& role =
                    mGame.roles.create(newRole(mGame, account, kZone, std::to_string(account)));
                // Levels run from 9 to 98: account 13 gets 9 + 91 % 90 = 10.
                role.info.level = 9 + account * 7 % 90;
                role.info.mainHeroId = 20001 + account % 23;
                role.info.yuanbao = 1'000'000;
                role.info.passedFubens = {{10101, 3}};
                settle(mGame, role);
                // Overwritten on each turn, so the session plays the role created last.
                mSession.roleId = role.id;
            }
        });
        mSession.zoneId = kZone;
        mSession.phase = Phase::InWorld;
    }

    template <class Request>
    std::string answerTo(const Request& request)
    {
        mSession.receive(wire::Channel().pack(protocols::encode(request)));
        mSession.proceed();
        return mSession.takeOutput();
    }

    protocols::RoleId firstOpponent()
    {
        return mGame.states.of<ArenaState>(mSession.roleId).opponents.at(0).roleId;
    }
    int challengesMade() { return mGame.states.of<ArenaState>(mSession.roleId).challenges; }

private:
    // Declared before the game, which keeps its data there, so the folder is also destroyed after
    // it.
    TempFolder mFolder;
    Game mGame{gameConfig(), {.dataFolder = mFolder.path(), .time = 1'900'000'000, .seed = 1}, {}};
    Router mRouter;
    Session mSession{mGame, mRouter, [] {}};
};

void challengeOnAFullLadder(benchmark::State& state)
{
    FullLadder ladder;
    std::uint64_t hash = kEmptyHash;
    const auto timed = [&](const char* counter, const auto& request) {
        const auto start = std::chrono::steady_clock::now();
        const std::string answer = ladder.answerTo(request);
        const std::chrono::duration<double> took = std::chrono::steady_clock::now() - start;
        // Hashed after the clock is read, so that this work is not in the time.
        hash = hashOf(answer, hash);
        state.counters[counter] = std::max<double>(state.counters[counter], took.count() * 1000);
        return took.count();
    };
    for (auto _ : state) {
        ladder.answerTo(jjc::CBuyChallenge{});
        timed("slowest_list_ms", jjc::CUpdateJJCFighter{.num = 1});
        // The opponent is looked up before `timed` starts its clock, and after the list request
        // above.
        state.SetIterationTime(timed("slowest_ms", jjc::CJJCFight{ladder.firstOpponent()}));
    }
    // The answers themselves are not examined; a refused challenge shows only in this count, which
    // must match the fixed number of iterations.
    if (ladder.challengesMade() != kChallenges)
        return state.SkipWithError("a challenge was refused");
    state.SetLabel(fmt::format("bar 50 ms; {} roles, hash {:016x}", kRoles, hash));
}
BENCHMARK(challengeOnAFullLadder)
    ->Iterations(kChallenges)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

} // namespace
