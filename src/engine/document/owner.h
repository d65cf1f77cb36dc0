#pragma once

#include "engine/control.h"
#include "engine/document/animation_manager.h"

namespace engine {

// What an owner lets its document bind, by name. A name that is missing on either side is one
// warning.
class Binder {
public:
    // Where the document lacks the outlet, or is broken, the field gets a hidden stand-in, so that
    // the screen's code runs on.
    template <class T>
    void outlet(std::string name, Handle<T>& field)
    {
        Outlet& outlet = mOutlets[std::move(name)];
        outlet.store = [&field](Node& node) { return bool(field = dynamic_cast<T*>(&node)); };
        if constexpr (std::is_constructible_v<T, Director&>)
            outlet.standIn = [](Director& director) { return std::make_unique<T>(director); };
    }

    // `function` takes nothing, the sender (`Control&`), or the sender and the `ControlEvent`.
    // Keyframes can call only the first form.
    template <class Function>
    void callback(std::string name, Function function)
    {
        Callback& callback = mCallbacks[std::move(name)];
        if constexpr (std::is_invocable_v<Function&>) {
            callback.plain = function;
            callback.control = [function](Control&, ControlEvent) mutable { function(); };
        } else if constexpr (std::is_invocable_v<Function&, Control&>) {
            callback.control = [function](Control& by, ControlEvent) mutable { function(by); };
        } else {
            callback.control = std::move(function);
        }
    }

    // A field that `loadScreenDocument` can be told to put the animation manager into.
    void animationManager(std::string name, std::shared_ptr<AnimationManager>& field)
    {
        mManagers[std::move(name)] = &field;
    }

private:
    friend class Binding;

    struct Outlet {
        std::function<bool(Node&)> store;
        std::function<std::unique_ptr<Node>(Director&)> standIn;
        bool used = false;
    };
    struct Callback {
        std::function<void()> plain;
        std::function<void(Control&, ControlEvent)> control;
        bool used = false;
    };

    std::map<std::string, Outlet, std::less<>> mOutlets;
    std::map<std::string, Callback, std::less<>> mCallbacks;
    std::map<std::string, std::shared_ptr<AnimationManager>*, std::less<>> mManagers;
};

// Whoever loads a screen document: a screen, or a nameless record such as a list's cell. What a
// document binds for it is never called once the owner is gone.
class Owner : public Tracked {
public:
    // Without a name, the owner tag is unique to the object.
    explicit Owner(std::string name = {});
    virtual ~Owner() = default;

    const std::string& ownerTag() const { return mOwnerTag; }
    // The tag for handlers that are to end when the owner is released.
    OwnerTag tag(Director& director) const;

    virtual void bind(Binder&) {}

    // Set by the loader for an owner that stands in `documentControllers`.
    std::shared_ptr<AnimationManager> mAnimationManager;

private:
    std::string mOwnerTag;
};

} // namespace engine
