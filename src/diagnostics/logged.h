#pragma once

#include "diagnostics/zologman.h"

/// Runs a step and logs what it throws, so that an error in a script doesn't keep the caller from its own part. The
/// answer is then false, none or empty.
template <class Step>
auto Logged(Step&& step) -> decltype(step())
{
    try
    {
        return step();
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogException(exception);
        return decltype(step())();
    }
}
