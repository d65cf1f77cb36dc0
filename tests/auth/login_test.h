#pragma once

#include "engine/controls/edit_box.h"
#include "support/game/game_test.h"
#include "ui/loading_ui.h"
#include "ui/ui_center.h"

// The game, with the words in which the tests of the login screens speak.
class LoginTest : public GameTest {
protected:
    static constexpr std::string_view kGuest = "ผู้เยี่ยมชม";

    using GameTest::GameTest;

    std::string stored(std::string_view key = "user_name")
    {
        return client().settings.getText(key);
    }

    template <class T>
    T& node(std::string_view name)
    {
        waitFor(name);
        return dynamic_cast<T&>(*finger().find(name));
    }

    std::string typedIn(std::string_view box) { return node<engine::EditBox>(box).text(); }

    template <class... Arguments>
    void call(std::string_view screen, std::string_view operation, Arguments... arguments)
    {
        client().frame.center.call(screen, operation, arguments...);
    }

    void fillPassword(std::string_view box, std::string_view password)
    {
        fill(box, password);
        EXPECT_FALSE(finger().sees(password)) << box << " shows its letters";
    }

    void fillNameForm(std::string_view name, std::string_view password = "moon1234",
                      std::string_view confirmation = "moon1234")
    {
        fill("mPass", name);
        fillPassword("mPassWord", password);
        fillPassword("mPassWordConfirm", confirmation);
    }

    // An account with the password "moon1234", made on another device.
    void prepareAccount(const std::string& name)
    {
        bool done = false;
        addClient().auth.accountService().registerUserName(name, "moon1234", "moon1234",
                                                           [&](auto) { done = true; });
        until([&] { return done; });
    }

    // The gate has sent the role list of an account that has no role yet.
    void waitForLogin()
    {
        const auto listed = std::make_shared<bool>(false);
        client().net.addObserver<login::SRoleList>([listed](const auto&) { *listed = true; });
        waitUntil([&] { return *listed; });
    }

    // What the gate would say, without a session.
    template <class Message>
    void receive(const Message& message)
    {
        client().net.dispatch(protocols::encode(message));
    }

    // Leaves a hint out of sight, so that the next one counts.
    void letHintPass(int id)
    {
        waitForText(id);
        waitUntil([&] { return !showsText(id); });
    }
};
