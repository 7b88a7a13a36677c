/*
 * Writes the outcome of analytics requests to the console, one receiver class for each kind of
 * request. Failures print the message they are given, and successes print a fixed line, followed
 * for some requests by the properties in the response, which TextOf turns into text. Successful
 * initialization and a successful client id reset also flush the current analytics object.
 */
#include "platform/zoplumetreceivers.h"

#include "engine/core/console.h"
#include "engine/services/text.h"
#include "script/hook.h"

namespace
{

using engine::Console;
using Properties = engine::Analytics::Properties;

std::string TextOf(const engine::Analytics::Value& value)
{
    return std::visit(
        [](const auto& held) -> std::string
        {
            using T = std::decay_t<decltype(held)>;
            // The choice is made at compile time for each alternative, so held.Text() is compiled
            // only for dates and engine::Text only for the types that no earlier branch takes.
            if constexpr (std::is_same_v<T, std::monostate>)
                return "";
            else if constexpr (std::is_same_v<T, std::string>)
                return held;
            else if constexpr (std::is_same_v<T, engine::DateTime>)
                return held.Text();
            else
                return engine::Text(held);
        },
        value);
}

} // namespace

void InitializeCallbackImpl::onFailed(const std::string& message)
{
    HOOK_VOID(this, message);
    Console::Information("Initialize failed with message " + message);
}

void InitializeCallbackImpl::onSuccess(const Properties* response)
{
    HOOK_VOID(this, response);
    Console::Information("Initialize success");
    // The response may be null; then only the success line is printed.
    if (response)
    {
        std::string text;
        // The separator is left out while the text is still empty, so a = 1 and b = 2 give "a : 1,
        // b : 2".
        for (const auto& [name, value] : *response)
            text += (text.empty() ? "" : ", ") + name + " : " + TextOf(value);
        Console::Information(text);
    }
    engine::Analytics::Current().Flush();
}

void GetOpenIdCallbackImpl::onFailed(const std::string& message)
{
    HOOK_VOID(this, message);
    Console::Information("GetOpenId failed  with message " + message);
}

void GetOpenIdCallbackImpl::onSuccess(const Properties* response)
{
    HOOK_VOID(this, response);
    Console::Information("GetOpenId success");
    if (response)
        for (const auto& [name, value] : *response)
            Console::Information("key " + name + " : " + TextOf(value));
}

void ResetClientIdCallbackImpl::onFailed(const std::string& message)
{
    HOOK_VOID(this, message);
    Console::Information("ResetClientId failed with message " + message);
}

void ResetClientIdCallbackImpl::onSuccess(const Properties* response)
{
    HOOK_VOID(this, response);
    Console::Information("ResetClientId success");
    engine::Analytics::Current().Flush();
}

void LogoutCallbackImpl::onCompleted()
{
    HOOK_VOID(this);
    Console::Information("logout success");
}
