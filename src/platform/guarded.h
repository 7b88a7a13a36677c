#pragma once

#include "diagnostics/zologman.h"

/// Runs a call to the host. False when it fails, which is logged as "NAME, e = " with its reason.
template <class Call>
bool Guarded(const char* name, Call&& call)
{
    try
    {
        call();
        return true;
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogError({name, ", e = ", exception.what()});
        return false;
    }
}
