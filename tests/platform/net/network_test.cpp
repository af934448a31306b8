#include "platform/net/network.h"

#include "platform/queues/global_queue.h"
#include "platform/queues/main_queue.h"
#include "tests/support/platform_test.h"

namespace {

using NetworkTest = PlatformTest;

TEST_F(NetworkTest, ListenersHearOfRealChangesOnTheMainThread) {
    struct Listener : Counted {};
    const auto listener = make<Listener>();
    QList<bool> heard;
    Network::onChange().add(listener.get(), [&] {
        EXPECT_TRUE(MainQueue::isCurrent());
        heard.append(Network::isReachable());
    });
    for (const bool reachable : {true, false, false, true}) {
        GlobalQueue::post([reachable] { Network::setState({.reachable = reachable}); });
        settle();
    }
    EXPECT_THAT(heard, testing::ElementsAre(false, true));
}

}  // namespace
