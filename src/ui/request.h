#pragma once

#include "engine/handle.h"
#include "protocols/login/messages.h"
#include "ui/frame.h"
#include "ui/ui_center.h"

#include <optional>
#include <utility>

namespace ui {

// What the player has asked the server for while something waits for it. Its answer or refusal
// takes it; if that was lost with the connection, the next entry into the world does.
template <class What>
class Request : public engine::Tracked {
public:
    explicit Request(const Frame& frame, std::function<void(const What&)> onLost = {})
    {
        const auto end = [this, onLost](const login::SEnterWorld&) {
            if (const auto lost = take(); lost && onLost)
                onLost(*lost);
        };
        frame.center.addObserver<login::SEnterWorld>(end, *this);
    }

    void begin(What what) { mWhat = std::move(what); }
    // Null while nothing waits.
    const What* get() const { return mWhat ? &*mWhat : nullptr; }
    std::optional<What> take() { return std::exchange(mWhat, std::nullopt); }

private:
    std::optional<What> mWhat;
};

} // namespace ui
