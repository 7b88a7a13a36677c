/*
 * Checks when nodes and components receive their callbacks, and what becomes of references, clones
 * and transforms as trees change. Recorder appends each callback to the shared string order, and
 * TakeOrder returns and empties it, so an expectation sees just what happened since the last call.
 * Some callbacks run inside the call that causes them, others in the phases of Frame::Run. As the
 * string outlives a test, whatever the clean-up writes has to be taken too, or the next test would
 * find it.
 */
#include "engine/core/fields.h"
#include "engine/core/frame.h"
#include "engine/core/node.h"

#include <gtest/gtest.h>

#include <unordered_map>

using namespace engine;

namespace
{

std::string order; // what ran, in the order in which it ran

/// Writes down each callback with its node's name.
struct Recorder : Component
{
    void Created() { Note("created"); }
    void Enabled() { Note("enabled"); }
    void First() { Note("first"); }
    void EachFrame() { Note("frame"); }
    void Late() { Note("late"); }
    void Disabled() { Note("disabled"); }
    void Destroyed() { Note("destroyed"); }
    void ParentChanged() { Note("parent"); }
    void Describe(Fields& f) override { f("other", other); }

    void Note(const char* what) { order += Name() + ":" + what + " "; }

    Ref<Node> other;
};

std::string TakeOrder()
{
    return std::exchange(order, "");
}

TEST(Node, RunsTheCallbacksInsideTheCallThatCausesThem)
{
    const Ref<Node> a = Node::New("a"), b = Node::New("b"), off = Node::New("off");
    off->Activate(false);
    b->Parent(a);
    a->Add<Recorder>();
    b->Add<Recorder>();
    EXPECT_EQ(TakeOrder(), "a:created a:enabled b:created b:enabled ");
    Frame::Run(0.1);
    // A phase goes through both nodes before the next one begins.
    EXPECT_EQ(TakeOrder(), "a:first b:first a:frame b:frame a:late b:late ");
    a->Activate(false);
    a->Activate(true);
    EXPECT_EQ(TakeOrder(), "a:disabled b:disabled a:enabled b:enabled ");
    // Going under an inactive parent disables first and reports the new parent afterwards; the way
    // back also puts the change of state before the report.
    a->Parent(off);
    EXPECT_EQ(TakeOrder(), "a:disabled b:disabled a:parent b:parent ");
    a->Parent(nullptr);
    EXPECT_EQ(TakeOrder(), "a:enabled b:enabled a:parent b:parent ");
    // Destroy waits for the end of the frame: b still lives here, and both take part in one more
    // frame. There is no second "first", although they were disabled in between, and both are
    // disabled before either is destroyed.
    Destroy(a);
    EXPECT_TRUE(b);
    Frame::Run(0.1);
    EXPECT_EQ(TakeOrder(), "a:frame b:frame a:late b:late a:disabled b:disabled a:destroyed b:destroyed ");
    EXPECT_FALSE(a);
    EXPECT_FALSE(b);
    DestroyNow(off);
}

TEST(Node, AComponentMayEndItselfOrTheNextOneInsideAPhase)
{
    struct Killer : Component
    {
        // The victim comes next in this very phase, so the walk must cope with losing both its
        // current and its following entry; b never gets its "frame".
        void EachFrame() { DestroyNow(victim), DestroyNow(GetNode()); }
        Ref<Node> victim;
    };
    const Ref<Node> a = Node::New("a"), b = Node::New("b");
    a->Add<Killer>()->victim = b;
    b->Add<Recorder>();
    Frame::Run(0.1);
    EXPECT_EQ(TakeOrder(), "b:created b:enabled b:first b:disabled b:destroyed ");
    Frame::Run(0.1);
    EXPECT_EQ(TakeOrder(), "");
}

TEST(Node, CreatedWaitsForAnActiveNodeAndEnabledForTheFlagToo)
{
    const Ref<Node> node = Node::New("a");
    node->Activate(false);
    Recorder* recorder = node->Add<Recorder>();
    // Created depends only on the node being active, Enabled on this flag as well, so the two can
    // be brought about one at a time.
    recorder->Enable(false);
    EXPECT_EQ(TakeOrder(), "");
    node->Activate(true);
    EXPECT_EQ(TakeOrder(), "a:created ");
    recorder->Enable(true);
    EXPECT_EQ(TakeOrder(), "a:enabled ");
    DestroyNow(recorder);
    EXPECT_EQ(TakeOrder(), "a:disabled a:destroyed ");
    EXPECT_FALSE(node->Get<Recorder>());
    DestroyNow(node);
    EXPECT_EQ(TakeOrder(), "");
}

TEST(Node, TheFirstFrameComesBeforeAllOthersWhereverItWakes)
{
    struct Waker : Component
    {
        void EachFrame() { other->Activate(true); }
        Ref<Node> other;
    };
    Frame::Run(0.1); // a program's first frame takes no time
    const Ref<Node> fixed = Node::New("fixed"), late = Node::New("late"), waker = Node::New();
    for (const Ref<Node>& node : {fixed, late})
    {
        node->Activate(false);
        node->Add<Recorder>();
    }
    waker->Add<Waker>()->other = late;
    // Kept in a variable because Remove finds its entry by equality. It must be removed before the
    // test ends, as it captures a local by reference.
    const Callback<void()> wake = [&] { fixed->Activate(true); };
    Frame::Add(Frame::Phase::Physics, wake);
    Frame::Run(0.1);
    Frame::Remove(Frame::Phase::Physics, wake);
    // One node wakes before the frame phase and takes part in it. The other wakes during it, so it
    // gets its "first" after the walk and goes straight on to "late", without a "frame" of its
    // own.
    EXPECT_EQ(TakeOrder(), "fixed:created fixed:enabled fixed:first late:created late:enabled fixed:frame late:first "
                           "fixed:late late:late ");
    for (const Ref<Node>& node : {fixed, late, waker})
        DestroyNow(node);
    // Drops what the destruction wrote, or the next test would start with it.
    TakeOrder();
}

TEST(Node, WhatADyingTreeGainsGoesWithIt)
{
    struct Clinger : Component
    {
        // Adds to the node while it is being destroyed: a component on the node itself, and a
        // child with a component of its own.
        void Destroyed()
        {
            GetNode()->Add<Recorder>();
            Node::New("child")->Parent(GetNode());
            GetNode()->Child(0)->Add<Recorder>();
        }
    };
    const Ref<Node> node = Node::New("a");
    node->Add<Clinger>();
    Destroy(node);
    Frame::Run(0.1);
    // What the dying tree wrote does not matter here; the second frame must be silent, which shows
    // that no added Recorder still runs.
    TakeOrder();
    Frame::Run(0.1);
    EXPECT_EQ(TakeOrder(), "");
    EXPECT_EQ(Object::CountLiving<Recorder>(), 0);
}

TEST(Node, DestroyedOnesAreFoundInMapsAndLeaveAWalkOverChildren)
{
    const Ref<Node> parent = Node::New("parent");
    std::unordered_map<Ref<Node>, int> numbers;
    for (int i = 0; i < 4; ++i)
    {
        const Ref<Node> child = Node::New("child");
        child->Parent(parent);
        numbers[child] = i;
    }
    int visited = 0;
    // With four children, i = 1 removes one and the rest move up, so the walk ends after i = 2,
    // having passed over the former third child.
    for (int i = 0; i < parent->ChildCount(); ++i, ++visited)
        if (i == 1)
            DestroyNow(parent->Child(i));
    EXPECT_EQ(visited, 3); // the third took the second one's place
    // The destroyed key reads as null but still has its place in the map, so it can be found and
    // erased.
    EXPECT_EQ(std::erase_if(numbers, [](const auto& one) { return !one.first; }), 1);
    const Ref<Node> first = parent->Child(0);
    DestroyNow(parent);
    EXPECT_FALSE(first);
    EXPECT_EQ(numbers.at(first), 0);
    EXPECT_EQ(numbers.erase(first), 1);
}

TEST(Node, StopsUnderATemplate)
{
    // New puts a node into the world, while Make leaves it outside, where components get no
    // frames; moving under such a node therefore disables them.
    const Ref<Node> node = Node::New("a"), frame = Make<Node>("template");
    node->Add<Recorder>();
    TakeOrder();
    node->Parent(frame);
    EXPECT_EQ(TakeOrder(), "a:disabled a:parent ");
    Frame::Run(0.1);
    EXPECT_EQ(TakeOrder(), "");
    EXPECT_FALSE(Node::FindInWorld("a"));
}

TEST(Node, ACloneRefersIntoItselfAndWakesWhenItBecomesActive)
{
    const Ref<Node> source = Make<Node>("source"), inside = Make<Node>("inside"), outside = Make<Node>("outside");
    inside->Parent(source);
    source->Add<Recorder>()->other = inside;
    // One reference points inside the tree to be cloned and one out of it: the clone must redirect
    // the first to its own child and keep the second.
    inside->Add<Recorder>()->other = outside;
    // The copy takes over the inactive state, so nothing wakes until it is activated.
    source->Activate(false);

    const Ref<Node> copy = Clone(source);
    EXPECT_EQ(TakeOrder(), "");
    EXPECT_EQ(copy->Get<Recorder>()->other, copy->Child(0));
    EXPECT_EQ(copy->Child(0)->Get<Recorder>()->other, outside);
    copy->Activate(true);
    EXPECT_EQ(TakeOrder(), "source:created source:enabled inside:created inside:enabled ");
    DestroyNow(copy);
    TakeOrder();
}

TEST(Node, TurnedForHoursItsRotationKeepsItsLength)
{
    const Ref<Node> parent = Node::New("parent"), child = Node::New("child");
    child->Parent(parent);
    parent->GetTransform().LocalEuler({10, 70, 0});
    const quat turn = AngleAxis(0.7f, Normalised({1, 2, 3}));
    // Each product adds a rounding error, and the child's world rotation also passes through its
    // parent; without correction a million turns would let the lengths drift.
    for (int frame = 0; frame < 1'000'000; ++frame)
        for (Node* node : {parent.Get(), child.Get()})
            node->GetTransform().Rotation(node->GetTransform().Rotation() * turn);
    const Ref<Node> local = Node::New("local");
    for (int frame = 0; frame < 1'000'000; ++frame)
        local->GetTransform().LocalRotation(local->GetTransform().LocalRotation() * turn);
    EXPECT_NEAR(glm::length(local->GetTransform().LocalRotation()), 1, 1e-4f);
    for (const Node* node : {parent.Get(), child.Get()})
        EXPECT_NEAR(glm::length(node->GetTransform().LocalRotation()), 1, 1e-6f);
    DestroyNow(parent);
}

TEST(Node, KeepsItsWorldPoseUnderTurnedAndStretchedParents)
{
    const Ref<Node> parent = Node::New("parent"), child = Node::New("child");
    parent->GetTransform().LocalPosition({1, 2, 3});
    parent->GetTransform().LocalEuler({10, 70, 0});
    parent->GetTransform().LocalScale({2, 1, 0.5f});
    child->GetTransform().LocalPosition({5, -4, 2});
    // Parenting keeps the world position by default, so the local one is recalculated against the
    // parent's turn and stretch.
    child->Parent(parent);
    EXPECT_LT(glm::distance(child->GetTransform().Position(), vec3(5, -4, 2)), 1e-4f);
    child->GetTransform().LocalPosition({0.1f, 0.2f, 0.3f});
    EXPECT_EQ(child->GetTransform().LocalPosition(), vec3(0.1f, 0.2f, 0.3f));
    // A scale of zero has no inverse. A NaN never equals itself, which is what the next check
    // uses.
    parent->GetTransform().LocalScale({0, 1, 1});
    EXPECT_EQ(child->GetTransform().Position(), child->GetTransform().Position()); // no NaN
    EXPECT_EQ(parent->GetTransform().ToLocal({9, 9, 9}).x, 0);
    DestroyNow(parent);
}

} // namespace
