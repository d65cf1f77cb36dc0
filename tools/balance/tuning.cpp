#include "balance/tuning.h"

#include "balance/tries.h"

#include <algorithm>
#include <cmath>

#include "battle/figures/figures.h"
#include "cfg/config.h"

namespace balance {
namespace {

constexpr int kFirstChapter = 20001;
constexpr int kLastOfLearning = 20002;
constexpr int kLastChapter = 20016;
constexpr int kPlayersAHero = 20;
constexpr int kWinsAPlayer = 10;
constexpr int kFightsAStage = 600;
constexpr int kSoftest = 50;
constexpr int kHardest = 250;

// How far a hero may use up the patience for a stage. The rest is for what chance hides here.
constexpr double kOfPatience = 0.85;

// The share of first tries to be won in the first chapter and in the last.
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
    const double way = stage.number("chapterId") - kFirstChapter;
    return std::lerp(aim.first, aim.last, way / (kLastChapter - kFirstChapter));
}

// One stage against the players who come to it.
class StageTuner {
public:
    StageTuner(const Game& game, const cfg::Row& stage, const std::vector<Visitor>& visitors)
        : mGame(game), mStage(stage), mVisitors(visitors), mDice(stage.id())
    {
    }

    int tunedPercent()
    {
        int percent = isSetByHand() ? battle::stagePercent(mGame.config, mStage) : percentAtAim();
        for (int hero = 0; hero < kStartingHeroes; ++hero)
            while (percent > kSoftest && !isBorneBy(hero, percent))
                percent = std::max(percent - 2, kSoftest);
        return percent;
    }

private:
    // Where a player still learns, only the bosses may cost a try.
    bool isSetByHand() const
    {
        return mStage.number("chapterId") <= kLastOfLearning && !mStage.flag("isBoss");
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
            const battle::Contender& hero = mVisitors[turn % mVisitors.size()].hero;
            const bool won = wins(hero, monstersAt(std::lround(percent)));
            percent += (won - aim) * reach / (1 + turn / kHalvesAfter);
            percent = std::clamp<double>(percent, kSoftest, kHardest);
        }
        return std::lround(percent);
    }

    // Every player with the hero must win several times, and all of them together in time.
    bool isBorneBy(int hero, int percent)
    {
        const battle::Team monsters = monstersAt(percent);
        const int players = mVisitors.size() / kStartingHeroes;
        int triesLeft = kOfPatience * patienceFor(mStage).mean * kWinsAPlayer * players;
        for (std::size_t turn = hero; turn < mVisitors.size(); turn += kStartingHeroes)
            for (int won = 0; won < kWinsAPlayer; won += wins(mVisitors[turn].hero, monsters))
                if (--triesLeft < 0)
                    return false;
        return true;
    }

    battle::Team monstersAt(int percent) const
    {
        return battle::stageTeam(mGame.config, mStage, percent);
    }

    bool wins(const battle::Contender& hero, const battle::Team& monsters)
    {
        return playStage(mGame, mStage, hero, monsters, mDice.next()).end.starNum > 0;
    }

    const Game& mGame;
    const cfg::Row& mStage;
    const std::vector<Visitor>& mVisitors;
    battle::Dice mDice;
};

} // namespace

std::map<int, int> tunedStrengths(const Game& game)
{
    const auto visitors = playJourneys(game.config, kPlayersAHero);
    std::vector<int> percents(visitors.size());
    sideBySide(visitors.size(), [&](std::size_t index) {
        const auto& [id, players] = *std::next(visitors.begin(), index);
        percents[index] = StageTuner(game, *game.config["cfuben"].row(id), players).tunedPercent();
    });
    std::map<int, int> strengths;
    for (auto percent = percents.begin(); const auto& [id, players] : visitors)
        strengths[id] = *percent++;
    std::erase_if(strengths, [](const auto& entry) { return entry.second == 100; });
    return strengths;
}

} // namespace balance
