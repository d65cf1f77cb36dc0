#include "arena/ui/fight_record_ui.h"

#include "arena/logic/readouts.h"
#include "arena/rules/rules.h"
#include "arena/ui/cells.h"
#include "protocols/login/messages.h"
#include "role/world.h"
#include "ui/util.h"

namespace arena {

using engine::Handle;

namespace {

constexpr int kLeastRows = 8;

// Two texts for each type of record, won and lost.
constexpr int kFirstDescription = 6014;
constexpr int kBuyRevenge = 20010;
constexpr int kNoDiamonds = 20011;

} // namespace

class FightRecordUI::Row : public Cell {
public:
    static constexpr engine::Size kSize{800, 55};
    static constexpr std::string_view kDocument = "ccb/pvp_record_cell.ccbi";

    Row(engine::Director& director, FightRecordUI& screen) : Cell(director), mScreen(screen) {}

    void bind(engine::Binder& b) override
    {
        b.outlet("mRecord", mRecord);
        b.outlet("mResult", mResult);
        b.outlet("mTxtTime", mTxtTime);
        b.outlet("mTxtRecord", mTxtRecord);
        b.outlet("mBtnRevenge", mBtnRevenge);
        b.outlet("mBtnWatch", mBtnWatch);
        b.callback("onWatchClick", [this] { mScreen.mFrame.world.playBattle(mShown.reportId); });
        b.callback("onRevengeClick", [this] { mScreen.takeRevenge(mPlace, mShown.costRevenge); });
    }

    void tableCellAtIndex() override
    {
        const auto& records = mScreen.arena().getFightRecordList();
        mPlace = int(records.size()) - index();
        setName("record" + std::to_string(index() + 1));
        mRecord->setVisible(mPlace >= 1);
        if (mPlace < 1)
            return;
        mShown = records[mPlace - 1];
        mResult->setImage(mShown.result ? "ui/ccbResources/pve/win.png"
                                        : "ui/ccbResources/pve/lose.png");
        mTxtTime->setText(mScreen.getTimeToNow(mShown.time));
        mTxtRecord->setText(mScreen.describe(mShown));
        mBtnWatch->setTitle(mScreen.text("strCheck"));
        mBtnRevenge->setTitle(mScreen.text("strRevenge"));
        mBtnRevenge->setVisible(mShown.recordType == jjc::JJCRECORD_TYPE_UNDER && !mShown.result &&
                                !mShown.revenge);
    }

private:
    FightRecordUI& mScreen;
    jjc::FightRecord mShown;
    int mPlace = 0; // in the server's list, from 1
    Handle<engine::Node> mRecord;
    Handle<engine::Sprite> mResult;
    Handle<engine::Label> mTxtTime, mTxtRecord;
    Handle<engine::Button> mBtnRevenge, mBtnWatch;
};

FightRecordUI::FightRecordUI(ui::Frame& frame) : ArenaScreen(frame, "fightRecordUI")
{
    observe(&FightRecordUI::onFightRecordRsp);
    observe(&FightRecordUI::onRevengeRsp);
    // The answer to a revenge may have been lost with the connection.
    observe<login::SEnterWorld>([this](const auto&) {
        if (isVisible())
            askForRecords();
    });
}

void FightRecordUI::bind(engine::Binder& b)
{
    b.outlet("mTableView", mTableView);
    b.callback("onClose", [this] { close(); });
}

void FightRecordUI::onInit()
{
    loadView("ccb/pvpzhandoujilu.ccbi");
    setCells<Row>(*mTableView, mFrame.documents, *this, [this] {
        return std::max(kLeastRows, int(arena().getFightRecordList().size()));
    });
}

void FightRecordUI::onShow(bool visible)
{
    if (visible)
        askForRecords();
    UIBase::onShow(visible);
}

void FightRecordUI::askForRecords()
{
    mAwaitsRecords = true;
    send(jjc::CFightRecordList{});
}

std::string FightRecordUI::getTimeToNow(std::int64_t time) const
{
    const Age age = ageOf(self().getServerTime() - time);
    return (age.number ? std::to_string(*age.number) : "") + text(age.text);
}

std::string FightRecordUI::describe(const jjc::FightRecord& record) const
{
    const int type = record.recordType;
    if (type < jjc::JJCRECORD_TYPE_CHALLENGE || type > jjc::JJCRECORD_TYPE_REVENGE)
        return {};
    const int id = kFirstDescription + 2 * (type - jjc::JJCRECORD_TYPE_CHALLENGE) + !record.result;
    return ui::Util::format(text(id), record.targetName, record.changeHonor);
}

void FightRecordUI::takeRevenge(int index, bool costsDiamonds)
{
    // The server takes place and price from the list that it has sent last.
    if (mAwaitsRecords)
        return hint(text("strPriceUnknown"));
    if (!costsDiamonds)
        return send(jjc::CRevenge{.index = index});
    offer(kBuyRevenge, kRevengePrice, [this, index] {
        if (self().getYuanBao() < kRevengePrice)
            return hint(kNoDiamonds);
        send(jjc::CRevenge{.index = index});
    });
}

void FightRecordUI::onFightRecordRsp(const jjc::SFightRecordList&)
{
    mAwaitsRecords = false;
    if (mView)
        mTableView->reloadData();
}

void FightRecordUI::onRevengeRsp(const jjc::SRevenge&)
{
    if (mView)
        askForRecords();
}

} // namespace arena
