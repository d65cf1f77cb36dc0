/*
 * Checks how a dispatcher decodes a packet and hands the message on, first to the one handler of
 * its type and then to the observers in the order in which they were added. Callbacks may register
 * others while they run, which takes effect from the next packet on. A packet that cannot be
 * decoded reaches nobody, and dispatch answers false.
 */
#include "base/log.h"
#include "net/net.h"
#include "protocols/role/messages.h"

#include <gmock/gmock.h>

namespace {

using role::SYuanbao;
using testing::ElementsAre;

TEST(Dispatcher, CallsTheLastHandlerAndThenTheObserversInOrder)
{
    net::Dispatcher net;
    net.addProtocolFactory(role::factory());
    std::vector<std::string> calls;
    const auto noting = [&](std::string name) {
        return [&calls, name](const SYuanbao& news) {
            calls.push_back(name + std::to_string(news.num));
        };
    };
    std::shared_ptr<SYuanbao> kept;

    net.addObserver<SYuanbao>([&](const SYuanbao& news) {
        // Runs in both rounds and so adds two late observers. The first is heard in round two as
        // "late2"; the second would be heard only in a third round.
        net.addObserver<SYuanbao>(noting("late"));
        noting("first")(news);
    });
    net.addObserver<SYuanbao>(noting("second"));
    net.registerProtoHandler<SYuanbao>(noting("replaced"));
    net.registerProtoHandler<SYuanbao>([&](std::shared_ptr<SYuanbao> news) {
        // The handler replaces itself while it runs and still uses its captures afterwards, so the
        // dispatcher must keep the running function alive until it returns.
        net.registerProtoHandler<SYuanbao>(noting("successor"));
        kept = news;
        noting("handler")(*news);
    });

    net.dispatch(protocols::encode(SYuanbao{1}));
    net.dispatch(protocols::encode(SYuanbao{2}));
    EXPECT_THAT(calls, ElementsAre("handler1", "first1", "second1", "successor2", "first2",
                                   "second2", "late2"));
    // The kept message is untouched by the second packet, as each packet gets a message of its
    // own.
    EXPECT_EQ(kept->num, 1);
}

TEST(Dispatcher, AnObserverThatIsOverIsNeitherCalledNorKept)
{
    net::Dispatcher net;
    net.addProtocolFactory(role::factory());
    const auto heard = std::make_shared<int>(0);
    bool isOver = false;
    net.addObserver<SYuanbao>([heard](const SYuanbao&) { ++*heard; }, [&] { return isOver; });

    net.dispatch(protocols::encode(SYuanbao{}));
    isOver = true;
    net.dispatch(protocols::encode(SYuanbao{}));
    EXPECT_EQ(*heard, 1);
    net.addObserver<SYuanbao>([](const SYuanbao&) {});
    // Only the local pointer is left, so the finished observer and its capture have been released
    // by now.
    EXPECT_EQ(heard.use_count(), 1);
}

TEST(Dispatcher, NeedsAFactoryAndASoundBodyButNoHandler)
{
    const LogCapture log;
    net::Dispatcher net;
    int seen = 0;
    net.addObserver<SYuanbao>([&](const SYuanbao&) { ++seen; });

    EXPECT_FALSE(net.dispatch(protocols::encode(SYuanbao{})));
    net.addProtocolFactory(role::factory());
    EXPECT_FALSE(net.dispatch({role::SYuanbaoType, "\xc1"}));
    EXPECT_TRUE(net.dispatch(protocols::encode(SYuanbao{})));
    EXPECT_EQ(seen, 1);
    // The missing factory and the unreadable body are each logged; the missing handler is not a
    // problem.
    EXPECT_EQ(log.problems().size(), 2u);
}

} // namespace
