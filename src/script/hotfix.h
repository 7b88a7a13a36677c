#pragma once

#include "script/function.h"

#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace script
{

/// Scripts that run after, before or instead of the client's own operations; see hook.h. Operations go by "ZoFoo.Bar",
/// or "ZoFoo.Bar(int, const vec3&)" where there are several. What the engine calls by itself is named as in
/// engine/core/componentcalls.h: "ZoFoo.Created", "Enabled", "First", "EachFrame", "Late", "AfterLate", "Disabled"
/// and "Destroyed".
class HotFix
{
public:
    /// Lets a function run after the operation's body (1), before it (2) or instead of it (3). In an operation that
    /// overrides another one, 8 runs that one and then the function, and 16 the function and then that one. An empty
    /// function removes the fix. An unknown operation throws Error. When the name has a class that inherits the
    /// operation, the fix runs only for objects of that class.
    static void Set(std::string_view operation, int when, Function function);
    static void Clear();
    /// Marks a class that only has the common part of its derived classes' overrides. In a fix for a derived class,
    /// these operations count as that class's own, so 8 and 16 leave them out. Gives true, for a constant at the top of
    /// a file.
    static bool EnterSharedOverrides(const std::type_info& type);
    /// Marks operations that write the log, by the start of their names. Each of their fixes runs alone.
    static bool EnterLog(std::string_view start);
    /// While such an object lives, a fix runs alone: operations that it calls run without their own fixes. A fix that
    /// runs in the middle of a log line may therefore log or fail without calling itself again.
    class Alone
    {
    public:
        Alone();
        Alone(const Alone&) = delete;
        Alone& operator=(const Alone&) = delete;
        ~Alone();
    };
    /// Whether there is a fix for any operation with that text in its name. Passes that leave out idle objects ask
    /// this.
    static bool IsSetOn(std::string_view text);

    /// The names of all operations with a hook, sorted. An operation's place in the list is its id. The build writes
    /// the list to operations.txt.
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
