// balance rates DIR: prints how often the starting heroes win, as the table of docs/tables.md.
// balance tune DIR: prints a new cfubenstrength.tsv. DIR holds the tables.
#include <algorithm>

#include <fmt/ranges.h>

#include "balance/tuning.h"
#include "balance/win_rates.h"
#include "base/program.h"
#include "cfg/config.h"

namespace {

using namespace balance;

std::string percent(const Tries& tries)
{
    // A group that nobody played gets an empty cell rather than a misleading 0. The share runs
    // from 0 to 1, so 0.5 prints as 50.
    return tries.players() ? fmt::format("{:.0f}", 100 * tries.wonAtFirst()) : "";
}

void printChapters(const std::vector<StageRates>& stages)
{
    // The headings must stay in the order of the values printed for each chapter below.
    fmt::print("| chapter | level at its end | normal | bosses | nightmare | abyss | elite | stars "
               "| power |\n");
    fmt::print("|---|---|---|---|---|---|---|---|---|\n");
    // Only the last two digits of the id are shown, so 103 would print as chapter 3.
    for (const auto& [id, chapter] : chapterRates(stages))
        fmt::print("| {} | {} | {} | {} | {} | {} | {} | {:.1f} | {:.2f} |\n", id % 100,
                   chapter.levelAtEnd, percent(chapter.plain), percent(chapter.bosses),
                   percent(chapter.nightmare), percent(chapter.abyss), percent(chapter.elite),
                   chapter.stars.value(), chapter.power.value());
}

void printHeroes(const std::vector<StageRates>& stages)
{
    std::array<Tries, kStartingHeroes> heroes;
    // The road test doesn't depend on the hero; it ends the inner loop at once for a stage beside
    // the road. Tries are held by hero, with index 0 for the first starting hero.
    for (const StageRates& rates : stages)
        for (int hero = 0; hero < kStartingHeroes && isOnRoad(*rates.stage); ++hero)
            heroes[hero].add(rates.tries[hero]);
    for (int hero = 0; hero < kStartingHeroes; ++hero)
        fmt::print("hero {}: {} % on the road\n", hero + 1, percent(heroes[hero]));
}

struct Pair {
    const cfg::Row* stage;
    int hero; // from 1
    Tries tries;
};

// Called once for each side of the road, and a stage goes into just one of the two lists, with one
// pair for each hero.
void printWorst(std::string_view where, const std::vector<StageRates>& stages, bool onRoad)
{
    constexpr std::size_t kShown = 10;
    std::vector<Pair> pairs;
    for (const StageRates& rates : stages)
        for (int hero = 0; hero < kStartingHeroes && isOnRoad(*rates.stage) == onRoad; ++hero)
            pairs.push_back({rates.stage, hero + 1, rates.tries[hero]});
    // Sorted by the mean number of tries alone, highest first, so the hardest pairs of stage and
    // hero are the ones printed.
    std::ranges::sort(pairs, std::greater(), [](const Pair& pair) { return pair.tries.mean(); });
    fmt::print(
        "\nmost tries {}\n| stage | hero | won at first, % | tries, mean | enough for 95 % |\n"
        "|---|---|---|---|---|\n",
        where);
    for (const Pair& pair : std::span(pairs).first(kShown))
        fmt::print("| {} | {} | {} | {:.1f} | {} |\n", pair.stage->id(), pair.hero,
                   percent(pair.tries), pair.tries.mean(), pair.tries.enoughFor(0.95));
}

void printHastyPlayers(const Game& game)
{
    constexpr int kPlayersAHero = 20;
    // Indexed by isRed: entry 0 collects the tries that weren't red, entry 1 those that were. Each
    // try adds 0 or 1, so the mean is the share of wins.
    std::array<Mean, 2> won;
    // 20 players for each of the 5 heroes make 100 seeds, and as in playJourneys the seed settles
    // both hero and dice.
    for (int seed = 0; seed < kPlayersAHero * kStartingHeroes; ++seed)
        for (const Try& tried :
             playHastily(game, kFirstStartingHero + seed % kStartingHeroes, seed))
            won[tried.isRed].add(tried.isWon);
    fmt::print("\nhasty players win {:.0f} % of {} tries in red, and {:.0f} % of {} others\n",
               100 * won[true].value(), won[true].count, 100 * won[false].value(),
               won[false].count);
}

void printRates(const Game& game)
{
    constexpr int kJourneysAHero = 20;
    constexpr int kWinsAVisit = 10;
    // Worked out once and handed to all the tables, so their numbers belong to the same journeys.
    const std::vector<StageRates> stages = stageRates(game, kJourneysAHero, kWinsAVisit);
    printChapters(stages);
    printHeroes(stages);
    fmt::print("at pace, in red: {}; off by more than a quarter: {}\n", redStages(stages),
               misjudgedStages(stages));
    printWorst("on the road", stages, true);
    printWorst("beside it", stages, false);
    printHastyPlayers(game);
}

void printStrengths(const Game& game)
{
    // The first line names the columns and the second gives their types; the rows follow, parted
    // by tabs. Nothing else may go to the standard output here, as it is the new table itself.
    fmt::print("id\tpercent\nint\tint\n");
    for (const auto& [stage, strength] : tunedStrengths(game))
        fmt::print("{}\t{}\n", stage, strength);
}

} // namespace

int main(int argc, char** argv)
{
    const bool isHelp = asksForHelp(argc, argv);
    // Stays empty on a wrong number of arguments or a call for help, so each of these falls into
    // the usage branch, and argv[2] is read only when it exists.
    const std::string_view job = argc == 3 && !isHelp ? argv[1] : "";
    if (job != "rates" && job != "tune") {
        // Help that was asked for is normal output and returns 0. A wrong call goes to the error
        // stream and returns 2, which tells it from the 1 of a failed run.
        fmt::print(isHelp ? stdout : stderr, "usage: balance rates|tune DIR\n");
        return isHelp ? 0 : 2;
    }
    try {
        // Both objects live until the job is done, because Game only holds references to them. The
        // config comes first, as the rulebook is built from it.
        const cfg::Config config(argv[2]);
        const battle::Rulebook rules(config);
        (job == "rates" ? printRates : printStrengths)({config, rules});
    } catch (const std::exception& error) {
        // Sent to the error stream, so the message doesn't end up in a table that is being saved
        // to a file.
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
