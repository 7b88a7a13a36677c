#include "script/hook.h"

#include "script/hotfix.h"
#include "script/stack.h"

#include <cxxabi.h>

#include <algorithm>
#include <exception>
#include <memory>
#include <unordered_map>

namespace script
{

Hook* Hook::first = nullptr;

Hook::Hook(std::string_view text, Flag& operationFlag) : signature(text), flag(operationFlag), next(first)
{
    first = this;
}

namespace
{

std::unordered_map<const Hook*, Function> fixes;

/// The operation in the compiler's text for a function inside it, with blanks as one writes them.
std::string Normalised(std::string_view signature)
{
    const auto cut = [&](std::string_view before, std::string_view after)
    {
        if (const auto at = signature.find(before); at != signature.npos)
            signature.remove_prefix(at + before.size());
        if (const auto at = signature.rfind(after); at != signature.npos)
            signature.remove_suffix(signature.size() - at);
    };
    cut("std::string_view ", "::Operation_::");
    if (signature.ends_with(" const"))
        signature.remove_suffix(6);

    std::string text;
    const std::size_t parameters = signature.find('(');
    for (std::size_t i = 0; i < signature.size(); ++i)
    {
        const char next = i + 1 < signature.size() ? signature[i + 1] : 0;
        if (i < parameters && signature.substr(i, 2) == "::")
            text += '.', ++i;
        else if (signature[i] != ' ' || (next != '*' && next != '&' && next != '>'))
            text += signature[i];
    }
    return text;
}

/// Which parameters the operation can change for its caller.
std::vector<bool> ChangeableParameters(std::string_view operation)
{
    std::vector<bool> changeable;
    int depth = 0;
    std::size_t start = operation.find('(') + 1;
    for (std::size_t i = start; i < operation.size(); ++i)
    {
        const char c = operation[i];
        if ((c == ',' || c == ')') && depth == 0)
        {
            const std::string_view parameter = operation.substr(start, i - start);
            if (!parameter.empty())
                changeable.push_back(parameter.ends_with('&') && !parameter.ends_with("&&") &&
                                     !parameter.starts_with("const "));
            start = i + 2;
        }
        depth += (c == '<' || c == '(') - (c == '>' || c == ')');
    }
    return changeable;
}

struct Operations
{
    Operations()
    {
        std::vector<std::pair<std::string, Hook*>> sorted;
        for (Hook* hook = Hook::first; hook; hook = hook->next)
            sorted.emplace_back(Normalised(hook->signature), hook);
        std::sort(sorted.begin(), sorted.end());
        for (auto& [name, hook] : sorted)
        {
            names.push_back(std::move(name));
            hooks.push_back(hook);
        }
    }
    static const Operations& All()
    {
        static const Operations all;
        return all;
    }

    std::vector<std::string> names;
    std::vector<Hook*> hooks;
};

Hook& FindHook(std::string_view operation)
{
    const Operations& all = Operations::All();
    const auto first = std::lower_bound(all.names.begin(), all.names.end(), operation);
    const auto matches = [&](auto name)
    {
        return name != all.names.end() && name->starts_with(operation) &&
               (name->size() == operation.size() || (*name)[operation.size()] == '(');
    };
    if (!matches(first))
        throw Error("hotfix: there is no operation " + std::string(operation));
    if (matches(first + 1))
        throw Error("hotfix: there are several " + std::string(operation) + ", name the parameters as in " + *first);
    return *all.hooks[static_cast<std::size_t>(first - all.names.begin())];
}

// Objects of classes that are known only now, offered or not, with what the compiler's type information offers.
void* As(const std::type_info& type, const std::type_info& base, void* object)
{
    return type.__do_upcast(static_cast<const abi::__class_type_info*>(&base), &object) ? object : nullptr;
}

bool IsObject(const Argument& argument)
{
    return As(*argument.type, typeid(engine::Counted), argument.value) ||
           As(*argument.type, typeid(engine::Watched), argument.value);
}

bool PushObject(lua_State* L, const std::type_info& type, void* object)
{
    if (void* counted = As(type, typeid(engine::Counted), object))
        return script::PushObject(L, static_cast<engine::Counted*>(counted)), true;
    if (void* watched = As(type, typeid(engine::Watched), object))
        return script::PushManager(L, static_cast<engine::Watched*>(watched)), true;
    return false;
}

void* FindObject(lua_State* L, int index, const std::type_info& type)
{
    const Held* const held = HeldAt(L, index);
    return held ? Cast(*held, type) : nullptr;
}

void Push(lua_State* L, const Argument& argument)
{
    const auto* const pointer = dynamic_cast<const abi::__pointer_type_info*>(argument.type);
    if (PushObject(L, *argument.type, argument.value))
        return;
    if (pointer && PushObject(L, *pointer->__pointee, *static_cast<void**>(argument.value)))
        return;
    if (const Crossing* crossing = FindCrossing(*argument.type); crossing && crossing->push)
        return crossing->push(L, argument.value);
    if (dynamic_cast<const abi::__enum_type_info*>(argument.type))
        return lua_pushnumber(L, argument.size == 1   ? *static_cast<std::int8_t*>(argument.value)
                                 : argument.size == 2 ? *static_cast<std::int16_t*>(argument.value)
                                                      : *static_cast<std::int32_t*>(argument.value));
    lua_pushnil(L);
}

void Read(lua_State* L, int index, const Argument& argument)
{
    const Crossing* const crossing = FindCrossing(*argument.type);
    if (crossing && crossing->read)
        crossing->read(L, index, argument.value);
    else if (dynamic_cast<const abi::__enum_type_info*>(argument.type))
    {
        const auto number = Stack<std::int64_t>::Read(L, index);
        std::memcpy(argument.value, &number, argument.size); // little-endian on all our devices
    }
    else if (const auto* pointer = dynamic_cast<const abi::__pointer_type_info*>(argument.type))
        *static_cast<void**>(argument.value) = FindObject(L, index, *pointer->__pointee);
}

} // namespace

/// One call of a hooked operation, as its script needs it.
struct Kept
{
    Hook& hook;
    int kind;
    std::vector<Argument> arguments;
    engine::Ref<engine::Counted> self; // the body may let go of it
    int exceptions = std::uncaught_exceptions();

