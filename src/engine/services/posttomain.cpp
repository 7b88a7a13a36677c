#include "engine/services/posttomain.h"

#include "engine/core/callback.h"

#include <mutex>
#include <vector>

namespace engine
{

namespace
{

std::mutex lock;

/// Never freed: a thread may post while the program ends.
std::vector<std::function<void()>>& Waiting()
{
    static auto* const waiting = new std::vector<std::function<void()>>;
    return *waiting;
}

} // namespace

void RunPosted()
{
    std::vector<std::function<void()>> functions;
    {
        const std::scoped_lock locked(lock);
        functions.swap(Waiting()); // what these post waits for the next frame
    }
    for (const std::function<void()>& function : functions)
        try
        {
            function();
        }
        catch (...)
        {
            ReportException();
        }
}

void PostToMain(std::function<void()> function)
{
    const std::scoped_lock locked(lock);
    Waiting().push_back(std::move(function));
}

void ForgetPosted()
{
    const std::scoped_lock locked(lock);
    Waiting().clear();
}

} // namespace engine
