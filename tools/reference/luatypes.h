#pragma once

#include "tools/reference/headers.h"

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

/// A parameter or result as the reference shows it.
struct LuaValue
{
    std::string name, type;
};
/// "fun(path: string, time?: number): boolean"
std::string FunctionType(const std::vector<LuaValue>& parameters, const std::vector<LuaValue>& results);
/// What has no name in C++: a, b, c.
std::string NameOfUnnamed(std::size_t place);

/// C++ types in the words that Lua's editors know.
class LuaTypes
{
public:
    explicit LuaTypes(const Headers& headers);

    /// "ZoEntity[]" for "std::vector<engine::Ref<ZoEntity>> const&".
    std::string Of(std::string_view type);
    /// The same for what is read from an object: "livelist<ZoEntity>" for its own list, which scripts don't get as a
    /// copy.
    std::string OfOwn(std::string_view type);
    /// Whether a parameter is a reference to a value, which scripts get back as a result, and not to an object.
    bool ComesBack(std::string_view type) const;
    /// The classes met so far that scripts can only pass on.
    const std::set<std::string>& Opaque() const { return mOpaque; }

private:
    using Names = std::map<std::string, std::string, std::less<>>;

    std::string OfFunction(std::string_view type);
    std::string OfClass(std::string_view name);
    const std::string* OfferedBase(const Headers::Class& type) const;
    std::vector<LuaValue> Unnamed(const std::vector<std::string>& types);

    const Headers& mHeaders;
    Names mValues, mOffered;
    std::set<std::string> mOpaque;
};
