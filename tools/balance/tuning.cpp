#include "balance/tuning.h"

#include <algorithm>
#include <cmath>

#include "balance/tries.h"
#include "base/side_by_side.h"
#include "battle/figures/figures.h"
#include "cfg/config.h"

namespace balance {
namespace {

constexpr int kFirstChapter = 20001;
constexpr int kLastChapter = 20016;
constexpr int kLastLesson = 10008;
constexpr int kLastEasyChapter = 20002;
constexpr int kPlayersAHero = 20;
constexpr int kWinsAPlayer = 10;
constexpr int kFightsAStage = 600;
constexpr int kSoftest = 50;
constexpr int kHardest = 250;

// How far a hero may use up the patience for a stage. The rest is for what chance hides here.
constexpr double kOfPatience = 0.75;

constexpr int kAroundABoss = 2; // stages to either side
constexpr double kEasierBy = 1.04;

// Of first tries at a biography or a gold stage, with the power that its card states.
constexpr double kAimBesideTheStory = 0.75;

// The share of first tries to be won in the first chapter and in the last.
struct Aim {
    double first;
    double last;
};

// By the stars that a stage needs: without a boss, with one.
constexpr Aim kAims[3][2] = {
    {{0.97, 0.80}, {0.75, 0.55}}, {{0.85, 0.70}, {0.65, 0.50}}, {{0.75, 0.60}, {0.55, 0.45}}};

// Its card states less power than that of the stage before, which sends weaker players there.
bool luresPlayers(const cfg::Config& config, const cfg::Row& stage)
{
    const cfg::Row* before = config["cfuben"].row(stage.id() - 1);
    return !isOnRoad(stage) && before && before->number("fubenType") == stage.number("fubenType") &&
           before->number("fighting") > stage.number("fighting");
}

double aimOf(const cfg::Config& config, const cfg::Row& stage)
{
    if (!isOfTheStory(stage))
        return kAimBesideTheStory;
    const bool isHard = stage.flag("isBoss") && !luresPlayers(config, stage);
    const Aim aim = kAims[stage.number("openNeedStar")][isHard];
    const double way = stage.number("chapterId") - kFirstChapter;
    return std::lerp(aim.first, aim.last, way / (kLastChapter - kFirstChapter));
}

// The lessons, and all but the bosses of the first chapters.
bool isSetByHand(const cfg::Row& stage)
{
    return isOfTheStory(stage) &&
           (stage.id() <= kLastLesson ||
            (stage.number("chapterId") <= kLastEasyChapter && !stage.flag("isBoss")));
}

// The next harder kind of the stage, and the bosses around a stage of the road.
bool mustBeHarder(const cfg::Row& other, const cfg::Row& stage)
{
    if (other.number("chapterId") != stage.number("chapterId"))
        return false;
    if (isOnRoad(other) && isOnRoad(stage))
        return other.flag("isBoss") && !stage.flag("isBoss") &&
               std::abs(other.id() - stage.id()) <= kAroundABoss;
    const auto placeOf = [](const cfg::Row& row) {
        return isOnRoad(row) ? row.id() : row.number("normalFubenId");
    };
    return placeOf(other) == placeOf(stage) &&
           other.number("openNeedStar") == stage.number("openNeedStar") + 1;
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
        int percent = isSetByHand(mStage) ? battle::stagePercent(mGame.config, mStage)
                                          : std::lround(percentAt(aimOf(mGame.config, mStage)));
        percent = std::min(percent, kHardest);
        for (int hero = 0; hero < kStartingHeroes; ++hero)
            while (percent > kSoftest && !isBorneBy(hero, percent))
                percent = std::max(percent - 2, kSoftest);
        return percent;
    }

    // Every win makes the monsters a little stronger and every loss weaker, by steps that cancel
    // out at the aim and shrink as the fights go on.
    double percentAt(double aim)
    {
        constexpr double kFirstStep = 8;
        constexpr double kHalvesAfter = 40;
        const double reach = kFirstStep / std::sqrt(4 * aim * (1 - aim));
        double percent = 100;
        for (int turn = 0; turn < kFightsAStage; ++turn) {
            const battle::Contender& hero = mVisitors[turn % mVisitors.size()].hero;
            const bool won = wins(hero, monstersAt(std::lround(percent)));
            percent += (won - aim) * reach / (1 + turn / kHalvesAfter);
            percent = std::clamp<double>(percent, kSoftest, 2 * kHardest);
        }
        return percent;
    }

private:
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

class CampaignTuner {
public:
    explicit CampaignTuner(const Game& game)
        : mGame(game), mVisitors(playJourneys(game.config, kPlayersAHero))
    {
        for (const auto& [id, visitors] : mVisitors)
            mStages.push_back(game.config["cfuben"].row(id));
    }

    std::map<int, int> tunedPercents()
    {
        setEach(mStages, [this](const cfg::Row& stage) {
            return StageTuner(mGame, stage, mVisitors.at(stage.id())).tunedPercent();
        });
        // A hero who fares badly on a hard stage has softened it. The hardest kinds stay as they
        // are.
        for (const int stars : {1, 0}) {
            std::vector<const cfg::Row*> stages;
            std::ranges::copy_if(mStages, std::back_inserter(stages), [&](const cfg::Row* stage) {
                return stage->number("openNeedStar") == stars && stage->id() > kLastLesson;
            });
            setEach(stages, [this](const cfg::Row& stage) { return percentBelowHarder(stage); });
        }
        return mPercents;
    }

private:
    template <typename PercentOf>
    void setEach(const std::vector<const cfg::Row*>& stages, PercentOf percentOf)
    {
        std::vector<int> percents(stages.size());
        sideBySide(stages.size(), [&](std::size_t n) { percents[n] = percentOf(*stages[n]); });
        for (std::size_t n = 0; n < stages.size(); ++n)
            mPercents[stages[n]->id()] = percents[n];
    }

    // The players who come to the harder stage are the judges: the strength at which they win every
    // second fight tells how much room either stage leaves them.
    int percentBelowHarder(const cfg::Row& stage) const
    {
        int percent = mPercents.at(stage.id());
        for (const cfg::Row* harder : mStages) {
            if (!mustBeHarder(*harder, stage))
                continue;
            const std::vector<Visitor>& judges = mVisitors.at(harder->id());
            const double room =
                StageTuner(mGame, *harder, judges).percentAt(0.5) / mPercents.at(harder->id());
            const double even = StageTuner(mGame, stage, judges).percentAt(0.5);
            percent = std::min<int>(percent, even / (room * kEasierBy));
        }
        return std::max(percent, kSoftest);
    }

    const Game& mGame;
    std::map<int, std::vector<Visitor>> mVisitors;
    std::vector<const cfg::Row*> mStages;
    std::map<int, int> mPercents;
};

} // namespace

std::map<int, int> tunedStrengths(const Game& game)
{
    std::map<int, int> strengths = CampaignTuner(game).tunedPercents();
    std::erase_if(strengths, [](const auto& entry) { return entry.second == 100; });
    return strengths;
}

} // namespace balance
