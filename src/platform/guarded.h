#pragma once

#include "diagnostics/zologman.h"

/// Runs a call to the host. When it fails, it gives false and logs "NAME, e = " with the reason.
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
