#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

/// What the sources say of classes: the names of parameters, and the comments. It relies on the house's format: a
/// member stands four columns inside its class, with `///` lines above or `//` behind it. Sentences after `//` above
/// several members are said of all of them, up to the next empty line or the next `//`.
class Headers
{
public:
    struct Parameter
    {
        std::string type, name; // some have no name
    };
    struct Comment
    {
        std::string own, group; // what is said of the member alone, and of its whole group
        bool IsEmpty() const { return own.empty() && group.empty(); }
    };
    struct Declaration
    {
        Comment comment;
        std::vector<std::string> names; // several variables may share a type
        std::vector<Parameter> parameters;
    };
    /// A function written only for scripts.
    struct Offer : Declaration
    {
        std::string owner; // the class that it is offered with, without its namespace
        std::string calls; // the member of that class for which it stands, if any
    };
    struct Class
    {
        std::string comment;
        bool isEnumeration = false;
        std::vector<std::string> bases;
        std::vector<Declaration> members;
    };

    /// Reads all below a folder.
    explicit Headers(const std::string& folder);

    /// By the full name, such as "YELK::Common::Octets"; null when there is none.
    const Class* Find(std::string_view name) const;

    struct Member
    {
        Comment comment;
        std::vector<std::string> parameters; // as many as types were asked for; unknown names are empty
    };
    /// From the declaration whose parameters are most like these types. `self` is the type of the object. A wrapper's
    /// member without a word of its own has that of the component's member.
    Member Describe(const std::string& className, const std::string& name, const std::string& self,
                    const std::vector<std::string>& types) const;

    /// Describe's name for constructors, and for functions that make an object for scripts.
    static constexpr const char* MAKER = "Maker";

private:
    using Lines = std::vector<std::string_view>;

    void Read(const Lines& lines, std::size_t begin, std::size_t end, std::size_t column, const std::string& owner);
    void ReadOffers(std::string_view text);
    void ReadWrappers(std::string_view text);
    std::string FullName(std::string base, std::string space) const;
    std::vector<const Declaration*> Members(std::string_view className, const std::string& name) const;
    /// What is said of a member. An override without a word has that of the operation that it overrides.
    static Comment CommentOf(const Declaration& member, const std::vector<const Declaration*>& all);
    /// The same for a function written for scripts: its own, or that of the member that it calls with so many
    /// arguments.
    Comment CommentOf(const Offer& offer, const std::string& className, std::size_t count) const;

    std::map<std::string, Class, std::less<>> mClasses;       // "" has what stands outside of classes
    std::map<std::string, std::set<std::string>> mOtherNames; // in C++, by those for scripts
    std::vector<Offer> mOffers;
    std::map<std::string, std::string> mComponents; // of dialogs, by the wrappers that scripts get
};
