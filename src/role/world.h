#pragma once

#include <cstdint>
#include <functional>
#include <vector>

namespace role {

// The border between the login and the game behind it. Features hang their hooks here, so that
// neither side knows the other. A hook that nobody has set does nothing.
class World {
public:
    using Action = std::function<void()>;

    struct LoginHooks {
        std::function<bool()> isAuthing;
        Action returnToServerSelect;
    };

    // For the features.

    // A feature's `onPrepare`: at a role's first entry, before the main screen opens.
    void addEnterObserver(Action observer) { mEnterObservers.push_back(std::move(observer)); }
    // At every entry, also after a lost connection, while `isAuthing` still holds.
    void setResumeBattle(Action hook) { mResumeBattle = std::move(hook); }
    void setPlayBattle(std::function<void(std::uint64_t reportId)> hook)
    {
        mPlayBattle = std::move(hook);
    }
    // When everything is taken down for a new login: the battle's `onExit`.
    void addLeaveObserver(Action observer) { mLeaveObservers.push_back(std::move(observer)); }

    // From every `connect` until the world has been entered.
    bool isAuthing() const { return mLogin.isAuthing && mLogin.isAuthing(); }
    // The way out of a fight that cannot go on: closes the connection and every scene and screen,
    // clears the login's flags and opens the server selection.
    void returnToServerSelect() const;
    // Shows a stored fight.
    void playBattle(std::uint64_t reportId) const;

    // For the login.

    void setLoginHooks(LoginHooks hooks) { mLogin = std::move(hooks); }
    // Before every entry. Calls `done` when the world is ready; no feature makes it wait.
    void prepare(const Action& done) const { done(); }
    void enter() const;
    void tryResumeBattle() const;
    void leave() const;

private:
    std::vector<Action> mEnterObservers;
    std::vector<Action> mLeaveObservers;
    Action mResumeBattle;
    std::function<void(std::uint64_t)> mPlayBattle;
    LoginHooks mLogin;
};

} // namespace role
