#pragma once

#include "engine/core/callback.h"

#include <functional>
#include <vector>

namespace engine
{

/// Steps all enabled objects of a class. One that is enabled meanwhile is stepped too, and an exception ends only the
/// step that threw it. An object that is disabled leaves the list, which shifts the rest. It also leaves when it dies,
/// since a script may have replaced its disable step.
template <class T, class Step>
void StepAll(const std::vector<T*>& enabled, Step&& step)
{
    for (std::size_t i = 0; i < enabled.size(); ++i)
        try
        {
            std::invoke(step, *Ref<T>(enabled[i]));
        }
        catch (...)
        {
            ReportException();
        }
}

} // namespace engine
