#pragma once

#include "arena/ui/arena_screen.h"
#include "engine/controls/table_view.h"

namespace arena {

// The five rewards for a day's wins.
class DayRewardUI : public ArenaScreen {
public:
    explicit DayRewardUI(ui::Frame& frame);

    void bind(engine::Binder& b) override;
    void fill() override;

protected:
    void onInit() override;

private:
    class Tier;

    void onDailyRewardRsp();

    engine::Handle<engine::TableView> mTableView;
    Label mTxtWinNum;
};

} // namespace arena
