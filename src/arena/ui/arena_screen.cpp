#include "arena/ui/arena_screen.h"

#include "ui/alert.h"
#include "ui/strtb.h"
#include "ui/ui_helper.h"
#include "ui/util.h"

namespace arena {
namespace {

constexpr int kOpponentsChanged = 40189;

} // namespace

ArenaComponent& componentOf(const ui::Frame& frame)
{
    role::OwnRole& self = frame.clientRole.getSelf();
    return self.ensureComponent<ArenaComponent>(frame.config, self, [&frame] {
        dropRankings(frame);
        frame.net.sendProtocol(jjc::CJJCBaseInfo{});
    });
}

void dropRankings(const ui::Frame& frame)
{
    *frame.clientRole.getSelf().getComponent<role::RanklistComponent>() = {};
}

void ArenaScreen::onShow(bool visible)
{
    if (visible)
        fill();
    UIBase::onShow(visible);
}

void ArenaScreen::fillAtBaseInfo()
{
    observe<jjc::SJJCBaseInfo>([this](const auto&) {
        if (isVisible())
            fill();
    });
}

std::string ArenaScreen::text(int stringId) const
{
    return mFrame.strtb.localstring(stringId);
}

std::string ArenaScreen::text(std::string_view name) const
{
    return mFrame.strtb.named(name);
}

void ArenaScreen::hint(std::string words) const
{
    mFrame.uiHelper.showFlowHint(std::move(words));
}

void ArenaScreen::offer(int stringId, int price, std::function<void()> onConfirm) const
{
    const std::string question = ui::Util::format(text(stringId), price);
    mFrame.alert.create(question).withTwoButtons(std::move(onConfirm)).show();
}

void ArenaScreen::alertRefresh(std::function<void()> onButton) const
{
    mFrame.alert.create(kOpponentsChanged).withOneButton(std::move(onButton)).show();
}

void ArenaScreen::setNumber(const Label& label, std::int64_t number)
{
    label->setText(ui::Util::grouped(number));
}

} // namespace arena
