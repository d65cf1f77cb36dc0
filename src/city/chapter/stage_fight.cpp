#include "city/chapter/stage_fight.h"

#include "cfg/config.h"
#include "city/chapter/stage_story.h"
#include "net/net.h"
#include "role/client_role.h"
#include "ui/alert.h"
#include "ui/audio_wrapper.h"
#include "ui/constants.h"
#include "ui/frame.h"
#include "ui/loading_ui.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"
#include "ui/util.h"

#include <utility>

namespace city {

namespace {

constexpr int kStageDidNotStart = 478;

std::string noEnergyText(const ui::Frame& frame, int stageId)
{
    const int cost = frame.config["cfuben"].row(stageId)->number("energyCost");
    const int seconds = std::max(frame.clientRole.getSelf().getSecondsUntilEnergy(cost), 1);
    const std::string wait = seconds < 60
                                 ? ui::Util::format(frame.strtb.named("strSeconds"), seconds)
                                 : ui::Util::format(frame.strtb.named("strMinutesAndSeconds"),
                                                    seconds / 60, seconds % 60);
    return ui::Util::format(frame.strtb.named("strNoEnergy"), wait);
}

} // namespace

// Energy is only taken once a fight runs, so a request that was lost has cost nothing.
StageFight::StageFight(ui::Frame& frame)
    : mFrame(frame), mRequest(frame, [&frame](const Try&) {
          frame.alert.create(kStageDidNotStart).withOneButton().show();
      })
{
    ui::UICenter& center = frame.center;
    center.addObserver<fuben::SResultCode>([this](const auto& code) { onRefused(code); }, *this);
    center.addObserver<fight::SStartFight>([this](const auto& start) { onStart(start); }, *this);
    center.addObserver<fight::SEndFight>(
        [this](const auto& end) {
            if (mTry && !mTry->end)
                mTry->end = end;
        },
        *this);
}

void StageFight::enter(int stageId)
{
    tellBeforeStage(mFrame, stageId, [this, stageId] { request(stageId); });
}

void StageFight::request(int stageId)
{
    const role::RoleInfo& player = mFrame.clientRole.getSelf().getInfo();
    mTry.reset();
    mRequest.begin({.stageId = stageId, .wasPassed = player.starsIn(stageId).has_value()});
    mFrame.audioWrapper.playEffect(ui::constants::Sounds::confirm);
    mFrame.loadingUI.enable();
    mFrame.net.sendProtocol(fuben::CEnterFuben{.fubenId = stageId}, fight::SStartFightType);
}

// Others start too: a lost stage's tutorial is a fight in the same stage, which the server plays.
void StageFight::onStart(const fight::SStartFight& start)
{
    const Try* asked = mRequest.get();
    if (asked && start.isManualFight && start.resId == asked->stageId) {
        mTry = mRequest.take();
        if (!mTry->wasPassed)
            noteFirstTry(mFrame, mTry->stageId);
    } else if (mTry && !mTry->end) {
        mTry.reset();
    }
}

void StageFight::onRefused(const fuben::SResultCode& refusal)
{
    if (!fuben::refusesStage(refusal.result))
        return;
    const auto refused = mRequest.take();
    if (!refused)
        return;
    mFrame.net.endTimeOut();
    if (refusal.result == fuben::FUBEN_NO_ENERGY)
        return mFrame.uiHelper.showFlowHint(noEnergyText(mFrame, refused->stageId));
    const std::string_view reason =
        refusal.result == fuben::FUBEN_NO_COUNT ? "strNoWinsLeft" : "strStageNotOpen";
    mFrame.uiHelper.showFlowHint(mFrame.strtb.named(reason));
}

void StageFight::forget()
{
    mRequest.take();
    mTry.reset();
}

StageFight::Outcome StageFight::tellOutcome()
{
    if (!mTry || !mTry->end)
        return Outcome::None;
    const Try ended = *std::exchange(mTry, std::nullopt);
    const bool won = ended.end->result == fight::FIGHT_RESULT_ACTIVE_WIN;
    if (won && !ended.wasPassed)
        tellAfterStage(mFrame, ended.stageId);
    return !won ? Outcome::Lost : ended.wasPassed ? Outcome::Won : Outcome::FirstWin;
}

} // namespace city
