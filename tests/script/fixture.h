/*
 * Gives each test its own Lua machine, closed when the test ends, and helpers that return the
 * value of an expression or the text of an error.
 */
#pragma once

#include "script/state.h"

#include <gtest/gtest.h>

/// A machine for one test.
class ScriptTest : public testing::Test
{
protected:
    ScriptTest() { state.Start(); }
    ~ScriptTest() override { script::State::Close(); }

    template <class R>
    R Give(const std::string& expression)
    {
        // Overwrites the global result; locals of earlier Run calls are out of reach.
        state.Run("function result() return " + expression + " end");
        return state.Globals().GetFunction("result").Call<R>();
    }
    std::string ErrorOf(const std::string& text)
    {
        try
        {
            state.Run(text);
        }
        catch (const script::Error& error)
        {
            return error.what();
        }
        return "";
    }

    script::State& state = script::State::Create();
};
