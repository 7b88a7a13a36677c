/*
 * Reads C++ files as text, to find the comments and parameter names of what is offered to scripts.
 * The constructor does all the reading: Read gathers classes and members from headers, while
 * ReadOffers and ReadWrappers gather from headers and sources what is bound under which name. Only
 * then are the names of bases and components completed, as they may be declared in a later file.
 * Describe answers from these tables by scoring the candidates against the real types. The reading
 * relies on the layout: four spaces for each level, and braces on lines of their own.
 */
#include "tools/reference/headers.h"

#include "tools/reference/signature.h"

#include "engine/core/file.h"
#include "engine/services/regex.h"
#include "engine/services/text.h"

#include <algorithm>
#include <filesystem>

namespace
{

std::size_t ColumnOf(std::string_view line)
{
    // A line of nothing but spaces counts as long as it is, an empty one as 0, which ends a
    // statement.
    return std::min(line.size(), line.find_first_not_of(' '));
}

void AddLine(std::string& text, std::string_view line)
{
    text += (text.empty() ? "" : " ") + std::string(engine::Trim(line));
}

/// Where the first of these stands that is no part of a template's arguments.
std::size_t FindOutside(std::string_view text, std::string_view characters)
{
    // Counts the open '<'. In "std::map<int, int> a, b" the first comma is at depth 1 and is
    // passed over, the second is found.
    int depth = 0;
    for (std::size_t i = 0; i < text.size(); ++i)
        if (depth == 0 && characters.find(text[i]) != characters.npos)
            return i;
        else
            depth += (text[i] == '<') - (text[i] == '>');
    // The length instead of npos, so that callers can cut there without a test.
    return text.size();
}

bool IsOfWord(char c)
{
    return std::isalnum(static_cast<unsigned char>(c)) || c == '_';
}
std::string_view LastWord(std::string_view text)
{
    std::size_t begin = text.size();
    while (begin > 0 && IsOfWord(text[begin - 1]))
        --begin;
    return text.substr(begin);
}

/// "const std::string& path = {}" has the type "const std::string&" and the name "path".
Headers::Parameter ParameterOf(std::string_view text)
{
    // A default value goes first, or its last word would be taken for the name.
    text = engine::Trim(text.substr(0, FindOutside(text, "={;")));
    const std::string_view name = LastWord(text);
    const std::string_view type = engine::Trim(text.substr(0, text.size() - name.size()));
    // These have a type alone. "Foo" leaves no type before its last word, "const Foo" only
    // "const", and "std::string" only "std::", so the whole text is the type and the name stays
    // empty.
    if (type.empty() || type == "const" || type.ends_with(':'))
        return {std::string(text), ""};
    return {std::string(type), std::string(name)};
}

Headers::Declaration DeclarationOf(std::string_view text, Headers::Comment comment = {})
{
    Headers::Declaration made{std::move(comment), {}, {}};
    // What comes first decides: a '(' makes it a function, while '=', '{', ';' or the end make it
    // one or more variables.
    const std::size_t bracket = FindOutside(text, "(={;");
    if (!text.substr(bracket).starts_with('('))
    {
        // In "int a, b" the second piece is a bare "b", which ParameterOf would take for a type.
        // The "x " before it stands in as the type, so that "b" becomes the name.
        for (const std::string& variable : SplitList(text))
            made.names.push_back(ParameterOf("x " + variable).name);
        return made;
    }
    // The "x " helps a constructor in the same way, as it has no return type before its name.
    made.names.push_back(ParameterOf("x " + std::string(text.substr(0, bracket))).name);
    std::size_t end = bracket;
    int depth = 0;
    // Goes to the bracket that closes the first one, over inner pairs such as in "vec3(0)", and
    // ends one behind it. For "f(int a)" the bracket is at 1 and the end at 8, so the 5 characters
    // from 2 on are the parameters.
    do
        depth += (text[end] == '(') - (text[end] == ')');
    while (++end < text.size() && depth > 0);
    for (const std::string& parameter : SplitList(text.substr(bracket + 1, end - bracket - 2)))
        made.parameters.push_back(ParameterOf(parameter));
    return made;
}

/// "const std::string&" is like "std::__cxx11::basic_string<char...> const&", but "Camera*" is not like "ZoCamera".
bool IsLike(std::string_view declared, const std::string& type)
{
    static const std::map<std::string_view, std::string_view> NUMBERS{
        {"std::int8_t", "signed char"}, {"std::uint8_t", "unsigned char"},   {"std::int16_t", "short"},
        {"std::int32_t", "int"},        {"std::uint16_t", "unsigned short"}, {"std::uint32_t", "unsigned int"},
        {"std::int64_t", "long"},       {"std::uint64_t", "unsigned long"},
    };
    // Fixed-width names share no word with the types they stand for, so the table alone decides
    // about them.
    if (const auto number = NUMBERS.find(declared); number != NUMBERS.end())
        return type == number->second;
    // Takes "&", "*" and ">" from the end, so a template is compared by its last argument:
    // "std::vector<vec3>&" by "vec3".
    while (!declared.empty() && !IsOfWord(declared.back()))
        declared.remove_suffix(1);
    const std::string_view word = LastWord(declared);
    const std::size_t at = type.find(word);
    // An underscore counts as a border here, unlike in IsOfWord, or "string" would not be found in
    // "basic_string". At the end of the type, c_str() gives the closing zero, which is a border
    // too.
    return at != type.npos && (at == 0 || !std::isalnum(type[at - 1])) && !std::isalnum(type.c_str()[at + word.size()]);
}

/// "Its attacks, in actor/attacks.cpp. One at a time." becomes "Its attacks. One at a time.", and a mere heading
/// nothing.
std::string GroupComment(const std::string& heading)
{
    static const engine::Regex SOURCE(R"((,? in|:) [\w/]+\.cpp)");
    return heading.ends_with('.') ? SOURCE.Replace(heading, "") : "";
}

/// The class whose description ends here, without its namespace; empty when several classes share the description.
std::string OwnerOf(std::string_view description)
{
    static const engine::Regex MEMBERS(R"(^<(?:\w+::)*(\w+)>)");
    // The last "Members<" above an offer is the description that it belongs to.
    const std::size_t at = description.rfind("Members<");
    const auto owner = at == description.npos ? std::nullopt : MEMBERS.Find(description.substr(at + 7));
    const std::string name(owner ? (*owner)[1] : "");
    // The name is a template's parameter, so the description serves several classes and has no
    // single owner.
    if (description.find("template <class " + name + ">") != description.npos)
        return "";
    const engine::Regex otherName("using " + name + R"( = (?:\w+::)*(\w+);)"); // the file may call it by a shorter one
    const auto other = otherName.Find(description);
    return other ? std::string((*other)[1]) : name;
}

/// "Bar" for a function that does nothing but `return foo.Bar(a);`.
std::string CalledIn(std::string_view function)
{
    // The body must be this one call. A chain such as foo.Bar().Baz() doesn't match, because ")."
    // is barred among the arguments; else "Bar" would be taken for what the function does.
    static const engine::Regex CALL(R"(^\([^{]*\{\s*(?:return )?\w+(?:\.|->|::)(\w+)\((?:(?!\)\.)[^;{}])*\);\s*\})");
    const auto call = CALL.Find(function);
    return call ? std::string((*call)[1]) : "";
}

/// What stands in `///` lines above the statement at this place.
std::string CommentAbove(std::string_view text, std::size_t at)
{
    static const engine::Regex GOES_ON("^(?! *//).*[(,>]$"); // in the next line
    const std::vector<std::string_view> lines = engine::Split(text.substr(0, at), '\n');
    // The last piece is the beginning of the statement's own line, up to the place. From there it
    // goes up over lines that the statement began on, such as "template <class T>", to reach the
    // comment.
    std::size_t end = lines.size() - 1;
    while (end > 0 && GOES_ON.Find(lines[end - 1]))
        --end;
    std::size_t first = end;
    while (first > 0 && engine::Trim(lines[first - 1]).starts_with("///"))
        --first;
    std::string comment;
    for (; first < end; ++first)
        AddLine(comment, engine::Trim(lines[first]).substr(3));
    return comment;
}

/// What stands from a line on, with deeper lines, and the comment above and behind it.
struct Statement
{
    std::string text, comment;
    std::size_t end; // its next line
};
Statement StatementAt(const std::vector<std::string_view>& lines, std::size_t at, std::size_t column)
{
    Statement made{"", "", at};
    for (; made.end < lines.size() && engine::Trim(lines[made.end]).starts_with("///"); ++made.end)
        AddLine(made.comment, engine::Trim(lines[made.end]).substr(3));
    // The first line belongs to the statement wherever it begins, so each call moves on. After it,
    // only deeper lines do; an empty line, a brace or the next statement at the same column ends
    // it.
    for (const std::size_t first = made.end;
         made.end < lines.size() && (made.end == first || ColumnOf(lines[made.end]) > column); ++made.end)
    {
        const std::string_view line = lines[made.end];
        // Remarks behind the code are cut from the text and join the comment from above.
        const std::size_t remark = line.find("// ");
        AddLine(made.text, line.substr(0, remark));
        if (remark != line.npos)
            AddLine(made.comment, line.substr(remark + 3));
    }
    return made;
}

} // namespace

