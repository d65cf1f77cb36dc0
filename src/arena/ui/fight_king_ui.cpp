#include "arena/ui/fight_king_ui.h"

#include "arena/ui/cells.h"

namespace arena {

using engine::Handle;

namespace {

constexpr int kPlaces = 10;

} // namespace

class FightKingUI::Row : public Cell {
public:
    static constexpr engine::Size kSize{340, 34};
    static constexpr std::string_view kDocument = "ccb/pvp_streak_cell.ccbi";

    Row(engine::Director& director, FightKingUI& screen) : Cell(director), mScreen(screen) {}

    void bind(engine::Binder& b) override
    {
        b.outlet("mEntry", mEntry);
        b.outlet("mTxtPlace", mTxtPlace);
        b.outlet("mTxtEntrant", mTxtEntrant);
        b.outlet("mTxtStreak", mTxtStreak);
    }

    void tableCellAtIndex() override
    {
        mEntry->setVisible(index() < std::ssize(mScreen.mEntries));
        if (!mEntry->isVisible())
            return;
        const ranklist::Entry& entry = mScreen.mEntries[index()];
        setNumber(mTxtPlace, index() + 1);
        mTxtEntrant->setText(entry.name);
        setNumber(mTxtStreak, entry.value0);
    }

private:
    FightKingUI& mScreen;
    Handle<engine::Node> mEntry;
    Handle<engine::Label> mTxtPlace, mTxtEntrant, mTxtStreak;
};

FightKingUI::FightKingUI(ui::Frame& frame) : ArenaScreen(frame, "fightKingUI")
{
    observe(&FightKingUI::onFightKingListRsp);
}

void FightKingUI::bind(engine::Binder& b)
{
    b.outlet("mRankBack", mTableView);
    b.outlet("mWinerBack", mWinerBack);
    b.outlet("mBlueCircle", mBlueCircle);
    b.outlet("mBlueLights", mBlueLights);
    b.outlet("mTxtSelfWinNum", mTxtSelfWinNum);
    b.outlet("mTxtWinerName", mTxtWinerName);
    b.outlet("mTxtWinNum", mTxtWinNum);
    b.callback("onClose", [this] { close(); });
}

void FightKingUI::onInit()
{
    loadView("ccb/pvplianzhan.ccbi", {.controller = true});
    setCells<Row>(*mTableView, mFrame.documents, *this, [] { return kPlaces; });
}

void FightKingUI::sendProto()
{
    constexpr auto kType = ranklist::WinStreakRankList;
    if (const auto* ranking = self().getComponent<role::RanklistComponent>()->getData(kType))
        initWinStreakInfo(*ranking);
    else
        send(ranklist::CRanklist{.ranklistType = kType, .iStart = 1, .iEnd = kPlaces});
}

void FightKingUI::initWinStreakInfo(const ranklist::SRanklist& ranking)
{
    mEntries = ranking.content;
    mTableView->reloadData();
    setNumber(mTxtSelfWinNum, arena().getMaxWinStreak());
    mBlueCircle->setVisible(!mEntries.empty());
    mBlueLights->setVisible(!mEntries.empty());
    if (mEntries.empty())
        return;
    const ranklist::Entry& first = mEntries.front();
    mTxtWinerName->setText(first.name);
    setNumber(mTxtWinNum, first.value0);
    mWinerBack->setClothes(arena().getCoatResId(first.value1));
}

void FightKingUI::onFightKingListRsp(const ranklist::SRanklist& ranking)
{
    if (isVisible() && ranking.ranklistType == ranklist::WinStreakRankList)
        initWinStreakInfo(ranking);
}

} // namespace arena
