#pragma once

#include <string>
#include <string_view>
#include <vector>

/// The names that hot fixes use, such as "ZoFoo.Bar(const vec3&, int)". They are the same whichever compiler has built
/// the client.
namespace script
{

/// The name of a class or an operation as C++ or a script writes it. Parameters may have their namespaces.
std::string PlainName(std::string_view name);
/// The name of an operation, from the compiler's text for a function inside it.
std::string OperationName(std::string_view signature);

/// Where the class's name ends in "YELK.Octets.Insert(int)".
std::size_t EndOfClass(std::string_view operation);
/// For each parameter, whether the operation can change it for its caller.
std::vector<bool> ChangeableParameters(std::string_view operation);

} // namespace script