Headers::Headers(const std::string& folder)
{
    // The order has effects: a class read again replaces the earlier one, a wrapper keeps its
    // first component, and of equally good offers the first wins.
    std::set<std::string> paths; // folders list their files in any order
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (const std::string path = entry.path(); path.ends_with(".h") || path.ends_with(".cpp"))
            paths.insert(path);
    for (const std::string& path : paths)
    {
        const std::string text = engine::File::ReadAll(path);
        const Lines lines = engine::Split(text, '\n');
        if (path.ends_with(".h"))
            Read(lines, 0, lines.size(), 0, "");
        if (text.find("Members<") != text.npos)
            ReadOffers(text);
        ReadWrappers(text);
    }
    // FullName looks among all classes, so this has to wait until each file is read.
    for (auto& [name, type] : mClasses)
        for (std::string& base : type.bases)
            base = FullName(base, name);
    for (auto& [wrapper, component] : mComponents)
        component = FullName(component, "engine::");
}

/// From the lines of a class's body, or of a whole file.
void Headers::Read(const Lines& lines, std::size_t begin, std::size_t end, std::size_t column, const std::string& owner)
{
    static const engine::Regex CLASS(
        R"(^(?:template <.*> )?(class|struct|enum|enum class) (\w+)(?: final)?(?: : (.*))?$)");
    // A stack of prefixes, one more for each open namespace. In "engine" the last is "engine::",
    // and a lone "}" takes it off again.
    std::vector<std::string> spaces{owner.empty() ? "" : owner + "::"};
    std::string heading; // of the group of members
    bool isInHeading = false;
    Declaration last; // overloads below it may leave their comment to it
    for (std::size_t i = begin; i < end; ++i)
    {
        const auto [text, comment, next] = StatementAt(lines, i, column);
        const bool hasBody = next < end && engine::Trim(lines[next]) == "{";
        // Keeps where the statement began, and moves on to its "{" or its last line; the loop's
        // own step then goes past that.
        const std::size_t first = std::exchange(i, hasBody ? next : next - 1);
        if (text.empty()) // an empty line, or a comment alone
        {
            // Comment lines that follow each other make one heading. An empty line, or a comment
            // after code, starts anew.
            if (!isInHeading || comment.empty())
                heading.clear();
            AddLine(heading, comment);
            // An empty line or a comment alone also ends the run of overloads that share a
            // comment.
            last = {};
        }
        isInHeading = text.empty() && !comment.empty();
        if (text.empty())
            continue;
        if (text.starts_with("namespace "))
        {
            // The body is not skipped, so its lines are read as if they stood in the file itself.
            // An unnamed namespace has no space behind the word, doesn't come here, and is passed
            // over with its whole body.
            spaces.push_back(spaces.back() + text.substr(10) + "::");
            continue;
        }
        // Goes to the "}" at the statement's own column; those of inner blocks are deeper.
        while (hasBody && i < end && !(ColumnOf(lines[i]) == column && lines[i].substr(column).starts_with("}")))
            ++i;

        if (const auto parts = CLASS.Find(text); hasBody && parts)
        {
            const std::string name = spaces.back() + std::string((*parts)[2]);
            Class& type = mClasses[name] = {comment, (*parts)[1].starts_with("enum"), {}, {}};
            // "public Node" becomes "Node". Without a space, find gives npos, and npos + 1 is 0,
            // which keeps the whole name.
            for (const std::string& base : SplitList((*parts)[3]))
                type.bases.push_back(base.substr(base.find(' ') + 1));
            // The body's lines, without its braces, are read in the same way one level deeper.
            Read(lines, next + 1, i, column + 4, name);
        }
        else if (text == "}" && spaces.size() > 1)
            spaces.pop_back();
        else if (!text.ends_with("= delete;"))
        {
            Declaration made = DeclarationOf(text, {comment, GroupComment(heading)});
            // Constructors are kept under the one name that scripts' makers are looked up by.
            if (!owner.empty() && !made.names.empty() && made.names[0] == LastWord(owner))
                made.names[0] = MAKER;
            if (comment.empty() && made.names == last.names)
                made.comment = last.comment;
            // Only a comment above, or none, is handed on to the next overload. A remark behind a
            // line speaks of that line alone.
            last = engine::Trim(lines[first]).starts_with("///") || comment.empty() ? made : Declaration();
            // Outside a class the owner is empty, so free functions of all namespaces are together
            // under "", where Describe looks for them.
            mClasses[owner].members.push_back(std::move(made));
        }
    }
}

