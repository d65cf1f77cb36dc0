#pragma once

#include "engine/controls/button.h"
#include "engine/controls/edit_box.h"
#include "ui/ui_base.h"

#include <array>

namespace auth {

class Channel;

// "createPlayerUI": a new player picks one of four leads, a name and perhaps who invited them.
// The screen only asks; the login hides it when the role exists.
class CreatePlayerUI : public ui::UIBase {
public:
    CreatePlayerUI(ui::Frame& frame, Channel& channel);

    void bind(engine::Binder& b) override;

private:
    static constexpr int kLeads = 4;

    void onInit() override;
    void onBackKey() override {}
    void exit() override { mSelected.reset(); }

    void onTouchEnded(const engine::Touch& touch);
    void onRandClick();
    void turn(int step);
    void select(int lead);
    void showSelection();
    void onCreateRoleConfirm();
    // Checks the form and asks the server to create the role with that lead.
    void chooseCharacter(int lead);

    Channel& mChannel;
    std::optional<int> mSelected; // from 1

    std::shared_ptr<engine::AnimationManager> mAnimMgr;
    std::array<engine::Handle<engine::Node>, kLeads> mCharList;
    engine::Handle<engine::EditBox> mInputName;
    engine::Handle<engine::EditBox> mInviteId;
    engine::Handle<engine::Node> mNodeInvite;
    engine::Handle<engine::Button> mBtnSelectRole;
    engine::Handle<engine::Node> mLight;
    engine::Handle<engine::Node> mPrompt;
    engine::Handle<engine::Node> mForm;
};

} // namespace auth
