#pragma once

#include "engine/controls/scroll_view.h"
#include "engine/text/label.h"
#include "ui/ui_base.h"

namespace auth {

// The news of a server line, in a window over the server selection. "popup" takes true and the
// text.
class UpdateNoticeUI : public ui::UIBase {
public:
    explicit UpdateNoticeUI(ui::Frame& frame) : UIBase(frame, "updateNoticeUI", ui::Closing::Detach)
    {
    }

    void bind(engine::Binder& b) override;

private:
    void onInit() override;
    void onPopup(const ui::Arguments& arguments) override;

    engine::Handle<engine::Node> mContentBack;
    engine::Handle<engine::ScrollView> mScrollView;
    engine::Handle<engine::Label> mContent;
};

} // namespace auth
