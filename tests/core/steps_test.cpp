#include "engine/core/frame.h"
#include "engine/core/node.h"
#include "engine/core/steps.h"
#include "engine/core/time.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

std::string order; // what ran, in the order in which it ran

std::string TakeOrder()
{
    return std::exchange(order, "");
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
    Time::Scale(0);
    for (int i = 0; i < 9; ++i)
        Frame::Run(0.3);
    Time::Scale(1);
    EXPECT_FALSE(ended->IsDone());
    node->Activate(false);
    node->Activate(true);
    EXPECT_TRUE(ended->IsDone());
    Frame::Run(0.3);
    EXPECT_EQ(TakeOrder(), "start ");
    DestroyNow(node);
}

TEST(Steps, StoppingCleansUpFromTheInside)
{
    struct Note
    {
        explicit Note(std::string t) : text(std::move(t)) {}
        ~Note() { order += text + " "; }
        std::string text;
    };
    struct Worker : Component
    {
        Steps Inner(const Note& outer)
        {
            const Note inner("inner of " + outer.text);
            co_await NextFrame();
        }
        Steps Work()
        {
            const Note outer("outer");
            co_await Inner(outer);
        }
        Steps StopItself()
        {
            const Note note("itself");
            StopAll();
            order += "goes on, ";
            co_await NextFrame();
            order += "never ";
        }
    };
    const Ref<Node> node = Node::New("worker");
    Worker* worker = node->Add<Worker>();
    const Ref<Sequence> sequence = worker->Start(worker->Work());
    worker->Stop(sequence);
    worker->Stop(sequence);
    EXPECT_EQ(TakeOrder(), "inner of outer outer ");
    worker->Start(worker->StopItself());
    EXPECT_EQ(TakeOrder(), "goes on, itself ");
    Frame::Run(0.1);
    EXPECT_EQ(TakeOrder(), "");
    DestroyNow(node);
}

} // namespace
