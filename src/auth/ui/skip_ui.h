#pragma once

#include "ui/ui_base.h"

namespace auth {

// One button over an opening sequence. "init" takes the function that skips the sequence; "show"
// with false takes the button away without running it.
class SkipUI : public ui::UIBase {
public:
    explicit SkipUI(ui::Frame& frame);

    void bind(engine::Binder& b) override;

private:
    void onInit() override { loadView("ccb/cgskip.ccbi", {.modal = false}); }
    void onBackKey() override { onBtnSkip(); }
    void onBtnSkip();
    void exit() override { mSkipCallback = nullptr; }

    ui::Value::Function mSkipCallback;
};

} // namespace auth
