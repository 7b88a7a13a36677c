#include "script/classes/member.h"

#include <cxxabi.h>

namespace script
{

namespace
{

/// As scripts.lua shows it: ZoFoo.Load, and ZoFoo for the constructor.
std::string FullName(const Description::Entry& entry, const char* separator = ".")
{
    return std::string(entry.forms.front()->owner->name) + (entry.name.empty() ? "" : separator) +
           std::string(entry.name);
}

/// The value that was wrong, by the number that the script's author counts between his brackets.
std::string Wrong(lua_State* L, const Description::Entry* entry, int index)
{
    if (entry && (entry->use == Member::Use::SETTER || entry->use == Member::Use::CLASS_SETTER))
        return "bad value for " + FullName(*entry);
    lua_Debug call{};
    if (lua_getstack(L, 0, &call))
        lua_getinfo(L, "n", &call);
    const std::string name = entry ? FullName(*entry) : call.name ? call.name : "?";
    // Of `return a:Add({})` Lua doesn't know how it was written.
    const bool hasColon =
        call.name ? std::string_view(call.namewhat) == "method" : entry && entry->forms.front()->hasObject;
    if (entry && entry->use == Member::Use::CONSTRUCTOR)
        --index; // the class itself
    else if (hasColon && --index == 0)
        return "calling " + name + " on bad self";
    return "bad argument #" + std::to_string(index) + " to " + name;
}

/// Turns the exception being handled into the text on top of the stack.
void PushException(lua_State* L, const Description::Entry* entry) noexcept
{
    const auto push = [&](std::string_view text) { lua_pushlstring(L, text.data(), text.size()); };
    try
    {
        throw;
    }
    catch (const WrongKind& error)
    {
        push(Wrong(L, entry, error.index) + " (" + error.what() + ")");
    }
    catch (const std::exception& error)
    {
        const std::string_view text = error.what();
        push(text.empty() || text == "std::exception" ? ShortName(typeid(error)) : text);
    }
    catch (...)
    {
        if (const std::type_info* type = abi::__cxa_current_exception_type())
            push(ShortName(*type)); // else an error of Lua's own, whose text is on top already
    }
}

/// By the number of arguments, then by their kinds, in the order listed.
const Member& FittingForm(lua_State* L, const Description::Entry& entry)
{
    const auto fits = [L](const Member& form)
    {
        for (int i = 0; i < form.count; ++i)
        {
            const int index = form.first + i;
            if (!form.parameters[i].fits(L, index) && !(i >= form.required && lua_isnoneornil(L, index)))
                return false;
        }
        return true;
    };
    for (const bool exactly : {true, false})
        for (const Member* form : entry.forms)
            if ((!exactly || lua_gettop(L) - form->first + 1 == form->count) && fits(*form))
                return *form;

    std::string text = "no form of " + FullName(entry) + " fits; there are:";
    for (const Member* form : entry.forms)
    {
        text += "\n\t" + FullName(entry, form->hasObject ? ":" : ".") + "(";
        for (int i = form->hasObject; i < form->count; ++i)
            text += (i > form->hasObject ? ", " : "") + form->parameters[i].kind();
        text += ")";
    }
    throw Error(text);
}

/// All that scripts call comes in here. No exception may reach Lua, and no Lua error may be raised while C++ objects of
/// the call still live.
template <class Run>
int Enter(lua_State* L, const Description::Entry* entry, Run run)
{
    if (!Machine::running) [[unlikely]] // a finalizer, while the machine closes
        return 0;
    lua_State* const outer = std::exchange(Machine::running, L);
    try
    {
        const int results = run();
        Machine::running = outer;
        return results;
    }
    catch (...)
    {
        PushException(L, entry);
    }
    Machine::running = outer;
    return lua_error(L);
}

const Description::Entry& EntryOf(lua_State* L)
{
    return *static_cast<const Description::Entry*>(lua_touserdata(L, lua_upvalueindex(1)));
}

int EnterOnly(lua_State* L)
{
    const Description::Entry& entry = EntryOf(L);
    const Member& form = *entry.forms.front();
    return Enter(L, &entry, [L, &form] { return form.run(L, form); });
}

int EnterFitting(lua_State* L)
{
    const Description::Entry& entry = EntryOf(L);
    return Enter(L, &entry,
                 [L, &entry]
                 {
                     const Member& form = FittingForm(L, entry);
                     return form.run(L, form);
                 });
}

int EnterFunction(lua_State* L)
{
    const auto function = reinterpret_cast<int (*)(lua_State*)>(lua_touserdata(L, lua_upvalueindex(1)));
    return Enter(L, nullptr, [L, function] { return function(L); });
}

} // namespace

void PushEntry(lua_State* L, const Description::Entry& entry)
{
    lua_pushlightuserdata(L, const_cast<Description::Entry*>(&entry));
    lua_pushcclosure(L, entry.forms.size() == 1 ? &EnterOnly : &EnterFitting, 1);
}

void PushFunction(lua_State* L, int (*function)(lua_State*))
{
    lua_pushlightuserdata(L, reinterpret_cast<void*>(function));
    lua_pushcclosure(L, &EnterFunction, 1);
}

} // namespace script
