// Which screen ends which fight.

#include "battle/ui/result/arena_results.h"
#include "battle/ui/result/loser_ui.h"
#include "battle/ui/result/winner_ui.h"

namespace battle {
namespace {

// The end of a stored fight that the player asked to see.
class ReportUI : public ResultUI {
public:
    explicit ReportUI(const ScreenContext& context) : ResultUI(context, "reportUI")
    {
        load("zhandouluxiang");
    }

    void bind(engine::Binder& b) override
    {
        ResultUI::bind(b);
        b.callback("onReturn", [this] { mControls.closeBattle(); });
    }

private:
    bool fill() override { return true; }
};

} // namespace

std::unique_ptr<ResultUI> createResultUI(const ScreenContext& context)
{
    const FightData& data = context.data;
    if (data.isFightReport)
        return std::make_unique<ReportUI>(context);
    if (data.fightType == fight::FIGHT_TYPE_JJC)
        return std::make_unique<PvPResultUI>(context);
    if (data.fightType == fight::FIGHT_TYPE_WORDL_JJC)
        return std::make_unique<JJCUI>(context);
    if (data.fightResult == fight::FIGHT_RESULT_ACTIVE_WIN)
        return std::make_unique<WinnerUI>(context);
    return std::make_unique<LoserUI>(context);
}

} // namespace battle
