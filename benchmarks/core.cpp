/*
 * Shows what idle nodes cost in a frame: of 10,000 nodes 100 count and another 100 are moved, and
 * the yardstick is a loop over just these 200. Both sides call Move; then one runs a whole engine
 * frame, and the other calls the counters directly.
 */
#include "ratio.h"

#include "engine/core/frame.h"
#include "engine/core/node.h"

#include <memory>

using namespace engine;

namespace
{

struct Counter : Component
{
    void EachFrame() { ++count; }
    int count = 0;
};

struct Crowd
{
    Crowd()
    {
        root = Node::New("crowd");
        for (int i = 0; i < 10000; ++i)
        {
            const Ref<Node> node = Make<Node>();
            // Nodes 0, 100, 200 and so on count, and 1, 101, 201 and so on move, so no node does
            // both.
            if (i % 100 == 0)
                counters.push_back(node->Add<Counter>());
            if (i % 100 == 1)
                movers.push_back(&node->GetTransform());
            node->Parent(root, false);
        }
    }
    ~Crowd() { DestroyNow(root); }

    void Move()
    {
        step += 0.01f;
        for (Transform* mover : movers)
            mover->LocalPosition({step, 0, 0});
    }

    Ref<Node> root;
    std::vector<Counter*> counters;
    std::vector<Transform*> movers;
    float step = 0;
};

void RunFrame(benchmark::State& state)
{
    Crowd crowd;
    for (auto _ : state)
    {
        crowd.Move();
        Frame::Run(0.01);
    }
}

void WalkTheTwoHundred(benchmark::State& state)
{
    Crowd crowd;
    for (auto _ : state)
    {
        crowd.Move();
        for (Counter* counter : crowd.counters)
            counter->EachFrame();
        // Keeps the compiler from merging the counts of several rounds into one addition.
        benchmark::ClobberMemory();
    }
}

const Ratio frame("frame over 10,000 nodes", "plain loop over the 200 that do something", RunFrame, WalkTheTwoHundred);

} // namespace
