#pragma once

#include "engine/document/owner.h"

namespace ui {

class Frame;

// A document that lies over the running scene for a while and takes every touch. It has no screen
// object behind it: what it needs to know lives in its callbacks, and goes with the node.
class Popup : public engine::Node {
public:
    using Bind = std::function<void(engine::Binder&)>;

    // Fades in; a node named "panel" in the document grows. `bind` gets the popup for callbacks
    // that close it, and has run when `open` returns.
    static Popup& open(Frame& frame, std::string_view path, int z,
                       const std::function<void(engine::Binder&, Popup&)>& bind);

    explicit Popup(engine::Director& director) : Node(director) {}

    // Lets touches through at once and fades out. `then` runs now, and only for the first call.
    void close(const std::function<void()>& then = {});
    bool isOpen() const { return !mClosing; }
    // Mistakes in its document have left it without controls, so any tap closes it.
    bool isDeadEnd() const { return mDeadEnd; }

    // For a popup that only informs: a phone's back key, or Escape, closes it.
    void closeOnBackKey(std::function<void()> then = {});
    // For a tap that no control of the document took.
    void setTapHandler(std::function<void()> handler);

protected:
    void onEnter() override;
    void onWindowChanged() override;

private:
    std::unique_ptr<engine::Owner> mOwner;
    engine::Timer mFade;
    bool mClosing = false;
    bool mDeadEnd = false;
};

// An owner for a document that a function binds: a popup, a card, the cell of a list.
class AdHocOwner : public engine::Owner {
public:
    explicit AdHocOwner(Popup::Bind bind) : mBind(std::move(bind)) {}
    void bind(engine::Binder& binder) override { mBind(binder); }

private:
    Popup::Bind mBind;
};

} // namespace ui
