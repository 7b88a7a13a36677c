#include "engine/services/posttomain.h"

#include "engine/core/callback.h"

#include <mutex>
#include <vector>

namespace engine
{

namespace
{

std::mutex lock;
std::vector<std::function<void()>> waiting;

} // namespace

void RunPosted()
{
    std::vector<std::function<void()>> functions;
    {
        const std::scoped_lock locked(lock);
        functions.swap(waiting); // what these post waits for the next frame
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
    waiting.push_back(std::move(function));
}

void ForgetPosted()
{
    const std::scoped_lock locked(lock);
    waiting.clear();
}

} // namespace engine
