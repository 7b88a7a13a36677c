/*
 * Climbs from a hooked operation through its base classes to see what it overrides, and builds
 * lists of classes and operations from the outcome. Classes entered through EnterSharedOverrides
 * are kept in one set, and the checks don't take their operations for a real base. Only hooked
 * operations take part, so an override without a hook goes unseen.
 */
#include "script/hotfixes/overrides.h"

#include "script/classes/classinfo.h"
#include "script/hotfix.h"
#include "script/hotfixes/operationname.h"
#include "script/hotfixes/operations.h"
#include "script/typeinfo.h"

#include <set>
#include <typeindex>

namespace script
{

namespace
{

// Made at the first call, so classes can be entered during static initialisation, whatever the
// order of the source files.
std::set<std::type_index>& ClassesOfSharedOverrides()
{
    static std::set<std::type_index> all;
    return all;
}

Hook* FindOverridden(const Hook& hook)
{
    // For "ZoFoo.Load(int)" this searches the bases for ".Load(int)". The parameters stay in, so
    // another form of Load doesn't count.
    const std::string operation = OperationName(hook.signature);
    return FindInherited(hook.owner, std::string_view(operation).substr(EndOfClass(operation)));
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

/// The names of the operations that a test asks for.
template <class F>
std::vector<std::string> NamesOfAll(F wanted)
{
    const HookedOperations& all = HookedOperations::All();
    std::vector<std::string> names;
    for (std::size_t i = 0; i < all.names.size(); ++i)
        if (wanted(*all.hooks[i]))
            names.push_back(all.names[i]);
    return names;
}

} // namespace

bool IsShared(const Hook& hook)
{
    return ClassesOfSharedOverrides().contains(hook.owner);
}

bool HasNoBase(const Hook& hook)
{
    const Hook* base = FindOverridden(hook);
    if (!base || !IsShared(*base))
        return false;
    // Climbs past shared overrides. If C.Load overrides the shared B.Load and that overrides
    // nothing, the chain ends in null and the result is true; an unshared A.Load above B makes it
    // false.
    while (base && IsShared(*base))
        base = FindOverridden(*base);
    return !base;
}

bool HotFix::EnterSharedOverrides(const std::type_info& type)
{
    ClassesOfSharedOverrides().insert(type);
    return true;
}

std::vector<std::string> HotFix::ForgottenSharedOverrides()
{
    std::set<std::type_index> bases;
    for (const auto& [name, type] : KnownClasses())
        for (const std::type_info* base : BasesOf(*type))
            bases.insert(*base);
    std::set<std::string> found;
    // Lists a class that has an override, is a base of a known class, has no name for content or
    // scripts, and wasn't entered. The set drops the repeats when several of its hooks qualify.
    for (const Hook* hook = Hook::first; hook; hook = hook->next)
        if (hook->kind & HookedCall::OVERRIDES && bases.contains(hook->owner) && !HasName(hook->owner) &&
            !IsShared(*hook))
            found.insert(ClassName(hook->owner));
    return {found.begin(), found.end()};
}

std::vector<std::string> HotFix::OverridesOfSharedOverrides()
{
    return NamesOfAll(
        [](const Hook& hook)
        {
            const Hook* const base = hook.kind & HookedCall::OVERRIDES ? FindOverridden(hook) : nullptr;
            return base && IsShared(*base) && !HasNoBase(hook);
        });
}

std::vector<std::string> HotFix::OverridesWithPlainHooks()
{
    return NamesOfAll(
        [](const Hook& hook)
        {
            const bool isPlain = hook.isPolymorphic && !(hook.kind & HookedCall::OVERRIDES);
            const Hook* const base = isPlain ? FindOverridden(hook) : nullptr;
            return base && base->isPolymorphic;
        });
}

} // namespace script
