/*
 * Runs script functions around engine operations. Hooks link themselves into one list, and on
 * first use that list becomes a sorted table of readable names, which HotFix::Set searches to
 * attach a Fix to a hook and to raise the hook's flag. When a flagged operation is called,
 * HookedCall::Enter picks the fix that suits the object and either runs its script at once or
 * stores a Kept for RunScript or Finish to run later. Results travel through one registry slot,
 * Machine::result: Kept::Run empties and fills it, and TakeResult, TakeObject or the conversion to
 * Steps must read it before the next script with results overwrites it.
 */
#include "script/hooksteps.h"

#include "engine/services/text.h"
#include "script/hotfix.h"
#include "script/stack.h"
#include "script/typeinfo.h"

#include <cxxabi.h>

#include <algorithm>
#include <exception>
#include <map>
#include <memory>
#include <set>
#include <typeindex>
#include <unordered_map>

namespace script
{

// A constant initialiser, so the list is already empty when the first Hook constructor runs during
// static initialisation.
Hook* Hook::first = nullptr;

Hook::Hook(std::string_view text, Flag& operationFlag, int hookKind, const std::type_info& type, bool polymorphic,
           bool constant)
    : signature(text), flag(operationFlag), kind(hookKind), owner(type), isPolymorphic(polymorphic), isConst(constant),
      next(first)
{
    // The newest hook becomes the head. Nothing takes a hook out again, so each one has to live as
    // long as the list is walked.
    first = this;
}

namespace
{

// One script function on one hook. A hook has at most one Fix per heir, because Set drops the
// older one with the same heir.
struct Fix
{
    const std::type_info* heir; // the derived class that it was named for, else null
    int flag;
    Function function;
};
// Read and changed without a lock. Enter turns other threads away before it looks in here. An
// entry may hold an empty list, so its presence alone does not mean that a fix is set.
std::unordered_map<const Hook*, std::vector<Fix>> fixes;

std::set<std::type_index>& ClassesOfSharedOverrides()
{
    // Local to the function, so that it exists even when EnterSharedOverrides is called while
    // other static objects are still being set up.
    static std::set<std::type_index> all;
    return all;
}

std::vector<std::string_view>& LogOperations()
{
    // Made on first use for the same reason as the set of shared overrides. The texts are views,
    // whose characters must outlive this list.
    static std::vector<std::string_view> all;
    return all;
}

constinit thread_local int runAlone = 0; // HotFix::Alone
// Above zero, Enter gives 0 at once and the bodies run as if no fix were set. It is a count, so
// that nested WithoutOthers objects can end without switching the fixes on too early.
int withoutFixes = 0;

/// Switches the fixes off while a fix runs alone, or while its error is reported.
class WithoutOthers
{
public:
    // The bool adds 1 or 0, and the destructor takes the same amount away, so an object made with
    // false changes nothing.
    explicit WithoutOthers(bool alone) : mAlone(alone) { withoutFixes += mAlone; }
    WithoutOthers(const WithoutOthers&) = delete;
    ~WithoutOthers() { withoutFixes -= mAlone; }

private:
    bool mAlone;
};

bool RunsAlone(const Hook& hook)
{
    // The texts are looked for in the raw signature, which still has "::" and not the dots of
    // script names. A script that replaces a logging operation would otherwise enter its own fix
    // again as soon as it logs.
    return runAlone > 0 || std::ranges::any_of(LogOperations(), [&hook](std::string_view text)
                                               { return hook.signature.find(text) != text.npos; });
}

/// The name as scripts know it: the engine's classes have no namespace there.
std::string_view WithoutEngine(std::string_view name)
{
    // Only a leading "engine::" goes. One further inside, as in a parameter, is left to
    // WithPlainParameters.
    constexpr std::string_view ENGINE = "engine::";
    return name.substr(name.starts_with(ENGINE) ? ENGINE.size() : 0);
}

/// Leaves out the namespaces of parameters, which every compiler writes in its own way: "Look(const glm::vec3&)"
/// becomes "Look(const vec3&)".
std::string WithPlainParameters(std::string_view operation)
{
    // The part before the parenthesis is copied as it is. Without a parenthesis that is the whole
    // text, and the loop has nothing to do.
    std::string text(operation.substr(0, operation.find('(')));
    for (const char c : operation.substr(text.size()))
    {
        text += c;
        // Cuts back to just after the last separator. At "Look(const glm::" the size is 16, the
        // search starts at index 13 and finds the blank at 10, so 11 characters stay: "Look(const
        // ". Nested namespaces go one by one in the same way.
        if (text.ends_with("::"))
            text.resize(text.find_last_of(" (<,", text.size() - 3) + 1);
    }
    return text;
}

/// The name of an operation. It is taken from the compiler's text for a function inside it, and has its blanks where
/// people write them.
std::string Normalised(std::string_view signature)
{
    const auto cut = [&](std::string_view before, std::string_view after)
    {
        // The first match is the return type of Signature(), so a std::string_view among the
        // operation's own parameters is not cut.
        if (const auto at = signature.find(before); at != signature.npos)
            signature.remove_prefix(at + before.size());
        if (const auto at = signature.rfind(after); at != signature.npos)
            signature.remove_suffix(signature.size() - at);
    };
    // For example, "static constexpr std::string_view engine::ZoBundle::Open(int)
    // const::Operation_::Signature()" becomes "engine::ZoBundle::Open(int) const" here, and
    // "ZoBundle.Open(int)" at the end.
    cut("std::string_view ", "::Operation_::");
    if (signature.ends_with(" const"))
        signature.remove_suffix(6);
    // The anonymous namespace has to lose its parentheses first: the search for '(' below would
    // take them for the start of the parameters. The string must stay alive, since signature
    // becomes a view of it.
    const std::string whole =
        engine::Replace(engine::Replace(WithoutEngine(signature), "(anonymous namespace)", "{anonymous}"), " (", "(");
    signature = whole;

    std::string text;
    const std::size_t parameters = signature.find('(');
    for (std::size_t i = 0; i < signature.size(); ++i)
    {
        const char next = i + 1 < signature.size() ? signature[i + 1] : 0;
        // Dots replace "::" only up to the parameters. Behind the parenthesis the colons stay,
        // because WithPlainParameters needs them to find the namespaces.
        if (i < parameters && signature.substr(i, 2) == "::")
            text += '.', ++i;
        else if (signature[i] != ' ' || (next != '*' && next != '&' && next != '>'))
            text += signature[i];
    }
    return WithPlainParameters(text);
}

/// For each parameter, whether the operation can change it for its caller.
std::vector<bool> FindChangeableParameters(std::string_view operation)
{
    std::vector<bool> changeable;
    // Counts open brackets, so that the comma in "std::map<int, float>&" does not split the
    // parameter.
    int depth = 0;
    std::size_t start = operation.find('(') + 1;
    for (std::size_t i = start; i < operation.size(); ++i)
    {
        const char c = operation[i];
        if ((c == ',' || c == ')') && depth == 0)
        {
            const std::string_view parameter = operation.substr(start, i - start);
            // "()" leaves one empty parameter, which does not count. Of "(int&, const Octets&,
            // Octets&&)" only the first is changeable.
            if (!parameter.empty())
                changeable.push_back(parameter.ends_with('&') && !parameter.ends_with("&&") &&
                                     !parameter.starts_with("const "));
            // Skips the comma and the blank behind it, which the normalised name has between
            // parameters.
            start = i + 2;
        }
        depth += (c == '<' || c == '(') - (c == '>' || c == ')');
    }
    return changeable;
}

const std::vector<bool>& ChangeableParameters(const Hook& hook)
{
    static std::unordered_map<const Hook*, std::vector<bool>> all;
    // Worked out once per hook and kept by its address. The reference that is returned stays
    // valid, as an unordered_map does not move its elements when it grows.
    const auto [found, isNew] = all.try_emplace(&hook);
    if (isNew)
        found->second = FindChangeableParameters(Normalised(hook.signature));
    return found->second;
}

// The table of all operations. names and hooks share their index: hooks[i] belongs to names[i],
// and neither changes after the constructor.
struct Operations
{
    Operations()
    {
        std::vector<std::pair<std::string, Hook*>> sorted;
        // Walks the list once, on the first call of All(). A hook that enters itself later would
        // be missing from the table.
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

/// The hook of an operation; null when there is none of that name.
Hook* FindHook(std::string_view name)
{
    // Parameters in the request are stripped like those in the table, so a script may write
    // "Look(const glm::vec3&)" or "Look(const vec3&)".
    const std::string operation = WithPlainParameters(name);
    const Operations& all = Operations::All();
    const auto first = std::lower_bound(all.names.begin(), all.names.end(), operation);
    const auto matches = [&](auto other)
    {
        // The name must end here or go on with its parameters: "YELK.Octets.Insert" fits
        // "YELK.Octets.Insert(int)" but not "YELK.Octets.InsertAll(int)".
        return other != all.names.end() && other->starts_with(operation) &&
               (other->size() == operation.size() || (*other)[operation.size()] == '(');
    };
    if (!matches(first))
        return nullptr;
    // Overloads stand next to each other in the sorted table. Taking the first would hook an
    // arbitrary one, so the error lists the forms to choose from.
    if (matches(first + 1))
    {
        std::string forms = *first;
        for (auto other = first + 1; matches(other); ++other)
            forms += " or " + *other;
        throw Error("hotfix: there are several " + operation + ", name one of them: " + forms);
    }
    return all.hooks[static_cast<std::size_t>(first - all.names.begin())];
}

/// The name that hooks have for a class, such as "YELK.Octets".
std::string ScriptName(const std::type_info& type)
{
    int status = 0;
    // __cxa_demangle allocates its text with malloc, hence std::free. When it fails it gives null,
    // and the name comes out empty.
    const std::unique_ptr<char, void (*)(void*)> text(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                      &std::free);
    return engine::Replace(engine::Replace(WithoutEngine(text ? text.get() : ""), "::", "."), "(anonymous namespace)",
                           "{anonymous}");
}

using ClassesByName = std::map<std::string, const std::type_info*, std::less<>>;

/// All classes, by the names that hooks have for them.
const ClassesByName& KnownClasses()
{
    // Filled on first use. try_emplace keeps the first entry of a name, so the owners of hooks win
    // over the engine's types, and these over the classes offered to scripts.
    static const ClassesByName all = []
    {
        ClassesByName found;
        for (const Hook* hook = Hook::first; hook; hook = hook->next)
            found.try_emplace(ScriptName(hook->owner), &hook->owner);
        for (const engine::Type* type : engine::Type::All())
            found.try_emplace(ScriptName(type->Info()), &type->Info());
        for (const ClassInfo* info = FirstOffered(); info; info = info->next)
            found.try_emplace(ScriptName(*info->type), info->type);
        return found;
    }();
    return all;
}

const std::type_info* FindClass(std::string_view name)
{
    const auto found = KnownClasses().find(name);
    return found == KnownClasses().end() ? nullptr : found->second;
}

/// Whether content can have objects of exactly this class, or scripts know it.
bool HasName(const std::type_info& type)
{
    const engine::Type* const known = engine::Type::Of(type);
    if (known && !known->FullName().empty() && known->CanMake())
        return true;
    for (const ClassInfo* info = FirstOffered(); info; info = info->next)
        if (*info->type == type)
            return true;
    return false;
}

/// The hook of the nearest base class that has the operation: ".Load", or ".Load(int)".
Hook* FindInherited(const std::type_info& type, std::string_view operation)
{
    // Goes depth first: a base and all that lies above it are searched before the next base.
    // FindHook throws when a base has several overloads and the operation was given without
    // parameters.
    for (const std::type_info* base : BasesOf(type))
    {
        if (Hook* hook = FindHook(ScriptName(*base).append(operation)))
            return hook;
        if (Hook* hook = FindInherited(*base, operation))
            return hook;
    }
    return nullptr;
}

/// Where the class's name ends in "YELK.Octets.Insert(int)".
std::size_t EndOfClass(std::string_view operation)
{
    // Searches backwards from the parenthesis, so that dots among the parameters don't count. In
    // the example '(' is at 18 and the dot at 11, which gives "YELK.Octets" and ".Insert(int)".
    // Without a dot, the whole text is the class.
    return std::min(operation.rfind('.', operation.find('(')), operation.size());
}

Hook* FindOverridden(const Hook& hook)
{
    // The name keeps its parameters, so that the base's overload with the same ones is found.
    const std::string operation = Normalised(hook.signature);
    return FindInherited(hook.owner, std::string_view(operation).substr(EndOfClass(operation)));
}

bool IsShared(const Hook& hook)
{
    return ClassesOfSharedOverrides().contains(hook.owner);
}

/// Whether the operation overrides nothing but shared overrides, which don't count as a base.
bool HasNoBase(const Hook& hook)
{
    const Hook* base = FindOverridden(hook);
    if (!base || !IsShared(*base))
        return false;
    // Climbs past one shared override after another. Reaching the top means there is no real base;
    // stopping at a class that is not shared means there is one.
    while (base && IsShared(*base))
        base = FindOverridden(*base);
    return !base;
}

/// The fix for an object: of those that fit, the one for the most derived class.
const Fix* FindFix(const Hook& hook, void* object)
{
    const Fix* best = nullptr;
    // The subscript makes an empty entry for a hook that has none, and the result is then null.
    // The pointer is only good until the list changes.
    for (const Fix& fix : fixes[&hook])
    {
        const bool fits = !fix.heir || CastObject(object, hook.owner, *fix.heir);
        // A fix without an heir fits each object but gives way to one with an heir. With fixes for
        // a class and for one derived from it, an object of the derived class gets the latter, in
        // whatever order they were set.
        if (fits && (!best || !best->heir || (fix.heir && IsBelow(*fix.heir, *best->heir))))
            best = &fix;
    }
    return best;
}

bool IsObject(const Argument& argument)
{
    return BaseOf(argument.value, *argument.type, typeid(engine::Counted)) ||
           BaseOf(argument.value, *argument.type, typeid(engine::Watched));
}

// Pushes one value and gives true, or pushes nothing and gives false, so that the caller can try
// another way. A class with both bases goes in as Counted.
bool PushObject(lua_State* L, const std::type_info& type, void* object)
{
    if (void* counted = BaseOf(object, type, typeid(engine::Counted)))
    {
        script::PushObject(L, static_cast<engine::Counted*>(counted));
        return true;
    }
    if (void* watched = BaseOf(object, type, typeid(engine::Watched)))
    {
        script::PushManager(L, static_cast<engine::Watched*>(watched));
        return true;
    }
    return false;
}

void* FindObject(lua_State* L, int index, const std::type_info& type)
{
    const Held* const held = HeldAt(L, index);
    return held ? Cast(*held, type) : nullptr;
}

void Push(lua_State* L, const Argument& argument)
{
    // The order matters: first the argument as an object itself, then as a pointer to one, then as
    // a kind with its own crossing, and last as a bare enumeration.
    const std::type_info* const pointee = PointeeOf(*argument.type);
    if (PushObject(L, *argument.type, argument.value))
        return;
    // A parameter comes as its address, so for a pointer this is the address of the pointer and
    // has to be followed once.
    if (pointee && PushObject(L, *pointee, *static_cast<void**>(argument.value)))
        return;
    if (const Crossing* crossing = FindCrossing(*argument.type); crossing && crossing->push)
        return crossing->push(L, argument.value);
    if (IsEnumeration(*argument.type))
        return lua_pushnumber(L, argument.size == 1   ? *static_cast<std::int8_t*>(argument.value)
                                 : argument.size == 2 ? *static_cast<std::int16_t*>(argument.value)
                                                      : *static_cast<std::int32_t*>(argument.value));
    // Nil holds the place of what can't cross, so that the parameters behind it keep their
    // positions.
    lua_pushnil(L);
}

/// Gives `this` to the script. The operation's class may be only one of the bases of a counted object.
void PushOwner(lua_State* L, const Hook& hook, const Argument& self)
{
    // Only a polymorphic class can be cast to a base that it doesn't know itself. Without this,
    // such an object would miss its script counterpart as a Counted.
    void* const counted =
        hook.isPolymorphic && !IsObject(self) ? CastObject(self.value, hook.owner, typeid(engine::Counted)) : nullptr;
    if (counted)
        script::PushObject(L, static_cast<engine::Counted*>(counted));
    else
        Push(L, self);
}

void Read(lua_State* L, int index, const Argument& argument)
{
    // Writes straight into the argument's memory. A type that fits none of the three cases is left
    // untouched.
    const Crossing* const crossing = FindCrossing(*argument.type);
    if (crossing && crossing->read)
        crossing->read(L, index, argument.value);
    else if (IsEnumeration(*argument.type))
    {
        // Only the lowest argument.size bytes are copied: 258 for an enumeration of one byte
        // arrives as 2.
        const auto number = Stack<std::int64_t>::Read(L, index);
        std::memcpy(argument.value, &number, argument.size); // little-endian on all our devices
    }
    else if (const std::type_info* pointee = PointeeOf(*argument.type))
        *static_cast<void**>(argument.value) = FindObject(L, index, *pointee);
}

} // namespace

/// What a script needs to know about one call of a hooked operation.
struct Kept
{
    Hook& hook;
    Function function;
    std::vector<Argument> arguments;
    engine::Ref<engine::Counted> self; // the body may let go of it
    engine::Ref<Reference> taken{};    // and of its parameters: a table of them
    // The number of exceptions already in flight when the operation began. Finish compares with
    // it, so a body that is called during unwinding is not mistaken for one that threw.
    int exceptions = std::uncaught_exceptions();

