#include "battle/ui/result/award_ui.h"

#include "base/log.h"
#include "cfg/config.h"
#include "cfg/icon.h"
#include "cfg/winnings.h"
#include "engine/sprite.h"
#include "net/net.h"
#include "role/client_role.h"
#include "ui/alert.h"
#include "ui/constants.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"
#include "ui/util.h"

#include <algorithm>
#include <random>
#include <utility>

namespace battle {

using namespace engine;

namespace {

constexpr int kAsksToPay = 521;
constexpr int kPriceNote = 522;
constexpr float kCardPitch = 252;
constexpr double kRestAfterShuffle = 0.5;
constexpr double kBackTurnSeconds = 0.46;
constexpr double kFaceTurnSeconds = 0.54;

enum BackTag { Note = 1, NotePlate };
enum FaceTag { QualityFrame = 1, Icon, Name };

} // namespace

std::unique_ptr<AwardUI> AwardUI::createAwardUI(const ScreenContext& context)
{
    std::unique_ptr<AwardUI> screen(new AwardUI(context, "awardUI"));
    if (screen->loadView("pvefanka", Layer::Result, true))
        screen->onEnter();
    else
        screen->leaveByAnyTap([self = screen.get()] { self->hide(); });
    return screen;
}

void AwardUI::onEnter()
{
    mView->setTouchListener({
        .began = [](const Touch&) { return true; },
        .ended =
            [this](const Touch& touch) {
                for (int card = 1; Node* back = mStartBack->childByTag(card); ++card)
                    if (back->containsWorldPoint(touch.location))
                        return onTouchAward(card);
            },
    });
    mFrame.net.registerProtoHandler<fuben::SYBTurnCard>(
        [self = Handle<AwardUI>(this)](const fuben::SYBTurnCard&) {
            if (self)
                self->onRecvTurnCard();
        });
    mFrame.center.addObserver<fuben::SBoughtCards>(
        [this](const fuben::SBoughtCards& bought) {
            if (bought.num > -mLeftTimes)
                onRecvTurnCard();
        },
        *this);
    mFrame.center.addObserver<fuben::SResultCode>(
        [this](const fuben::SResultCode& code) { onRefused(code.result); }, *this);
}

void AwardUI::bind(Binder& b)
{
    b.outlet("mStartBack", mStartBack);
    b.outlet("mEndBack", mEndBack);
    b.outlet("mBtnConfirm", mBtnConfirm);
    b.outlet("mTxtFlipTimes", mTxtFlipTimes);
    b.callback("onConfirmClick", [this] { hide(); });
    b.callback("onClose", [this] { hide(); });
    b.callback("onShuffleEnd",
               [this] { mView->scheduleOnce([this] { mShuffled = true; }, kRestAfterShuffle); });
}

void AwardUI::show(std::vector<int> awards, Hud::Done done)
{
    awards.resize(std::min<std::size_t>(awards.size(), kCards));
    mAwards = awards;
    mCallback = std::move(done);
    mLeftTimes = mFrame.clientRole.getSelf().getVipAddNum(cfg::CAchvType::FUBEN_CARD_DROP_NUM);
    mBtnConfirm->setVisible(false);
    mTxtFlipTimes->setText(std::to_string(mLeftTimes));

    for (const Handle<Node>& row : {mStartBack, mEndBack})
        row->setPosition({kCardPitch / 2 * float(kCards - std::ssize(awards)), 0});

    // Only for the look at the faces before the shuffle.
    std::ranges::shuffle(awards, std::minstd_rand(std::random_device()()));
    for (int card = 1; card <= kCards; ++card) {
        const bool isDealt = card <= std::ssize(awards);
        if (isDealt)
            showFace(card, awards[card - 1]);
        for (const Handle<Node>& row : {mStartBack, mEndBack})
            if (Node* side = row->childByTag(card))
                side->setVisible(isDealt);
    }
}

// While a paid flip waits, a second one would be paid for and never shown.
void AwardUI::onTouchAward(int card)
{
    if (!mShuffled || mPaidCard.get() || card > std::ssize(mAwards) || mTurned[card - 1])
        return;
    if (mLeftTimes > 0)
        return reveal(card);
    const std::optional<int> price = nextPrice();
    if (!price)
        return;
    mFrame.alert.create(ui::Util::format(mFrame.strtb.localstring(kAsksToPay), *price))
        .withTwoButtons([self = Handle<AwardUI>(this), card] {
            if (self)
                self->buyFlip(card);
        })
        .show();
}

void AwardUI::buyFlip(int card)
{
    mPaidCard.begin(card);
    mFrame.net.sendProtocol(fuben::CYBTurnCard{});
}

void AwardUI::onRecvTurnCard()
{
    if (const auto card = mPaidCard.take())
        reveal(*card);
}

void AwardUI::onRefused(fuben::ResultCode why)
{
    if (!mPaidCard.take())
        return;
    if (why == fuben::FUBEN_NO_YUANBAO)
        mFrame.uiHelper.showFlowHint(mFrame.strtb.named("strNoDiamond"));
    else if (why == fuben::PKG_FULL)
        mFrame.uiHelper.showFlowHint(mFrame.strtb.named("strBagIsFull"));
}

void AwardUI::reveal(int card)
{
    showFace(card, mAwards[mRevealed++]);
    mTurned[card - 1] = true;
    if (Node* back = mStartBack->childByTag(card))
        back->runAction(act::scaleTo(kBackTurnSeconds, Vec2{0, 1}, Ease::BackIn));
    if (Node* face = mEndBack->childByTag(card))
        face->runAction(act::sequence(
            {act::delay(kBackTurnSeconds), act::scaleTo(kFaceTurnSeconds, 1.0f, Ease::BackOut)}));
    --mLeftTimes;
    mBtnConfirm->setVisible(mLeftTimes <= 0);
    mTxtFlipTimes->setText(std::to_string(std::max(mLeftTimes, 0)));
    showPrices();
}

void AwardUI::showFace(int card, int itemId)
{
    const cfg::Row* item = mFrame.util.findItemDataById(itemId);
    auto* face = mEndBack->childByTag<Sprite>(card);
    if (!item)
        logWarning("the card's item {} is unknown", itemId);
    if (!face)
        return;
    const int quality = std::clamp(item ? item->number("quality") : 1, 1, 7);
    face->setImage(fmt::format("ui/result/card_{}.png", quality));
    if (auto* frame = face->childByTag<Sprite>(QualityFrame))
        frame->setImage(ui::constants::spQualityIcon(quality));
    if (auto* icon = face->childByTag<Sprite>(Icon))
        icon->setImage(item ? cfg::iconPath(*item) : "");
    if (auto* name = face->childByTag<Label>(Name))
        name->setText(std::string(item ? item->text("name") : ""));
}

void AwardUI::showPrices()
{
    const std::optional<int> price = nextPrice();
    const std::string note =
        price ? ui::Util::format(mFrame.strtb.localstring(kPriceNote), *price) : "";
    for (int card = 1; card <= kCards; ++card) {
        const Node* back = mStartBack->childByTag(card);
        if (!back || mTurned[card - 1])
            continue;
        if (auto* label = back->childByTag<Label>(Note))
            label->setText(note);
        if (Node* plate = back->childByTag(NotePlate))
            plate->setVisible(price.has_value());
    }
}

std::optional<int> AwardUI::nextPrice() const
{
    return mLeftTimes <= 0 ? cfg::cardPrice(mFrame.config, -mLeftTimes) : std::nullopt;
}

void AwardUI::hide()
{
    setVisible(false);
    if (const Hud::Done done = std::exchange(mCallback, nullptr))
        done();
}

} // namespace battle
