/*
 * Checks how coroutines started on a component wait, fail and stop. Start runs the steps at once
 * up to their first wait, and Frame::Run resumes them later. What they do is appended to
 * stepOrder, partly by destructors, which shows when a stopped coroutine's locals go.
 */
#include "engine/core/frame.h"
#include "engine/core/node.h"
#include "engine/core/steps.h"
#include "engine/core/time.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

std::string stepOrder; // what ran, in the stepOrder in which it ran

std::string TakeStepOrder()
{
    return std::exchange(stepOrder, "");
}

TEST(Steps, WaitInGameTimeAndEndWithTheirNode)
{
    struct Walker : Component
    {
        Steps Inner()
        {
            stepOrder += "inner ";
            co_await NextFrame();
            throw std::runtime_error("lost");
        }
        Steps Walk()
        {
            stepOrder += "start ";
            co_await Seconds(1);
            stepOrder += "second ";
            try
            {
                co_await Inner();
            }
            catch (const std::exception& exception)
            {
                stepOrder += exception.what();
            }
            co_await NextFrame();
            stepOrder += " end";
        }
    };
    const Ref<Node> node = Node::New("walker");
    Walker* walker = node->Add<Walker>();
    const Ref<RunningSteps> sequence = walker->Start(walker->Walk());
    EXPECT_EQ(TakeStepOrder(), "start ");
    // Three frames make at most 0.9 seconds, so the wait for one second must still last.
    for (int i = 0; i < 3; ++i)
        Frame::Run(0.3);
    EXPECT_EQ(TakeStepOrder(), "");
    // One of these frames ends the wait and enters Inner, the next throws, and the one after that
    // reaches the end; the fourth leaves room for a first frame that takes no time.
    for (int i = 0; i < 4; ++i)
        Frame::Run(0.3);
    EXPECT_EQ(TakeStepOrder(), "second inner lost end");
    EXPECT_TRUE(sequence->IsDone());

    const Ref<RunningSteps> ended = walker->Start(walker->Walk());
    // At scale 0 nine frames add no game time, so the wait cannot end.
    Time::Scale(0);
    for (int i = 0; i < 9; ++i)
        Frame::Run(0.3);
    Time::Scale(1);
    EXPECT_FALSE(ended->IsDone());
    // Deactivating the node ends its steps for good; activating it again does not resume them.
    node->Activate(false);
    node->Activate(true);
    EXPECT_TRUE(ended->IsDone());
    Frame::Run(0.3);
    EXPECT_EQ(TakeStepOrder(), "start ");
    DestroyNow(node);
}

TEST(Steps, StoppingCleansUpFromTheInside)
{
    struct Note
    {
        explicit Note(std::string t) : text(std::move(t)) {}
        ~Note() { stepOrder += text + " "; }
        std::string text;
    };
    struct Worker : Component
    {
        // The reference points to a local of the waiting caller, so this coroutine must be
        // destroyed before that one.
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
            // Steps that stop themselves run on to their next wait and are destroyed there, so
            // "never" is not written.
            StopAll();
            stepOrder += "goes on, ";
            co_await NextFrame();
            stepOrder += "never ";
        }
    };
    const Ref<Node> node = Node::New("worker");
    Worker* worker = node->Add<Worker>();
    const Ref<RunningSteps> sequence = worker->Start(worker->Work());
    worker->Stop(sequence);
    // Stopping twice must not run the destructors again.
    worker->Stop(sequence);
    EXPECT_EQ(TakeStepOrder(), "inner of outer outer ");
    worker->Start(worker->StopItself());
    EXPECT_EQ(TakeStepOrder(), "goes on, itself ");
    Frame::Run(0.1);
    EXPECT_EQ(TakeStepOrder(), "");
    DestroyNow(node);
}

} // namespace