    /// An error is logged. What the script gives back counts only when it stands for an operation.
    void Run(bool givesResults) noexcept
    {
        try
        {
            const Function function = fixes[&hook];
            ProtectedCall call(function.GetReference().Identity());
            if (!call)
                return;
            if (givesResults)
                ForgetResult(call.L);
            for (const Argument& argument : arguments)
                if (self && &argument == arguments.data())
                    Stack<Value>::Push(call.L, self);
                else
                    Push(call.L, argument);
            call.Run(static_cast<int>(arguments.size()), givesResults ? LUA_MULTRET : 0);
            if (givesResults)
                TakeResults(call.L, call.First());
        }
        catch (...)
        {
            ReportError();
        }
    }

    static void ForgetResult(lua_State* L)
    {
        lua_pushnil(L);
        lua_rawseti(L, LUA_REGISTRYINDEX, Machine::result);
    }

private:
    void TakeResults(lua_State* L, int index) const
    {
        if (!(kind & HookedCall::NO_RESULT))
        {
            lua_pushvalue(L, index++);
            lua_rawseti(L, LUA_REGISTRYINDEX, Machine::result);
        }
        const std::vector<bool> changeable = ChangeableParameters(Normalised(hook.signature));
        const std::size_t first = arguments.size() - std::min(arguments.size(), changeable.size()); // after the object
        for (std::size_t i = first; i < arguments.size(); ++i)
            if (changeable[i - first] && !IsObject(arguments[i]))
            {
                if (!lua_isnoneornil(L, index))
                    Read(L, index, arguments[i]);
                ++index;
            }
    }
};

int HookedCall::Enter(Hook& hook, int kind, std::initializer_list<Argument> arguments)
{
    if (!Machine::running || !Machine::isMainThread)
        return 0;
    int flag = hook.flag;
    if (flag > 3 && !((flag == 8 || flag == 16) && (kind & OVERRIDES)))
        flag = 3;

    std::unique_ptr<Kept> kept(new Kept{hook, kind, arguments, nullptr});
    if (flag == 2 || flag == 3 || flag == 16)
    {
        kept->Run(flag == 3);
        return flag == 2 ? 0 : flag;
    }
    if (arguments.size() > 0 && arguments.begin()->size == 0)
    {
        const StackGuard guard(Machine::running);
        Push(Machine::running, *arguments.begin());
        if (const Held* held = HeldAt(Machine::running, lua_gettop(Machine::running)))
            kept->self = held->object;
    }
    mKept = kept.release();
    return flag == 8 ? flag : 0;
}

void HookedCall::RunScript()
{
    const std::unique_ptr<Kept> kept(std::exchange(mKept, nullptr));
    kept->Run(true);
}

void HookedCall::Finish() noexcept
{
    const std::unique_ptr<Kept> kept(mKept);
    if (std::uncaught_exceptions() <= kept->exceptions)
        kept->Run(false);
}

void TakeResult(const Argument& value)
{
    lua_State* const L = Machine::running;
    const StackGuard guard(L);
    lua_rawgeti(L, LUA_REGISTRYINDEX, Machine::result);
    try
    {
        if (!lua_isnil(L, -1))
            Read(L, lua_gettop(L), value);
    }
    catch (...)
    {
        ReportError();
    }
}

void* TakeObject(const std::type_info& type)
{
    lua_State* const L = Machine::running;
    const StackGuard guard(L);
    lua_rawgeti(L, LUA_REGISTRYINDEX, Machine::result);
    return FindObject(L, lua_gettop(L), type);
}

void HotFix::Set(std::string_view operation, int flag, Function function)
{
    Hook& hook = FindHook(operation);
    hook.flag = function ? static_cast<std::uint8_t>(std::clamp(flag, 0, 255)) : 0;
    fixes[&hook] = std::move(function);
}

void HotFix::Clear()
{
    for (auto& [hook, function] : fixes)
        hook->flag = 0;
    fixes.clear();
}

const std::vector<std::string>& HotFix::Operations()
{
    return Operations::All().names;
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
