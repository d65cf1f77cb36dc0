/*
 * Plays journeys, lets their players fight the story stages for first wins, and sums up the
 * results by stage and then by chapter. `stageRates` does all the fighting, side by side over the
 * stages; the functions after it only read its list. `redStages` and `misjudgedStages` filter the
 * road stages, while `chapterRates` pools the tries of a chapter by kind of stage.
 */
#include "balance/win_rates.h"

#include <algorithm>
#include <cmath>

#include "base/side_by_side.h"
#include "battle/figures/figures.h"
#include "cfg/config.h"
#include "cfg/enums.h"

namespace balance {
namespace {

StageRates ratesOn(const Game& game, int stageId, const std::vector<Visitor>& visitors, int wins)
{
    StageRates rates{.stage = game.config["cfuben"].row(stageId)};
    const battle::Team monsters = battle::stageTeam(game.config, stageId);
    // Each stage rolls its own dice, started from its id, so its rates do not depend on which
    // stages are fought before it or at the same time.
    battle::Dice dice(stageId);
    for (std::size_t turn = 0; turn < visitors.size(); ++turn) {
        const Visitor& visitor = visitors[turn];
        for (int n = 0; n < wins; ++n) {
            const FirstWin win = playUntilWon(game, *rates.stage, visitor.hero, monsters, dice);
            // The visitors must come in turn by hero: with five heroes, visitors 0, 5 and 10 all
            // count for hero 0.
            rates.tries[turn % kStartingHeroes].add(win.tries);
            rates.stars.add(win.stars);
        }
        rates.power.add(static_cast<double>(visitor.power) / rates.stage->number("fighting"));
        // The first visitor sets the level, because the initial 0 would win against any real one
        // in `std::min`.
        rates.level = turn == 0 ? visitor.level : std::min(rates.level, visitor.level);
    }
    return rates;
}

Tries& kindOf(ChapterRates& chapter, const cfg::Row& stage)
{
    switch (stage.number("fubenType")) {
    case cfg::CFubenType::Elite:
        return chapter.elite;
    case cfg::CFubenType::Nightmare:
        return chapter.nightmare;
    case cfg::CFubenType::Abyss:
        return chapter.abyss;
    default:
        return stage.flag("isBoss") ? chapter.bosses : chapter.plain;
    }
}

template <typename Condition>
std::vector<int> roadStages(const std::vector<StageRates>& stages, Condition condition)
{
    std::vector<int> ids;
    for (const StageRates& rates : stages)
        if (isOnRoad(*rates.stage) && condition(rates))
            ids.push_back(rates.stage->id());
    return ids;
}

} // namespace

Tries StageRates::allTries() const
{
    Tries all;
    for (const Tries& hero : tries)
        all.add(hero);
    return all;
}

std::vector<StageRates> stageRates(const Game& game, int journeysAHero, int winsAVisit)
{
    auto visitors = playJourneys(game.config, journeysAHero);
    std::erase_if(visitors, [&](const auto& entry) {
        return !isOfTheStory(*game.config["cfuben"].row(entry.first));
    });
    // One slot for each stage, made before the tasks start, so that each task writes only to its
    // own.
    std::vector<StageRates> rates(visitors.size());
    sideBySide(visitors.size(), [&](std::size_t index) {
        const auto& [stage, players] = *std::next(visitors.begin(), index);
        rates[index] = ratesOn(game, stage, players, winsAVisit);
    });
    return rates;
}

std::vector<int> redStages(const std::vector<StageRates>& stages)
{
    return roadStages(stages, [](const StageRates& rates) { return rates.power.value() < 1; });
}

std::vector<int> misjudgedStages(const std::vector<StageRates>& stages)
{
    // The list must not be empty. Its first stage tells which chapter to leave out.
    const int firstChapter = stages.front().stage->number("chapterId");
    return roadStages(stages, [&](const StageRates& rates) {
        return rates.stage->number("chapterId") != firstChapter &&
               std::abs(rates.power.value() - 1) > 0.25;
    });
}

std::map<int, ChapterRates> chapterRates(const std::vector<StageRates>& stages)
{
    std::map<int, ChapterRates> chapters;
    for (const StageRates& rates : stages) {
        ChapterRates& chapter = chapters[rates.stage->number("chapterId")];
        kindOf(chapter, *rates.stage).add(rates.allTries());
        chapter.stars.add(rates.stars.value());
        if (isOnRoad(*rates.stage)) {
            // Later stages overwrite this, so the level is that of the chapter's last road stage
            // in the list.
            chapter.levelAtEnd = rates.level;
            chapter.power.add(rates.power.value());
        }
    }
    return chapters;
}

} // namespace balance
