#pragma once

#include "ui/ui_base.h"

namespace arena {

// The reputation shop. It has no goods, and only opens and closes.
class ReputationShopUI : public ui::UIBase {
public:
    explicit ReputationShopUI(ui::Frame& frame)
        : UIBase(frame, "reputationShopUI", ui::Closing::Hide)
    {
    }

    void bind(engine::Binder& b) override
    {
        b.callback("onClose", [this] { close(); });
    }

protected:
    void onInit() override { loadView("ccb/pvpshengwangshangdian.ccbi", {.modal = false}); }
};

} // namespace arena
