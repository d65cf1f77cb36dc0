#include "battle/figures/power.h"

#include <algorithm>

#include "battle/data/constants.h"
#include "battle/figures/figures.h"
#include "cfg/config.h"

namespace battle {
namespace {

// A stage's `fighting` rises with its level in fits and starts, and far faster than the curve of a
// hero's level does. So the points for level and equipment are turned into power along these marks,
// which put a player at the story's pace just above each stage. `balance rates` shows how well.
struct Mark {
    Amount points;
    Amount power;
};
constexpr Mark kMarks[] = {{0, 0},          {3100, 5340},    {4400, 6350},   {4650, 10560},
                           {5550, 12830},   {6800, 17650},   {11200, 21000}, {14800, 36000},
                           {20400, 128000}, {26400, 220000}, {33000, 295000}};

// Entry `place` of a curve, counted from 1. Beyond its end the curve goes on with its last step.
Amount pointsAt(const cfg::Table& curve, int place)
{
    if (curve.rows().empty() || place < 1)
        return 0;
    const auto points = curve.rows().front()->numbers("fightPower");
    const int last = std::ssize(points);
    if (place <= last)
        return points[place - 1];
    return last < 2 ? 0 : points.back() + Amount{points.back() - points[last - 2]} * (place - last);
}

// 0 for a hero without one.
int ultimateLevelOf(const cfg::Row& card, const Contender& hero)
{
    const auto levels = card.records("superSkill");
    for (int level = 1; level <= std::ssize(levels); ++level)
        if (std::ranges::count(hero.detailInfo.carriedSkill, levels[level - 1].number("skillId")))
            return level;
    return 0;
}

// In points of the level's curve, by how much each figure helps to win.
Amount worthOf(const fight::FighterDetail& figures)
{
    const Amount ratings = figures.defence + figures.deDefence + figures.hit + figures.evade +
                           figures.critical + figures.tenacity + figures.velocity;
    return figures.hpMax / 3 + figures.mpMax + 3 * (figures.attackLow + figures.attackHigh) +
           4 * ratings;
}

// Beyond the last mark it goes on as before it.
Amount powerOfPoints(Amount points)
{
    const Mark* upper =
        std::ranges::lower_bound(kMarks + 1, std::end(kMarks) - 1, points, {}, &Mark::points);
    const Mark* lower = upper - 1;
    return lower->power + (points - lower->points) * (upper->power - lower->power) /
                              (upper->points - lower->points);
}

} // namespace

int fightPowerOf(const cfg::Config& config, const Contender& hero)
{
    const fight::ModelInfo& model = hero.pubInfo.modelInfo;
    const auto bare = heroContender(config, {.cardId = model.modelId, .level = hero.pubInfo.level});
    if (!bare)
        return 0;
    const cfg::Row& card = *config["citemcoat"].row(model.modelId);

    const Amount worn = worthOf(hero.detailInfo) - worthOf(bare->detailInfo);
    Amount power =
        pointsAt(config["cfightpowercoatquality"], card.number("quality")) +
        pointsAt(config["cfightpowercoatsuperskilllevel"], ultimateLevelOf(card, hero)) +
        powerOfPoints(pointsAt(config["cfightpowercoatlevel"], hero.pubInfo.level) + worn);
    for (const int id : model.weaponInlaidStones)
        if (const cfg::Row* gem = config["citemgem"].row(id))
            power += pointsAt(config["cfightpowerstonelevel"], gem->number("level"));
    return power;
}

} // namespace battle
