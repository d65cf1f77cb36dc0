#include "ui/help_view.h"

#include "base/log.h"
#include "cfg/config.h"
#include "engine/controls/scroll_view.h"
#include "engine/text/label.h"
#include "ui/constants.h"
#include "ui/frame.h"
#include "ui/popup.h"

namespace ui {

using namespace engine;

void HelpView::show(std::string_view pageName) const
{
    const auto pages = mFrame.config["chelp"].rows();
    const auto page =
        std::ranges::find(pages, pageName, [](const cfg::Row* row) { return row->text("name"); });
    if (page == pages.end())
        return logWarning("chelp has no page {}", pageName);

    Handle<Label> title, text;
    Handle<ScrollView> scroll;
    Popup::open(mFrame, "ccb/help.ccbi", constants::ZOrder::help, [&](Binder& b, Popup& popup) {
        b.outlet("mTitle", title);
        b.outlet("mScroll", scroll);
        b.outlet("mText", text);
        b.callback("onHelpClose", [&popup] { popup.close(); });
    }).closeOnBackKey();
    title->setText(std::string((*page)->text("title")));
    text->setText(std::string((*page)->text("text")));

    // The margin that the document gives the text below it holds above it too.
    const float height = text->contentSize().height + 2 * text->position().y;
    scroll->setContainerSize({scroll->contentSize().width, height});
}

} // namespace ui
