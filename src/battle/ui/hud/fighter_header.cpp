#include "battle/ui/hud/fighter_header.h"

#include "battle/scene/helper.h"
#include "battle/ui/portraits.h"
#include "ui/constants.h"
#include "ui/frame.h"

#include <fmt/core.h>

namespace battle {

using namespace engine;

namespace {

constexpr double kBarSeconds = 1;
constexpr double kLossStaysSeconds = 0.7;
constexpr float kHeadScale = 0.7f;
constexpr Size kIconSize{64, 64};

} // namespace

void FighterHeader::bind(Binder& b)
{
    const std::string side = mLeft ? "mLeft" : "mRight";
    b.outlet(side + "Hp", mHp.bar);
    b.outlet(side + "Mp", mMp.bar);
    b.outlet(side + "Sp", mSp.bar);
    b.outlet(side + "HpLost", mHpLost);
    b.outlet(side + "SpRing", mSpRing);
    b.outlet(side + "TxtHp", mHp.label);
    b.outlet(side + "TxtMp", mMp.label);
    b.outlet(side + "Head", mHead);
    b.outlet(side + "Frame", mHeadFrame);
    b.outlet(side + "TxtName", mTxtName);
    b.outlet(side + "TxtLevel", mTxtLevel);
    b.outlet(side + "Type", mType);
    b.outlet(side + "PartnerGroup", mPartnerGroup);
}

// The document mirrors the right side's head and queue.
void FighterHeader::setFighter(const Battler& fighter, std::span<const Battler> team)
{
    if (const auto& detail = fighter.detailInfo) {
        mHp.maximum = detail->hpMax;
        mMp.maximum = detail->mpMax;
        mSp.maximum = detail->spMax;
        const Vitals now = fighter.vitals();
        setHp(now.hp);
        setMp(now.mp);
        setSp(now.sp);
    }

    const fight::FighterPublic& info = fighter.pubInfo;
    mHead->removeAllChildren();
    Node& head = mHead->addChild(createFighterHead(mFrame.director, mFrame.config, info.modelInfo));
    head.setScale(kHeadScale);
    head.setPosition(mHead->contentSize().centre());

    const Portrait portrait = portraitOf(mFrame, info);
    mHeadFrame->setImage(ui::constants::spQualityIcon(portrait.quality));
    mType->setImage(portrait.typeIcon);
    mTxtName->setText(info.name);
    mTxtLevel->setText(std::to_string(info.level));
    showQueue(team.subspan(std::min<std::size_t>(fighter.index - 1, team.size())));
}

// A pale bar behind the red one follows late, and so shows what a blow has cost.
void FighterHeader::setHp(Amount hp)
{
    const float percent = mHp.show(hp);
    mHpLost->stopAllActions();
    mHpLost->runAction(act::sequence(
        {act::delay(kLossStaysSeconds), act::progressTo(kBarSeconds / 2, percent, Ease::Out)}));
}

// A ring round the ultimate's button fills with the bar.
void FighterHeader::setSp(Amount sp)
{
    mSpRing->stopAllActions();
    mSpRing->runAction(act::progressTo(kBarSeconds, mSp.show(sp), Ease::ExpoOut));
}

float FighterHeader::Gauge::show(Amount value)
{
    const Amount full = maximum.value_or(value);
    const auto percent = float(full > 0 ? std::floor(double(value) * 100 / double(full)) : 0);
    bar->stopAllActions();
    bar->runAction(act::progressTo(kBarSeconds, percent, Ease::ExpoOut));
    if (label)
        label->setText(fmt::format("{}/{}", value, full));
    return percent;
}

void FighterHeader::showQueue(std::span<const Battler> coming)
{
    for (int k = 1; Sprite* slot = mPartnerGroup->childByTag<Sprite>(k); ++k) {
        slot->removeAllChildren();
        slot->setVisible(k <= std::ssize(coming));
        if (!slot->isVisible())
            continue;
        const Portrait portrait = portraitOf(mFrame, coming[k - 1].pubInfo);
        slot->setImage(ui::constants::spQualityIcon(portrait.quality));
        auto& icon = slot->add<Sprite>(portrait.icon);
        icon.keepSize(kIconSize);
        icon.setPosition(slot->contentSize().centre());
    }
}

} // namespace battle
