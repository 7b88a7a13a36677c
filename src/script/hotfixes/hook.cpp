#include "script/hooksteps.h"

#include "script/hotfixes/argument.h"
#include "script/hotfixes/fixes.h"
#include "script/stack.h"
#include "script/typeinfo.h"

#include <exception>
#include <memory>

namespace script
{

Hook* Hook::first = nullptr;

Hook::Hook(std::string_view text, std::atomic<bool>& hasFixNow, int hookKind, const std::type_info& type,
           bool polymorphic, bool constant)
    : signature(text), hasFix(hasFixNow), kind(hookKind), owner(type), isPolymorphic(polymorphic), isConst(constant),
      next(first)
{
    first = this;
}

namespace
{

/// Gives `this` to the script. The operation's class may be only one of the bases of a counted object.
void PushOwner(lua_State* L, const Hook& hook, const Argument& self)
{
    void* const counted =
        hook.isPolymorphic && !IsObject(self) ? CastObject(self.value, hook.owner, typeid(engine::Counted)) : nullptr;
    if (counted)
        PushObject(L, static_cast<engine::Counted*>(counted));
    else
        PushArgument(L, self);
}

Function answering; // the fix whose result is read next

/// Reads what a fix has given. The error for a wrong kind names the fix.
template <class F>
void ReadResult(const Function& fix, F read)
try
{
    read();
}
catch (const WrongKind& error)
{
    ThrowWrongResult(*fix.GetReference(), error);
}

} // namespace

/// What a script needs to know about one call of a hooked operation.
struct Kept
{
    const Fixes& fixes;
    Function function;
    std::vector<Argument> arguments;
    engine::Ref<engine::Counted> self; // the body may let go of it
    engine::Ref<Reference> taken{};    // and of its parameters: a table of them
    int exceptions = std::uncaught_exceptions();

    /// Keeps the parameters before the body runs, apart from plain values that the body may change for its caller.
    void TakeParameters()
    try
    {
        const std::size_t first = HasObject();
        if (arguments.size() == first)
            return;
        lua_State* const L = Machine::running;
        const StackGuard guard(L);
        lua_checkstack(L, 8);
        lua_newtable(L);
        for (std::size_t i = first; i < arguments.size(); ++i)
            if (!IsResult(i))
            {
                PushArgument(L, arguments[i]);
                lua_rawseti(L, -2, static_cast<int>(i));
            }
        taken = Reference::To(L, lua_gettop(L));
    }
    catch (...)
    {
        ReportError();
    }

