#include "atlas/ui/atlas_ui.h"

#include "cfg/enums.h"
#include "cfg/icon.h"
#include "role/client_role.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"
#include "ui/util.h"

#include <fmt/core.h>

namespace atlas {

using namespace engine;

namespace {

constexpr int kPageSize = AtlasComponent::kPageSize;
constexpr int kLevelsPerBand = AtlasComponent::kLevelsPerBand;
constexpr int kLastBand = 80;
constexpr int kIconTag = 1;
constexpr int kFragmentMarkTag = 10;

struct TabNames {
    const char* outlet;
    const char* callback;
};

// In the order of `atlasType`, `CQualityType` and `CCoatAttrType`, which all count from 1.
constexpr TabNames kCategories[] = {{"mBtnCoat", "onCoatClick"},
                                    {"mBtnEquip", "onEquipClick"},
                                    {"mBtnProb", "onProbClick"},
                                    {"mBtnFrag", "onFragClick"}};
// "Purpose" is the purple tab.
constexpr TabNames kQualities[] = {{"mBtnGreen", "onGreen"},
                                   {"mBtnBlue", "onBlue"},
                                   {"mBtnPurpose", "onPurpose"},
                                   {"mBtnOrange", "onOrange"}};
constexpr TabNames kAttributes[] = {
    {"mBtnPower", "onPower"}, {"mBtnAgile", "onAgile"}, {"mBtnEndurance", "onEndurance"}};

// `choose` gets the number of a tab that was not selected before.
void bindTabs(Binder& b, std::span<const TabNames> names, std::span<Handle<Button>> tabs,
              ui::UITab& group, const std::function<void(int)>& choose)
{
    for (int i = 0; i < std::ssize(names); ++i) {
        b.outlet(names[i].outlet, tabs[i]);
        b.callback(names[i].callback, [&group, choose, i](Control& tab) {
            if (group.onClick(tab))
                choose(i + 1);
        });
    }
}

ui::UITab groupOf(std::span<const Handle<Button>> tabs)
{
    ui::UITab group;
    for (const Handle<Button>& tab : tabs)
        group.addTab(*tab);
    group.init();
    return group;
}

void drawSlot(Button& slot, const cfg::Row& item, bool isFragment)
{
    slot.setBackground(Button::State::Normal, ui::constants::spQualityIcon(item.number("quality")));
    auto* icon = slot.childByTag<Sprite>(kIconTag);
    if (!icon)
        return;
    icon->setImage(cfg::iconPath(item));
    if (Node* mark = icon->childByTag(kFragmentMarkTag))
        mark->setVisible(isFragment);
}

} // namespace

AtlasComponent& AtlasUI::component() const
{
    return mFrame.clientRole.getSelf().ensureComponent<AtlasComponent>(mFrame.config);
}

void AtlasUI::bind(Binder& b)
{
    bindTabs(b, kCategories, mCategoryTabs, mTab, [this](int n) { showCategory(Category(n)); });
    bindTabs(b, kQualities, mQualityTabs, mTabNormal, [this](int n) { showQuality(n); });
    bindTabs(b, kAttributes, mAttributeTabs, mTabEquip, [this](int n) { showAttribute(n); });
    b.outlet("normalQaulityNode", normalQaulityNode);
    b.outlet("equipQaulityNode", equipQaulityNode);
    b.outlet("nodeCoat", nodeCoat);
    b.outlet("mEmpty", mEmpty);
    b.outlet("mBtnLeft", mBtnLeft);
    b.outlet("mBtnRight", mBtnRight);
    b.outlet("mPageText", mPageText);
    b.outlet("mLevelText", mLevelText);
    b.outlet("mLevelBack", mLevelBack);
    b.callback("onClose", [this] { close(); });
    b.callback("onLeftPage", [this] { turnTo(mPage - 1); });
    b.callback("onRightPage", [this] { turnTo(mPage + 1); });
    b.callback("onSlotClick", [this](Control& slot) { onSlotClick(slot.tag()); });
}

void AtlasUI::onInit()
{
    loadView("ccb/tujian.ccbi");
    mTab = groupOf(mCategoryTabs);
    mTabNormal = groupOf(mQualityTabs);
    mTabEquip = groupOf(mAttributeTabs);
    component().storeData();
    showCategory(Category::CoatType);
}

void AtlasUI::exit()
{
    if (auto* component = mFrame.clientRole.getSelf().getComponent<AtlasComponent>())
        component->init();
}

void AtlasUI::showCategory(Category category)
{
    mShowType = category;
    mTabNormal.init();
    mTabEquip.init();
    const bool isEquipment = category == Category::EquipType;
    normalQaulityNode->setVisible(!isEquipment && category != Category::PropsType);
    equipQaulityNode->setVisible(isEquipment);
    mLevelBack->setVisible(isEquipment);

    if (isEquipment)
        showAttribute(cfg::CCoatAttrType::POWER);
    else if (category == Category::PropsType)
        showList(component().getPropList());
    else
        showQuality(cfg::CQualityType::GREEN);
}

void AtlasUI::showQuality(int quality)
{
    showList(mShowType == Category::CoatType ? component().getCoatList(quality)
                                             : component().getFragmentList(quality));
}

void AtlasUI::showAttribute(int equipType)
{
    component().setEquipType(equipType);
    turnTo(1);
}

void AtlasUI::showList(List list)
{
    component().setCurList(list);
    turnTo(1);
}

void AtlasUI::turnTo(int page)
{
    mPage = std::max(1, std::min(page, pageCount()));
    if (mShowType == Category::EquipType) {
        AtlasComponent& atlas = component();
        atlas.setLevelPhase(firstBand() + (mPage - 1) * kLevelsPerBand);
        atlas.setCurList(atlas.getEquipList(atlas.getEquipType(), atlas.getLevelPhase()));
        mLevelText->setText(
            ui::Util::format(mFrame.strtb.named("strAtlasLevel"), atlas.getLevelPhase()));
    }
    createButtonPic();
}

int AtlasUI::pageCount() const
{
    return mShowType == Category::EquipType ? (kLastBand - firstBand()) / kLevelsPerBand + 1
                                            : component().getMaxPage();
}

int AtlasUI::firstBand() const
{
    const bool isAgileType = component().getEquipType() == cfg::CCoatAttrType::AGILITY;
    return isAgileType ? 2 * kLevelsPerBand : kLevelsPerBand;
}

List AtlasUI::entriesOnPage() const
{
    const List list = component().getCurList();
    const std::size_t before = mShowType == Category::EquipType ? 0 : (mPage - 1) * kPageSize;
    const List rest = list.subspan(std::min(before, list.size()));
    return rest.first(std::min<std::size_t>(rest.size(), kPageSize));
}

void AtlasUI::createButtonPic()
{
    const List entries = entriesOnPage();
    for (int i = 0; i < kPageSize; ++i) {
        auto* slot = nodeCoat->childByTag<Button>(i + 1);
        if (!slot)
            continue;
        slot->setVisible(i < std::ssize(entries));
        if (slot->isVisible())
            drawSlot(*slot, *entries[i], mShowType == Category::FragmentType);
    }
    mEmpty->setVisible(entries.empty());
    mPageText->setText(fmt::format("{}/{}", mPage, pageCount()));
    mBtnLeft->setEnabled(mPage > 1);
    mBtnRight->setEnabled(mPage < pageCount());
}

void AtlasUI::onSlotClick(int slot)
{
    const List entries = entriesOnPage();
    if (slot < 1 || slot > std::ssize(entries))
        return;
    const auto& items = *mFrame.clientRole.getSelf().getComponent<role::ItemComponent>();
    if (const auto item = items.visualNew(entries[slot - 1]->id()))
        mFrame.center.call("tipUI", "popup", *item);
}

} // namespace atlas
