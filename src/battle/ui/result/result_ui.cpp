#include "battle/ui/result/result_ui.h"

#include "base/log.h"
#include "battle/scene/helper.h"
#include "cfg/config.h"
#include "role/client_role.h"
#include "ui/pieces.h"
#include "ui/strtb.h"
#include "ui/ui_helper.h"
#include "ui/util.h"

#include <algorithm>
#include <utility>

namespace battle {

using namespace engine;

namespace {

constexpr double kAwardWaitSeconds = 4;
constexpr double kOpenDelay = 0.05;
constexpr int kHeroTag = 100;
constexpr int kShopFunction = 60004; // in `cfunctiontips`

// Whether it is open, and if not, the name of the stage that must be passed first.
std::pair<bool, std::string> shopIsOpen(const ui::Frame& frame)
{
    const cfg::Row* shop = frame.config["cfunctiontips"].row(kShopFunction);
    const int stageId = shop ? shop->number("openFubenId") : 0;
    const auto& progress = *frame.clientRole.getSelf().getComponent<role::ChapterComponent>();
    const cfg::Row* stage = frame.config["cfuben"].row(stageId);
    if (!stage || progress.isNormalFubenPassedByFubenId(stageId))
        return {true, {}};
    return {false, ui::stageName(*stage)};
}

} // namespace

ResultUI::ResultUI(const ScreenContext& context, std::string name)
    : BattleScreen(context, std::move(name))
{
}

void ResultUI::bind(Binder& b)
{
    b.outlet("mRoleNode", mRoleNode);
    b.callback("onReplay", [this] {
        setVisible(false);
        mControls.replayBattle();
    });
}

void ResultUI::bindAdvice(Binder& b, bool withLottery)
{
    b.callback("onBuyStone", [this] { onBuyStone(); });
    b.callback("onPray", [this] { open("questUI"); });
    b.callback("onTeam", [this] { open("coatTeamUI"); });
    if (withLottery)
        b.callback("onCall", [this] { open("lotteryUI"); });
}

void ResultUI::load(std::string_view document, std::string_view sequence)
{
    mSequence = !sequence.empty() ? sequence : isWon() ? "shengli" : "shibai";
    if (!loadView(document, Layer::Result, true))
        leaveByAnyTap([this] { mControls.closeBattle(); });
    setVisible(false);
}

void ResultUI::show()
{
    if (!std::exchange(mFilled, true)) {
        addHero();
        if (!fill()) {
            mAwardWait = mView->scheduleOnce(
                [this] {
                    logWarning("{}: the fight's award has not come", ownerTag());
                    showAnimation();
                },
                kAwardWaitSeconds);
        }
    }
    if (!mAwardWait.isActive())
        showAnimation();
}

void ResultUI::stopWaiting()
{
    if (!mAwardWait.isActive())
        return;
    mAwardWait.cancel();
    showAnimation();
}

void ResultUI::showAnimation()
{
    setVisible(true);
    if (mAnimationManager)
        mAnimationManager->runAnimations(mSequence);
}

// The team's first fighter kneels after a defeat; after a victory the last that fought cheers. Of a
// fight that is only watched, the winner does.
void ResultUI::addHero()
{
    const bool isWinner = isWon() || mData.isFightReport;
    const std::vector<Battler>& team =
        isWinner && !isWon() ? mData.passiveFighters : mData.activeFighters;
    if (team.empty())
        return;
    const auto last = std::find_if(team.rbegin(), team.rend(),
                                   [](const Battler& one) { return one.detailInfo.has_value(); });
    const Battler& hero = isWinner && !mData.isBlood && last != team.rend() ? *last : team.front();
    auto figure = createRawFighter(mFrame.director, mFrame.config, hero.pubInfo.modelInfo.modelId);
    figure->playAnimation(isWinner ? "win" : "lose", 1, true);
    mRoleNode->addChild(std::move(figure), {}, kHeroTag);
}

void ResultUI::onBuyStone()
{
    const auto [isOpen, stageName] = shopIsOpen(mFrame);
    if (isOpen)
        return open("shopUI");
    mFrame.uiHelper.showFlowHint(
        ui::Util::format(mFrame.strtb.named("strOpensAfterStage"), stageName));
}

void ResultUI::open(const char* screen)
{
    mControls.delayCallUI(screen, "init", kOpenDelay);
}

} // namespace battle
