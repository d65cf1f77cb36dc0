#pragma once

#include "battle/ui/result/bureau_panel.h"
#include "battle/ui/result/result_ui.h"

namespace battle {

// A defeat and the ways on from it: "loserUI", or with the duels of a scored fight "bloodLoserUI".
class LoserUI : public ResultUI {
public:
    static constexpr const char* kDocument = "zhandoushibai";

    using ResultUI::ResultUI;
    void bind(engine::Binder& b) override;

private:
    bool fill() override;
    void onTutorial();

    BureauPanel mBureaus;
};

} // namespace battle
