#pragma once

#include "script/function.h"

#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace script
{

/// Scripts that run after, before or instead of the client's own operations; see hook.h. Operations go by "ZoFoo.Bar",
/// or "ZoFoo.Bar(int, float)" where there are several. What the engine calls by itself is named as in
/// engine/core/componentcalls.h: "ZoFoo.Created", "Enabled", "First", "EachFrame", "Late", "Disabled", "Destroyed".
class HotFix
{
public:
    /// 1 runs the function after the body, 2 before it, 3 instead of it. In an operation that overrides another one, 8
    /// runs that one and then the function, 16 the function and then that one. None takes a fix off. An unknown
    /// operation throws Error. Named for a class that inherits the operation, the fix runs for objects of that class.
    static void Set(std::string_view operation, int flag, Function function);
    static void Clear();
    /// For a class that only keeps what the overrides of its heirs do alike. In a fix named for an heir its operations
    /// count as the heir's own, so 8 and 16 leave them out. Gives true, for a constant at the top of a file.
    static bool EnterSharedOverrides(const std::type_info& type);
    /// For operations that write the log, named by a part of their C++ signature: each of their fixes runs alone.
    static bool EnterLog(std::string_view text);
    /// While one lives, a fix runs alone: what it calls goes past all others. So one that runs in the middle of a log
    /// line may log, or fail, without leading back to itself.
    class Alone
    {
    public:
        Alone();
        Alone(const Alone&) = delete;
        ~Alone();
    };
    /// Whether any operation whose C++ signature holds that text has a fix. For passes that leave idle objects out.
    static bool IsSetOn(std::string_view text);

    /// All operations with a hook, sorted; an operation's place is its id.
    static const std::vector<std::string>& Operations();
    /// For tests: operations that override a hooked one, but lack HOOK_OVER.
    static std::vector<std::string> OverridesWithPlainHooks();
    /// For tests: classes between others that neither content nor scripts can name, with overrides that
    /// EnterSharedOverrides has not been told of.
    static std::vector<std::string> ForgottenSharedOverrides();
    /// For tests: operations whose HOOK_OVER has to name what the shared override overrides, and not that one.
    static std::vector<std::string> OverridesOfSharedOverrides();

    /// Offers `hotfix(operation, flag, function)` to scripts and runs the content's script "HotFix".
    static void OpenStation(lua_State* L);
};

} // namespace script
