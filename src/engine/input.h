#pragma once

#include "engine/constants.h"
#include "engine/geometry.h"
#include "engine/handle.h"
#include "engine/handler.h"

#include <string>
#include <vector>

namespace engine {

class Director;
class Node;

// One finger on the screen, in world space; `Node::toNodeSpace` converts its points.
struct Touch {
    int id = 0;
    Vec2 location;
    Vec2 previous;
    Vec2 start;
    // The director's real time, for flings.
    double time = 0;
};

// How a node hears touches. Visible nodes of the running scene are asked wherever the finger is
// (but not outside an ancestor that clips): topmost first, children before their parent. Only a
// listener whose `began` claimed the touch hears the rest of it.
struct TouchListener {
    // A claimed touch goes to nobody below.
    bool swallows = true;
    // Also asked when a descendant swallowed the touch: a list hears drags that start on its
    // buttons, and takes them over with `Input::capture`.
    bool overhearsChildren = false;
    Handler<bool(const Touch&)> began = {};
    Handler<void(const Touch&)> moved = {};
    Handler<void(const Touch&)> ended = {};
    Handler<void(const Touch&)> cancelled = {};
    // A mouse wheel turned over the node's rectangle, by notches (y up).
    Handler<void(Vec2 notches)> wheel = {};
};

// Whoever is being typed into. All texts are UTF-8.
struct TextReceiver {
    Handler<void(std::string_view text)> insert = {};
    // What an input method is still composing; empty when it has ended.
    Handler<void(std::string_view text)> compose = {};
    // Editing keys; answers whether it used the key.
    Handler<bool(KeyCode)> key = {};
    Handler<void()> focusLost = {};
};

// Brings touches, keys and text from the window, or from a scripted finger, to the nodes.
class Input {
public:
    explicit Input(Director& director) : mDirector(director) {}

    void touchBegan(int id, Vec2 location);
    void touchMoved(int id, Vec2 location);
    void touchEnded(int id, Vec2 location);
    // Whatever opens calls it, as another finger may be on a button that is covered now; so does a
    // window that loses the focus.
    void cancelTouches();
    // Whether the last press, of a finger or a key, left the player time to see what opened last. A
    // sooner one was already on its way, and must not decide what cannot be taken back.
    bool isDeliberate() const;
    // Where a finger came down last.
    Vec2 lastTouch() const { return mLastTouch; }
    void wheelTurned(Vec2 location, Vec2 notches);
    // Goes to the text receiver, then to key handlers from the top, until one uses it.
    void keyPressed(KeyCode key);
    // For a key handler: whether Shift was down with the key.
    bool isShiftHeld() const { return mShiftHeld; }
    void setShiftHeld(bool held) { mShiftHeld = held; }
    void textTyped(std::string_view text);
    void textComposed(std::string_view text);

    // Makes the touch the node's alone: every other claimant hears `cancelled`.
    void capture(const Touch& touch, const Node& node);
    // Whether a listener that was asked earlier has swallowed the touch.
    bool isSwallowed(const Touch& touch);

    // Sends typing to `receiver`, and opens a phone's keyboard, until another node takes it,
    // `endTextInput` is called, or the node is hidden or gone.
    void beginTextInput(Node& node, TextReceiver receiver);
    void endTextInput();
    Node* textFocus() const { return mTextNode.get(); }

    // Ends the text input of a node that is no longer shown. The director calls it every frame.
    void update();

private:
    struct Claim {
        Handle<Node> node;
        TouchListener listener;
    };
    struct Contact {
        Touch touch;
        std::vector<Claim> claims;
    };

    Contact* contact(int id);
    std::optional<Contact> lift(int id);
    static void cancel(const Contact& contact);
    std::vector<Handle<Node>> listenersAt(std::optional<Vec2> location) const;

    Director& mDirector;
    std::vector<Contact> mContacts;
    Vec2 mLastTouch;
    double mLastPress = 0;
    double mLastOpening = 0;
    Handle<Node> mTextNode;
    TextReceiver mTextReceiver;
    bool mTyping = false;
    bool mShiftHeld = false;
};

} // namespace engine
