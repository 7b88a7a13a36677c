#pragma once

#include "script/function.h"

#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace script
{

/// Scripts that run after, before or instead of the client's own operations; see hook.h. Operations go by "ZoFoo.Bar",
/// or "ZoFoo.Bar(int, float)" where there are several.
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
    /// Whether any operation whose C++ signature holds that text has a fix. For passes that leave idle objects out.
    static bool IsSetOn(std::string_view text);

    /// All operations with a hook, sorted; an operation's place is its id.
    static const std::vector<std::string>& Operations();
    /// For tests: operations that override a hooked one, but lack HOOK_OVER.
    static std::vector<std::string> OverridesWithPlainHooks();

    /// Offers `hotfix(operation, flag, function)` to scripts and runs the content's script "HotFix".
    static void OpenStation(lua_State* L);
};

} // namespace script
