/*
 * Brings operation names from compiler signatures and from scripts into one spelling, so that they
 * can be compared as text. OperationName cuts the name out of a signature and hands it to
 * PlainName, which scripts' names go through too. EndOfClass and ChangeableParameters then take
 * that spelling apart and rely on its dots and its ", " between parameters.
 */
#include "script/hotfixes/operationname.h"

#include "engine/services/text.h"

#include <algorithm>
#include <utility>

namespace script
{

namespace
{

bool IsPartOfName(char c)
{
    // Braces count because PlainName writes "{anonymous}", which can then be cut off like any
    // other namespace.
    return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || c == '{' || c == '}';
}

/// Where the name begins that some parameters end with: that of "Event" in "(const Event<Scene&, int>".
std::size_t BeginOfLastName(std::string_view parameters)
{
    std::size_t begin = parameters.size();
    // Stops at 1, so the opening parenthesis stays. A "<" without its ">" makes the depth negative
    // and ends the walk: in "(Ref<engine" the name begins after the "<".
    for (int depth = 0; begin > 1; --begin)
    {
        const char c = parameters[begin - 1];
        depth += (c == '>') - (c == '<');
        if (depth < 0 || (depth == 0 && c != '<' && !IsPartOfName(c)))
            break;
    }
    return begin;
}

/// Leaves out namespaces and needless blanks.
std::string PlainParameters(std::string_view parameters)
{
    std::string text;
    for (std::size_t i = 0; i < parameters.size(); ++i)
    {
        const char c = parameters[i];
        const char next = i + 1 < parameters.size() ? parameters[i + 1] : 0;
        // "(const engine::Ref<engine::Foo> &)" becomes "(const Ref<Foo>&)": each "::" takes back
        // the name written before it, and the blank goes because ">" is no part of a name. The
        // text is never empty at a blank, since it starts with the parenthesis.
        if (c == ':' && next == ':')
            text.resize(BeginOfLastName(text)), ++i;
        else if (c == ',')
            text += ", ";
        else if (c != ' ' || (IsPartOfName(text.back()) && IsPartOfName(next)))
            text += c;
    }
    return text;
}

/// Inside <>, some compilers write what a type's name stands for, and others the name. `./check --clang` finds names
/// that are missing here.
std::string WithUsualTypes(std::string text)
{
    // The order matters: the variant is found only once its strings and vectors have their short
    // names. Without the detour over "unsigned int", "uint32_t" would end up as "uint".
    static constexpr std::pair<std::string_view, std::string_view> USUAL[] = {
        {"basic_string<char, char_traits<char>, allocator<char>>", "string"},
        {"basic_string<char>", "string"},
        {"vec<2, float, packed_highp>", "vec2"},
        {"vec<3, float, packed_highp>", "vec3"},
        {"vec<4, float, packed_highp>", "vec4"},
        {"qua<float, packed_highp>", "quat"},
        {"variant<monostate, bool, double, string, vec2, vec3, vec4, quat, Color, Ref<Counted>, Function, Table>",
         "Value"},
        {"<Bytes>", "<vector<byte>>"},
        {"<Names>", "<vector<string>>"},
        {", 18446744073709551615", ""}, // the length of a span that may have any
        {"uint32_t", "unsigned int"}, // for a moment, since its end looks like the next one
        {"int32_t", "int"},
        {"unsigned int", "uint32_t"},
    };
    if (text.find('<') != text.npos)
        for (const auto& [written, usual] : USUAL)
            text = engine::Replace(text, written, usual);
    return text;
}

} // namespace

std::string PlainName(std::string_view name)
{
    constexpr std::string_view ENGINE = "engine::";
    if (name.starts_with(ENGINE)) // its classes have no namespace in scripts
        name.remove_prefix(ENGINE.size());
    // Has to come before the search for "(", which would otherwise take this parenthesis for the
    // start of the parameters.
    const std::string whole = engine::Replace(name, "(anonymous namespace)", "{anonymous}");
    const std::size_t parameters = std::min(whole.find('('), whole.size());
    return engine::Replace(whole.substr(0, parameters), "::", ".") +
           WithUsualTypes(PlainParameters(std::string_view(whole).substr(parameters)));
}

std::string OperationName(std::string_view signature)
{
    constexpr std::string_view BEFORE = "std::string_view ";
    // Cuts after the first match, which is the return type, so a std::string_view among the
    // parameters stays.
    signature.remove_prefix(signature.find(BEFORE) + BEFORE.size());
    signature = signature.substr(0, signature.rfind("::Operation_::"));
    return PlainName(signature.substr(0, signature.rfind(')') + 1)); // without const
}

std::size_t EndOfClass(std::string_view operation)
{
    // Looks back from the parenthesis, so dots in parameters don't count. Without any dot the
    // whole name is the class.
    return std::min(operation.rfind('.', operation.find('(')), operation.size());
}

std::vector<bool> ChangeableParameters(std::string_view operation)
{
    std::vector<bool> changeable;
    int depth = 0;
    std::size_t start = operation.find('(') + 1;
    for (std::size_t i = start; i < operation.size(); ++i)
    {
        const char c = operation[i];
        // "ZoFoo.Bar(Event<Scene&, int>&, const vec3&)" gives true, false: the comma inside <>
        // lies at depth 1 and splits nothing. "()" gives an empty list.
        if ((c == ',' || c == ')') && depth == 0)
        {
            const std::string_view parameter = operation.substr(start, i - start);
            if (!parameter.empty())
                changeable.push_back(parameter.ends_with('&') && !parameter.ends_with("&&") &&
                                     !parameter.starts_with("const "));
            // Skips the comma and the one blank that PlainName writes after it; otherwise "const "
            // would not be found at the start.
            start = i + 2;
        }
        depth += (c == '<' || c == '(') - (c == '>' || c == ')');
    }
    return changeable;
}

} // namespace script
