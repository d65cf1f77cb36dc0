#include "city/chapter/stage_fight.h"

#include "cfg/config.h"
#include "city/chapter/stage_story.h"
#include "net/net.h"
#include "protocols/login/messages.h"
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

StageFight::StageFight(ui::Frame& frame) : mFrame(frame)
{
    ui::UICenter& center = frame.center;
    center.addObserver<fuben::SResultCode>([this](const auto& code) { onRefused(code); }, *this);
    center.addObserver<fight::SStartFight>(
        [this](const auto&) { mIsOwnFight = std::exchange(mAwaitsStart, false); }, *this);
    center.addObserver<login::SEnterWorld>([this](const auto&) { onReconnected(); }, *this);
    center.addObserver<fight::SEndFight>(
        [this](const auto& end) {
            if (mTry && mIsOwnFight)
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
    mTry = Try{.stageId = stageId, .wasPassed = player.starsIn(stageId).has_value()};
    mFrame.audioWrapper.playEffect(ui::constants::Sounds::confirm);
    mAwaitsStart = true;
    mFrame.loadingUI.enable();
    mFrame.net.sendProtocol(fuben::CEnterFuben{.fubenId = stageId}, fight::SStartFightType);
}

// The request or its answer was lost with the connection. Energy is only taken once a fight runs.
void StageFight::onReconnected()
{
    if (std::exchange(mAwaitsStart, false) && std::exchange(mTry, std::nullopt))
        mFrame.alert.create(kStageDidNotStart).withOneButton().show();
}

void StageFight::onRefused(const fuben::SResultCode& refusal)
{
    // The same message refuses a card after the fight, and a star reward.
    if (!std::exchange(mAwaitsStart, false))
        return;
    const auto refused = std::exchange(mTry, std::nullopt);
    mFrame.net.endTimeOut();
    if (refused && refusal.result == fuben::FUBEN_NO_ENERGY)
        return mFrame.uiHelper.showFlowHint(noEnergyText(mFrame, refused->stageId));
    const std::string_view reason =
        refusal.result == fuben::FUBEN_NO_COUNT ? "strNoWinsLeft" : "strStageNotOpen";
    mFrame.uiHelper.showFlowHint(mFrame.strtb.named(reason));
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
