#pragma once

#include "ui/screen.h"

namespace auth {

// One button over an opening sequence. "init" takes the function that skips the sequence; "show"
// with false takes the button away without running it.
class SkipUI : public ui::Screen {
public:
    explicit SkipUI(ui::Frame& frame);

    void bind(engine::Binder& b) override;

private:
    bool init(ui::Value::Function callback);
    void show(bool visible, ui::Value::Function callback = {});
    void onBtnSkip();
    void exit() override { mSkipCallback = nullptr; }

    ui::Value::Function mSkipCallback;
};

} // namespace auth
