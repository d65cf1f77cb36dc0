#include "ui/guide_tip_ui.h"

#include "base/log.h"
#include "cfg/config.h"
#include "ui/story/scene_player.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"

namespace ui {
namespace {

constexpr int kGuideCard = 29014;

} // namespace

GuideTipUI::GuideTipUI(Frame& frame) : Screen(frame, "guideTipUI")
{
    frame.center.registerOperation("popup", *this, [this](const Arguments& arguments) {
        popup(int(arguments[0].number()), arguments[1].function());
    });
}

void GuideTipUI::popup(int tipId, const std::function<void()>& onClosed)
{
    Conversation conversation;
    if (const cfg::Row* tip = mFrame.config["cguidetip"].row(tipId)) {
        conversation.lines = dialogLines(mFrame, tip->numbers("lines"));
        if (!tip->text("text").empty())
            conversation.lines.push_back({.coatId = kGuideCard,
                                          .left = false,
                                          .name = mFrame.strtb.named("strGuideName"),
                                          .text = std::string(tip->text("text"))});
    } else {
        logWarning("cguidetip has no tip {}", tipId);
    }
    playConversation(mFrame, std::move(conversation), onClosed);
}

} // namespace ui