    /// Runs the script. An error is logged. Its results only count when it runs instead of an operation.
    void Run(bool givesResults) noexcept
    {
        const WithoutFixes alone(fixes.writesLog || WithoutFixes::runAlone > 0);
        try
        {
            if (givesResults && Machine::running) // first: the call may be refused
                ForgetResult(Machine::running);
            ProtectedCall call(function.GetReference().Identity());
            if (!call)
                return;
            const bool hasObject = HasObject();
            int first = call.First();
            std::optional<engine::Watched> standIn;
            if (hasObject)
            {
                PushSelf(call.L, standIn);
                lua_pushvalue(call.L, -1);
                lua_insert(call.L, first++); // below the function, where it outlasts the call
            }
            PushParameters(call.L);
            call.Run(static_cast<int>(arguments.size()), givesResults ? LUA_MULTRET : 0);
            if (hasObject)
                CopyBack(call.L, call.First());
            if (givesResults)
                TakeResults(call.L, first);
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
    bool HasObject() const { return fixes.hook.owner != typeid(void); }

    /// Whether the script may give back this parameter.
    bool IsResult(std::size_t index) const
    {
        const std::vector<bool>& changeable = fixes.changeable;
        const std::size_t first = arguments.size() - std::min(arguments.size(), changeable.size()); // after the object
        return index >= first && changeable[index - first] && !IsObject(arguments[index]);
    }

    void PushParameters(lua_State* L) const
    {
        if (taken)
            taken->Push(L);
        const int table = lua_gettop(L);
        for (std::size_t i = HasObject(); i < arguments.size(); ++i)
            if (taken && !IsResult(i))
            {
                lua_rawgeti(L, table, static_cast<int>(i));
                lua_pushnil(L); // the table itself stays until the next sweep
                lua_rawseti(L, table, static_cast<int>(i));
            }
            else
                PushArgument(L, arguments[i]);
        if (taken)
            lua_remove(L, table);
    }

    /// Gives `this` to the script. When scripts can't hold such an object, they get one without members, which ends
    /// with the call.
    void PushSelf(lua_State* L, std::optional<engine::Watched>& standIn) const
    {
        if (self)
            return Stack<Value>::Push(L, self);
        PushOwner(L, fixes.hook, arguments.front());
        if (!lua_isnil(L, -1) || IsObject(arguments.front()))
            return;
        lua_pop(L, 1);
        PushManager(L, &standIn.emplace());
    }

    /// Copies `this` back after the call, when it is a record: the script had only a copy.
    void CopyBack(lua_State* L, int index) const
    {
        const Held* const held = HeldAt(L, index);
        if (held && held->info->holding == Holding::RECORD && !fixes.hook.isConst)
            ReadArgument(L, index, arguments.front());
    }

    void TakeResults(lua_State* L, int index) const
    {
        if (!(fixes.hook.kind & HookedCall::NO_RESULT))
        {
            lua_pushvalue(L, index++);
            lua_rawseti(L, LUA_REGISTRYINDEX, Machine::result);
            answering = function;
        }
        for (std::size_t i = 0; i < arguments.size(); ++i)
            if (IsResult(i))
            {
                if (!lua_isnoneornil(L, index))
                    ReadResult(function, [&] { ReadArgument(L, index, arguments[i]); });
                ++index;
            }
    }
};

int HookedCall::Enter(Hook& hook, std::initializer_list<Argument> arguments)
{
    if (!Machine::isMainThread || !Machine::running || WithoutFixes::count > 0)
        return 0;
    const Fix* const fix = hook.fixes->For(arguments.size() > 0 ? arguments.begin()->value : nullptr);
    if (!fix)
        return 0;
    const int when = fix->when;
    std::unique_ptr<Kept> kept(new Kept{*hook.fixes, fix->function, arguments, nullptr});
    if (when == BEFORE || when == INSTEAD || when == BEFORE_BASE)
    {
        kept->Run(when == INSTEAD);
        return when == BEFORE ? 0 : when;
    }
    if (hook.owner != typeid(void))
    {
        const StackGuard guard(Machine::running);
        PushOwner(Machine::running, hook, *arguments.begin());
        if (const Held* held = HeldAt(Machine::running, lua_gettop(Machine::running)))
            kept->self = held->object;
    }
    kept->TakeParameters();
    mKept = kept.release();
    return when == AFTER_BASE ? when : 0;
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

namespace
{

/// Gives the result of the script that ran instead of the body to a function, unless there is none.
template <class F>
void WithResult(F take)
{
    lua_State* const L = Machine::running;
    if (!L) // a base that ran before the script has closed it
        return;
    const StackGuard guard(L);
    const Function fix = std::exchange(answering, nullptr);
    lua_rawgeti(L, LUA_REGISTRYINDEX, Machine::result);
    try
    {
        if (!lua_isnil(L, -1))
            ReadResult(fix, [&] { take(L, lua_gettop(L)); });
    }
    catch (...)
    {
        const WithoutFixes alone(WithoutFixes::runAlone > 0);
        ReportError();
    }
}

} // namespace

void TakeResult(const Argument& value)
{
    WithResult([&](lua_State* L, int index) { ReadArgument(L, index, value); });
}

void* TakeObject(const std::type_info& type)
{
    void* object = nullptr;
    WithResult([&](lua_State* L, int index) { object = FindObject(L, index, type); });
    return object;
}

template <>
Result::operator engine::Steps() const
{
    engine::Steps steps = Routines::Run(nullptr);
    WithResult([&](lua_State* L, int index) { steps = Stack<engine::Steps>::Read(L, index); });
    return steps;
}

} // namespace script
