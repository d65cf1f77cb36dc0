#include "battle/ui/battle_screens.h"

#include "battle/ui/hud/battle_ui.h"
#include "battle/ui/hud/overlays.h"
#include "battle/ui/result/award_ui.h"
#include "battle/ui/result/result_ui.h"
#include "ui/audio_wrapper.h"
#include "ui/constants.h"
#include "ui/ui_center.h"

namespace battle {

struct BattleScreens::Screens {
    Screens(const ScreenContext& given, SlideState& slides)
        : context(given), uibattle(BattleUI::createBattleUI(given, slides))
    {
    }

    // The speed buttons still work while the winner cheers, but an end screen must not race.
    void endFight()
    {
        uibattle->modes().accelerateBattle(false, 1);
        uibattle->setVisible(false);
        if (uiskip)
            uiskip->hide();
    }

    ScreenContext context;
    std::unique_ptr<BattleUI> uibattle;
    std::unique_ptr<SkipUI> uiskip;
    std::unique_ptr<ResumeUI> uiresume;
    std::optional<BattleHelp> help;
    std::unique_ptr<AwardUI> uiaward;
    std::unique_ptr<ResultUI> uiresult;
};

BattleScreens::BattleScreens(ui::Frame& frame, engine::Node& uilayer, FightData& data,
                             Controls& controls, SlideState& slides)
    : mScreens(std::make_unique<Screens>(ScreenContext{frame, uilayer, data, controls}, slides))
{
}

BattleScreens::~BattleScreens() = default;

void BattleScreens::dispose()
{
    mScreens.reset();
}

void BattleScreens::showResume()
{
    if (mScreens)
        mScreens->uiresume = ResumeUI::createResumeUI(mScreens->context);
}

void BattleScreens::hideResume()
{
    if (mScreens)
        mScreens->uiresume.reset();
}

void BattleScreens::setHp(Amount hp, bool left)
{
    if (mScreens)
        mScreens->uibattle->header(left).setHp(hp);
}

void BattleScreens::setMp(Amount mp, bool left)
{
    if (mScreens)
        mScreens->uibattle->header(left).setMp(mp);
}

void BattleScreens::setSp(Amount sp, bool left)
{
    if (mScreens)
        mScreens->uibattle->header(left).setSp(sp);
}

void BattleScreens::setFighter(const Battler& fighter)
{
    if (!mScreens)
        return;
    if (fighter.active)
        mScreens->uibattle->setLeftFighter(fighter);
    else
        mScreens->uibattle->setRightFighter(fighter);
}

void BattleScreens::enableClickSkill(bool enable)
{
    if (mScreens)
        mScreens->uibattle->enableClickSkill(enable);
}

void BattleScreens::updateSkillInfo(const Battler& fighter, const SkillInfo& info)
{
    if (mScreens)
        mScreens->uibattle->updateSkillInfo(fighter, info);
}

void BattleScreens::updateBureauTime(int remainBureauTime)
{
    if (mScreens)
        mScreens->uibattle->updateBureauTime(remainBureauTime);
}

void BattleScreens::updateBureauScore(std::optional<int> bureauNum)
{
    if (mScreens)
        mScreens->uibattle->updateBureauScore(bureauNum);
}

// Every playback starts with this call, so a replay brings the in-battle screen back.
void BattleScreens::setAutoMode(bool autoMode)
{
    if (!mScreens)
        return;
    mScreens->uibattle->setVisible(true);
    mScreens->uibattle->modes().setAutoMode(autoMode);
}

void BattleScreens::accelerateBattle(bool enable, std::optional<double> rate)
{
    if (mScreens)
        mScreens->uibattle->modes().accelerateBattle(enable, rate);
}

void BattleScreens::showGuideTip(int tipId, Done done)
{
    if (!mScreens)
        return;
    const engine::Handle<BattleUI> alive = *mScreens->uibattle;
    mScreens->context.frame.center.call("guideTipUI", "popup", tipId, [alive, done] {
        if (alive && done)
            done();
    });
}

void BattleScreens::showBattleHelp(std::string_view name, Done done)
{
    if (mScreens)
        mScreens->help.emplace(mScreens->context, name).show(std::move(done));
}

void BattleScreens::showManualGuide(Id skillId, Done done)
{
    if (mScreens)
        mScreens->uibattle->showGuide(skillId, std::move(done));
}

void BattleScreens::showSuperGuide(Id skillId, Done done)
{
    if (mScreens)
        mScreens->uibattle->showGuide(skillId, std::move(done));
}

void BattleScreens::showSkip(Done onSkip)
{
    if (!mScreens)
        return;
    if (!mScreens->uiskip)
        mScreens->uiskip = SkipUI::createSkipUI(mScreens->context);
    mScreens->uiskip->show(std::move(onSkip));
}

void BattleScreens::hideSkip()
{
    if (mScreens && mScreens->uiskip)
        mScreens->uiskip->hide();
}

void BattleScreens::showAward(const std::vector<int>& awards, Done done)
{
    if (!mScreens)
        return;
    mScreens->endFight();
    mScreens->uiaward = AwardUI::createAwardUI(mScreens->context);
    mScreens->uiaward->show(awards, std::move(done));
}

void BattleScreens::showBattleResult(FightData& data)
{
    if (!mScreens)
        return;
    namespace Musics = ui::constants::Musics;
    const bool won = data.fightResult == fight::FIGHT_RESULT_ACTIVE_WIN;
    mScreens->context.frame.audioWrapper.playMusic(won ? Musics::win : Musics::lose);
    mScreens->endFight();
    if (!mScreens->uiresult)
        mScreens->uiresult = createResultUI(mScreens->context);
    mScreens->uiresult->show();
}

} // namespace battle
