#include "city/main_ui.h"

#include "cfg/config.h"
#include "cfg/enums.h"
#include "native/native.h"
#include "role/client_role.h"
#include "ui/audio_wrapper.h"
#include "ui/constants.h"
#include "ui/guide.h"
#include "ui/pieces.h"
#include "ui/ui_center.h"
#include "ui/util.h"

#include <utility>

namespace city {

using namespace engine;
using ui::Util;

namespace {

// The callbacks that only open a screen.
constexpr std::pair<const char*, const char*> kEntries[] = {
    {"onHeadClick", "roleProfileUI"}, {"onGuildClick", "guildUI"}, {"onAtlasClick", "atlasUI"},
    {"onAchieveClick", "achieveUI"},  {"onShopClick", "shopUI"},   {"onQuestClick", "questUI"},
    {"onHeroesClick", "coatTeamUI"},  {"onBagClick", "bagUI"},     {"onMailClick", "mailUI"},
};

} // namespace

MainUI::MainUI(ui::Frame& frame) : UIBase(frame, "mainUI")
{
    frame.center.registerOperation("onFuBenClick", *this, [this] { onFuBenClick(); });
    frame.center.registerOperation("popToMain", *this, [this] { popToMain(); });
}

void MainUI::bind(Binder& b)
{
    b.outlet("mLead", mLead);
    b.outlet("mHero", mHero);
    b.outlet("mHeadIcon", mHeadIcon);
    b.outlet("mTxtName", mTxtName);
    b.outlet("mTxtLevel", mTxtLevel);
    b.outlet("mTxtPower", mTxtPower);
    b.outlet("mTxtEnergy", mTxtEnergy);
    b.outlet("mTxtMoney", mTxtMoney);
    b.outlet("mTxtDiamonds", mTxtDiamonds);
    b.outlet("mBtnAccount", mBtnAccount);
    b.outlet("mAchieveMark", mAchieveMark);
    for (const auto& [callback, screen] : kEntries)
        b.callback(callback, [this, screen = screen] { mFrame.center.call(screen, "init"); });
    b.callback("onGateClick", [this] { onFuBenClick(); });
    b.callback("onFuBenClick", [this] { onFuBenClick(); });
    b.callback("onArenaClick", [this] { onArenaClick(); });
    b.callback("onCampClick", [this] { onCampClick(); });
    b.callback("onAccountClick", [this] { onAccountClick(); });
}

void MainUI::onInit()
{
    loadView("ccb/main_city.ccbi");
    const role::OwnRole& self = mFrame.clientRole.getSelf();
    if (const cfg::Row* lead = self.getPlayerCfg())
        mHeadIcon->setImage(lead->text("icon"));
    ui::dressAs(mFrame, *mLead, ui::leadCardOf(self));
    mBtnAccount->setVisible(mFrame.native.sdkProvider() == native::provider::kOwn);

    // Many messages change the role, and so does time alone: looking is simpler than listening.
    mShownHero = 0;
    showRole();
    mTxtName->scheduleUpdate([this](float) { showRole(); });

    mFrame.audioWrapper.playMusic(ui::constants::Musics::city, true);
    if (mFrame.clientRole.getFirstSelectCoat() != 0)
        mFrame.guide.showGuideMsg(ui::constants::guideId::firstEnterCity);
}

void MainUI::showRole()
{
    const role::OwnRole& self = mFrame.clientRole.getSelf();
    mTxtName->setText(self.getName());
    mTxtLevel->setText(std::to_string(self.getLevel()));
    mTxtPower->setText(ui::powerText(mFrame, self.getFightPower()));
    mTxtEnergy->setText(ui::energyText(self));
    mTxtMoney->setText(Util::grouped(self.getInfo().money));
    mTxtDiamonds->setText(Util::grouped(self.getYuanBao()));
    mAchieveMark->setVisible(mFrame.center.call("achieveUI", "isRewardWaiting").flag());
    if (const int hero = self.getInfo().mainHeroId; std::exchange(mShownHero, hero) != hero)
        ui::dressAs(mFrame, *mHero, hero);
}

void MainUI::onPopBack()
{
    // A player who has been to the hall since need not be sent there.
    if (mFrame.center.call("achieveUI", "isHaveAchieveFinish").flag())
        mFrame.center.call("achieveFinishUI", "available");
}

void MainUI::popToMain()
{
    mFrame.center.detachAround(*this);
}

void MainUI::onFuBenClick()
{
    mFrame.center.call("chapterBackUI", "init");
}

// The arena and the camp must ask the server first, so they are entered through their own jumps.
void MainUI::onArenaClick()
{
    mFrame.center.goTo(cfg::CAchvType::JJC_FIGHT);
}

void MainUI::onCampClick()
{
    mFrame.center.enterBuilding(ui::constants::Buildings::camp);
}

void MainUI::onAccountClick()
{
    const bool isGuest = mFrame.center.call("selectSvrUI", "isGuest").flag();
    mFrame.center.call(isGuest ? "bindPassUI" : "formalBindPassUI", "init");
}

} // namespace city
