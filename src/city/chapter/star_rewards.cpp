#include "city/chapter/star_rewards.h"

#include "cfg/config.h"
#include "engine/controls/button.h"
#include "net/net.h"
#include "role/client_role.h"
#include "ui/strtb.h"
#include "ui/ui_helper.h"

#include <fmt/core.h>

#include <algorithm>

namespace city {

using namespace engine;

namespace {

constexpr Size kChest{64, 64};
constexpr Color kOpened{150, 150, 180};
constexpr Color kStarInk{255, 213, 107};

} // namespace

StarRewards::StarRewards(ui::Frame& frame) : mFrame(frame)
{
    frame.center.addObserver<fuben::SStarRewards>([this](const auto& m) { onStarRewards(m); },
                                                  *this);
    frame.center.addObserver<fuben::SResultCode>([this](const auto& m) { onRefused(m); }, *this);
}

int StarRewards::show(Node& bar, int chapterId, int stars)
{
    mBar = bar;
    mChapterId = chapterId;
    mStars = stars;
    redraw();
    return mMostStars;
}

void StarRewards::redraw()
{
    mBar->removeAllChildren();
    const auto offers = mFrame.config["cchapter"].row(mChapterId)->filledRecords("startReward");
    mMostStars = offers.empty() ? 0 : offers.back()->number("startNum");
    for (int index = 0; index < std::ssize(offers); ++index) {
        const int needed = offers[index]->number("startNum");
        addChest(index, needed, offers[index]->number("giftId"),
                 mBar->contentSize().width * needed / mMostStars);
    }
}

void StarRewards::addChest(int index, int needed, int giftId, float x)
{
    auto& button = mBar->add<Button>("", kChest);
    button.setName(fmt::format("chest{}", index + 1));
    button.setPosition({x, 0});
    button.onClick([=, this] { onChestClick(index, needed, giftId); });

    Node& face = button.add();
    face.setPosition(kChest.centre());
    if (!isTaken(index) && mStars >= needed) {
        auto& halo = face.add<Sprite>("ui/chapter/halo.png");
        halo.setName("due");
        halo.setScale(0.8f);
        face.runAction(act::forever(act::sequence({act::scaleTo(0.5, 1.14f, Ease::SineInOut),
                                                   act::scaleTo(0.5, 1.0f, Ease::SineInOut)})));
    }
    auto& chest = face.add<Sprite>(isTaken(index) ? "ui/sign/chest_open.png" : "ui/sign/chest.png");
    chest.setContentSize(kChest);
    if (isTaken(index))
        chest.setColor(kOpened);

    const TextStyle style{.size = 19, .weight = Weight::Bold, .color = kStarInk, .outline = 4};
    button.add<Label>(std::to_string(needed), style).setPosition({kChest.width / 2, -8});
}

// A chest that cannot be claimed shows what it holds.
void StarRewards::onChestClick(int index, int needed, int giftId)
{
    if (!isTaken(index) && mStars >= needed) {
        const fuben::StarReward reward{mChapterId, index};
        mClaim.begin({reward, giftId});
        return mFrame.net.sendProtocol(fuben::CGetStarReward{reward});
    }
    const auto& items = *mFrame.clientRole.getSelf().getComponent<role::ItemComponent>();
    if (const auto gift = items.visualNew(giftId))
        mFrame.center.call("tipUI", "popup", *gift);
}

bool StarRewards::isTaken(int index) const
{
    return std::ranges::count(mTaken, fuben::StarReward{mChapterId, index}) > 0;
}

void StarRewards::onStarRewards(const fuben::SStarRewards& message)
{
    mTaken = message.taken;
    const auto claim = mClaim.take();
    if (!mBar)
        return;
    redraw();
    if (claim && std::ranges::count(mTaken, claim->reward) > 0)
        mFrame.uiHelper.createGetShowUI().show({{claim->giftId}});
}

void StarRewards::onRefused(const fuben::SResultCode& refusal)
{
    if (fuben::refusesStage(refusal.result))
        return;
    if (mClaim.take() && refusal.result == fuben::PKG_FULL)
        mFrame.uiHelper.showFlowHint(mFrame.strtb.named("strBagIsFull"));
}

} // namespace city
