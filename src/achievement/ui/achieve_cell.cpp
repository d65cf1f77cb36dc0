/*
 * Builds a row of the achievement list from its layout and fills it with an entry. The constructor
 * does what is needed once: it binds the nodes, sets the fixed texts and attaches the claim
 * callback. show() sets all that depends on the entry, so a reused row keeps nothing of the one
 * before.
 */
#include "achievement/ui/achieve_cell.h"

#include "engine/document/documents.h"
#include "ui/frame.h"
#include "ui/popup.h"
#include "ui/strtb.h"
#include "ui/util.h"

#include <fmt/core.h>

namespace achievement {

using namespace engine;
using ui::Util;

namespace {

constexpr int kRewardText = 1621;
constexpr int kClaimedText = 1631;
constexpr int kClaimText = 2025;

} // namespace

AchieveCell::AchieveCell(Director& director, ui::Frame& frame, std::function<void()> onClaim)
    : Node(director)
{
    Handle<Label> reward, claimed;
    ui::AdHocOwner owner([&](Binder& b) {
        b.outlet("mReady", mReady);
        b.outlet("mIcon", mIcon);
        b.outlet("mTxtStepName", mTxtName);
        b.outlet("mTxtTips", mTxtTips);
        b.outlet("mFill", mFill);
        b.outlet("mTxtCount", mTxtCount);
        b.outlet("mTxtReward", reward);
        b.outlet("mTxtYuanbao", mTxtYuanbao);
        b.outlet("mBtnClaim", mBtnClaim);
        b.outlet("mStamp", mStamp);
        b.outlet("mTxtClaimed", claimed);
    });
    // Loading fills the handles through the owner, so the texts and the click callback can be set
    // only after it.
    addChild(frame.documents.load("ccb/chengjiucell.ccbi", &owner));
    reward->setText(frame.strtb.localstring(kRewardText));
    claimed->setText(frame.strtb.localstring(kClaimedText));
    mBtnClaim->setTitle(frame.strtb.localstring(kClaimText));
    mBtnClaim->onClick(std::move(onClaim));
}

void AchieveCell::show(const Entry& entry)
{
    // The entry must have a step, as it is read without a check.
    const cfg::Record& step = *entry.step;
    const int goal = step.number("finishNum");
    setName(fmt::format("achievement{}", entry.achvId));
    mIcon->setImage(fmt::format("ui/ccbResources/ghjm/{}.png", step.text("icon")));
    mTxtName->setText(std::string(step.text("name")));
    mTxtTips->setText(std::string(step.text("tips")));
    // A reached goal gives 100 even when the count has gone beyond it. Otherwise 3 of 8 gives
    // 37.5, as the float factor comes first.
    mFill->setPercent(entry.isReached() ? 100 : 100.0f * entry.curNum / std::max(goal, 1));
    mTxtCount->setText(Util::grouped(entry.curNum) + "/" + Util::grouped(goal));
    mTxtYuanbao->setText(Util::grouped(step.number("yuanbao")));
    mReady->setVisible(entry.isClaimable());
    mBtnClaim->setEnabled(entry.isClaimable());
    mStamp->setVisible(entry.reward);
}

} // namespace achievement
