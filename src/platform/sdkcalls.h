#pragma once

#include "diagnostics/zologman.h"
#include "platform/sdkman.h"
#include "script/state.h"

/// How the editions reach the host and the scripts.

template <class Call>
bool SDKMan::Guarded(const char* name, Call&& call)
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

template <class R, class... A>
R SDKMan::CallScript(const char* function, const A&... arguments)
{
    if (!CheckTable())
        return R();
    try
    {
        if (const script::Function found = mTableSDK.GetFunction(function))
            return found.Call<R>(mTableSDK, arguments...);
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogException(exception);
    }
    return R();
}
