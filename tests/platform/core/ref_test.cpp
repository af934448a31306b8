/*
 * Checks that weak references, callbacks and listener lists stop reaching an object once its last
 * strong reference is dropped or it has been removed. The tests share one counted type, whose sum
 * shows which calls arrived.
 */
#include "platform/core/callback.h"
#include "platform/core/listeners.h"

namespace {

struct Delegate {
    virtual ~Delegate() = default;
    virtual int answer() = 0;
};

struct Thing : Counted, Delegate {
    int answer() override { return 42; }
    void add(int amount) { sum += amount; }

    int sum = 0;
};

TEST(References, AWeakDelegateEndsWithItsObject) {
    Ref<Thing> thing = make<Thing>();
    const Weak<Delegate> delegate = thing;
    EXPECT_EQ(delegate->answer(), 42);
    thing = nullptr;
    EXPECT_FALSE(delegate);
}

TEST(Callbacks, AreSilentOnceTheOwnerHasGone) {
    Ref<Thing> thing = make<Thing>();
    const Callback<void(int)> add = {thing, &Thing::add};
    const Callback<int(int)> answer = {thing, [] { return 7; }};
    add(3);
    EXPECT_EQ(thing->sum, 3);
    EXPECT_EQ(answer(0), 7);
    thing = nullptr;
    add(3);
    EXPECT_EQ(answer(0), 0);
}

TEST(Listeners, OneThatIsRemovedDuringAnEventDoesNotHearIt) {
    const Ref<Thing> first = make<Thing>(), second = make<Thing>();
    Listeners<int> listeners;
    // Listeners are called in the order they were added, so second is removed before its turn
    // within the same event; had it still heard it, its sum would be 5.
    listeners.add(first.get(), [&] { listeners.remove(second.get()); });
    listeners.add(second.get(), &Thing::add);
    listeners(5);
    EXPECT_EQ(second->sum, 0);
}

}  // namespace