/// Finds `"Name", &ZoFoo::Other` and functions written only for scripts: `"Name", &Function`, `"Name", [](ZoFoo& foo)`.
void Headers::ReadOffers(std::string_view text)
{
    static const engine::Regex OFFER(
        R"x((?:"(\w+)",|(Maker)\()\s*(?:(?:script::)?pick<[^;]*?>\(\s*)?(?:\+?\[\]|&(?:\w+::)*(\w+)))x");
    std::string_view rest = text;
    while (const auto offer = OFFER.Find(rest))
    {
        const std::string name((*offer)[1].empty() ? (*offer)[2] : (*offer)[1]), function((*offer)[3]);
        rest = rest.substr(static_cast<std::size_t>((*offer)[0].end() - rest.begin()));
        // A lambda's parameters begin right behind the match. A function is looked for by its name
        // in this same text.
        const std::size_t declared = function.empty() ? text.size() - rest.size() : text.find(" " + function + "(");
        if (declared == text.npos)
        {
            mOtherNames[name].insert(function);
            continue;
        }
        // Begins at the "(" of the parameters, so that with the offered name before it
        // DeclarationOf can read it like any function.
        const std::string_view written = text.substr(declared + (function.empty() ? 0 : 1 + function.size()));
        const std::string_view before = text.substr(0, text.size() - rest.size());
        std::string called = CalledIn(written);
        if (called == name) // which is looked for anyway
            called.clear();
        mOffers.push_back({DeclarationOf(name + std::string(written), {CommentAbove(text, declared), ""}),
                           OwnerOf(before), std::move(called)});
    }
}

