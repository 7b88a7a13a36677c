/*
 * Keeps the fixes of all hooked operations and picks the one that fits an object. Set turns a name
 * into a hook and stores the function in that hook's Fixes, which are made at the first fix and
 * then stay. HookedCall::Enter later asks Fixes::For which of them to run. A hook's hasFix has to
 * agree with its list, so Set and Clear change both.
 */
#include "script/hotfix.h"

#include "script/hotfixes/fixes.h"
#include "script/hotfixes/operationname.h"
#include "script/hotfixes/operations.h"
#include "script/hotfixes/overrides.h"
#include "script/stack.h"
#include "script/typeinfo.h"

#include <algorithm>
#include <memory>

namespace script
{

namespace
{

// Held by pointer, since hooks and running calls refer to the Fixes while this vector grows.
std::vector<std::unique_ptr<Fixes>> fixedOperations; // also those whose fixes have ended

// A static inside a function, since EnterLog may run for constants of other files before this
// file's own are set up.
std::vector<std::string_view>& LogOperations()
{
    static std::vector<std::string_view> all;
    return all;
}

Fixes& FixesOf(Hook& hook)
{
    if (!hook.fixes)
    {
        const std::string name = OperationName(hook.signature);
        // Worked out only once, so a start entered after an operation's first fix no longer counts
        // for it.
        const bool writesLog =
            std::ranges::any_of(LogOperations(), [&](std::string_view start) { return name.starts_with(start); });
        fixedOperations.emplace_back(new Fixes{hook, name, ChangeableParameters(name), writesLog});
        hook.fixes = fixedOperations.back().get();
    }
    return *hook.fixes;
}

} // namespace

const Fix* Fixes::For(void* object) const
{
    const Fix* best = nullptr;
    for (const Fix& fix : all)
    {
        const bool fits = !fix.heir || CastObject(object, hook.owner, *fix.heir);
        // A fix without an heir gives way to any other that fits, and one with an heir only to a
        // class below it. The order of the Set calls therefore doesn't matter along one line of
        // classes.
        if (fits && (!best || !best->heir || (fix.heir && IsBelow(*fix.heir, *best->heir))))
            best = &fix;
    }
    return best;
}

void HotFix::Set(std::string_view operation, int when, Function function)
{
    const std::string name = PlainName(operation);
    // Keeps the dot: "ZoFoo.Bar(int)" gives ".Bar(int)".
    const std::string_view ownName = std::string_view(name).substr(EndOfClass(name));
    Hook* hook = FindHook(name);
    const std::type_info* const heir = hook ? nullptr : FindClass(std::string_view(name).substr(0, EndOfClass(name)));
    if (heir)
        hook = FindInherited(*heir, ownName);
    if (!hook || (heir && !hook->isPolymorphic))
        throw Error("hotfix: there is no operation " + std::string(operation));

    const bool runsBase = when == HookedCall::AFTER_BASE || when == HookedCall::BEFORE_BASE;
    if (runsBase && heir && !IsShared(*hook)) // the base's operation is the body here
        when = when == HookedCall::AFTER_BASE ? HookedCall::AFTER : HookedCall::BEFORE;
    else if (when > HookedCall::INSTEAD && (!runsBase || !(hook->kind & HookedCall::OVERRIDES) || HasNoBase(*hook)))
        when = HookedCall::INSTEAD;
    std::vector<Fix>& fixes = FixesOf(*hook).all;
    // One fix for each heir: a new one replaces the old, and an empty function or a time of 0 only
    // removes it.
    std::erase_if(fixes, [&](const Fix& fix) { return fix.heir == heir; });
    if (function && when > 0)
        fixes.push_back({heir, when, std::move(function)});
    hook->hasFix = !fixes.empty();
}

void HotFix::Clear()
{
    for (const auto& fixes : fixedOperations)
    {
        fixes->hook.hasFix = false;
        fixes->all.clear();
    }
}

bool HotFix::EnterLog(std::string_view start)
{
    LogOperations().push_back(start);
    return true;
}

HotFix::Alone::Alone()
{
    // A count, so that these objects may be nested. Kept::Run looks at it when a fix starts.
    ++WithoutFixes::runAlone;
}

HotFix::Alone::~Alone()
{
    --WithoutFixes::runAlone;
}

bool HotFix::IsSetOn(std::string_view text)
{
    // Operations whose fixes have ended are still in the list, hence the look at hasFix.
    return std::ranges::any_of(fixedOperations, [text](const auto& fixes)
                               { return fixes->hook.hasFix && fixes->name.find(text) != text.npos; });
}

const std::vector<std::string>& HotFix::Operations()
{
    return HookedOperations::All().names;
}

void HotFix::OpenStation(lua_State* L)
{
    PushFunction(L,
                 [](lua_State* inner)
                 {
                     try
                     {
                         Set(Stack<std::string_view>::Read(inner, 1), Stack<int>::Read(inner, 2),
                             Stack<Function>::Read(inner, 3));
                     }
                     catch (...)
                     {
                         ReportError(); // the other fixes go on
                     }
                     return 0;
                 });
    lua_setglobal(L, "hotfix");
}

} // namespace script
