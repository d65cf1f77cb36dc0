#include "balance/win_rates.h"

#include <algorithm>
#include <cmath>

#include "cfg/config.h"
#include "cfg/enums.h"

namespace balance {

void WinRates::add(const cfg::Config& config, int cardId, const std::map<int, Visit>& visits)
{
    for (const auto& [id, visit] : visits) {
        const auto count = [&visit = visit](Rate& rate) {
            rate.won += visit.losses == 0;
            ++rate.tried;
        };
        const cfg::Row& stage = *config["cfuben"].row(id);
        ChapterRates& chapter = chapters[stage.number("chapterId")];
        count(stages[id]);
        chapter.stars.add(visit.stars);
        mostLosses[id] = std::max(mostLosses[id], visit.losses);
        if (const int stars = stage.number("openNeedStar")) {
            count(stars == 1 ? chapter.nightmare : chapter.abyss);
            continue;
        }
        count(stage.flag("isBoss") ? chapter.bosses : chapter.plain);
        count(heroes[cardId]);
        const double power = static_cast<double>(visit.power) / stage.number("fighting");
        powers[id].add(power);
        if (stage.number("fubenType") == cfg::CFubenType::Elite)
            chapter.levelAtEnd =
                chapter.levelAtEnd ? std::min(chapter.levelAtEnd, visit.level) : visit.level;
        else
            chapter.power.add(power);
    }
}

void WinRates::add(const std::vector<Try>& tries)
{
    for (const Try& tried : tries) {
        Rate& rate = tried.isRed ? whenRed : whenNotRed;
        rate.won += tried.isWon;
        ++rate.tried;
    }
}

std::vector<int> WinRates::redStages() const
{
    std::vector<int> ids;
    for (const auto& [id, power] : powers)
        if (power.value() < 1)
            ids.push_back(id);
    return ids;
}

std::vector<int> WinRates::misjudgedStages(const cfg::Config& config) const
{
    std::vector<int> ids;
    for (const auto& [id, power] : powers) {
        const cfg::Row& stage = *config["cfuben"].row(id);
        if (stage.number("chapterId") != chapters.begin()->first &&
            stage.number("fubenType") == cfg::CFubenType::Normal &&
            std::abs(power.value() - 1) > 0.25)
            ids.push_back(id);
    }
    return ids;
}

} // namespace balance
