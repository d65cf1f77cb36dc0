#pragma once

#include "arena/ui/arena_screen.h"
#include "engine/controls/table_view.h"

namespace arena {

// The player's last arena fights, newest first, to watch again and to avenge.
class FightRecordUI : public ArenaScreen {
public:
    explicit FightRecordUI(ui::Frame& frame);

    void bind(engine::Binder& b) override;
    void fill() override;

protected:
    void onInit() override;

private:
    class Row;

    std::string getTimeToNow(std::int64_t time) const;
    std::string describe(const jjc::FightRecord& record) const;
    void takeRevenge(const jjc::FightRecord& record);
    void sendRevenge(fight::ReportId reportId);
    void onFightRecordRsp(const jjc::SFightRecordList&);
    void onRevengeRsp(const jjc::SRevenge&);

    engine::Handle<engine::TableView> mTableView;
    bool mAwaitsRecords = false;
};

} // namespace arena
