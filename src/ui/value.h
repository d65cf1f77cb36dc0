#pragma once

#include <any>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace ui {

// What screens hand to each other when they call by name: nothing, a flag, a number, a text, a
// function, or any other object (a handle of a node, an item). Asked for another kind than it
// holds, it answers false, 0, no text, no function or null, with one warning unless it holds
// nothing. `object` asks quietly.
class Value {
public:
    using Function = std::function<void()>;

    Value() = default;

    template <class T>
        requires(!std::same_as<T, Value>)
    Value(T value)
    {
        if constexpr (std::same_as<T, bool>)
            mHeld = value;
        else if constexpr (std::integral<T> || std::is_enum_v<T>)
            mHeld = static_cast<std::int64_t>(value);
        else if constexpr (std::convertible_to<T, std::string_view>)
            mHeld = std::string(value);
        else if constexpr (std::invocable<T>)
            mHeld = Function(std::move(value));
        else
            mHeld = std::move(value);
    }

    bool isNothing() const { return !mHeld.has_value(); }
    bool flag() const { return heldOrEmpty<bool>("a flag"); }
    std::int64_t number() const { return heldOrEmpty<std::int64_t>("a number"); }
    std::string text() const { return heldOrEmpty<std::string>("a text"); }
    Function function() const { return heldOrEmpty<Function>("a function"); }

    template <class T>
    const T* object() const
    {
        return std::any_cast<T>(&mHeld);
    }

private:
    template <class T>
    T heldOrEmpty(const char* wanted) const
    {
        if (const T* held = object<T>())
            return *held;
        if (!isNothing())
            reportWrongKind(wanted);
        return {};
    }
    void reportWrongKind(const char* wanted) const;

    std::any mHeld;
};

// The arguments of an operation. One that was not given reads as nothing.
class Arguments {
public:
    Arguments() = default;
    explicit Arguments(std::vector<Value> values) : mValues(std::move(values)) {}

    Value operator[](std::size_t index) const
    {
        return index < mValues.size() ? mValues[index] : Value();
    }

private:
    std::vector<Value> mValues;
};

} // namespace ui