    /// Keeps the parameters before the body runs, apart from plain values that the body may change for its caller.
    void TakeParameters()
    try
    {
        // 1 when arguments begins with `this`, else 0. The table uses the same indices as
        // arguments, so PushParameters finds each one again without a mapping.
        const std::size_t first = hook.owner != typeid(void);
        if (arguments.size() == first)
            return;
        lua_State* const L = Machine::running;
        const StackGuard guard(L);
        lua_checkstack(L, 8);
        lua_newtable(L);
        // Changeable parameters are left out on purpose: they are pushed when the script runs, and
        // so show what the body made of them.
        for (std::size_t i = first; i < arguments.size(); ++i)
            if (!IsResult(i))
            {
                Push(L, arguments[i]);
                lua_rawseti(L, -2, static_cast<int>(i));
            }
        taken = Reference::To(L, lua_gettop(L));
    }
    catch (...)
    {
        // The operation goes on. taken stays empty, and PushParameters then pushes the arguments
        // directly.
        ReportError();
    }

    /// Runs the script. An error is logged. Its results only count when it runs instead of an operation.
    void Run(bool givesResults) noexcept
    {
        const WithoutOthers alone(RunsAlone(hook));
        try
        {
            ProtectedCall call(function.GetReference().Identity());
            if (!call)
                return;
            // Must come before the script runs: if that fails, the operation then gives its
            // default and not what an earlier script returned.
            if (givesResults)
                ForgetResult(call.L);
            const bool hasObject = hook.owner != typeid(void);
            int first = call.First();
            std::optional<engine::Watched> standIn;
            if (hasObject)
            {
                PushSelf(call.L, standIn);
                lua_pushvalue(call.L, -1);
                // The stack becomes copy, function, `this`, parameters. After the call the copy is
                // at call.First() and the results begin one above it, at the raised first.
                lua_insert(call.L, first++); // below the function, where it outlasts the call
            }
            PushParameters(call.L);
            // `this` is among the arguments, so their number is also the number of values pushed
            // above the function.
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
    /// Whether the script may give back this parameter.
    bool IsResult(std::size_t index) const
    {
        const std::vector<bool>& changeable = ChangeableParameters(hook);
        // Counted from the end, as `this` may stand in front: three arguments and two parameters
        // give 1. The minimum keeps the unsigned subtraction from wrapping when fewer arguments
        // than parameters were passed.
        const std::size_t first = arguments.size() - std::min(arguments.size(), changeable.size()); // after the object
        return index >= first && changeable[index - first] && !IsObject(arguments[index]);
    }

    void PushParameters(lua_State* L) const
    {
        if (taken)
            taken->Push(L);
        const int table = lua_gettop(L);
        // Starts behind `this`, which PushSelf has already pushed.
        for (std::size_t i = hook.owner != typeid(void); i < arguments.size(); ++i)
            if (taken && !IsResult(i))
            {
                lua_rawgeti(L, table, static_cast<int>(i));
                lua_pushnil(L); // the table itself stays until the next sweep
                lua_rawseti(L, table, static_cast<int>(i));
            }
            else
                Push(L, arguments[i]);
        // The table lies below the parameters. Taking it out closes the gap, so that they follow
        // directly on `this`.
        if (taken)
            lua_remove(L, table);
    }

    /// Gives `this` to the script. When scripts can't hold such an object, they get one without members, which ends
    /// with the call.
    void PushSelf(lua_State* L, std::optional<engine::Watched>& standIn) const
    {
        // The reference taken before the body is used first, since arguments.front() may point to
        // an object that the body has let go of.
        if (self)
            return Stack<Value>::Push(L, self);
        PushOwner(L, hook, arguments.front());
        if (!lua_isnil(L, -1) || IsObject(arguments.front()))
            return;
        lua_pop(L, 1);
        PushManager(L, &standIn.emplace());
    }

    /// Copies `this` back after the call, when it is a record: the script had only a copy.
    void CopyBack(lua_State* L, int index) const
    {
        // A const operation must leave its object alone, so changes that the script made to its
        // copy are dropped there.
        const Held* const held = HeldAt(L, index);
        if (held && held->info->holding == Holding::RECORD && !hook.isConst)
            Read(L, index, arguments.front());
    }

    void TakeResults(lua_State* L, int index) const
    {
        // Scripts return the operation's own result first, if it has one, and then the changeable
        // parameters in order. For "bool Load(int&, const Octets&, float&)" that is the bool, the
        // int and the float.
        if (!(hook.kind & HookedCall::NO_RESULT))
        {
            lua_pushvalue(L, index++);
            lua_rawseti(L, LUA_REGISTRYINDEX, Machine::result);
        }
        for (std::size_t i = 0; i < arguments.size(); ++i)
            if (IsResult(i))
            {
                if (!lua_isnoneornil(L, index))
                    Read(L, index, arguments[i]);
                // Counts on even for nil, so a script can leave one parameter as it is and still
                // give the next.
                ++index;
            }
    }
};

int HookedCall::Enter(Hook& hook, std::initializer_list<Argument> arguments)
{
    // The thread is asked first: fixes and withoutFixes are plain data that belong to the main
    // thread.
    if (!Machine::isMainThread || !Machine::running || withoutFixes > 0)
        return 0;
    // A class-wide operation passes its first parameter here, or null. That does no harm, as its
    // fixes have no heir and so the object isn't looked at.
    const Fix* const fix = FindFix(hook, arguments.size() > 0 ? arguments.begin()->value : nullptr);
    if (!fix)
        return 0;
    // The flag and the function are copied before any script runs, because a script may call
    // hotfix itself and change the list that fix points into.
    const int flag = fix->flag;
    std::unique_ptr<Kept> kept(new Kept{hook, fix->function, arguments, nullptr});
    if (flag == BEFORE || flag == INSTEAD || flag == BEFORE_BASE)
    {
        kept->Run(flag == INSTEAD);
        // BEFORE gives 0, so that the body follows. For the other two the macro returns without
        // it, with the script's result or through the base's operation.
        return flag == BEFORE ? 0 : flag;
    }
    if (hook.owner != typeid(void))
    {
        const StackGuard guard(Machine::running);
        PushOwner(Machine::running, hook, *arguments.begin());
        // Holds on to a counted object, so that the script can still get `this` if the body drops
        // the last other reference.
        if (const Held* held = HeldAt(Machine::running, lua_gettop(Machine::running)))
            kept->self = held->object;
    }
    kept->TakeParameters();
    // From here the HookedCall owns it through a plain pointer. RunScript or Finish takes it back
    // and frees it.
    mKept = kept.release();
    // For AFTER the body runs, and the destructor of HookedCall then calls Finish. For AFTER_BASE
    // the macro calls the base and then RunScript.
    return flag == AFTER_BASE ? flag : 0;
}

void HookedCall::RunScript()
{
    // Emptying mKept keeps the destructor from running the same script a second time through
    // Finish.
    const std::unique_ptr<Kept> kept(std::exchange(mKept, nullptr));
    kept->Run(true);
}

void HookedCall::Finish() noexcept
{
    const std::unique_ptr<Kept> kept(mKept);
    // A higher count means that the body is being left by an exception. The script is then skipped
    // and the kept data only freed.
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
        // Nil means that the script gave nothing or failed, and value keeps what its caller put
        // in.
        if (!lua_isnil(L, -1))
            Read(L, lua_gettop(L), value);
    }
    catch (...)
    {
        const WithoutOthers alone(runAlone > 0);
        ReportError();
    }
}

template <>
Result::operator engine::Steps() const
{
    lua_State* const L = Machine::running;
    const StackGuard guard(L);
    lua_rawgeti(L, LUA_REGISTRYINDEX, Machine::result);
    try
    {
        if (!lua_isnil(L, -1))
            return Stack<engine::Steps>::Read(L, lua_gettop(L));
    }
    catch (...)
    {
        ReportError();
    }
    // Reached when the result was nil or could not be read as steps, after an error has been
    // logged.
    return Routines::Run(nullptr);
}

void* TakeObject(const std::type_info& type)
{
    lua_State* const L = Machine::running;
    const StackGuard guard(L);
    lua_rawgeti(L, LUA_REGISTRYINDEX, Machine::result);
    // Gives a plain pointer. The registry slot goes on referring to the script's value until
    // another script's result replaces it.
    return FindObject(L, lua_gettop(L), type);
}

void HotFix::Set(std::string_view operation, int flag, Function function)
{
    // An exact operation comes first. If there is none, the class in the name is taken as an heir
    // that only inherits the operation: the fix goes on the base's hook, limited to objects of
    // that class.
    Hook* hook = FindHook(operation);
    const std::type_info* const heir = hook ? nullptr : FindClass(operation.substr(0, EndOfClass(operation)));
    if (heir)
        hook = FindInherited(*heir, operation.substr(EndOfClass(operation)));
    // Telling heirs apart needs a cast at run time, so an inherited operation of a class that
    // isn't polymorphic is refused.
    if (!hook || (heir && !hook->isPolymorphic))
        throw Error("hotfix: there is no operation " + std::string(operation));

    // Scripts may ask for a base that isn't there. On an inherited operation 8 turns into 1 and 16
    // into 2. Where the hook overrides nothing, or only shared overrides, both turn into 3, as
    // does an unknown number such as 5.
    const bool runsBase = flag == HookedCall::AFTER_BASE || flag == HookedCall::BEFORE_BASE;
    if (runsBase && heir && !IsShared(*hook)) // the base's operation is the body here
        flag = flag == HookedCall::AFTER_BASE ? HookedCall::AFTER : HookedCall::BEFORE;
    else if (flag > HookedCall::INSTEAD && (!runsBase || !(hook->kind & HookedCall::OVERRIDES) || HasNoBase(*hook)))
        flag = HookedCall::INSTEAD;
    std::vector<Fix>& all = fixes[hook];
    // A new fix replaces the one with the same heir. With an empty function, or a flag of 0 or
    // less, it is only removed.
    std::erase_if(all, [&](const Fix& fix) { return fix.heir == heir; });
    if (function && flag > 0)
        all.push_back({heir, flag, std::move(function)});
    // The macros test this flag before anything else, so an operation without fixes skips Enter.
    hook->flag = !all.empty();
}

bool HotFix::EnterSharedOverrides(const std::type_info& type)
{
    // The returned true lets a static variable's initialiser make the call.
    ClassesOfSharedOverrides().insert(type);
    return true;
}

bool HotFix::EnterLog(std::string_view text)
{
    // Keeps the view and not a copy, so the text has to live on, as a literal does.
    LogOperations().push_back(text);
    return true;
}

HotFix::Alone::Alone()
{
    // Counts for this thread only, and may be nested.
    ++runAlone;
}

HotFix::Alone::~Alone()
{
    --runAlone;
}

std::vector<std::string> HotFix::ForgottenSharedOverrides()
{
    // Gathers the bases of all known classes. An overriding class is reported when it is among
    // them, has no name of its own for content or scripts, and was not entered as shared.
    std::set<std::type_index> bases;
    for (const auto& [name, type] : KnownClasses())
        for (const std::type_info* base : BasesOf(*type))
            bases.insert(*base);
    // A set, because a class with several hooked overrides should be listed once.
    std::set<std::string> found;
    for (const Hook* hook = Hook::first; hook; hook = hook->next)
        if (hook->kind & HookedCall::OVERRIDES && bases.contains(hook->owner) && !HasName(hook->owner) &&
            !ClassesOfSharedOverrides().contains(hook->owner))
            found.insert(ScriptName(hook->owner));
    return {found.begin(), found.end()};
}

std::vector<std::string> HotFix::OverridesOfSharedOverrides()
{
    // Needs its namespace: inside HotFix the bare name means the member function Operations().
    const script::Operations& all = script::Operations::All();
    std::vector<std::string> found;
    for (std::size_t i = 0; i < all.names.size(); ++i)
        if (const Hook& hook = *all.hooks[i]; hook.kind & HookedCall::OVERRIDES)
            if (const Hook* base = FindOverridden(hook); base && IsShared(*base) && !HasNoBase(hook))
                found.push_back(all.names[i]);
    return found;
}

std::vector<std::string> HotFix::OverridesWithPlainHooks()
{
    const script::Operations& all = script::Operations::All();
    std::vector<std::string> found;
    // Looks for hooks without the OVERRIDES kind whose operation, with the same parameters, is
    // also hooked in a polymorphic base. With a plain hook, Set would turn 8 and 16 into 3 for
    // them.
    for (std::size_t i = 0; i < all.names.size(); ++i)
        if (const Hook& hook = *all.hooks[i]; hook.isPolymorphic && !(hook.kind & HookedCall::OVERRIDES))
            if (const Hook* base = FindInherited(hook.owner, all.names[i].substr(EndOfClass(all.names[i])));
                base && base->isPolymorphic)
                found.push_back(all.names[i]);
    return found;
}

void HotFix::Clear()
{
    // The flags have to go down as well: a raised one without a fix would send each call through
    // Enter for nothing.
    for (auto& [hook, all] : fixes)
        hook->flag = 0;
    fixes.clear();
}

bool HotFix::IsSetOn(std::string_view text)
{
    // Compares with the raw signature, so the text needs "::" and not dots. The flag is tested
    // too, because entries with an empty list may remain.
    return std::ranges::any_of(fixes, [text](const auto& entry)
                               { return entry.first->flag && entry.first->signature.find(text) != text.npos; });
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
                     // Takes the operation, the number for when it runs, and the function. An
                     // unknown or ambiguous name is caught here, so the script that sets the fixes
                     // continues with its next line.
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
