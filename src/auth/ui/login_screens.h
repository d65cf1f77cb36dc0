#pragma once

#include <memory>

namespace ui {
class Frame;
}

namespace auth {

class AuthModule;

// The server selection and the screens of account and creation. Each registers itself with
// `UICenter`, and is reached there by its name.
class LoginScreens {
public:
    LoginScreens(ui::Frame& frame, AuthModule& module);
    ~LoginScreens();

private:
    struct All;
    std::unique_ptr<All> mAll;
};

} // namespace auth
