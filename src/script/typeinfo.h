#pragma once

#include <typeinfo>
#include <vector>

/// What the program itself knows of its types at run time, beyond std::type_info.
namespace script
{

/// The direct base classes of a class.
std::vector<const std::type_info*> BasesOf(const std::type_info& type);
/// Whether a class is another one or derives from it.
bool IsBelow(const std::type_info& type, const std::type_info& base);
bool IsClass(const std::type_info& type);
bool IsEnumeration(const std::type_info& type);

/// What a pointer points to; null for any other type. Of a class that is only declared where the pointer is used, this
/// type has the name, but no bases.
struct Pointee
{
    const std::type_info* type = nullptr;
    bool isOnlyDeclared = false;
};
Pointee PointeeOf(const std::type_info& type);

/// An object as one of its class's bases; null when that is none. Virtual bases are passed over: no class of ours has
/// any.
void* BaseOf(void* object, const std::type_info& type, const std::type_info& base);
/// An object of a class with virtual functions as a class that derives from that one or stands beside it, as
/// dynamic_cast does it; null when it is not of that class.
void* CastObject(void* object, const std::type_info& from, const std::type_info& to);

} // namespace script
