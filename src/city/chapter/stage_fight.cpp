#include "city/chapter/stage_fight.h"

#include "engine/text/label.h"
#include "net/net.h"
#include "protocols/login/messages.h"
#include "role/client_role.h"
#include "ui/alert.h"
#include "ui/audio_wrapper.h"
#include "ui/constants.h"
#include "ui/frame.h"
#include "ui/loading_ui.h"
#include "ui/pieces.h"
#include "ui/popup.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"
#include "ui/util.h"

#include <utility>

namespace city {

using namespace engine;
using ui::Util;

constexpr int kStageDidNotStart = 478;

StageFight::StageFight(ui::Frame& frame) : mFrame(frame)
{
    ui::UICenter& center = frame.center;
    center.addObserver<fuben::SResultCode>([this](const auto& code) { onRefused(code); }, *this);
    center.addObserver<fight::SStartFight>([this](const auto&) { mAwaitsStart = false; }, *this);
    center.addObserver<login::SEnterWorld>([this](const auto&) { onReconnected(); }, *this);
    center.addObserver<fight::SEndFight>(
        [this](const auto& end) {
            if (mTry)
                mTry->end = end;
        },
        *this);
    center.addObserver<fight::SFightAward>(
        [this](const auto& award) {
            if (mTry)
                mTry->award = award;
        },
        *this);
}

void StageFight::enter(int stageId)
{
    const role::RoleInfo& player = mFrame.clientRole.getSelf().getInfo();
    mTry = Try{.levelBefore = player.level, .wasPassed = player.starsIn(stageId).has_value()};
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
    mAwaitsStart = false;
    if (!std::exchange(mTry, std::nullopt))
        return;
    mFrame.net.endTimeOut();
    const bool isTired = refusal.result == fuben::FUBEN_NO_ENERGY;
    mFrame.uiHelper.showFlowHint(mFrame.strtb.named(isTired ? "strNoEnergy" : "strStageNotOpen"));
}

StageFight::Outcome StageFight::tellOutcome()
{
    if (!mTry || !mTry->end)
        return Outcome::None;
    const Try ended = *std::exchange(mTry, std::nullopt);
    const bool won = ended.end->result == fight::FIGHT_RESULT_ACTIVE_WIN;
    showWindow(ended, won);
    return !won ? Outcome::Lost : ended.wasPassed ? Outcome::Won : Outcome::FirstWin;
}

void StageFight::showWindow(const Try& ended, bool won) const
{
    Handle<Node> wonPart, lostPart, stars, drops;
    Handle<zarn::RoleArmature> hero;
    Handle<Label> money, exp, levelUp;
    ui::Popup::open(mFrame, "ccb/stage_outcome.ccbi", ui::constants::ZOrder::gotItems,
                    [&](Binder& b, ui::Popup& popup) {
                        b.outlet("mWon", wonPart);
                        b.outlet("mLost", lostPart);
                        b.outlet("mHero", hero);
                        b.outlet("mStars", stars);
                        b.outlet("mDrops", drops);
                        b.outlet("mTxtMoney", money);
                        b.outlet("mTxtExp", exp);
                        b.outlet("mTxtLevelUp", levelUp);
                        b.callback("onOutcomeClose", [&popup] { popup.close(); });
                    });
    wonPart->setVisible(won);
    lostPart->setVisible(!won);
    ui::addStars(*stars, ended.end->starNum, 96);
    money->setText("+" + Util::grouped(ended.award.money));
    exp->setText("+" + ui::expText(mFrame, ended.award.exp));

    const role::OwnRole& self = mFrame.clientRole.getSelf();
    ui::dressAs(mFrame, *hero, self.getInfo().mainHeroId);
    hero->cue("lose");
    if (self.getLevel() > ended.levelBefore)
        levelUp->setText(Util::format(mFrame.strtb.named("strLevelReached"), self.getLevel()));

    std::vector<int> itemIds;
    for (const std::string& uuid : ended.award.itemIds)
        if (const auto item = self.getComponent<role::ItemComponent>()->getItemByUUID(uuid))
            itemIds.push_back(item->id);
    if (itemIds.empty())
        levelUp->setPosition(drops->position());
    drops->setPosition(drops->position() - Vec2{ui::addItems(mFrame, *drops, itemIds) / 2, 0});
}

} // namespace city
