#include "ui/guide_tip_ui.h"

#include "base/log.h"
#include "cfg/config.h"
#include "engine/text/label.h"
#include "ui/constants.h"
#include "ui/motion.h"
#include "ui/popup.h"
#include "ui/ui_center.h"

namespace ui {

using namespace engine;

namespace {

std::string takePage(std::string_view& pages)
{
    constexpr std::string_view kPageBreak = "\n\n";
    const std::string_view page = pages.substr(0, pages.find(kPageBreak));
    pages.remove_prefix(std::min(pages.size(), page.size() + kPageBreak.size()));
    return std::string(page);
}

} // namespace

GuideTipUI::GuideTipUI(Frame& frame) : Screen(frame, "guideTipUI")
{
    frame.center.registerOperation("popup", *this, [this](const Arguments& arguments) {
        popup(int(arguments[0].number()), arguments[1].function());
    });
}

void GuideTipUI::popup(int tipId, const std::function<void()>& onClosed)
{
    const cfg::Row* tip = mFrame.config["cguidetip"].row(tipId);
    if (!tip) {
        logWarning("cguidetip has no tip {}", tipId);
        return onClosed ? onClosed() : void();
    }

    Handle<Label> text;
    Handle<Node> guide;
    Popup& popup = Popup::open(mFrame, "ccb/guide_tip.ccbi", constants::ZOrder::guideTip,
                               [&](Binder& b, Popup&) {
                                   b.outlet("mText", text);
                                   b.outlet("mGuide", guide);
                               });
    const Vec2 place = guide->position();
    guide->setPosition(place + Vec2{90, 0});
    runInRealTime(*guide, act::moveTo(0.25, place, Ease::CubicOut));

    const auto pages = std::make_shared<std::string_view>(tip->text("pages"));
    text->setText(takePage(*pages));
    popup.setTapHandler([&popup, text, pages, onClosed] {
        if (pages->empty())
            popup.close(onClosed);
        else
            text->setText(takePage(*pages));
    });
}

} // namespace ui
