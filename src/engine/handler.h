#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>

namespace engine {

// Ties a handler to its owner, so that releasing the owner's name ends the handler. An empty tag
// ties to nobody. Tags come from `OwnerTags::tag` or `Owner::tag`.
class OwnerTag {
public:
    bool isReleased() const { return mReleased && *mReleased; }

private:
    friend class OwnerTags;
    std::shared_ptr<const bool> mReleased;
};

// The owner tags in use, by name. The director has the one set.
class OwnerTags {
public:
    OwnerTag tag(std::string_view name);
    // Ends every handler bound under the name so far; later ones bind afresh.
    void release(std::string_view name);

private:
    std::map<std::string, std::weak_ptr<bool>, std::less<>> mTags;
};

template <class Signature>
class Handler;

// A callback with an optional owner tag. It may replace or clear itself while it runs. An empty or
// released handler does nothing and answers the result's empty value.
template <class Result, class... Arguments>
class Handler<Result(Arguments...)> {
public:
    using Function = std::function<Result(Arguments...)>;

    Handler() = default;
    Handler(std::nullptr_t) {}
    template <class Callable>
        requires(!std::is_same_v<Callable, Handler> &&
                 std::is_invocable_r_v<Result, Callable&, Arguments...>)
    Handler(Callable callable, OwnerTag tag = {}) : mTag(std::move(tag))
    {
        if (Function function = std::move(callable))
            mFunction = std::make_shared<Function>(std::move(function));
    }

    explicit operator bool() const { return mFunction && !mTag.isReleased(); }

    Result operator()(Arguments... arguments) const
    {
        if (!*this)
            return Result();
        const auto running = mFunction;
        return (*running)(std::forward<Arguments>(arguments)...);
    }

private:
    std::shared_ptr<const Function> mFunction;
    OwnerTag mTag;
};

} // namespace engine
