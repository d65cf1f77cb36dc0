#include "auth/ui/create_role_ui.h"

#include "cfg/config.h"
#include "cfg/icon.h"
#include "engine/controls/button.h"
#include "net/net.h"
#include "protocols/login/messages.h"
#include "role/client_role.h"
#include "ui/audio_wrapper.h"
#include "ui/constants.h"
#include "ui/motion.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"
#include "zarn/ca.h"

#include <fmt/core.h>

namespace auth {

using namespace engine;

namespace {

// In the order of the buttons, whose tags count from 1.
constexpr struct {
    int key;
    const char* callback;
    const char* timeline;
} kOffers[] = {{40001, "on1stClick", "brannoc"},
               {40002, "on2ndClick", "velst"},
               {40003, "on3rdClick", "tirk"},
               {40004, "on4thClick", "wosa"},
               {40005, "on5thClick", "fenu"}};
constexpr int kOfferCount = std::ssize(kOffers);

constexpr struct {
    const char* outlet;
    cfg::Name growth;
} kAttributes[] = {
    {"mPower", "powerGrowth"}, {"mAgility", "agilityGrowth"}, {"mStamina", "staminaGrowth"}};
constexpr int kPips = 5;
constexpr int kGrowthPerPip = 2;

constexpr int kWeaponNames = 350; // in strtb, plus the `weaponType`
constexpr int kSettingOutTip = 28002;
constexpr int kHeroTag = 100;
constexpr float kHeadSize = 76;
constexpr Size kTextView{380, 370};
constexpr float kScrollsFrom = 350;

} // namespace

CreateRoleUI::CreateRoleUI(ui::Frame& frame) : UIBase(frame, "createRoleUI", ui::Closing::Detach) {}

void CreateRoleUI::bind(Binder& b)
{
    b.animationManager("mAnimMgr", mAnimMgr);
    b.outlet("mOffers", mOffers);
    b.outlet("mAvatarNode", mAvatarNode);
    b.outlet("mNodeDes", mNodeDes);
    b.outlet("mTxtRoleDesc", mTxtRoleDesc);
    b.outlet("mTxtHeroName", mTxtHeroName);
    b.outlet("mTxtWeapon", mTxtWeapon);
    b.outlet("mWeaponIcon", mWeaponIcon);
    for (std::size_t i = 0; i < mAttributes.size(); ++i)
        b.outlet(kAttributes[i].outlet, mAttributes[i]);
    for (int offer = 0; offer < kOfferCount; ++offer)
        b.callback(kOffers[offer].callback, [this, offer] { choose(offer); });
    b.callback("onStartJourney", [this] { onStartJourney(); });
}

void CreateRoleUI::onInit()
{
    loadView("ccb/createrole.ccbi", {.aniMgr = "mAnimMgr"});
    if (auto map = zarn::CA::create(mFrame.director, "effect/map/map_universe2.map"))
        mView->addChild(std::move(map), -1).play();

    mScrollView = mNodeDes->add<ScrollView>(kTextView);
    mScrollView->setPosition({0, 5});
    mScrollView->setBounces(false);
    mScrollView->container().addChild(mTxtRoleDesc->detach());

    fillOffers();
    choose(static_cast<int>(mChance() % kOfferCount));
}

const cfg::Row& CreateRoleUI::cardOf(int key) const
{
    return *mFrame.config["citemcoat"].row(mFrame.config["cinitrole"].row(key)->number("coatId"));
}

std::string CreateRoleUI::weaponOf(const cfg::Row& card) const
{
    return mFrame.strtb.localstring(kWeaponNames + card.number("weaponType"));
}

void CreateRoleUI::fillOffers()
{
    const auto& items = *mFrame.clientRole.getSelf().getComponent<role::ItemComponent>();
    for (int offer = 0; offer < kOfferCount; ++offer) {
        const cfg::Row& card = cardOf(kOffers[offer].key);
        Node& button = *mOffers->childByTag(offer + 1);
        button.find("head")->addChild(
            mFrame.uiHelper.createItemIcon(*items.visualNew(card.id()), kHeadSize));
        button.find<Label>("hero")->setText(std::string(card.text("name")));
        button.find<Label>("weapon")->setText(weaponOf(card));
    }
}

void CreateRoleUI::choose(int offer)
{
    if (mChoose == kOffers[offer].key)
        return;
    mChoose = kOffers[offer].key;
    for (int other = 0; other < kOfferCount; ++other)
        mOffers->childByTag<Button>(other + 1)->setSelected(other == offer);
    onCoatInit();
    setScorllViewPos();
    mAnimMgr->runAnimations(kOffers[offer].timeline);
}

void CreateRoleUI::onCoatInit()
{
    const cfg::Row& card = cardOf(*mChoose);
    mTxtRoleDesc->setText(std::string(mFrame.config["cinitrole"].row(*mChoose)->text("coatTips")));
    showFacts(card);

    mAvatarNode->removeChildByTag(kHeroTag);
    const std::string entrance = fmt::format("effect/ca/xuanze_{}.ca", card.text("resId"));
    if (auto hero = zarn::CA::create(mFrame.director, entrance))
        mAvatarNode->addChild(std::move(hero), 0, kHeroTag).play();
}

void CreateRoleUI::showFacts(const cfg::Row& card)
{
    mTxtHeroName->setText(std::string(card.text("name")));
    mTxtWeapon->setText(weaponOf(card));
    mWeaponIcon->setImage(cfg::iconPath(
        fmt::format("gear_{}_3_2", ui::constants::coatType(card.number("weaponType")))));
    for (std::size_t i = 0; i < mAttributes.size(); ++i) {
        const int growth = card.number(kAttributes[i].growth);
        for (int pip = 1; pip <= kPips; ++pip)
            mAttributes[i]->childByTag(pip)->setVisible(growth > (pip - 1) * kGrowthPerPip);
    }
}

void CreateRoleUI::setScorllViewPos()
{
    const float height = mTxtRoleDesc->contentSize().height;
    mScrollView->setContainerSize({kTextView.width, height});
    mScrollView->setTouchEnabled(height >= kScrollsFrom);
}

void CreateRoleUI::onStartJourney()
{
    if (!mFrame.director.input().isDeliberate())
        return;
    mFrame.clientRole.setFirstSelectCoat(cardOf(*mChoose).id());
    mFrame.center.call("guideTipUI", "popup", kSettingOutTip, [this, key = *mChoose] {
        close();
        mFrame.net.sendProtocol(login::CSelectHero{.roleId = mFrame.clientRole.getSelf().getId(),
                                                   .initRoleTemplateId = key});
        mFrame.audioWrapper.playEffect(ui::constants::Sounds::confirm);
        mFrame.net.startTimeOut();
    });
}

} // namespace auth
