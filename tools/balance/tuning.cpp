#include "balance/tuning.h"

#include <algorithm>
#include <cmath>

#include "battle/figures/figures.h"
#include "cfg/config.h"

namespace balance {
namespace {

constexpr int kFirstTunedChapter = 20003;
constexpr int kLastChapter = 20016;
constexpr int kPlayersAHero = 4;
constexpr int kFightsAStage = 600;
constexpr int kFightsAHero = 80;
constexpr int kSoftest = 50;
constexpr int kHardest = 200;

// A stage that suits four heroes must not be a wall for the fifth: each wins this part of the aim.
constexpr double kLeastOfAim = 0.6;

// The share of first tries to be won in the first tuned chapter and in the last.
struct Aim {
    double first;
    double last;
};

// By the stars that a stage needs: without a boss, with one.
constexpr Aim kAims[3][2] = {
    {{0.97, 0.80}, {0.75, 0.55}}, {{0.85, 0.70}, {0.65, 0.50}}, {{0.75, 0.60}, {0.55, 0.45}}};

double aimOf(const cfg::Row& stage)
{
    const Aim aim = kAims[stage.number("openNeedStar")][stage.flag("isBoss")];
    const double way = stage.number("chapterId") - kFirstTunedChapter;
    return std::lerp(aim.first, aim.last, way / (kLastChapter - kFirstTunedChapter));
}

// By stage, the heroes of players who come to it without a loss.
std::map<int, battle::Team> arrivals(const cfg::Config& config)
{
    std::map<int, battle::Team> heroes;
    battle::Dice dice(0);
    for (const Route route : {Route::Story, Route::Everything})
        for (int turn = 0; turn < kPlayersAHero * kStartingHeroes; ++turn) {
            Player player(config, kFirstStartingHero + turn % kStartingHeroes);
            for (const cfg::Row* stage : stagesOf(config, route)) {
                if (countsOn(route, *stage))
                    heroes[stage->id()].push_back(player.hero());
                player.win(*stage, true, dice);
            }
        }
    return heroes;
}

// One stage against the heroes who come to it, the five in turn.
class StageTuner {
public:
    StageTuner(const Game& game, const cfg::Row& stage, const battle::Team& heroes)
        : mGame(game), mStage(stage), mHeroes(heroes), mDice(stage.id())
    {
    }

    int tunedPercent()
    {
        int percent = percentAtAim();
        for (int hero = 0; hero < kStartingHeroes; ++hero)
            while (percent > kSoftest && shareOf(hero, percent) < kLeastOfAim * aimOf(mStage))
                percent = std::max(percent - 2, kSoftest);
        return percent;
    }

private:
    bool wins(int turn, int percent)
    {
        return playStage(mGame, mStage, mHeroes[turn % mHeroes.size()],
                         battle::stageTeam(mGame.config, mStage, percent), mDice.next())
                   .end.result == fight::FIGHT_RESULT_ACTIVE_WIN;
    }

    // Every win makes the monsters a little stronger and every loss weaker, by steps that cancel
    // out at the aim and shrink as the fights go on.
    int percentAtAim()
    {
        constexpr double kFirstStep = 8;
        constexpr double kHalvesAfter = 40;
        const double aim = aimOf(mStage);
        const double reach = kFirstStep / std::sqrt(4 * aim * (1 - aim));
        double percent = 100;
        for (int turn = 0; turn < kFightsAStage; ++turn) {
            percent += (wins(turn, std::lround(percent)) - aim) * reach / (1 + turn / kHalvesAfter);
            percent = std::clamp<double>(percent, kSoftest, kHardest);
        }
        return std::lround(percent);
    }

    double shareOf(int hero, int percent)
    {
        int won = 0;
        for (int fight = 0; fight < kFightsAHero; ++fight)
            won += wins(hero + fight * kStartingHeroes, percent);
        return static_cast<double>(won) / kFightsAHero;
    }

    const Game& mGame;
    const cfg::Row& mStage;
    const battle::Team& mHeroes;
    battle::Dice mDice;
};

} // namespace

std::map<int, int> tunedStrengths(const Game& game)
{
    std::map<int, int> strengths;
    for (const auto& [id, heroes] : arrivals(game.config)) {
        const cfg::Row& stage = *game.config["cfuben"].row(id);
        if (stage.number("chapterId") >= kFirstTunedChapter)
            strengths[id] = StageTuner(game, stage, heroes).tunedPercent();
        else if (const cfg::Row* own = game.config["cfubenstrength"].row(id))
            strengths[id] = own->number("percent");
    }
    std::erase_if(strengths, [](const auto& entry) { return entry.second == 100; });
    return strengths;
}

} // namespace balance
