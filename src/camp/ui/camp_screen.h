#pragma once

#include "camp/logic/camp_component.h"
#include "role/client_role.h"
#include "ui/ui_base.h"

namespace camp {

// What the camp's three screens share: each is built anew at every opening.
class CampScreen : public ui::UIBase {
protected:
    CampScreen(ui::Frame& frame, std::string name)
        : UIBase(frame, std::move(name), ui::Closing::Detach)
    {
    }

    CampComponent& component() const
    {
        role::OwnRole& self = mFrame.clientRole.getSelf();
        return self.ensureComponent<CampComponent>(mFrame.config, self);
    }
};

} // namespace camp
