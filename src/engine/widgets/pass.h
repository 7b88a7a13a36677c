#pragma once

#include "engine/core/callback.h"

#include <functional>
#include <vector>

namespace engine
{

/// One pass over a class's enabled objects. One that is enabled meanwhile is stepped too, one that is disabled shifts
/// the rest down, and an exception ends only the step that threw it. An object leaves the list when it dies too,
/// since a script may have stood in for its disable step.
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