/// Finds `WrapperClass<ZoDlgFoo, ZoWivelObject>("ZoDialog.ZoDlgFoo").OfComponent<UIFoo>()`.
void Headers::ReadWrappers(std::string_view text)
{
    static const engine::Regex WRAPPER(
        R"x(WrapperClass<(\w+), \w+>\("[\w.]+"\)\s*\.Of(?:Component|Setting)<(?:engine::)?(\w+)>)x");
    while (const auto wrapper = WRAPPER.Find(text))
    {
        // The first wrapper read for a class stays; emplace changes nothing for a later one.
        mComponents.emplace((*wrapper)[1], (*wrapper)[2]);
        text = text.substr(static_cast<std::size_t>((*wrapper)[0].end() - text.begin()));
    }
}

/// The one that a class at that place means.
std::string Headers::FullName(std::string base, std::string space) const
{
    // Template arguments are dropped, since classes are kept without them.
    base.resize(std::min(base.size(), base.find('<')));
    while (!space.empty())
    {
        // Takes one name off the end each time. For "Node" in "engine::ui::Panel" it tries
        // "engine::ui::Node", "engine::Node" and "Node". If none is known, the short name is
        // returned.
        space.resize(space.rfind("::") == space.npos ? 0 : space.rfind("::"));
        if (const std::string full = space + (space.empty() ? "" : "::") + base; mClasses.contains(full))
            return full;
    }
    return base;
}

const Headers::Class* Headers::Find(std::string_view name) const
{
    const auto found = mClasses.find(name);
    return found == mClasses.end() ? nullptr : &found->second;
}

