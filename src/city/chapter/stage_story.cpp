#include "city/chapter/stage_story.h"

#include "cfg/config.h"
#include "cfg/enums.h"
#include "cfg/stage_family.h"
#include "engine/sprite.h"
#include "engine/text/label.h"
#include "native/settings.h"
#include "role/client_role.h"
#include "ui/constants.h"
#include "ui/frame.h"
#include "ui/guide.h"
#include "ui/popup.h"
#include "ui/story/scene_player.h"

#include <fmt/core.h>

#include <algorithm>

namespace city {
namespace {

// The gold chapter, the camp and the arena, by `funcType`. Nothing else is announced.
constexpr int kFunctionsOfThisGame[] = {7, 9, 10};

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

void showNotice(ui::Frame& frame, int noticeId)
{
    const cfg::Row* notice = frame.config["cfunctiontips"].row(noticeId);
    if (!notice || std::ranges::count(kFunctionsOfThisGame, notice->number("funcType")) == 0)
        return;
    engine::Handle<engine::Sprite> icon;
    engine::Handle<engine::Label> name;
    ui::Popup::open(frame, "ccb/function_open.ccbi", ui::constants::ZOrder::gotItems,
                    [&](engine::Binder& b, ui::Popup& popup) {
                        b.outlet("mIcon", icon);
                        b.outlet("mTxtName", name);
                        b.callback("onNoticeClose", [&popup] { popup.close(); });
                    })
        .closeOnBackKey();
    const engine::Size size = icon->contentSize();
    icon->setImage(notice->text("icon"));
    icon->setContentSize(size);
    name->setText(std::string(notice->text("openStr")));
}

std::string keyOfFirstTry(const ui::Frame& frame)
{
    return fmt::format("first_try_{:x}", frame.clientRole.getSelf().getId());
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
        if (scenario == 0 || frame.guide.isTold("scene", scenario))
            return then();
        playAt(frame, *stage, scenario, [&frame, scenario, then] {
            frame.guide.noteTold("scene", scenario);
            then();
        });
    };
    if (const int tip = guideTipOf(*stage))
        frame.guide.showGuideMsg(tip, openingScene);
    else
        openingScene();
}

void tellAfterStage(ui::Frame& frame, int stageId)
{
    const cfg::Row* stage = frame.config["cfuben"].row(stageId);
    if (!stage)
        return;
    const auto notice = [&frame, stage] {
        frame.settings.setInteger(keyOfFirstTry(frame), 0);
        showNotice(frame, stage->number("openFuncId"));
    };
    if (const int scenario = stage->number("endScenario"))
        playAt(frame, *stage, scenario, notice);
    else
        notice();
}

void noteFirstTry(const ui::Frame& frame, int stageId)
{
    frame.settings.setInteger(keyOfFirstTry(frame), stageId);
}

void tellWhatIsLeft(ui::Frame& frame)
{
    const int stageId = static_cast<int>(frame.settings.getInteger(keyOfFirstTry(frame)));
    if (frame.clientRole.getSelf().getInfo().starsIn(stageId))
        tellAfterStage(frame, stageId);
}

} // namespace city
