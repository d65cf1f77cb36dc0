#pragma once

#include "engine/node.h"

namespace engine {

// What a control reports; a handler may ask for several, joined with |.
enum class ControlEvent : unsigned {
    TouchDown = 1,
    DragInside = 2,
    DragOutside = 4,
    DragEnter = 8,
    DragExit = 16,
    TouchUpInside = 32,
    TouchUpOutside = 64,
    TouchCancel = 128,
    ValueChanged = 256,
};

constexpr ControlEvent operator|(ControlEvent one, ControlEvent other)
{
    return ControlEvent(unsigned(one) | unsigned(other));
}

// A node that reports to handlers: the base of buttons and edit boxes, and what a document's
// `on="onClose"` binds to.
class Control : public Node {
public:
    using EventHandler = Handler<void(Control& sender, ControlEvent event)>;
    using Node::Node;

    void addHandler(ControlEvent events, EventHandler handler);
    // Touch up inside: `button.onClick([this] { close(); }, tag(director))`.
    void onClick(std::function<void()> call, OwnerTag tag = {});

    // A disabled control reports nothing.
    bool isEnabled() const { return mEnabled; }
    void setEnabled(bool enabled);

    // Calls the handlers that asked for the event, as long as the control is still there.
    void sendEvent(ControlEvent event);

protected:
    virtual void onEnabledChanged() {}

private:
    std::vector<std::pair<ControlEvent, EventHandler>> mHandlers;
    bool mEnabled = true;
};

} // namespace engine
