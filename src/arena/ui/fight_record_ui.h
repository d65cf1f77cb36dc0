#pragma once

#include "arena/ui/arena_screen.h"
#include "engine/controls/table_view.h"

namespace arena {

// The player's last arena fights, newest first, to watch again and to avenge.
class FightRecordUI : public ArenaScreen {
public:
    explicit FightRecordUI(ui::Frame& frame);

    void bind(engine::Binder& b) override;

protected:
    void onInit() override;
    void onShow(bool visible) override;

private:
    class Row;

    std::string getTimeToNow(std::int64_t time) const;
    std::string describe(const jjc::FightRecord& record) const;
    void askForRecords();
    void takeRevenge(int index, bool costsDiamonds);
    void onFightRecordRsp(const jjc::SFightRecordList&);
    void onRevengeRsp(const jjc::SRevenge&);

    engine::Handle<engine::TableView> mTableView;
    bool mAwaitsRecords = false;
};

} // namespace arena
