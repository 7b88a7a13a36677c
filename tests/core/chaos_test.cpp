/*
 * Performs random operations on nodes and components, also from inside their callbacks, and checks
 * that callbacks come in a legal order and that no node is left at the end. The test calls
 * ActAtRandom, which picks two nodes and passes them to Change; what that causes runs callbacks of
 * Chaos, and these call ActAtRandom again. The shared budget actionsLeft ends this recursion. The
 * generator is seeded with the round's number, so a failing round draws the same numbers again.
 */
#include "engine/core/console.h"
#include "engine/core/fields.h"
#include "engine/core/frame.h"
#include "engine/core/scene.h"

#include <gtest/gtest.h>

#include <random>

using namespace engine;

namespace
{

std::minstd_rand draws;
std::vector<Ref<Node>> nodes; // some that were made, living or not
int actionsLeft = 0;

// Gives 0 to end - 1; end must be above zero, as it is the divisor.
int Draw(int end)
{
    return static_cast<int>(draws() % static_cast<unsigned>(end));
}

void ActAtRandom();

/// Does anything in every callback, and expects its own ones in their order.
struct Chaos : Component
{
    enum
    {
        NEW,
        WAITING,
        RUNNING,
        GONE
    } state = NEW;
    Ref<Node> other;

    void Created() { Pass(NEW, WAITING); }
    void Enabled() { Pass(WAITING, RUNNING); }
    void First() { Pass(RUNNING, RUNNING); }
    void EachFrame() { Pass(RUNNING, RUNNING); }
    void Late() { Pass(RUNNING, RUNNING); }
    void Disabled() { Pass(RUNNING, WAITING); }
    void Destroyed() { Pass(WAITING, GONE); }
    void ParentChanging() { ActAtRandom(); }
    void ParentChanged() { ActAtRandom(); }
    void ChildrenChanged() { ActAtRandom(); }
    void Describe(Fields& f) override { f("other", other); }

    // Since an error passes through co_await, an inner walk that gets lost ends the outer one as
    // well.
    Steps Wander()
    {
        for (int i = 0; i < 4; ++i)
        {
            co_await (Draw(2) ? NextFrame() : FixedStep());
            EXPECT_NE(state, GONE);
            ActAtRandom();
            if (Draw(4) == 0)
                co_await Wander();
        }
        throw std::runtime_error("lost");
    }

private:
    void Pass(int from, decltype(state) to)
    {
        EXPECT_EQ(state, from);
        // Set before acting, because the action may cause this component's next callback, which
        // must already find the new state.
        state = to;
        ActAtRandom();
    }
};
const auto registered = Register<Chaos>("Test.Chaos").Base<Component>();

void Change(Node& node, Node* other)
{
    Chaos* const chaos = node.Get<Chaos>();
    // Cases 8 to 14 dereference chaos, so a node without one draws only from 0 to 7.
    switch (Draw(chaos ? 15 : 8))
    {
    case 0:
    case 1:
        node.Add<Chaos>();
        break;
    case 2:
    case 3:
        node.Parent(Draw(4) ? other : nullptr, Draw(2));
        break;
    case 4:
        node.Activate(Draw(2));
        break;
    case 5:
        if (Draw(2))
            Destroy(&node);
        else
            DestroyNow(&node);
        break;
    case 6:
        // Without this limit, cloning trees that contain clones would multiply them.
        if (node.GetAllBelow<Chaos>(true).size() < 10)
            nodes.push_back(Clone(Ref<Node>(&node)));
        break;
    case 7:
        node.Keep();
        break;
    case 8:
    case 9:
        chaos->Enable(Draw(2));
        break;
    case 10:
        if (Draw(2))
            Destroy(chaos);
        else
            DestroyNow(chaos);
        break;
    case 11:
    case 12:
        chaos->Start(chaos->Wander());
        break;
    case 13:
        chaos->StopAll();
        break;
    case 14:
        chaos->other = other;
        break;
    }
}

void ActAtRandom()
{
    if (actionsLeft <= 0)
        return;
    --actionsLeft;
    if (nodes.size() < 5 || Draw(8) == 0)
        nodes.push_back(Node::New());
    if (nodes.size() > 60)
        nodes.erase(nodes.begin() + Draw(60));
    // Copies, not references into the vector: nested actions may add to it or erase from it while
    // Change still runs.
    const Ref<Node> node = nodes[Draw(static_cast<int>(nodes.size()))];
    const Ref<Node> other = nodes[Draw(static_cast<int>(nodes.size()))];
    if (node)
        Change(*node, other);
    if (Draw(100) == 0)
        Scenes::Load("chaos");
}

TEST(Node, StaysWholeWhateverItsCallbacksDo)
{
    const Console::Recording console; // they do much that is refused
    Scenes::Register("chaos", [] { return std::vector{nodes.emplace_back(Make<Node>("root"))}; });
    for (unsigned round = 1; round <= 30; ++round)
    {
        draws.seed(round);
        for (int frame = 0; frame < 40; ++frame)
        {
            actionsLeft = 300;
            for (int i = 0; i < 5; ++i)
                ActAtRandom();
            Frame::Run(0.03);
        }
        // With no budget left the callbacks of the clean-up make no new nodes, so the count can
        // reach zero.
        actionsLeft = 0;
        Frame::End();
        nodes.clear();
        ASSERT_EQ(Object::CountLiving<Node>(), 0) << "in round " << round;
    }
    Scenes::Register("chaos", nullptr);
}

} // namespace
