#pragma once

#include <concepts>
#include <memory>

namespace engine {

// Logs which kind of handle was empty, and ends the program.
[[noreturn]] void stopAtNullHandle(const char* where);

// Something that handles can point at.
class Tracked {
public:
    Tracked() = default;
    Tracked(const Tracked&) = delete;
    Tracked& operator=(const Tracked&) = delete;

protected:
    ~Tracked() { expireHandles(); }
    void expireHandles() { *mAlive = false; }
    bool isExpired() const { return !*mAlive; }

private:
    template <class T>
    friend class Handle;
    std::shared_ptr<bool> mAlive = std::make_shared<bool>(true);
};

// What a screen keeps of a node: it owns nothing, and reads as none once the node is gone.
template <class T>
class Handle {
public:
    Handle() = default;
    Handle(std::nullptr_t) {}
    Handle(T* target) : mTarget(target)
    {
        if (target)
            mAlive = static_cast<const Tracked*>(target)->mAlive;
    }
    Handle(T& target) : Handle(&target) {}
    template <class Derived>
        requires(!std::same_as<Derived, T> && std::convertible_to<Derived*, T*>)
    Handle(const Handle<Derived>& other) : Handle(static_cast<T*>(other.get()))
    {
    }

    T* get() const { return mAlive && *mAlive ? mTarget : nullptr; }
    T* operator->() const { return std::addressof(**this); }
    T& operator*() const
    {
        if (!get()) [[unlikely]]
            stopAtNullHandle(__PRETTY_FUNCTION__);
        return *mTarget;
    }
    explicit operator bool() const { return get() != nullptr; }
    bool operator==(const T* other) const { return get() == other; }
    void reset() { *this = {}; }

private:
    T* mTarget = nullptr;
    std::shared_ptr<const bool> mAlive;
};

} // namespace engine
