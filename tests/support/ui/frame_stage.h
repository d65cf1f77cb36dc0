#pragma once

#include "base/log.h"
#include "engine/controls/button.h"
#include "native/http_client.h"
#include "native/native.h"
#include "native/settings.h"
#include "net/net.h"
#include "role/client_role.h"
#include "role/world.h"
#include "support/files/game_config.h"
#include "support/stage/stage.h"
#include "ui/frame.h"
#include "zarn/zarn.h"

#include <gmock/gmock.h>

// The UI framework on a stage, without a server. A warning that the test did not expect fails it.
class FrameStage : public testing::Test, public Stage {
protected:
    FrameStage() { zarn::addElementKinds(director); }
    ~FrameStage() override { EXPECT_EQ(log.problems().size(), expectedProblems) << problems(); }

    std::string problems() const { return testing::PrintToString(log.problems()); }

    // A button of the scene that counts its clicks in `clicks`.
    engine::Button& addButton(engine::Vec2 position)
    {
        auto& button = scene().add<engine::Button>("ui/kit/button_gold.png", engine::Size{220, 76});
        button.setPosition(position);
        button.onClick([this] { ++clicks; });
        return button;
    }

    role::ItemObject item(int id)
    {
        return clientRole.getSelf().getComponent<role::ItemComponent>()->visualNew(id).value();
    }

    // Lets things come to rest, and leaves "ui_<name>.png" with a backdrop behind them.
    void photograph(const std::string& name)
    {
        auto& backdrop =
            scene().addChild(director.make<engine::Sprite>("ui/title/backdrop.png"), -1);
        backdrop.setPosition(director.windowSize().centre());
        run(0.7);
        EXPECT_TRUE(finger.picture("ui_" + name));
        backdrop.removeFromParent();
    }

    LogCapture log;
    size_t expectedProblems = 0;
    int clicks = 0;

    native::Native native;
    native::Settings settings;
    native::HttpClient http;
    net::Net net{native};
    role::ClientRole clientRole{gameConfig(), settings};
    role::World world;
    ui::Frame frame{
        {gameConfig(), director, documents, native, settings, http, net, clientRole, world}};
};
