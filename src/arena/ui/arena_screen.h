#pragma once

#include "arena/logic/arena_component.h"
#include "cfg/config.h"
#include "engine/controls/button.h"
#include "net/net.h"
#include "role/client_role.h"
#include "ui/ui_base.h"
#include "ui/ui_center.h"

namespace arena {

// The role's component, which is made at its first use.
ArenaComponent& componentOf(const ui::Frame& frame);

// Forgets the stored rankings, so that they are asked for again when they are next looked at.
void dropRankings(const ui::Frame& frame);

// What the arena's screens share.
class ArenaScreen : public ui::UIBase {
public:
    using UIBase::UIBase;

protected:
    using Label = engine::Handle<engine::Label>;

    // Fills the screen when it opens.
    void onShow(bool visible) override;
    // For what midnight, the week's end or another player's fight may change under an open screen.
    void fillAtBaseInfo();

    ArenaComponent& arena() const { return componentOf(mFrame); }
    role::OwnRole& self() const { return mFrame.clientRole.getSelf(); }

    template <class Message>
    void observe(std::function<void(const Message&)> observer)
    {
        mFrame.center.addObserver<Message>(std::move(observer), *this);
    }

    template <class Self, class Message>
    void observe(void (Self::*observer)(const Message&))
    {
        observe<Message>(std::bind_front(observer, static_cast<Self*>(this)));
    }

    void send(const auto& request) const { mFrame.net.sendProtocol(request); }
    bool isAllowed(role::enumEvt event) const { return mFrame.clientRole.raiseEvent(event) == 0; }
    // Unless the veto hook holds it back.
    void send(role::enumEvt event, const auto& request) const
    {
        if (isAllowed(event))
            send(request);
    }

    std::string text(int stringId) const;
    std::string text(std::string_view name) const;
    void hint(int stringId) const { hint(text(stringId)); }
    void hint(std::string words) const;
    // A question with the price in the place of its "%d".
    void offer(int stringId, int price, std::function<void()> onConfirm) const;
    // Tells that the opponents have changed.
    void alertRefresh(std::function<void()> onButton) const;

    static void setNumber(const Label& label, std::int64_t number);
};

} // namespace arena
