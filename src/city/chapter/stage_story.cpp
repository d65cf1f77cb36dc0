#include "city/chapter/stage_story.h"

#include "cfg/config.h"
#include "cfg/enums.h"
#include "cfg/stage_family.h"
#include "role/client_role.h"
#include "ui/constants.h"
#include "ui/frame.h"
#include "ui/guide.h"
#include "ui/story/scene_player.h"

#include <fmt/core.h>

namespace city {
namespace {

// 0 for an ordinary stage.
int guideTipOf(const cfg::Row& stage)
{
    namespace guideId = ui::constants::guideId;
    if (cfg::stageFamilyOf(stage.id()) == cfg::StageFamily::Biography)
        return guideId::firstBiography;
    if (stage.flag("bloodFight"))
        return guideId::firstBloodFight;
    if (stage.number("fubenType") == cfg::CFubenType::Elite)
        return guideId::firstElite;
    if (stage.number("fubenType") == cfg::CFubenType::Nightmare)
        return guideId::firstNightmare;
    return 0;
}

void playAt(ui::Frame& frame, const cfg::Row& stage, int scenarioId, std::function<void()> then)
{
    ui::playScenario(frame, scenarioId, fmt::format("effect/map/{}.map", stage.text("res")),
                     std::move(then));
}

} // namespace

void tellBeforeStage(ui::Frame& frame, int stageId, std::function<void()> then)
{
    const cfg::Row* stage = frame.config["cfuben"].row(stageId);
    const role::OwnRole& self = frame.clientRole.getSelf();
    // A stage that will be refused keeps its scene for the day when it is fought.
    if (!stage || self.getInfo().starsIn(stageId) || self.getEnergy() < stage->number("energyCost"))
        return then();

    const auto openingScene = [&frame, stage, then] {
        const int scenario = stage->number("startScenario");
        if (scenario != 0 && frame.guide.isFirstTime("scene", stage->id()))
            playAt(frame, *stage, scenario, then);
        else
            then();
    };
    if (const int tip = guideTipOf(*stage))
        frame.guide.showGuideMsg(tip, openingScene);
    else
        openingScene();
}

void tellAfterStage(ui::Frame& frame, int stageId)
{
    const cfg::Row* stage = frame.config["cfuben"].row(stageId);
    if (stage && stage->number("endScenario") != 0)
        playAt(frame, *stage, stage->number("endScenario"), {});
}

} // namespace city
