/*
 * Declares a screen whose lasting state is one optional key, mChoose, kept beside handles to the
 * nodes that show the offers and the facts of a card. exit() empties the key, while the back key
 * is overridden to do nothing.
 */
#pragma once

#include "engine/controls/scroll_view.h"
#include "engine/text/label.h"
#include "ui/ui_base.h"

#include <array>
#include <random>

namespace cfg {
// A forward declaration is enough while Row is named only by reference here; code that reads a row
// needs its definition.
class Row;
}

namespace auth {

// "createRoleUI": the player looks through the five starting heroes and sets out with one.
class CreateRoleUI : public ui::UIBase {
public:
    explicit CreateRoleUI(ui::Frame& frame);

    void bind(engine::Binder& b) override;

private:
    void onInit() override;
    void onBackKey() override {}
    // The screen object is a member of LoginScreens::All and outlives a visit, so the choice has
    // to be dropped by hand.
    void exit() override { mChoose.reset(); }

    const cfg::Row& cardOf(int key) const;
    std::string weaponOf(const cfg::Row& card) const;
    void fillOffers();
    void choose(int offer);
    void onCoatInit();
    void showFacts(const cfg::Row& card);
    void setScorllViewPos();
    void onStartJourney();

    // Optional, so that "nothing chosen" stays distinct from every key, 0 included.
    std::optional<int> mChoose; // a key of cinitrole
    std::minstd_rand mChance{std::random_device()()};

    std::shared_ptr<engine::AnimationManager> mAnimMgr;
    engine::Handle<engine::Node> mOffers;
    engine::Handle<engine::Node> mAvatarNode;
    engine::Handle<engine::Node> mNodeDes;
    engine::Handle<engine::ScrollView> mScrollView;
    engine::Handle<engine::Label> mTxtRoleDesc;
    engine::Handle<engine::Label> mTxtHeroName;
    engine::Handle<engine::Label> mTxtWeapon;
    engine::Handle<engine::Sprite> mWeaponIcon;
    std::array<engine::Handle<engine::Node>, 3> mAttributes;
};

} // namespace auth
