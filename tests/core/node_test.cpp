#include "engine/core/fields.h"
#include "engine/core/frame.h"
#include "engine/core/scene.h"

#include <gtest/gtest.h>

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
    EXPECT_EQ(TakeOrder(), "a:first b:first a:frame b:frame a:late b:late ");
    a->Activate(false);
    a->Activate(true);
    EXPECT_EQ(TakeOrder(), "a:disabled b:disabled a:enabled b:enabled ");
    a->Parent(off);
    EXPECT_EQ(TakeOrder(), "a:disabled b:disabled a:parent b:parent ");
    a->Parent(nullptr);
    EXPECT_EQ(TakeOrder(), "a:enabled b:enabled a:parent b:parent ");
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

TEST(Node, ACloneRefersIntoItselfAndWakesWhenItBecomesActive)
{
    const Ref<Node> source = Make<Node>("source"), inside = Make<Node>("inside"), outside = Make<Node>("outside");
    inside->Parent(source);
    source->Add<Recorder>()->other = inside;
    inside->Add<Recorder>()->other = outside;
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

TEST(Node, KeepsItsWorldPoseUnderTurnedAndStretchedParents)
{
    const Ref<Node> parent = Node::New("parent"), child = Node::New("child");
    parent->GetTransform().LocalPosition({1, 2, 3});
    parent->GetTransform().LocalEuler({10, 70, 0});
    parent->GetTransform().LocalScale({2, 1, 0.5f});
    child->GetTransform().LocalPosition({5, -4, 2});
    child->Parent(parent);
    EXPECT_LT(glm::distance(child->GetTransform().Position(), vec3(5, -4, 2)), 1e-4f);
    child->GetTransform().LocalPosition({0.1f, 0.2f, 0.3f});
    EXPECT_EQ(child->GetTransform().LocalPosition(), vec3(0.1f, 0.2f, 0.3f));
    parent->GetTransform().LocalScale({0, 1, 1});
    EXPECT_EQ(child->GetTransform().Position(), child->GetTransform().Position()); // no NaN
    EXPECT_EQ(parent->GetTransform().ToLocal({9, 9, 9}).x, 0);
    DestroyNow(parent);
}

TEST(Scenes, ReportEachLoadOnceAndKeepWhatIsMarked)
{
    std::string loaded;
    const Callback<void(Scene&, Scenes::Mode)> note = [&](Scene& scene, Scenes::Mode) { loaded += scene.Name() + " "; };
    Scenes::loaded += note;
    for (const char* name : {"one", "two"})
        Scenes::Register(name, [name] { return std::vector{Make<Node>(name)}; });
    const Ref<Node> kept = Node::New("kept"), moved = Node::New("moved"), lost = Node::New("lost");
    kept->Keep();
    moved->Keep();
    moved->Parent(lost);
    Scenes::Load("one");
    Scenes::Load("Somewhere/two");
    Scenes::Load("three");
    EXPECT_EQ(loaded, "");
    Frame::Run(0.1);
    EXPECT_TRUE(Node::FindInWorld("one"));
    EXPECT_TRUE(kept);
    EXPECT_FALSE(moved);
    Frame::Run(0.1);
    Frame::Run(0.1);
    EXPECT_EQ(loaded, "one two ");
    EXPECT_FALSE(Node::FindInWorld("one"));
    Scenes::loaded -= note;
    Frame::End();
    EXPECT_EQ(Object::CountLiving<Node>(), 0);
}

TEST(Steps, WaitInGameTimeAndEndWithTheirNode)
{
    struct Walker : Component
    {
        Steps Inner()
        {
            order += "inner ";
            co_await NextFrame();
            throw std::runtime_error("lost");
        }
        Steps Walk()
        {
            order += "start ";
            co_await Seconds(1);
            order += "second ";
            try
            {
                co_await Inner();
            }
            catch (const std::exception& exception)
            {
                order += exception.what();
            }
            co_await NextFrame();
            order += " end";
        }
    };
    const Ref<Node> node = Node::New("walker");
    Walker* walker = node->Add<Walker>();
    const Ref<Sequence> sequence = walker->Start(walker->Walk());
    EXPECT_EQ(TakeOrder(), "start ");
    for (int i = 0; i < 3; ++i)
        Frame::Run(0.3);
    EXPECT_EQ(TakeOrder(), "");
    for (int i = 0; i < 4; ++i)
        Frame::Run(0.3);
    EXPECT_EQ(TakeOrder(), "second inner lost end");
    EXPECT_TRUE(sequence->IsDone());

    const Ref<Sequence> ended = walker->Start(walker->Walk());
    node->Activate(false);
    node->Activate(true);
    EXPECT_TRUE(ended->IsDone());
    Frame::Run(0.3);
    EXPECT_EQ(TakeOrder(), "start ");
    DestroyNow(node);
}

} // namespace
