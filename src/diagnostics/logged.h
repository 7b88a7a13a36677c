#pragma once

#include "diagnostics/zologman.h"

/// Runs a step and logs what it throws, so that an error in a script doesn't keep the caller from its own part.
template <class Step>
void Logged(Step&& step)
{
    try
    {
        step();
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogException(exception);
    }
}
