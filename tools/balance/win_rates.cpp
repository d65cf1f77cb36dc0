#include "balance/win_rates.h"

#include <algorithm>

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
        if (stage.number("fubenType") == cfg::CFubenType::Elite)
            chapter.levelAtEnd =
                chapter.levelAtEnd ? std::min(chapter.levelAtEnd, visit.level) : visit.level;
        else
            chapter.power.add(static_cast<double>(visit.power) / stage.number("fighting"));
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

} // namespace balance
