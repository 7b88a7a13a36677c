// Writes what scripts can call, as a Lua file that editors complete from, and a list of all operations that hot fixes
// can change: reference SOURCE_FOLDER SCRIPTS.lua OPERATIONS.txt
// The classes and types come from this program's own binding, names of parameters and comments from the headers.

#include "tools/reference/headers.h"
#include "tools/reference/luatypes.h"
#include "tools/reference/signature.h"

#include "engine/core/callstack.h"
#include "engine/core/file.h"
#include "engine/services/regex.h"
#include "script/class.h"
#include "script/hotfix.h"
#include "script/state.h"
#include "script/typeinfo.h"

#include <algorithm>
#include <cstdio>
#include <set>

namespace
{

using script::ClassInfo, script::Member;

/// "null, in metres" becomes "Nil, in metres."
std::string Sentence(std::string text)
{
    static const engine::Regex WITHIN(R"(\bnull\b)"), FIRST(R"(\bNull\b)");
    if (text.empty())
        return text;
    text = FIRST.Replace(WITHIN.Replace(text, "nil"), "Nil");
    // Finds the end of the leading lowercase letters. "metres wide" stops at a space and gets its
    // capital, but "isOpen tells" stops at "O", so it is taken for a name and keeps its spelling.
    const std::size_t end = text.find_first_not_of("abcdefghijklmnopqrstuvwxyz");
    if (end == text.npos || std::string_view(" ,;:").find(text[end]) != std::string_view::npos) // a word, no name
        text[0] = static_cast<char>(std::toupper(text[0]));
    return std::isalnum(text.back()) || text.back() == ')' ? text + "." : text;
}

std::string Identifier(const std::string& name)
{
    // Lua's keywords can't name a parameter, so "end" becomes "end_". Those absent here, such as
    // "while" and "return", are reserved in C++ too and can't come from a header.
    static const std::set<std::string> KEYWORDS{"and", "end", "function", "goto", "in",    "local", "nil",
                                                "not", "or",  "repeat",   "then", "until", "elseif"};
    return KEYWORDS.contains(name) ? name + "_" : name;
}

/// One form of an operation, getter, setter or constructor.
struct Form
{
    std::string comment;
    // The name of an optional parameter ends in "?". The object of a method is not among the
    // parameters; isMethod stands for it.
    std::vector<LuaValue> parameters, results;
    bool isMethod;
};

class Reference
{
public:
    // Does the whole job: mText starts as the contents of values.lua, and each class is appended
    // to it, sorted by name so that the order in which classes were registered doesn't show.
    explicit Reference(const std::string& sources)
        : mHeaders(sources + "/src"), mTypes(mHeaders),
          mText(engine::File::ReadAll(sources + "/tools/reference/values.lua"))
    {
        script::State::Create();            // finds the classes' bases
        script::FindCrossing(typeid(void)); // has all classes list their members
        std::vector<const ClassInfo*> all;
        for (const ClassInfo* info = script::FirstOffered(); info; info = info->next)
            all.push_back(info);
        std::ranges::sort(all, {}, &ClassInfo::name);
        for (const ClassInfo* info : all)
            Write(*info);
        // Has to come after all classes, since mTypes gathers these names while their members are
        // described.
        Line({"\n-- Scripts can only pass these on."});
        for (const std::string& name : mTypes.Opaque())
            Line({"---@class ", name});
    }
    ~Reference() { script::State::Close(); }

    const std::string& Text() const { return mText; }

private:
    /// Lists of constants and names of callbacks, which have no class of their own.
    static bool IsMadeByBinding(const ClassInfo& info)
    {
        // The C++ type behind these is the binding's own, so its comment in the headers would say
        // nothing about the single list.
        return *info.type == typeid(script::Constants) || *info.type == typeid(script::CallbackName);
    }
    static std::string CppName(const ClassInfo& info) { return engine::ReadableSymbol(info.type->name()); }

    void Line(std::initializer_list<std::string_view> parts)
    {
        for (const std::string_view part : parts)
            mText += part;
        mText += '\n';
    }
    void Comment(const std::string& text)
    {
        if (!text.empty())
            Line({"---", Sentence(text)});
    }

