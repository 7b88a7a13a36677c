/*
 * Turns the linked list of hooks into tables that can be searched by name. The names are worked
 * out from the hooks' signatures once, at the first search, and kept from then on, so a hook that
 * joins the list later isn't found. A full or shortened name is looked up by binary search, and an
 * inherited operation by trying the same name on one base class after another. Class lookups use a
 * second table, built in the same lazy way.
 */
#include "script/hotfixes/operations.h"

#include "engine/core/callstack.h"
#include "script/classes/classinfo.h"
#include "script/error.h"
#include "script/hotfixes/operationname.h"
#include "script/typeinfo.h"

#include <algorithm>

namespace script
{

const HookedOperations& HookedOperations::All()
{
    static const HookedOperations all = []
    {
        std::vector<std::pair<std::string, Hook*>> sorted;
        for (Hook* hook = Hook::first; hook; hook = hook->next)
            sorted.emplace_back(OperationName(hook->signature), hook);
        std::sort(sorted.begin(), sorted.end());
        HookedOperations found;
        // One pass fills both vectors, so an index means the same hook in each. FindHook relies on
        // that to get from a name to its hook.
        for (auto& [name, hook] : sorted)
        {
            found.names.push_back(std::move(name));
            found.hooks.push_back(hook);
        }
        return found;
    }();
    return all;
}

Hook* FindHook(std::string_view operation)
{
    const HookedOperations& all = HookedOperations::All();
    const auto first = std::lower_bound(all.names.begin(), all.names.end(), operation);
    // In ASCII "(" comes before letters and digits, so the forms of an operation stand together: a
    // search for "A.Load" meets "A.Load(int)" and stops before "A.Loader".
    const auto matches = [&](auto name)
    {
        return name != all.names.end() && name->starts_with(operation) &&
               (name->size() == operation.size() || (*name)[operation.size()] == '(');
    };
    if (!matches(first))
        return nullptr;
    if (matches(first + 1))
    {
        std::string forms = *first;
        for (auto other = first + 1; matches(other); ++other)
            forms += " or " + *other;
        throw Error("hotfix: there are several " + std::string(operation) + ", name one of them: " + forms);
    }
    return all.hooks[static_cast<std::size_t>(first - all.names.begin())];
}

Hook* FindInherited(const std::type_info& type, std::string_view operation)
{
    // Depth first: a base and its own ancestors come before the next base.
    for (const std::type_info* base : BasesOf(type))
    {
        if (Hook* hook = FindHook(ClassName(*base).append(operation)))
            return hook;
        if (Hook* hook = FindInherited(*base, operation))
            return hook;
    }
    return nullptr;
}

std::string ClassName(const std::type_info& type)
{
    return PlainName(engine::ReadableSymbol(type.name()));
}

const std::map<std::string, const std::type_info*, std::less<>>& KnownClasses()
{
    static const auto all = []
    {
        std::map<std::string, const std::type_info*, std::less<>> found;
        // try_emplace keeps the first entry, so a hook's owner wins over an engine type or a
        // script class of the same name.
        for (const Hook* hook = Hook::first; hook; hook = hook->next)
            found.try_emplace(ClassName(hook->owner), &hook->owner);
        for (const engine::Type* type : engine::Type::All())
            found.try_emplace(ClassName(type->Info()), &type->Info());
        for (const ClassInfo* info = FirstOffered(); info; info = info->next)
            found.try_emplace(ClassName(*info->type), info->type);
        return found;
    }();
    return all;
}

const std::type_info* FindClass(std::string_view name)
{
    const auto found = KnownClasses().find(name);
    return found == KnownClasses().end() ? nullptr : found->second;
}

} // namespace script
