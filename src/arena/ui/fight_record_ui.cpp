#include "arena/ui/fight_record_ui.h"

#include "arena/logic/readouts.h"
#include "arena/rules/rules.h"
#include "arena/ui/cells.h"
#include "engine/director.h"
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
        b.callback("onRevengeClick", [this] { mScreen.takeRevenge(mShown); });
    }

    void tableCellAtIndex() override
    {
        const auto& records = mScreen.arena().getFightRecordList();
        setName("record" + std::to_string(index() + 1));
        mRecord->setVisible(index() < std::ssize(records));
        if (!mRecord->isVisible())
            return;
        mShown = *(records.rbegin() + index());
        mResult->setImage(mShown.result ? "ui/ccbResources/pve/win.png"
                                        : "ui/ccbResources/pve/lose.png");
        mTxtTime->setText(mScreen.getTimeToNow(mShown.time));
        mTxtRecord->setText(mScreen.describe(mShown));
        mBtnWatch->setTitle(mScreen.text("strCheck"));
        mBtnRevenge->setTitle(mScreen.text("strRevenge"));
        mBtnRevenge->setVisible(canBeAvenged(mShown));
    }

private:
    FightRecordUI& mScreen;
    jjc::FightRecord mShown;
    Handle<engine::Node> mRecord;
    Handle<engine::Sprite> mResult;
    Handle<engine::Label> mTxtTime, mTxtRecord;
    Handle<engine::Button> mBtnRevenge, mBtnWatch;
};

FightRecordUI::FightRecordUI(ui::Frame& frame) : ArenaScreen(frame, "fightRecordUI")
{
    observe(&FightRecordUI::onFightRecordRsp);
    observe(&FightRecordUI::onRevengeRsp);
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

void FightRecordUI::fill()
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

void FightRecordUI::takeRevenge(const jjc::FightRecord& record)
{
    // The way back from a replay lies over the rows.
    if (!mFrame.director.input().isDeliberate())
        return;
    // The server takes place and price from the list that it has sent last.
    if (mAwaitsRecords)
        return hint(text("strPriceUnknown"));
    if (!record.costRevenge)
        return sendRevenge(record.reportId);
    offer(kBuyRevenge, kRevengePrice, [this, reportId = record.reportId] {
        if (self().getYuanBao() < kRevengePrice)
            return hint(kNoDiamonds);
        sendRevenge(reportId);
    });
}

// Another list may have come while the question was open.
void FightRecordUI::sendRevenge(fight::ReportId reportId)
{
    const auto& records = arena().getFightRecordList();
    const auto record = std::ranges::find(records, reportId, &jjc::FightRecord::reportId);
    if (mAwaitsRecords || record == records.end() || record->revenge)
        return hint(text("strPriceUnknown"));
    send(jjc::CRevenge{.index = int(record - records.begin()) + 1});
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
        fill();
}

} // namespace arena