    /// The tables that a name stands in: "ZoDialog" for "ZoDialog.ZoDlgLabel".
    void WriteSpaces(std::string_view name)
    {
        // Lua can't set a field of a table that doesn't exist, so "A.B.C" needs "A" and then "A.B"
        // first. The search starts with a line break to match whole names only: without it, "B =
        // {" would also be found in "A.B = {". Tables from WriteConstants have the same form and
        // are found as well.
        for (std::size_t dot = name.find('.'); dot != name.npos; dot = name.find('.', dot + 1))
            if (const std::string space(name.substr(0, dot)); mText.find("\n" + space + " = {") == mText.npos)
                Line({"\n", space, " = {}"});
    }

    void Write(const ClassInfo& info)
    {
        WriteSpaces(info.name);
        Line({});
        if (const Headers::Class* const declared = mHeaders.Find(CppName(info)); declared && !IsMadeByBinding(info))
            Comment(declared->comment);
        const bool isEnumeration = script::IsEnumeration(*info.type);
        Line({isEnumeration ? "---@enum " : "---@class ", info.name, info.base ? ": " : "",
              info.base ? info.base->name : ""});
        // The order matters: fields and overloads have to follow the class's annotation directly,
        // WriteConstants then writes the table that they describe, and the functions need that
        // table to exist.
        WriteVariables(info);
        WriteConstants(info);
        for (const auto& entry : info.description->entries)
            if (entry->use == Member::Use::OPERATION)
                WriteOperation(info, *entry);
    }

    /// With the constructors, which too stand above the class's table.
    void WriteVariables(const ClassInfo& info)
    {
        struct Variable
        {
            std::string type, comment;
            bool isRead = false, isWritten = false;
        };
        // Getter and setter are separate forms, merged here into one field by name. The fields can
        // be written only after the loop, when it is known whether both exist; overloads of
        // constructors are written at once and so stand above them.
        std::map<std::string, Variable> variables;
        for (const auto& entry : info.description->entries)
            for (const Member* member : entry->forms)
            {
                if (entry->use == Member::Use::OPERATION || entry->use == Member::Use::CONSTANT)
                    continue;
                const bool isConstructor = entry->use == Member::Use::CONSTRUCTOR;
                const Form form = Describe(*member, isConstructor ? Headers::MAKER : std::string(entry->name));
                if (isConstructor)
                {
                    Line({"---@overload ", FunctionType(form.parameters, form.results)});
                    continue;
                }
                Variable& variable = variables[std::string(entry->name)];
                // A getter has a result and a setter has none, which is all that tells them apart
                // here. The first form met gives the type: a getter its result, a setter its last
                // parameter, the new value.
                const bool isRead = !form.results.empty();
                (isRead ? variable.isRead : variable.isWritten) = true;
                if (variable.type.empty())
                    variable.type = isRead ? form.results[0].type : form.parameters.back().type;
                if (variable.comment.empty())
                    variable.comment = form.comment;
            }
        for (const auto& [name, variable] : variables)
            Line({"---@field ", name, " ", variable.type, !variable.isWritten ? " (read-only)" : "",
                  !variable.isRead ? " (write-only)" : "", variable.comment.empty() ? "" : " ",
                  Sentence(variable.comment)});
    }

    void WriteConstants(const ClassInfo& info)
    {
        std::string lines;
        lua_State* const L = script::Machine::running;
        for (const auto& entry : info.description->entries)
        {
            if (entry->use != Member::Use::CONSTANT)
                continue;
            const std::string name(entry->name);
            if (const Headers::Member known = mHeaders.Describe(CppName(info), name, "void", {});
                !known.comment.empty())
                lines += "    ---" + Sentence(known.comment) + "\n";
            // The binding pushes the constant's value onto the stack of the running state, so a
            // state must have been created. The value is read as text from the top and then
            // popped, which leaves the stack as it was.
            entry->forms[0]->run(L, *entry->forms[0]);
            const char* const quote = lua_type(L, -1) == LUA_TSTRING ? "\"" : "";
            lines += "    " + name + " = " + quote + script::Stack<std::string>::Read(L, lua_gettop(L)) + quote + ",\n";
            lua_pop(L, 1);
        }
        // Without constants this gives "{}" on one line, else one line for each between the
        // brackets.
        Line({info.name, " = {", lines.empty() ? "" : "\n", lines, "}"});
    }

