/*
 * Checks how callbacks compare, what they keep alive, and how an event copes when handlers change
 * its list, throw or destroy it while it calls. A callback pairs a target with a method or wraps a
 * lambda; a Listener is held by a counted reference, a Manager is only watched. The event tests
 * read the order of calls from a string that the handlers append to. The last test covers the
 * reference itself, which reads as null once its target is destroyed.
 */
#include "engine/core/callback.h"
#include "engine/core/console.h"

#include <gtest/gtest.h>

using engine::Callback;
using engine::Event;
using engine::Make;
using engine::Ref;

namespace
{

struct Listener : engine::Counted
{
    void Hear(int value) { heard.push_back(value); }
    int Double(int value) const { return 2 * value; }
    void Die() { MarkDestroyed(); }
    std::vector<int> heard;
};

struct Manager : engine::Watched
{
    void Hear(int value) { sum += value; }
    int sum = 0;
};

TEST(Callback, IsEqualWhenTargetAndOperationAre)
{
    const Ref<Listener> a = Make<Listener>(), b = Make<Listener>();
    const auto of = [](const Ref<Listener>& target) { return Callback<void(int)>(target, &Listener::Hear); };
    EXPECT_EQ(of(a), of(a));
    EXPECT_NE(of(a), of(b));
    // A callback made from a lambda equals its own copies, but not one made from a second lambda
    // with the same text.
    const Callback<void(int)> lambda = [](int) {};
    EXPECT_EQ(lambda, Callback<void(int)>(lambda));
    EXPECT_NE(lambda, Callback<void(int)>([](int) {}));
    EXPECT_EQ(Callback<int(int)>(a, &Listener::Double)(4), 8);
    EXPECT_EQ(Callback<int(int)>()(4), 0);
}

TEST(Callback, HoldsACountedTargetAndWatchesAManager)
{
    Callback<void(int)> held, watched;
    {
        // After this statement the callback has the one reference to the new Listener, so the call
        // below the block works only because the target is kept alive.
        held = {Make<Listener>(), &Listener::Hear};
        Manager manager;
        watched = {&manager, &Manager::Hear};
        watched(3);
        EXPECT_EQ(manager.sum, 3);
    }
    held(1);
    EXPECT_EQ(static_cast<Listener*>(held.Target())->heard, std::vector{1});
    watched(1);
    EXPECT_TRUE(watched.IsTargetGone());
}

TEST(Callback, MayReplaceItself)
{
    auto captured = std::make_shared<int>();
    const std::weak_ptr<int> watched = captured;
    Callback<bool()> callback = [&callback, &watched, captured = std::move(captured)]
    {
        // The closure has to outlive this assignment: the return still reads a captured reference,
        // and the moved pointer may expire only after the call.
        callback = nullptr;
        return !watched.expired();
    };
    EXPECT_TRUE(callback());
    EXPECT_TRUE(watched.expired());
}

TEST(Event, CallsTheListAsItStoodLessWhatIsRemoved)
{
    auto event = std::make_unique<Event<>>();
    std::string order;
    const Callback<void()> b = [&] { order += 'b'; };
    event->Add(
        [&]
        {
            order += 'a';
            // In the first pass b is removed before its turn and d joins too late, which gives
            // "ac". The second pass appends "acd" before the event goes; the d added during that
            // pass never runs.
            event->Remove(b);
            event->Add([&] { order += 'd'; });
        });
    event->Add(b);
    event->Add([&] { order += 'c'; });
    (*event)();
    EXPECT_EQ(order, "ac");

    event->Add([&] { event = nullptr; }); // the owner may go while it calls
    event->Raise();
    EXPECT_EQ(order, "acacd");
}

TEST(Event, GoesOnWithHandlersThatWereOnlyAwayForAMoment)
{
    Event<> event;
    std::string order;
    event.Add(
        [&]
        {
            const Event<> kept = event;
            event.Clear();
            order += 'a';
            event = kept;
        });
    event.Add([&] { order += 'b'; });
    event();
    EXPECT_EQ(order, "ab");
}

TEST(Event, AnEngineEventSkipsDestroyedTargetsAndGoesOnAfterAnError)
{
    engine::Console::Recording console;
    const Ref<Listener> dead = Make<Listener>(), living = Make<Listener>();
    Event<int> event;
    event.Add({dead, &Listener::Hear});
    event.Add([](int) { throw std::runtime_error("broken handler"); });
    event.Add({living, &Listener::Hear});
    dead->Die();
    event.Raise(7);
    EXPECT_TRUE(dead->heard.empty());
    EXPECT_EQ(living->heard, std::vector{7});
    EXPECT_EQ(console.Count("broken handler"), 1);
}

TEST(Ref, ReadsAsNullOnceDestroyedButKeepsItsIdentity)
{
    const Ref<Listener> a = Make<Listener>(), b = Make<Listener>(), copy = a;
    a->Die();
    EXPECT_FALSE(copy);
    EXPECT_EQ(copy, nullptr);
    EXPECT_EQ(copy, Ref<Listener>());
    EXPECT_NE(copy, b);
    // The hash must survive destruction, or a map could no longer find its key.
    EXPECT_EQ(std::hash<Ref<Listener>>()(a), std::hash<Ref<Listener>>()(copy));
    EXPECT_THROW(Ref<Listener>()->Hear(1), engine::EmptyReference);
}

} // namespace
