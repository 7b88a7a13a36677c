/*
 * Turns the spelling of a C++ type into the type that a Lua editor shows for it. Of looks through
 * the fixed values first, then the classes offered to scripts, then unwraps known templates by
 * calling itself on their arguments, and leaves what remains to OfClass, which asks the headers.
 * The constructor fills both tables once, while mOpaque grows as types are asked for, so it is
 * complete only after the last of them.
 */
#include "tools/reference/luatypes.h"

#include "tools/reference/signature.h"

#include "engine/core/callstack.h"
#include "engine/services/text.h"
#include "script/stack.h"

namespace
{

/// Without const, & and * at its end.
std::string_view Bare(std::string_view type)
{
    for (const std::string_view end : {" ", "const", "&", "*"})
        if (type.ends_with(end))
            return Bare(type.substr(0, type.size() - end.size()));
    return type;
}

// The key is the readable form of the compiler's name for T, so that it matches the spelling in
// signatures, which are read from symbols in the same way. If two types share a key, emplace keeps
// the first name.
template <class... T>
void Name(auto& names, const char* name)
{
    (names.emplace(engine::ReadableSymbol(typeid(T).name()), name), ...);
}

std::string ListOf(const std::string& entry)
{
    // Without the round brackets, "[]" would bind to the last part of such a type only: "number?"
    // gives "(number?)[]", while "number" gives "number[]".
    return entry.find_first_of("(?|") == entry.npos ? entry + "[]" : "(" + entry + ")[]";
}

} // namespace

std::string FunctionType(const std::vector<LuaValue>& parameters, const std::vector<LuaValue>& results)
{
    std::string text = "fun(";
    for (const LuaValue& parameter : parameters)
        text += (text.ends_with('(') ? "" : ", ") + parameter.name + ": " + parameter.type;
    text += ")";
    // A closing bracket at the end tells that no result is written yet: integer and string give
    // "fun(): integer, string". Names of results are left out.
    for (const LuaValue& result : results)
        text += (text.ends_with(')') ? ": " : ", ") + result.type;
    return text;
}

std::string NameOfUnnamed(std::size_t place)
{
    return std::string(1, static_cast<char>('a' + place));
}

LuaTypes::LuaTypes(const Headers& headers) : mHeaders(headers)
{
    Name<bool>(mValues, "boolean");
    Name<float, double>(mValues, "number");
    Name<char, signed char, unsigned char, short, unsigned short, int, unsigned, long, unsigned long, long long>(
        mValues, "integer");
    Name<std::string, std::string_view>(mValues, "string");
    Name<void>(mValues, "lightuserdata");
    Name<script::Value>(mValues, "any");
    Name<script::Table, engine::Type>(mValues, "table");
    Name<script::Function, engine::Steps>(mValues, "function");
    using script::ValueKind, script::NameOf;
    Name<engine::vec2>(mValues, NameOf(ValueKind::VEC2));
    Name<engine::vec3>(mValues, NameOf(ValueKind::VEC3));
    Name<engine::vec4>(mValues, NameOf(ValueKind::VEC4));
    Name<engine::quat>(mValues, NameOf(ValueKind::QUAT));
    Name<engine::Color>(mValues, NameOf(ValueKind::COLOR));
    Name<engine::Rect>(mValues, NameOf(ValueKind::RECT));
    Name<engine::Box>(mValues, NameOf(ValueKind::BOX));
    Name<engine::Ray>(mValues, NameOf(ValueKind::RAY));
    for (const script::ClassInfo* info = script::FirstOffered(); info; info = info->next)
        mOffered.emplace(engine::ReadableSymbol(info->type->name()), info->name);
}

