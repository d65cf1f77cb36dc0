#include "battle/ui/hud/battle_ui.h"

#include "base/log.h"
#include "ui/guide.h"

#include <utility>

namespace battle {

using namespace engine;

namespace {

constexpr double kDebugPressSeconds = 5;

} // namespace

std::unique_ptr<BattleUI> BattleUI::createBattleUI(const ScreenContext& context, SlideState& slides)
{
    std::unique_ptr<BattleUI> screen(new BattleUI(context, "battleUI"));
    screen->loadView("battle", Layer::Hud, false);
    screen->addPanels(slides);
    screen->mBureauNode->setVisible(context.data.isBlood);
    screen->mModes.refreshButton();
    screen->addDebugSwitch();
    return screen;
}

void BattleUI::addPanels(SlideState& slides)
{
    for (const bool left : {true, false}) {
        Side& own = side(left);
        own.attributes = AttrPanel::createAttrUI(mFrame, *mView, left);
        own.attributeSlide.emplace(own.attributes->view(), *own.tipButton, left,
                                   left ? slides.showLeftAttr : slides.showRightAttr);
    }
    mSkillSlide.emplace(*mRightSkill, *mBtnSkill, false, slides.showRightSkill);
}

BattleUI::~BattleUI()
{
    if (mLessonDone)
        mFrame.guide.close();
}

void BattleUI::bind(Binder& b)
{
    for (Side* own : {&mLeft, &mRight}) {
        own->header.bind(b);
        own->skills.bind(b);
    }
    mModes.bind(b);
    b.outlet("mStageText", mStageText);
    b.outlet("mBureauNode", mBureauNode);
    b.outlet("mTxtScore", mTxtScore);
    b.outlet("mLeftTipBtn", mLeft.tipButton);
    b.outlet("mRightTipBtn", mRight.tipButton);
    b.outlet("mRightSkill", mRightSkill);
    b.outlet("mBtnSkill", mBtnSkill);
    b.callback("onLeftTips", [this] { mLeft.attributeSlide->open(); });
    b.callback("onRightTips", [this] { mRight.attributeSlide->open(); });
    b.callback("onRightSkill", [this] { mSkillSlide->open(); });
    b.callback("onManualSkill", [this](Control& button) { onSkillClick(button, false); });
    b.callback("onSuperSkill", [this](Control& button) { onSkillClick(button, true); });
}

void BattleUI::Side::setFighter(const Battler& fighter, std::span<const Battler> team)
{
    header.setFighter(fighter, team);
    skills.setFighter(fighter);
    attributes->setFighter(fighter);
}

void BattleUI::updateBureauTime(int remainBureauTime)
{
    const auto seconds = int(std::floor(remainBureauTime / 1000.0 + 0.5));
    mStageText->setText(std::to_string(std::max(seconds, 0)));
}

void BattleUI::updateBureauScore(std::optional<int> bureauNum)
{
    const BureauScore score = mData.getBureauScore(bureauNum);
    mTxtScore->setText(fmt::format("{}:{}", score.wins, score.losses));
}

void BattleUI::enableClickSkill(bool enable)
{
    mEnableClick = enable;
    mLeft.skills.enable(enable);
    mRight.skills.enable(enable);
    if (!enable)
        finishLesson();
}

void BattleUI::updateSkillInfo(const Battler& fighter, const SkillInfo& info)
{
    Side& own = side(fighter.active);
    if (mEnableClick && own.skills.updateSkillInfo(fighter, info))
        own.header.fillSp();
}

void BattleUI::showGuide(Id skillId, Hud::Done done)
{
    finishLesson();
    Control* button = mLeft.skills.buttonOf(skillId);
    if (!button || !mEnableClick)
        return done();
    mFrame.guide.start(*button);
    mLessonDone = std::move(done);
}

void BattleUI::onSkillClick(const Control& button, bool isSuper)
{
    const bool isTaught = isSuper ? mData.superGuideDone : mData.manualGuideDone;
    if (mData.isReport || mData.isReplay || !mEnableClick || (mData.isGuide && !isTaught))
        return;
    const Id skillId = button.tag();
    finishLesson();
    if (skillId <= 0)
        return;
    if (isSuper)
        mControls.onClickUniqueSkillIcon(skillId);
    else
        mControls.onClickManualSkillIcon(skillId);
}

void BattleUI::finishLesson()
{
    if (const Hud::Done done = std::exchange(mLessonDone, nullptr)) {
        mFrame.guide.close();
        done();
    }
}

// A long press on the left head switches the developer's trace on or off.
void BattleUI::addDebugSwitch()
{
    Node& head = mLeft.header.head();
    head.setTouchListener({
        .began =
            [this, &head](const Touch& touch) {
                mHeadPressedAt = touch.time;
                return head.containsWorldPoint(touch.location);
            },
        .ended =
            [this](const Touch& touch) {
                if (touch.time - mHeadPressedAt >= kDebugPressSeconds)
                    enablePrint(!debugPrintEnabled());
            },
    });
}

} // namespace battle
