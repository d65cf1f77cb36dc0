#pragma once

#include "engine/scheduler.h"
#include "net/dispatcher.h"
#include "ui/value.h"

#include <map>

namespace engine {
class Director;
}

namespace ui {

class Screen;

// The registry through which screens reach each other by name, so that no feature needs another's
// header. A screen is known from its construction to its end.
class UICenter {
public:
    using Operation = std::function<Value(const Arguments&)>;
    using Jump = std::function<void()>;

    UICenter(engine::Director& director, net::Dispatcher& net);
    ~UICenter();

    // `function` takes the Arguments or nothing, and returns anything or nothing. It replaces an
    // earlier one of the same screen and name.
    template <class Function>
    void registerOperation(std::string operation, Screen& screen, Function function)
    {
        store(std::move(operation), screen, [function](const Arguments& arguments) {
            if constexpr (std::invocable<Function>)
                return resultOf(function);
            else
                return resultOf([&] { return function(arguments); });
        });
    }

    // Runs the registered operation, or else the screen's own of that name. When there is neither,
    // logs a warning and answers nothing.
    template <class... Args>
    Value call(std::string_view screen, std::string_view operation, Args&&... arguments)
    {
        return run(screen, operation,
                   Arguments(std::vector<Value>{Value(std::forward<Args>(arguments))...}));
    }

    // `observer` gets each message of the type after its handler, for as long as `owner` lives.
    template <class Message, class Function, class Owner>
    void addObserver(Function observer, Owner& owner)
    {
        mNet.addObserver<Message>(std::move(observer),
                                  [alive = engine::Handle<Owner>(owner)] { return !alive; });
    }

    // Null when no screen has that name.
    Screen* getZelf(std::string_view screen) const;

    // Where "go there" leads for a kind of achievement, and what a tap on a building opens.
    void addGotoFunc(int achvType, Jump jump);
    void addBuildingFunc(int building, Jump jump);
    // False when nothing is registered.
    bool goTo(int achvType) const;
    bool enterBuilding(int building) const;

    // What "init" opens in place of a screen of that name, for as long as there is none.
    void addStandIn(std::string screen, Jump open);

    // Fills every open screen again.
    void refill() const;

    // Takes away the view of every other screen that stands in the same scene.
    void detachAround(const Screen& kept);
    // Takes the view of every screen and every popup away: the start of a new session.
    void detachAll();

private:
    friend class Screen;

    struct Entry {
        Screen* screen = nullptr;
        std::map<std::string, Operation, std::less<>> operations;
    };

    template <class Function>
    static Value resultOf(const Function& function)
    {
        if constexpr (std::is_void_v<decltype(function())>)
            return function(), Value();
        else
            return function();
    }

    std::vector<engine::Handle<Screen>> screens() const;
    void add(Screen& screen);
    void remove(Screen& screen);
    void store(std::string name, Screen& screen, Operation operation);
    Value run(std::string_view screen, std::string_view operation, const Arguments& arguments);
    void watchTop();

    engine::Director& mDirector;
    net::Dispatcher& mNet;
    std::map<std::string, Entry, std::less<>> mScreens;
    std::map<std::string, Jump, std::less<>> mStandIns;
    std::map<int, Jump> mGotoFuncs;
    std::map<int, Jump> mBuildingFuncs;

    engine::Timer mTopWatch;
    engine::Handle<Screen> mTop;
    std::vector<engine::Handle<Screen>> mCovered; // visible, and on top before
};

} // namespace ui