    void WriteOperation(const ClassInfo& info, const script::Description::Entry& entry)
    {
        std::vector<Form> forms;
        for (const Member* member : entry.forms)
            forms.push_back(Describe(*member, std::string(entry.name)));
        Line({});
        // Forms often share a comment, which should appear once.
        std::set<std::string> said;
        for (const Form& form : forms)
            if (said.insert(form.comment).second)
                Comment(form.comment);
        for (const LuaValue& parameter : forms[0].parameters)
            Line({"---@param ", parameter.name, " ", parameter.type});
        for (const LuaValue& result : forms[0].results)
            Line({"---@return ", result.type, result.name.empty() ? "" : " ", result.name});
        for (std::size_t i = 1; i < forms.size(); ++i)
        {
            // The colon in "function ZoFoo:Name()" implies the object, but a "fun(...)" type
            // doesn't, so overloads have to name it.
            if (forms[i].isMethod)
                forms[i].parameters.insert(forms[i].parameters.begin(), {"self", std::string(info.name)});
            Line({"---@overload ", FunctionType(forms[i].parameters, forms[i].results)});
        }
        std::string names;
        // The "?" belongs to annotations only; in the function itself "time?" has to be "time".
        for (const LuaValue& parameter : forms[0].parameters)
            names += (names.empty() ? "" : ", ") + parameter.name.substr(0, parameter.name.find('?'));
        Line({"function ", info.name, forms[0].isMethod ? ":" : ".", entry.name, "(", names, ") end"});
    }

    Form Describe(const Member& member, const std::string& name)
    {
        // Such a function reads its arguments itself, so there are no types to show and it gets
        // "..." of any.
        if (!member.parameters) // works on Lua's stack itself
            return {"", {{"...", "any"}}, {{"", "any"}}, *member.owner->type != typeid(script::Constants)};

        const Signature signature(member, mSymbols);
        // An inherited operation is documented in the class that declares it, which the signature
        // names. Lambdas and free functions don't tell, so the class that offers them is taken.
        const std::string className = signature.ClassName().empty() ? CppName(*member.owner) : signature.ClassName();
        const Headers::Member known = mHeaders.Describe(className, name, signature.self, signature.parameters);
        Form form{known.comment, {}, {}, signature.self != "void"};
        if (signature.result != "void")
            form.results.push_back({"", mTypes.Of(signature.result)});
        // In member.parameters a method's object has place 0, so its arguments start at 1, and the
        // object counts towards member.required. Take a method with (int a, float& b, bool c),
        // where b only comes back and required is 2: a has place 1 and is needed, b goes to the
        // results without using a place, and c has place 2 and becomes "c?".
        int place = form.isMethod; // among those that scripts pass
        for (std::size_t i = 0; i < signature.parameters.size(); ++i)
        {
            LuaValue value{known.parameters[i].empty() ? NameOfUnnamed(i) : Identifier(known.parameters[i]),
                           mTypes.Of(signature.parameters[i])};
            const bool isOut = std::ranges::count(signature.outs, std::to_string(i + 1));
            // Happens before the type and name are changed below, so the result keeps its own type
            // and has no "?". A reference that also goes in is listed on both sides, behind the
            // function's own result.
            if (isOut || mTypes.ComesBack(signature.parameters[i]))
                form.results.push_back(value);
            if (isOut)
                continue;
            if (member.parameters[place].kind() == "text")
                value.type = "string"; // whatever class takes it
            value.name += place++ >= member.required ? "?" : "";
            form.parameters.push_back(value);
        }
        return form;
    }

    const engine::SymbolTable mSymbols;
    // LuaTypes keeps a reference to this, so it has to be declared above mTypes: members are made
    // in the order of declaration.
    const Headers mHeaders;
    LuaTypes mTypes;
    std::string mText;
};

std::string HookedOperations()
{
    std::string text;
    for (const std::string& name : script::HotFix::Operations())
        text += name + "\n";
    return text;
}

} // namespace

int main(int count, char** words)
{
    try
    {
        if (count != 4)
            throw std::invalid_argument("usage: reference SOURCE_FOLDER SCRIPTS.lua OPERATIONS.txt");
        // The reference is built completely before Replace is called, so an exception on the way
        // leaves the old file alone. The temporary lives until the end of this statement, which
        // keeps Text's reference valid.
        engine::File::Replace(words[2], Reference(words[1]).Text());
        engine::File::Replace(words[3], HookedOperations());
    }
    catch (const std::exception& error)
    {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
