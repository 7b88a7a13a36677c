#pragma once

#include "script/hook.h"

#include <map>
#include <string>
#include <vector>

/// Finds hooked operations and their classes by the names that fixes use; see operationname.h.
namespace script
{

/// All operations with a hook, sorted by name.
struct HookedOperations
{
    static const HookedOperations& All();
    std::vector<std::string> names;
    std::vector<Hook*> hooks; // in the same order
};

/// The hook of an operation; null when there is none of that name. Where there are several, it throws Error.
Hook* FindHook(std::string_view operation);
/// The hook of the nearest base class that has the operation: ".Load", or ".Load(int)".
Hook* FindInherited(const std::type_info& type, std::string_view operation);

std::string ClassName(const std::type_info& type);
/// All classes that have hooks, or that content or scripts know.
const std::map<std::string, const std::type_info*, std::less<>>& KnownClasses();
const std::type_info* FindClass(std::string_view name);

} // namespace script
