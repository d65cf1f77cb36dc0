#pragma once

#include "atlas/logic/atlas_component.h"
#include "ui/button_groups.h"
#include "ui/constants.h"
#include "ui/ui_base.h"

namespace atlas {

// "atlasUI": the handbook of hero cards, equipment, items and fragments. It only hides, and so
// opens again where the player left it.
class AtlasUI : public ui::UIBase {
public:
    explicit AtlasUI(ui::Frame& frame) : UIBase(frame, "atlasUI", ui::Closing::Hide) {}

    void bind(engine::Binder& b) override;

private:
    using Category = ui::constants::atlasType;

    AtlasComponent& component() const;

    void onInit() override;
    void exit() override;

    void showCategory(Category category);
    void showQuality(int quality);
    void showAttribute(int equipType);
    void showList(List list);
    // A page of equipment is a band of levels.
    void turnTo(int page);
    int pageCount() const;
    int firstBand() const;

    List entriesOnPage() const;
    // Redraws the slots and the page buttons; it creates nothing.
    void createButtonPic();
    void onSlotClick(int slot);

    Category mShowType = Category::CoatType;
    int mPage = 1;

    ui::UITab mTab;
    ui::UITab mTabNormal;
    ui::UITab mTabEquip;
    std::array<engine::Handle<engine::Button>, 4> mCategoryTabs;
    std::array<engine::Handle<engine::Button>, 4> mQualityTabs;
    std::array<engine::Handle<engine::Button>, 3> mAttributeTabs;
    engine::Handle<engine::Node> normalQaulityNode;
    engine::Handle<engine::Node> equipQaulityNode;
    engine::Handle<engine::Node> nodeCoat;
    engine::Handle<engine::Node> mEmpty;
    engine::Handle<engine::Button> mBtnLeft;
    engine::Handle<engine::Button> mBtnRight;
    engine::Handle<engine::Label> mPageText;
    engine::Handle<engine::Label> mLevelText;
    engine::Handle<engine::Node> mLevelBack;
};

} // namespace atlas
