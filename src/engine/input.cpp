/*
 * Turns touches, wheel notches, keys and typed text into calls on the handlers of nodes. A finger
 * has at most one contact, which holds its touch and the claims of the listeners whose `began`
 * answered true; moves and the end go to those alone. Handlers may hide nodes, end touches or open
 * views, so claims are called from copies, and the contact is looked up again by id between calls.
 * Typing goes to one receiver at a time, which `update` drops once its node is no longer shown.
 */
#include "engine/input.h"

#include "engine/director.h"
#include "engine/render/window.h"

#include <utility>

namespace engine {
namespace {

// A panel needs 0.15 s to arrive, and nobody reacts to it in less than another 0.25 s.
constexpr double kSecondsToSee = 0.4;

void collect(Node& node, std::optional<Vec2> location, std::vector<Handle<Node>>& found)
{
    if (!node.isVisible() || !node.isRunning())
        return;
    // Clipping closes off the children alone: the node itself is still added below, and no
    // rectangle is tested for it here.
    if (!location || !node.clips() || node.worldBox().contains(*location))
        for (auto child = node.children().rbegin(); child != node.children().rend(); ++child)
            collect(**child, location, found);
    if (node.touchListener() || node.keyHandler())
        found.emplace_back(node);
}

} // namespace

std::vector<Handle<Node>> Input::listenersAt(std::optional<Vec2> location) const
{
    mDirector.settleScenes();
    std::vector<Handle<Node>> found;
    collect(mDirector.overlay(), location, found);
    collect(mDirector.runningScene(), location, found);
    return found;
}

Input::Contact* Input::contact(int id)
{
    const auto found = std::ranges::find(mContacts, id, [](auto& one) { return one.touch.id; });
    return found == mContacts.end() ? nullptr : &*found;
}

std::optional<Input::Contact> Input::lift(int id)
{
    Contact* found = contact(id);
    if (!found)
        return std::nullopt;
    Contact lifted = std::move(*found);
    mContacts.erase(mContacts.begin() + (found - mContacts.data()));
    return lifted;
}

void Input::cancel(const Contact& contact)
{
    for (const Claim& claim : contact.claims)
        if (claim.node)
            claim.listener.cancelled(contact.touch);
}

void Input::touchBegan(int id, Vec2 location)
{
    mLastTouch = location;
    mLastPress = mDirector.time();
    // The end of an earlier touch with this id never came, so its claimants hear `cancelled`
    // before the new one starts.
    if (const auto forgotten = lift(id))
        cancel(*forgotten);
    // A touch elsewhere ends the typing, whoever takes it.
    if (mTextNode && !mTextNode->containsWorldPoint(location))
        endTextInput();
    const auto listeners = listenersAt(location);
    const Touch touch{id, location, location, location, mDirector.time()};
    // Stored before anybody is asked, so that `capture`, `isSwallowed` and `cancelTouches` find
    // the touch from inside `began`.
    mContacts.push_back({touch, {}});

    std::optional<Handle<Node>> swallower;
    for (const Handle<Node>& node : listeners) {
        // An earlier listener may have hidden the node, or ended the touch.
        if (!node || !node->touchListener() || !node->isShown() || !contact(id))
            continue;
        const TouchListener listener = *node->touchListener();
        // After a swallow only an ancestor of the swallower that overhears is asked, such as a
        // list around a button. If the swallower is gone, nobody is.
        if (swallower &&
            !(listener.overhearsChildren && *swallower && (*swallower)->isInside(*node)))
            continue;
        if (!listener.began(touch))
            continue;
        // `began` may have ended the touch itself, for example through `cancelTouches`. The new
        // claimant is then cancelled at once, as no later event would reach it.
        if (Contact* held = contact(id))
            held->claims.push_back({node, listener});
        else
            cancel({touch, {{node, listener}}});
        if (listener.swallows && !swallower)
            swallower = node;
    }
}

void Input::touchMoved(int id, Vec2 location)
{
    Contact* held = contact(id);
    if (!held)
        return;
    held->touch.previous = std::exchange(held->touch.location, location);
    held->touch.time = mDirector.time();

    const Contact before = *held;
    for (const Claim& claim : before.claims) {
        // An earlier listener may have captured or cancelled the touch.
        held = contact(id);
        const auto same = [&](const Claim& other) { return other.node == claim.node.get(); };
        if (claim.node && held && std::ranges::any_of(held->claims, same))
            claim.listener.moved(before.touch);
    }
}

void Input::touchEnded(int id, Vec2 location)
{
    mDirector.settleScenes();
    // Off the list before any `ended` runs: a handler that calls `cancelTouches` would otherwise
    // cancel this touch too.
    auto lifted = lift(id);
    if (!lifted)
        return;
    Touch& touch = lifted->touch;
    touch.previous = std::exchange(touch.location, location);
    touch.time = mDirector.time();
    // A button that was hidden under the finger must not fire.
    for (const Claim& claim : lifted->claims)
        if (claim.node)
            (claim.node->isShown() ? claim.listener.ended : claim.listener.cancelled)(touch);
}

void Input::cancelTouches()
{
    mLastOpening = mDirector.time();
    for (const Contact& contact : std::exchange(mContacts, {}))
        cancel(contact);
}

bool Input::isDeliberate() const
{
    // After an opening at 10.0 s, a press at 10.25 s gives 0.25 and false, one at 10.5 s gives 0.5
    // and true. A press before the opening gives a negative number, so false.
    return mLastPress - mLastOpening >= kSecondsToSee;
}

void Input::capture(const Touch& touch, const Node& node)
{
    Contact* held = contact(touch.id);
    if (!held)
        return;
    Contact losers{held->touch, {}};
    // Both lists are complete before a loser is called. From inside `began` the node's own claim
    // is not there yet; `touchBegan` adds it afterwards.
    for (Claim& claim : std::exchange(held->claims, {}))
        (claim.node == &node ? held->claims : losers.claims).push_back(std::move(claim));
    cancel(losers);
}

bool Input::isSwallowed(const Touch& touch)
{
    const Contact* held = contact(touch.id);
    return held && std::ranges::any_of(held->claims,
                                       [](const Claim& claim) { return claim.listener.swallows; });
}

void Input::wheelTurned(Vec2 location, Vec2 notches)
{
    for (const Handle<Node>& node : listenersAt(location)) {
        const TouchListener* listener = node->touchListener();
        if (!listener || !node->containsWorldPoint(location))
            continue;
        if (listener->wheel)
            return listener->wheel(notches);
        // Whatever covers the whole design is a modal view, and shields the lists behind it.
        if (listener->swallows && node->contentSize().height >= kDesignSize.height)
            return;
    }
}

void Input::keyPressed(KeyCode key)
{
    mLastPress = mDirector.time();
    update();
    if (mTextReceiver.key(key))
        return;
    for (const Handle<Node>& node : listenersAt(std::nullopt))
        if (node && node->keyHandler()(key))
            return;
}

void Input::textTyped(std::string_view text)
{
    update();
    mTextReceiver.insert(text);
}

void Input::textComposed(std::string_view text)
{
    update();
    mTextReceiver.compose(text);
}

void Input::beginTextInput(Node& node, TextReceiver receiver)
{
    // The former receiver hears `focusLost` before it is replaced; the same node changes receivers
    // silently.
    if (mTextNode != &node)
        endTextInput();
    mTextNode = node;
    mTextReceiver = std::move(receiver);
    mTyping = true;
    mDirector.window().showKeyboard(true);
}

void Input::endTextInput()
{
    // `mTyping` is kept apart from `mTextNode` because the handle empties by itself when the node
    // goes, and the keyboard must still close. Clearing it first makes a nested call return at
    // once.
    if (!std::exchange(mTyping, false))
        return;
    mDirector.window().showKeyboard(false);
    const TextReceiver receiver = std::exchange(mTextReceiver, {});
    if (std::exchange(mTextNode, {}))
        receiver.focusLost();
}

void Input::update()
{
    if (!mTextNode || !mTextNode->isShown())
        endTextInput();
}

} // namespace engine
