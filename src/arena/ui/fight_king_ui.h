#pragma once

#include "arena/ui/arena_screen.h"
#include "engine/controls/table_view.h"
#include "zarn/role_armature.h"

namespace arena {

// The ten longest win streaks, with the figure of the first.
class FightKingUI : public ArenaScreen {
public:
    explicit FightKingUI(ui::Frame& frame);

    void bind(engine::Binder& b) override;
    void fill() override { sendProto(); }

protected:
    void onInit() override;
    void exit() override { mEntries.clear(); }

private:
    class Row;

    // Shows the stored ranking, and asks the server only when there is none.
    void sendProto();
    void initWinStreakInfo(const ranklist::SRanklist& ranking);
    void onFightKingListRsp(const ranklist::SRanklist& ranking);

    engine::Handle<engine::TableView> mTableView;
    engine::Handle<zarn::RoleArmature> mWinerBack;
    engine::Handle<engine::Node> mBlueCircle, mBlueLights;
    Label mTxtSelfWinNum, mTxtWinerName, mTxtWinNum;
    // A copy, since midnight drops the role's ranking even while it is shown.
    std::vector<ranklist::Entry> mEntries;
};

} // namespace arena