std::string LuaTypes::Of(std::string_view type)
{
    // Has to come before Bare, which would strip this down to "char", an integer.
    if (type.starts_with("char const*"))
        return "string";
    type = Bare(type);
    // Whole names are looked up before templates are taken apart, so a type with an entry of its
    // own isn't unwrapped.
    for (const Names* names : {&mValues, &mOffered})
        if (const auto known = names->find(type); known != names->end())
            return known->second;

    const std::vector<std::string> parts = TemplateArguments(type);
    const std::string_view name = type.substr(0, type.find('<'));
    if (name == "engine::Ref" || name == "engine::Checked" || name == "script::Part")
        return Of(parts[0]);
    if (name == "std::optional")
        return Of(parts[0]) + "?";
    if (name == "std::vector" || name == "std::span")
        return parts[0].starts_with("unsigned char") || parts[0].starts_with("std::byte") ? "string"
                                                                                          : ListOf(Of(parts[0]));
    if (name == "std::map" || name == "std::unordered_map")
        return "table<" + Of(parts[0]) + ", " + Of(parts[1]) + ">";
    if (name == "engine::Callback")
        return OfFunction(parts[0]);
    if (name == "engine::Event")
        return "event|" + FunctionType(Unnamed(parts), {});
    return OfClass(type);
}

std::string LuaTypes::OfOwn(std::string_view type)
{
    const std::string copied = Of(type);
    if (!type.ends_with('&'))
        return copied;
    // Five is the length of "table": "table<string, integer>" becomes "livemap<string, integer>".
    if (copied.starts_with("table<"))
        return "livemap" + copied.substr(5);
    const bool isList = type.starts_with("std::vector<") && copied != "string"; // bytes are a text
    return isList ? "livelist<" + Of(TemplateArguments(type)[0]) + ">" : copied;
}

/// "void (int, bool)"
std::string LuaTypes::OfFunction(std::string_view type)
{
    std::size_t bracket = 0;
    // Brackets within <> belong to template arguments, so the first "(" outside of them is wanted;
    // the type must have one, as nothing else ends the loop. In "void (int, bool)" it is at 5, and
    // the 16 - 5 - 2 = 9 characters behind it are "int, bool".
    for (int depth = 0; depth > 0 || type[bracket] != '('; ++bracket)
        depth += (type[bracket] == '<') - (type[bracket] == '>');
    const std::string result(engine::Trim(type.substr(0, bracket)));
    return FunctionType(Unnamed(SplitList(type.substr(bracket + 1, type.size() - bracket - 2))),
                        result == "void" ? std::vector<LuaValue>() : Unnamed({result}));
}

/// What scripts cannot name arrives as its nearest base that they can, else as something to pass on.
std::string LuaTypes::OfClass(std::string_view name)
{
    name = name.substr(0, name.find('<'));
    const Headers::Class* const type = mHeaders.Find(name);
    if (!type)
        return "any"; // known only where it is offered
    if (type->isEnumeration)
        return "integer";
    if (const std::string* const base = OfferedBase(*type))
        return *base;
    // Without a namespace rfind gives npos, and npos + 1 is 0, which keeps the whole name. For a
    // class met before, emplace returns the entry that is there already.
    return *mOpaque.emplace(name.substr(name.rfind(':') + 1)).first;
}

const std::string* LuaTypes::OfferedBase(const Headers::Class& type) const
{
    // Goes depth first, in the order of the bases; one that is offered itself wins over its own
    // bases. The result points into mOffered.
    for (const std::string& base : type.bases)
    {
        if (const auto offered = mOffered.find(base); offered != mOffered.end())
            return &offered->second;
        const Headers::Class* const next = mHeaders.Find(base);
        if (const std::string* const found = next ? OfferedBase(*next) : nullptr)
            return found;
    }
    return nullptr;
}

std::vector<LuaValue> LuaTypes::Unnamed(const std::vector<std::string>& types)
{
    std::vector<LuaValue> values;
    for (const std::string& type : types)
        values.push_back({NameOfUnnamed(values.size()), Of(type)});
    return values;
}

bool LuaTypes::ComesBack(std::string_view type) const
{
    if (!type.ends_with('&') || type.ends_with("const&"))
        return false;
    type = Bare(type);
    // "int&" and "std::vector<int>&" come back; a plain class such as "ZoFoo&" has neither an
    // entry among the values nor a "<".
    return mValues.contains(type) || type.find('<') != type.npos;
}