/// First the class's own, then those of its bases.
std::vector<const Headers::Declaration*> Headers::Members(std::string_view className, const std::string& name) const
{
    // The pointers lead into the tables, so they hold only as long as those stay unchanged.
    std::vector<const Declaration*> all;
    const Class* const type = Find(className);
    if (!type)
        return all;
    const auto others = mOtherNames.find(name);
    for (const Declaration& member : type->members)
        for (const std::string& own : member.names)
            if (own == name || (others != mOtherNames.end() && others->second.contains(own)))
                all.push_back(&member);
    for (const std::string& base : type->bases)
        for (const Declaration* member : Members(base, name))
            all.push_back(member);
    return all;
}

Headers::Comment Headers::CommentOf(const Declaration& member, const std::vector<const Declaration*>& all)
{
    const auto hasSameParameters = [&](const Declaration* other)
    { return std::ranges::equal(other->parameters, member.parameters, {}, &Parameter::type, &Parameter::type); };
    // A method without a comment, such as an override, takes that of another with the same
    // parameter types. The class's own come first in the list, then its bases'.
    if (member.comment.IsEmpty())
        for (const Declaration* other : all)
            if (!other->comment.IsEmpty() && hasSameParameters(other))
                return other->comment;
    return member.comment;
}

Headers::Comment Headers::CommentOf(const Offer& offer, const std::string& className, std::size_t count) const
{
    // An offer's own comment goes first. Without one, a function that only passes its call on
    // borrows from the method it calls, if one takes as many parameters as the script gives.
    if (!offer.comment.IsEmpty() || offer.calls.empty())
        return offer.comment;
    const std::vector<const Declaration*> called = Members(className, offer.calls);
    const auto match =
        std::ranges::find(called, count, [](const Declaration* member) { return member->parameters.size(); });
    return match == called.end() ? Comment() : CommentOf(**match, called);
}

Headers::Member Headers::Describe(const std::string& className, const std::string& name, const std::string& self,
                                  const std::vector<std::string>& types) const
{
    const std::vector<const Declaration*> members = Members(className, name), functions = Members("", name);
    // This is what remains if no candidate has the right number of parameters: the first member's
    // comment, and empty names.
    Member found{members.empty() ? Comment() : members[0]->comment, std::vector<std::string>(types.size())};
    int bestScore = -1;
    const auto isBest = [&](const Declaration& declaration, bool hasSelf)
    {
        // The number must fit exactly, with one more where the object itself is a parameter.
        if (declaration.parameters.size() != types.size() + hasSelf)
            return false;
        // One point for each type that is alike. For "int" and "float", an overload with
        // (std::int32_t, float) gets 2 and one with (float, int) gets 0. Since the best starts at
        // -1, even 0 is taken if nothing better comes.
        int score = hasSelf && IsLike(declaration.parameters[0].type, self);
        for (std::size_t i = 0; i < types.size(); ++i)
            score += IsLike(declaration.parameters[i + hasSelf].type, types[i]);
        // On a tie the earlier candidate stays, so members go before offers, and offers before
        // free functions.
        if (score <= bestScore)
            return false;
        bestScore = score;
        for (std::size_t i = 0; i < types.size(); ++i)
            found.parameters[i] = declaration.parameters[i + hasSelf].name;
        return true;
    };
    const auto isOwn = [&](const Offer& offer) { return offer.owner.empty() || offer.owner == LastWord(className); };
    for (const bool hasSelf : {false, true}) // functions may take the object as their first parameter
    {
        // There is no object to pass, so the second round has nothing to look for.
        if (hasSelf && self == "void")
            break;
        for (const Declaration* member : members)
            if (isBest(*member, hasSelf))
                found.comment = CommentOf(*member, members);
        // The names of the parameters come from the offer in any case, but a comment found before
        // is replaced only by one that says something.
        for (const Offer& offer : mOffers)
            if (offer.names[0] == name && isOwn(offer) && isBest(offer, hasSelf))
                if (const Comment comment = CommentOf(offer, className, types.size()); !comment.IsEmpty())
                    found.comment = comment;
        if (name != MAKER)
            for (const Declaration* function : functions)
                if (isBest(*function, hasSelf) && members.empty()) // else only for the names of its parameters
                    found.comment = function->comment;
    }
    // A wrapper without a comment of its own takes the one that its component has for the same
    // name. Its parameter names stay as they were found here.
    if (const auto wrapped = mComponents.find(className); wrapped != mComponents.end() && found.comment.own.empty())
        found.comment.own = Describe(wrapped->second, name, self, types).comment.own;
    return found;
}
