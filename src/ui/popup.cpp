/*
 * Opens a document as a node over the running scene and fades it out again. `open` ends text input
 * and touches in progress, binds the document, sets default handlers and starts the fade; callers
 * may set their own handlers on the result. `close` marks the popup as closing first, and from
 * then on `isOpen` is false although the node stays until the fade has ended.
 */
#include "ui/popup.h"

#include "engine/director.h"
#include "engine/document/documents.h"
#include "ui/frame.h"
#include "ui/motion.h"

namespace ui {

using namespace engine;

namespace {

constexpr double kFadeSeconds = 0.15;

// Goes through the whole subtree, since a button deep in the document would otherwise still react
// during the fade.
void stopListening(Node& node)
{
    node.removeTouchListener();
    for (const auto& child : node.children())
        stopListening(*child);
}

} // namespace

Popup& Popup::open(Frame& frame, std::string_view path, int z,
                   const std::function<void(Binder&, Popup&)>& bind)
{
    Director& director = frame.director;
    director.input().endTextInput();
    director.input().cancelTouches();

    Popup& popup = director.runningScene().addChild(director.make<Popup>(), z);
    // The owner keeps a copy of `bind`, so what it captures by value lives on with the popup.
    popup.mOwner = std::make_unique<AdHocOwner>([bind, &popup](Binder& b) { bind(b, popup); });
    BindingProxy proxy(frame.documents);
    auto [root, reader] = loadScreenDocument(path, &proxy, popup.mOwner.get());
    popup.addChild(std::move(root)).centreInWindow();
    popup.mDeadEnd = reader->isDeadEnd();
    popup.setContentSize(director.windowSize());
    popup.setTapHandler([&popup] {
        if (popup.isDeadEnd())
            popup.close();
    });
    // No key reaches a screen that no touch can.
    popup.setKeyHandler([&popup](KeyCode) { return popup.isOpen(); });

    popup.setAlpha(0);
    popup.mFade = runInRealTime(popup, act::fadeIn(kFadeSeconds, Ease::Out));
    if (Node* panel = popup.find("panel"))
        growIn(*panel);
    return popup;
}

void Popup::close(const std::function<void()>& then)
{
    if (mClosing)
        return;
    mClosing = true;
    stopListening(*this);
    // The opening fade may still be running, and two actions would then set the alpha against each
    // other.
    mFade.cancel();
    mFade = runInRealTime(*this, act::sequence({act::fadeOut(kFadeSeconds), act::removeSelf()}));
    // The popup still exists here, and a further `close` from within `then` returns at once.
    if (then)
        then();
}

void Popup::closeOnBackKey(std::function<void()> then)
{
    setKeyHandler([this, then = std::move(then)](KeyCode key) {
        // Read before `close` changes it. Otherwise the very key that closes the popup would be
        // reported as not taken and could act on the screen below.
        const bool wasOpen = isOpen();
        if (key == KeyCode::KEY_BACK)
            close(then);
        return wasOpen;
    });
}

void Popup::setTapHandler(std::function<void()> handler)
{
    setTouchListener({
        .began = [](const Touch&) { return true; },
        .ended =
            [handler = std::move(handler)](const Touch&) {
                if (handler)
                    handler();
            },
    });
}

void Popup::onWindowChanged()
{
    setContentSize(director().windowSize());
}

// One whose answer began a fight must not be seen fading when the fight is over.
void Popup::onEnter()
{
    if (mClosing)
        setVisible(false);
}

} // namespace ui
