#include "engine/control.h"

namespace engine {

void Control::addHandler(ControlEvent events, EventHandler handler)
{
    std::erase_if(mHandlers, [](const auto& entry) { return !entry.second; });
    mHandlers.emplace_back(events, std::move(handler));
}

void Control::onClick(std::function<void()> call, OwnerTag tag)
{
    addHandler(ControlEvent::TouchUpInside,
               {[call = std::move(call)](Control&, ControlEvent) { call(); }, std::move(tag)});
}

void Control::setEnabled(bool enabled)
{
    if (enabled == mEnabled)
        return;
    mEnabled = enabled;
    onEnabledChanged();
    markChanged();
}

void Control::sendEvent(ControlEvent event)
{
    if (!mEnabled)
        return;
    const Handle<Control> self = this;
    const auto handlers = mHandlers;
    for (const auto& [events, handler] : handlers)
        if (self && (unsigned(events) & unsigned(event)))
            handler(*this, event);
}

} // namespace engine
