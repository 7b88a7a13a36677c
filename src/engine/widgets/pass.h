#pragma once

#include "engine/core/callback.h"

#include <functional>
#include <vector>

namespace engine
{

/// Steps all enabled objects of a class. One that is enabled meanwhile is stepped too, and an exception ends only the
/// step that threw it. An object that is disabled leaves the list, and the next one takes its place. It also leaves
/// when it dies, since a script may have replaced its disable step.
template <class T, class Step>
void StepAll(const std::vector<T*>& enabled, Step&& step)
{
    std::size_t replaced = enabled.size(); // how many may be: two that enable each other in turn would never end
    for (std::size_t i = 0; i < enabled.size();)
    {
        T* const object = enabled[i];
        try
        {
            std::invoke(step, *Ref<T>(object));
        }
        catch (...)
        {
            ReportException();
        }
        if (replaced > 0 && i < enabled.size() && enabled[i] != object)
            --replaced;
        else
            ++i;
    }
}

} // namespace engine
