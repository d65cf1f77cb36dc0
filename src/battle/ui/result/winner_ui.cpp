#include "battle/ui/result/winner_ui.h"

#include "base/log.h"
#include "battle/ui/result/level_up_ui.h"
#include "cfg/config.h"
#include "cfg/icon.h"
#include "role/client_role.h"
#include "ui/constants.h"
#include "ui/strtb.h"
#include "ui/ui_helper.h"
#include "ui/util.h"

#include <charconv>
#include <utility>

namespace battle {

using namespace engine;

namespace {

constexpr int kKindBadgeTag = 4;

// A drop that is not in the bag is named by its item id, in the same hexadecimal digits.
std::optional<role::ItemObject> droppedItem(const ui::Frame& frame, const std::string& uuid)
{
    const auto& items = *frame.clientRole.getSelf().getComponent<role::ItemComponent>();
    if (const auto owned = items.getItemByUUID(uuid))
        return owned;
    int itemId = 0;
    std::from_chars(uuid.data(), uuid.data() + uuid.size(), itemId, 16);
    return items.visualNew(itemId);
}

} // namespace

void WinnerUI::bind(Binder& b)
{
    ResultUI::bind(b);
    if (mData.isBlood)
        mBureaus.bind(b);
    b.outlet("mTxtDropGold", mTxtDropGold);
    b.outlet("mTxtDropExp", mTxtDropExp);
    b.outlet("mDrops", mDrops);
    b.outlet("mTxtNoDrop", mTxtNoDrop);
    for (int i = 0; i < kSlots; ++i) {
        const std::string n = std::to_string(i + 1);
        b.outlet("mBtnDropItem" + n, mDrop[i].button);
        b.outlet("mIcon" + n, mDrop[i].icon);
        b.outlet("mStar" + n, mStar[i]);
        b.outlet("mTask" + n, mTask[i]);
        b.callback("onClickDropItem" + n, [this, i] { showTip(mDrop[i]); });
    }
    b.callback("onReturn", [this] { onReturn(); });
}

bool WinnerUI::fill()
{
    for (int i = 0; i < kSlots; ++i)
        mStar[i]->setVisible(i < mData.fightStar);
    if (mData.isBlood)
        mBureaus.fill(mFrame, mData);
    return withAward(mData.fightAward, mData.fightAwardCallBack, [this](const auto& award) {
        setAward(award);
        showTasks();
        showDiamondDrops();
    });
}

void WinnerUI::setAward(const fight::SFightAward& award)
{
    mTxtDropGold->setText(ui::Util::grouped(award.money));
    mTxtDropExp->setText(ui::Util::grouped(award.exp));

    int shown = 0;
    for (const std::string& uuid : award.itemIds) {
        if (const auto item = droppedItem(mFrame, uuid); !item)
            logWarning("the dropped item {} is unknown", uuid);
        else if (shown < kSlots)
            setDrop(mDrop[shown++], *item);
    }
    mTxtNoDrop->setVisible(shown == 0);
    if (shown > 0) {
        const Vec2 firstToLast = mDrop[shown - 1].button->parent()->position();
        mDrops->setPosition(mDrops->position() - firstToLast * 0.5f);
    }
}

void WinnerUI::setDrop(Drop& drop, const role::ItemObject& item)
{
    drop.item = item;
    drop.button->parent()->setVisible(true);
    drop.button->setBackground(Button::State::Normal, ui::constants::spQualityIcon(item.quality));
    drop.icon->setImage(cfg::iconPath(item.icon));
    if (item.type == cfg::CItemType::FRAGMENT)
        drop.icon->add<Sprite>("ui/ccbResources/xtsz/suipian.png")
            .setPosition(drop.icon->contentSize().centre());
    if (auto* badge = drop.button->childByTag<Sprite>(kKindBadgeTag))
        badge->setImage(mFrame.uiHelper.getEquipTypeIconPath(item).value_or(""));
}

void WinnerUI::showTasks()
{
    const FightProgress& progress = mControls.progress();
    if (!progress.listenTaskChange)
        return;
    int shown = 0;
    for (const int taskId : progress.taskFinished) {
        if (const cfg::Row* task = mFrame.config["ctask"].row(taskId); !task)
            logWarning("ctask has no task {}", taskId);
        else if (shown < kSlots)
            mTask[shown++]->setText(
                ui::Util::format(mFrame.strtb.named("strTaskFinished"), task->text("name")));
    }
}

void WinnerUI::showDiamondDrops()
{
    if (!mData.dropYuanbao)
        return;
    std::vector<ui::GotItems::Entry> entries;
    for (const int itemId : mData.dropYuanbao->itemList)
        entries.push_back({.itemId = itemId});
    mFrame.uiHelper.createGetShowUI().show(entries);
}

void WinnerUI::showTip(const Drop& drop)
{
    if (!drop.item)
        return;
    mTipUI.popup(*drop.item);
    mTipUI.compare(*drop.item);
}

// A level-up is shown once, or every later report would offer it again.
void WinnerUI::onReturn()
{
    const auto levelUp = std::exchange(mControls.progress().lastLevelUp, std::nullopt);
    setVisible(false);
    if (!levelUp)
        return mControls.closeBattle();
    showInBattle(mFrame, levelUp->level, [self = Handle<WinnerUI>(this)] {
        if (self)
            self->mControls.closeBattle();
    });
}

} // namespace battle
