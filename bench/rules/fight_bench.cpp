/*
 * Measures how many rounds a second the fight rules can compute. `arrangeFights` pairs the teams
 * once, before any timing. `playWholeFights` then plays the whole list in each timed pass, and
 * once more untimed to count rounds and events and to hash the results. Both kinds of pass deal
 * the same seeds in the same order, so the counts describe the fights that were timed.
 */
#include <benchmark/benchmark.h>
#include <fmt/core.h>

#include "battle/figures/figures.h"
#include "battle/referee/fight_hash.h"
#include "cfg/config.h"

namespace {

constexpr int kHeroCount = 47;
constexpr int kFirstOrangeCard = 21501;
constexpr int kTeamSize = 3;
constexpr int kLevel = 40;
// Only printed in the label: a slower rate does not make the benchmark fail.
constexpr double kBar = 300000; // rounds a second

// A card with its own five skills, or with every free button filled by a player's.
enum class Kit { CardAlone, WithRoleSkills };

// Every hero leads a team against every other.
std::vector<battle::Referee> arrangeFights(const cfg::Config& config, Kit kit)
{
    std::vector<battle::Team> teams(kHeroCount);
    for (int team = 0; team < kHeroCount; ++team) {
        for (int place = 0; place < kTeamSize; ++place) {
            // Places lie 11 cards apart and wrap round, so the cards of a team differ. Team 40
            // gets 21541, then 51 % 47 = 4 gives 21505, and 62 % 47 = 15 gives 21516.
            const int cardId = kFirstOrangeCard + (team + place * 11) % kHeroCount;
            battle::HeroBuild build = battle::playerBuild(config, cardId, kLevel, {});
            if (kit == Kit::CardAlone)
                build.roleSkills.clear();
            // A build that yields no contender is left out, and the team is then smaller.
            if (const auto hero = battle::heroContender(config, build))
                teams[team].push_back(*hero);
        }
    }
    std::vector<battle::Referee> fights;
    // 47 times 47 makes 2209 fights: a team also meets itself, and each pair meets twice with the
    // sides changed.
    for (const battle::Team& active : teams) {
        for (const battle::Team& passive : teams)
            fights.emplace_back(fight::FIGHT_TYPE_JJC, active, passive);
    }
    return fights;
}

// Whole fights as the server computes them: numbers dealt, every event kept and refereed.
void playWholeFights(benchmark::State& state, Kit kit)
{
    const cfg::Config config(NIMBREL_SOURCE_DIR "/cfg");
    const battle::Rulebook rules(config);
    const std::vector<battle::Referee> fights = arrangeFights(config, kit);

    for (auto _ : state) {
        std::uint64_t seed = 0;
        for (const battle::Referee& referee : fights)
            benchmark::DoNotOptimize(battle::playFight(rules, referee, ++seed).end.starNum);
    }

    std::uint64_t hash = kEmptyHash;
    std::uint64_t seed = 0;
    double rounds = 0;
    std::size_t events = 0;
    for (const battle::Referee& referee : fights) {
        const battle::PlayedFight played = battle::playFight(rules, referee, ++seed);
        if (played.broken || played.bureaus.empty())
            return state.SkipWithError("a fight could not be played");
        hash = battle::hashOfFight(played, hash);
        for (const battle::PlayedBureau& bureau : played.bureaus) {
            rounds += bureau.rounds;
            events += bureau.events.size();
        }
    }
    // The library multiplies the rounds of one pass by the number of passes and divides by the
    // time. With 100,000 rounds, 10 passes in 4 seconds give 250,000 a second.
    state.counters["rounds"] = {rounds, benchmark::Counter::kIsIterationInvariantRate};
    state.SetLabel(fmt::format("bar {:.0f}k/s; {} fights, {} rounds, {} events, hash {:016x}",
                               kBar / 1000, fights.size(), rounds, events, hash));
}
BENCHMARK_CAPTURE(playWholeFights, cards, Kit::CardAlone)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(playWholeFights, players, Kit::WithRoleSkills)->Unit(benchmark::kMillisecond);

} // namespace
