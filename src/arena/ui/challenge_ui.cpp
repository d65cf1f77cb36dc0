#include "arena/ui/challenge_ui.h"

#include "arena/logic/readouts.h"
#include "arena/rules/rules.h"
#include "cfg/icon.h"

#include <fmt/core.h>

namespace arena {
namespace {

constexpr int kAlreadyBeaten = 8134;
constexpr int kNoChallengesLeft = 40119;

constexpr float kFigureScale = 0.86f;
constexpr float kFigureRoom = 376; // from the feet to the level

// The largest monsters would reach over their names.
void fit(zarn::RoleArmature& figure)
{
    const float scale = std::min(kFigureScale, kFigureRoom / figure.height());
    figure.setScale(engine::Vec2{figure.scale().x < 0 ? -scale : scale, scale});
}

} // namespace

ChallengeUI::ChallengeUI(ui::Frame& frame) : ArenaScreen(frame, "challengeUI", ui::Closing::Detach)
{
    observe(&ChallengeUI::onFightRsp);
    observe(&ChallengeUI::onFighterInfoRsp);
}

void ChallengeUI::bind(engine::Binder& b)
{
    b.outlet("mSelfIcon", mSelf.figure);
    b.outlet("mSelfMilitaryIcon", mSelf.militaryIcon);
    b.outlet("mTxtSelfMilitaryRank", mSelf.military);
    b.outlet("mFighterIcon", mFighter.figure);
    b.outlet("mMilitaryIcon", mFighter.militaryIcon);
    b.outlet("mTxtMilitary", mFighter.military);
    for (Side* side : {&mSelf, &mFighter}) {
        const std::string prefix = side == &mSelf ? "mTxtSelf" : "mTxt";
        b.outlet(prefix + "Name", side->name);
        b.outlet(prefix + "Level", side->level);
        b.outlet(prefix + "Rank", side->rank);
        b.outlet(prefix + "Honour", side->honour);
        b.outlet(prefix + "WinRate", side->winRate);
        b.outlet(prefix + "FightPower", side->fightPower);
    }
    b.outlet("mTxtWin1", mTxtWin1);
    b.outlet("mTxtWin2", mTxtWin2);
    b.outlet("mTxtLost1", mTxtLost1);
    b.outlet("mTxtLost2", mTxtLost2);
    b.callback("onChallengeClick", [this] { onChallengeClick(); });
    b.callback("onClose", [this] { close(); });
}

void ChallengeUI::onShow(bool visible)
{
    const jjc::Opponent* opponent = visible ? arena().getFighter(arena().getRolePos()) : nullptr;
    if (opponent)
        initChallenge(*opponent);
    UIBase::onShow(opponent != nullptr);
}

void ChallengeUI::initChallenge(const jjc::Opponent& opponent)
{
    const role::OwnRole& own = self();
    showSide(mSelf,
             {.level = own.getLevel(),
              .coatId = own.getInfo().mainHeroId,
              .name = own.getName(),
              .militaryRank = own.getMilitaryRank(),
              .honor = own.getHonour(),
              .rank = own.getRank(),
              .fightPower = own.getFightPower()},
             std::to_string(own.getWinRate()));
    showSide(mFighter, opponent, percentText(opponent.winRate));
    mShownId = opponent.roleId;

    const Stakes stakes = stakesOf(mFrame.config, arena().getSection(), own.getLevel(),
                                   own.getFightPower(), opponent.fightPower);
    mTxtWin1->setText(fmt::format("+{}", stakes.winHonor));
    mTxtWin2->setText(fmt::format("+{}", stakes.winReputation));
    mTxtLost1->setText(fmt::format("-{}", stakes.lostHonor));
    mTxtLost2->setText(fmt::format("+{}", stakes.lostReputation));
}

void ChallengeUI::showSide(const Side& side, const jjc::Opponent& who, std::string winRate)
{
    const cfg::Row& military = arena().getMilitaryRank(who.militaryRank);
    side.figure->setClothes(arena().getCoatResId(who.coatId));
    fit(*side.figure);
    side.militaryIcon->setImage(cfg::iconPath(military));
    side.military->setText(std::string(military.text("name")));
    side.name->setText(who.name);
    side.level->setText(fmt::format("Lv. {}", who.level));
    side.winRate->setText(std::move(winRate));
    setNumber(side.rank, who.rank);
    setNumber(side.honour, who.honor);
    setNumber(side.fightPower, who.fightPower);
}

void ChallengeUI::onChallengeClick()
{
    // The arena screen goes on refreshing below, so another may stand where the shown one stood.
    const jjc::Opponent* opponent = arena().getFighter(arena().getRolePos());
    if (arena().isNeedFreshFighter() || !opponent || opponent->roleId != mShownId)
        return alertRefresh([this] {
            close();
            send(jjc::CJJCFighterInfo{.num = arena().getSection()});
        });
    if (arena().getChallengeNum() <= 0)
        return hint(kNoChallengesLeft);
    if (!isAllowed(role::enumEvt::eArenaChallenge))
        return;
    if (opponent->status == Beaten)
        return hint(kAlreadyBeaten);
    arena().noteChallenge();
    send(jjc::CJJCFight{.roleId = opponent->roleId});
}

void ChallengeUI::onFightRsp(const jjc::SJJCFight&)
{
    close();
}

// Either side may have fought somebody else meanwhile, or this fight's answer has been lost.
void ChallengeUI::onFighterInfoRsp(const jjc::SJJCFighterInfo&)
{
    const jjc::Opponent* opponent = arena().getFighter(arena().getRolePos());
    if (!isVisible() || !opponent || opponent->roleId != mShownId)
        return;
    if (opponent->status == Beaten)
        close();
    else
        initChallenge(*opponent);
}

} // namespace arena
