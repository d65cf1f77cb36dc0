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

std::string percent(const Rate& rate)
{
    return rate.tried ? fmt::format("{:.0f}", 100 * rate.share()) : "";
}

void printRates(const Game& game)
{
    constexpr int kJourneys = 100;
    WinRates rates;
    for (int seed = 0; seed < kJourneys; ++seed) {
        const int hero = kFirstStartingHero + seed % kStartingHeroes;
        for (const Route route : {Route::Story, Route::Everything})
            rates.add(game.config, hero, playJourney(game, hero, route, seed));
        rates.add(playHastily(game, hero, seed));
    }

    fmt::print(
        "| chapter | level at its end | normal | bosses | nightmare | abyss | stars | power |\n");
    fmt::print("|---|---|---|---|---|---|---|---|\n");
    for (const auto& [id, chapter] : rates.chapters)
        fmt::print("| {} | {} | {} | {} | {} | {} | {:.1f} | {:.2f} |\n", id % 100,
                   chapter.levelAtEnd, percent(chapter.plain), percent(chapter.bosses),
                   percent(chapter.nightmare), percent(chapter.abyss), chapter.stars.value(),
                   chapter.power.value());
    for (const auto& [hero, rate] : rates.heroes)
        fmt::print("hero {}: {} %\n", hero, percent(rate));
    fmt::print("of {} stages at pace, in red: {}; off by more than a quarter: {}\n",
               rates.powers.size(), rates.redStages(), rates.misjudgedStages(game.config));
    fmt::print("hasty players win {} % of {} tries in red, and {} % of {} others\n",
               percent(rates.whenRed), rates.whenRed.tried, percent(rates.whenNotRed),
               rates.whenNotRed.tried);
    const auto [stage, losses] =
        *std::ranges::max_element(rates.mostLosses, {}, [](auto& entry) { return entry.second; });
    fmt::print("most losses in a row: {}, on stage {}\n", losses, stage);
}

void printStrengths(const Game& game)
{
    fmt::print("id\tpercent\nint\tint\n");
    for (const auto& [stage, strength] : tunedStrengths(game))
        fmt::print("{}\t{}\n", stage, strength);
}

} // namespace

int main(int argc, char** argv)
{
    const bool isHelp = asksForHelp(argc, argv);
    const std::string_view job = argc == 3 && !isHelp ? argv[1] : "";
    if (job != "rates" && job != "tune") {
        fmt::print(isHelp ? stdout : stderr, "usage: balance rates|tune DIR\n");
        return isHelp ? 0 : 2;
    }
    try {
        const cfg::Config config(argv[2]);
        const battle::Rulebook rules(config);
        (job == "rates" ? printRates : printStrengths)({config, rules});
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
