/*
 * Checks the order in which Reader runs queued jobs. The first job blocks on a promise so that the
 * others pile up behind it, which makes the order depend on the priorities and not on timing.
 */
#include "engine/assets/reader.h"

#include <gtest/gtest.h>

#include <future>
#include <string>

using namespace engine;

namespace
{

struct Job : ReadJob
{
    explicit Job(std::function<void()> work) : work(std::move(work)) {}
    void Run() noexcept override { work(); }
    std::function<void()> work;
};

TEST(Reader, TakesTheLargestPriorityFirstAndFinishesOneAheadOfAll)
{
    std::promise<void> started, goOn;
    std::string order;
    const Ref<Job> first = Make<Job>(
        [&]
        {
            started.set_value();
            goOn.get_future().wait();
        });
    Reader::Add(first, 0);
    started.get_future().wait(); // the others wait behind it

    const auto add = [&](char name, int priority)
    {
        const Ref<Job> job = Make<Job>([&order, name] { order += name; });
        Reader::Add(job, priority);
        return job;
    };
    const Ref<Job> a = add('a', 0), b = add('b', 2), c = add('c', 0), d = add('d', 1), e = add('e', 0);
    Reader::Raise(*c, 3);
    Reader::Raise(*b, 1); // never down
    // Runs e while first still blocks the queue, so order holds just "e" here. Of the rest, c
    // leads with 3, b keeps its 2, d has 1 and a has 0.
    Reader::Finish(*e);
    EXPECT_EQ(order, "e");
    goOn.set_value();
    Reader::Finish(*first); // which runs already
    for (const Ref<Job>& job : {a, b, c, d})
        while (!job->IsDone())
            std::this_thread::yield();
    EXPECT_EQ(order, "ecbda");
}

} // namespace
