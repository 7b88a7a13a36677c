/*
 * Defines the SDKMan templates that keep exceptions from host and script calls away from the game.
 * A source file that uses them with its own types needs these bodies in view. Failures are logged
 * and turned into a plain return value.
 */
#pragma once

#include "diagnostics/zologman.h"
#include "platform/sdkman.h"
#include "script/state.h"

/// How the editions reach the host and the scripts.

template <class Call>
bool SDKMan::Guarded(const char* name, Call&& call)
{
    // True means only that the call returned, not that the host has finished. Exceptions not
    // derived from std::exception pass through.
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

template <class R>
R SDKMan::CallValueFunc(const std::string& funcName, const script::Value& param, const script::Value& param2)
try
{
    const script::Function function = CheckTable() ? mTableSDK.GetFunction(funcName.c_str()) : script::Function();
    if (!function)
        return R();
    // An empty value counts as not given and is dropped: with only param2 set to 5, the script
    // function receives the table and 5.
    const auto isGiven = [](const script::Value& value) { return !std::holds_alternative<std::monostate>(value); };
    if (isGiven(param) && isGiven(param2))
        return function.Call<R>(mTableSDK, param, param2);
    if (isGiven(param) || isGiven(param2))
        return function.Call<R>(mTableSDK, isGiven(param) ? param : param2);
    return function.Call<R>(mTableSDK);
}
catch (const std::exception& exception)
{
    ZoLogMan::LogException(exception);
    // A failed call gives the same default as a missing function, such as false or 0, so callers
    // cannot tell these from a real result of that value.
    return R();
}
