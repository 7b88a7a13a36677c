/*
 * Recovers the types of an operation from the name of the function that calls it. The constructor
 * finds that function's symbol by its address, makes it readable and splits its template
 * arguments; ClassName later works on the first of them. Splitting rests on SplitList, which
 * counts brackets to tell outer commas from inner ones.
 */
#include "tools/reference/signature.h"

#include "engine/core/callstack.h"
#include "engine/services/text.h"

#include <stdexcept>

std::vector<std::string> SplitList(std::string_view text)
{
    std::vector<std::string> parts;
    std::size_t begin = 0;
    int depth = 0;
    // Goes one step past the end to close the last part. Empty parts are dropped, so an empty text
    // gives no parts.
    for (std::size_t i = 0; i <= text.size(); ++i)
        if (i == text.size() || (text[i] == ',' && depth == 0))
        {
            if (const std::string_view part = engine::Trim(text.substr(begin, i - begin)); !part.empty())
                parts.emplace_back(part);
            begin = i + 1;
        }
        else
            depth += (std::string_view("<({[").find(text[i]) != text.npos) -
                     (std::string_view(">)}]").find(text[i]) != text.npos);
    return parts;
}

std::vector<std::string> TemplateArguments(std::string_view type)
{
    const std::size_t begin = type.find('<'), end = type.rfind('>');
    return begin == type.npos ? std::vector<std::string>() : SplitList(type.substr(begin + 1, end - begin - 1));
}

Signature::Signature(const script::Member& form, const engine::SymbolTable& symbols)
{
    // script::detail::Form<function, defaults, outs, self, result, parameters...>::Run(lua_State*, ...)
    const char* const symbol = symbols.Find(reinterpret_cast<std::uintptr_t>(form.run));
    const std::string name = engine::ReadableSymbol(symbol ? symbol : "");
    // Cutting at the last "::Run(" keeps the brackets of Run's own parameters out of the search
    // for the closing ">".
    const std::vector<std::string> parts = TemplateArguments(std::string_view(name).substr(0, name.rfind("::Run(")));
    // Five is right for an operation without parameters.
    if (parts.size() < 5)
        throw std::runtime_error("no types are known for a member of " + std::string(form.owner->name) + ": " + name);
    function = parts[0];
    outs = TemplateArguments(parts[2]);
    self = parts[3];
    result = parts[4];
    parameters.assign(parts.begin() + 5, parts.end());
}

std::string Signature::ClassName() const
{
    const std::size_t end = function.find("::*");
    if (end == std::string::npos || function.find("lambda") != std::string::npos)
        return "";
    std::size_t begin = end;
    // Walks back to the space or bracket before the class, skipping those within <>: "int
    // (ZoFoo::*)(float) const" gives "ZoFoo".
    for (int depth = 0; begin > 0 && (depth > 0 || (function[begin - 1] != ' ' && function[begin - 1] != '(')); --begin)
        depth += (function[begin - 1] == '>') - (function[begin - 1] == '<');
    const std::string name = function.substr(begin, end - begin);
    return name.substr(0, name.find('<'));
}
