#include "city/chapter/stage_card_ui.h"

#include "cfg/winnings.h"
#include "city/chapter/road.h"
#include "protocols/fight/messages.h"
#include "role/client_role.h"
#include "ui/pieces.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"
#include "ui/util.h"

namespace city {

using namespace engine;
using ui::Util;

namespace {

constexpr float kHeadPitch = 78;
constexpr float kHeadRoom = 316; // from the first head to the last
constexpr float kMonsterScale = 0.8f;
constexpr Color kTooWeak{255, 138, 150};

} // namespace

StageCardUI::StageCardUI(ui::Frame& frame, StageFight& fight)
    : UIBase(frame, "stageCardUI", ui::Closing::Detach), mFight(fight)
{
    frame.center.addObserver<fight::SStartFight>([this](const auto&) { close(); }, *this);
}

void StageCardUI::bind(Binder& b)
{
    b.outlet("mTxtTitle", mTxtTitle);
    b.outlet("mTxtName", mTxtName);
    b.outlet("mStars", mStars);
    b.outlet("mMonster", mMonster);
    b.outlet("mTxtMonster", mTxtMonster);
    b.outlet("mEnemies", mEnemies);
    b.outlet("mTxtPower", mTxtPower);
    b.outlet("mTxtOwnPower", mTxtOwnPower);
    b.outlet("mTxtMoney", mTxtMoney);
    b.outlet("mTxtExp", mTxtExp);
    b.outlet("mDropRow", mDropRow);
    b.outlet("mDrops", mDrops);
    b.outlet("mTxtCost", mTxtCost);
    b.callback("onClose", [this] { close(); });
    b.callback("onFightClick", [this] { mFight.enter(mStageId); });
}

void StageCardUI::onInit()
{
    loadView("ccb/stage_card.ccbi");
}

void StageCardUI::open(const MapStage& stage)
{
    reopen();
    const cfg::Row& row = *stage.row;
    mStageId = row.id();
    mTxtTitle->setText(titleOf(mFrame, stage));
    mTxtName->setText(ui::stageName(row));
    ui::addStars(*mStars, stage.stars.value_or(0), 52);

    const int ownPower = mFrame.clientRole.getSelf().getFightPower();
    mTxtPower->setText(Util::grouped(row.number("fighting")));
    mTxtOwnPower->setText(Util::grouped(ownPower));
    if (ownPower < row.number("fighting"))
        mTxtOwnPower->setTextColor(kTooWeak);
    mTxtCost->setText(std::to_string(row.number("energyCost")));
    showMonsters(row, stage.faceId);
    showAwards(row);
}

void StageCardUI::showMonsters(const cfg::Row& stage, int faceId)
{
    const auto ids = stage.numbers("monsterId");
    const float pitch = std::min(kHeadPitch, kHeadRoom / std::max<int>(std::ssize(ids) - 1, 1));
    for (std::size_t i = 0; i < ids.size(); ++i) {
        const cfg::Row* monster = mFrame.config["cmonster"].row(ids[i]);
        if (!monster)
            continue;
        Node& place = mEnemies->add();
        place.setPosition({i * pitch, 0});
        ui::addHead(mFrame, place, monster->number("modelId"));
        // The last one is the stage's face.
        mTxtMonster->setText(Util::format(mFrame.strtb.named("strMonsterLevel"),
                                          monster->text("name"), monster->number("level")));
    }

    auto& figure = mMonster->add<zarn::RoleArmature>();
    ui::dressAs(mFrame, figure, faceId);
    figure.setScale(kMonsterScale);
}

void StageCardUI::showAwards(const cfg::Row& stage)
{
    const role::RoleInfo& info = mFrame.clientRole.getSelf().getInfo();
    const cfg::Winner winner{info.level, info.exp, info.militaryRank, !info.starsIn(stage.id())};
    const int least = stage.number("moneyAwardMin");
    const int most = stage.number("moneyAwardMax");
    mTxtMoney->setText(Util::grouped(cfg::moneyOfWin(mFrame.config, least, winner)) +
                       (most > least ? "+" : ""));
    mTxtExp->setText(ui::expText(mFrame, cfg::expOfWin(mFrame.config, stage, winner)));
    ui::addItems(mFrame, *mDrops, stage.numbers("showDrop"));
    mDropRow->setVisible(!mDrops->children().empty());
}

} // namespace city
