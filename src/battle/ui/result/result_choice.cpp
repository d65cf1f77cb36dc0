// Which screen ends which fight.

#include "battle/ui/result/arena_results.h"
#include "battle/ui/result/loser_ui.h"
#include "battle/ui/result/winner_ui.h"

namespace battle {
namespace {

// The end of a stored fight that the player asked to see.
class ReportUI : public ResultUI {
public:
    using ResultUI::ResultUI;

    void bind(engine::Binder& b) override
    {
        ResultUI::bind(b);
        b.callback("onReturn", [this] { mControls.closeBattle(); });
    }

private:
    bool fill() override { return true; }
};

template <class Screen>
std::unique_ptr<ResultUI> create(const ScreenContext& context, std::string name,
                                 std::string_view document, std::string_view sequence = {})
{
    auto screen = std::make_unique<Screen>(context, std::move(name));
    screen->load(document, sequence);
    return screen;
}

std::unique_ptr<ResultUI> createReportUI(const ScreenContext& context)
{
    return create<ReportUI>(context, "reportUI", "zhandouluxiang");
}

std::unique_ptr<ResultUI> createPvPResultUI(const ScreenContext& context)
{
    return create<PvPResultUI>(context, "pvpResult", "pvpzhandoushengli");
}

std::unique_ptr<ResultUI> createJJCUI(const ScreenContext& context)
{
    return create<JJCUI>(context, "jjcUI", "paihangbangshengli");
}

std::unique_ptr<ResultUI> createBloodWinnerUI(const ScreenContext& context)
{
    return create<WinnerUI>(context, "bloodWinnerUI", "xuezhanshengli", "texiao");
}

std::unique_ptr<ResultUI> createBloodLoserUI(const ScreenContext& context)
{
    return create<LoserUI>(context, "bloodLoserUI", "xuezhanshibai", "texiao");
}

std::unique_ptr<ResultUI> createWinnerUI(const ScreenContext& context)
{
    return create<WinnerUI>(context, "winnerUI", WinnerUI::kDocument, "texiao");
}

std::unique_ptr<ResultUI> createLoserUI(const ScreenContext& context)
{
    return create<LoserUI>(context, "loserUI", LoserUI::kDocument, "fangda");
}

} // namespace

std::unique_ptr<ResultUI> createResultUI(const ScreenContext& context)
{
    const FightData& data = context.data;
    if (data.isFightReport)
        return createReportUI(context);
    if (data.fightType == fight::FIGHT_TYPE_JJC)
        return createPvPResultUI(context);
    if (data.fightType == fight::FIGHT_TYPE_WORDL_JJC)
        return createJJCUI(context);
    if (data.fightResult == fight::FIGHT_RESULT_ACTIVE_WIN)
        return data.isBlood ? createBloodWinnerUI(context) : createWinnerUI(context);
    return data.isBlood ? createBloodLoserUI(context) : createLoserUI(context);
}

} // namespace battle
