#pragma once

#include "engine/core/componentcalls.h"
#include "engine/core/object.h"

#include <functional>
#include <string_view>
#include <typeinfo>
#include <variant>
#include <vector>

namespace engine
{

/// What a message to a component carries: nothing, a bool or a text.
using Message = std::variant<std::monostate, bool, std::string>;

/// What the program knows of a class at run time: loading, cloning, messages and scripts work through it.
class Type
{
public:
    struct Operation
    {
        std::string name;
        std::function<void(Object&, const Message&)> run;
    };

    /// The class with that full name, such as "ZoDialog.ZoDlgPanel", in exact case; null when none is registered.
    static const Type* Find(std::string_view fullName);
    /// The exact class of an object; null when it was neither registered nor used with TypeOf.
    static const Type* Of(const Counted& object);
    static const Type* Of(const std::type_info& info);
    static std::vector<const Type*> All();

    /// The name with its namespace, such as "ZoDialog.ZoDlgPanel"; empty when the class isn't registered.
    const std::string& FullName() const { return mFullName; }
    std::string_view Name() const;
    const Type* Base() const { return mBase; }
    const std::type_info& Info() const { return *mInfo; }

    bool Is(const Type& other) const;
    bool IsClassOf(const Counted* object) const { return mIsClassOf(object); }
    bool CanMake() const { return mMake != nullptr; }
    /// Makes an object; null for an abstract class.
    Ref<Object> Make() const { return mMake ? mMake() : nullptr; }

    const ComponentCalls& Calls() const { return mCalls; }
    /// The operation of that name, the class's own or else its base's; null when there is none.
    const Operation* FindOperation(std::string_view name) const;

private:
    template <class T>
    friend const Type& TypeOf();
    template <class T>
    friend class Register;

    explicit Type(const std::type_info& info);
    void Enter(std::string fullName);

    std::string mFullName;
    const std::type_info* mInfo;
    const Type* mBase = nullptr;
    bool (*mIsClassOf)(const Counted*) = nullptr;
    Ref<Object> (*mMake)() = nullptr;
    ComponentCalls mCalls;
    std::vector<Operation> mOperations;
};

template <class T>
const Type& TypeOf()
{
    static const Type* const type = []
    {
        Type* made = new Type(typeid(T)); // types stay for the run
        made->mIsClassOf = [](const Counted* object) { return dynamic_cast<const T*>(object) != nullptr; };
        if constexpr (std::derived_from<T, Object> && std::is_default_constructible_v<T>)
            made->mMake = []() -> Ref<Object> { return engine::Make<T>(); };
        if constexpr (std::derived_from<T, Component>)
            made->mCalls = ComponentCalls::Of<T>();
        return made;
    }();
    return *type;
}

/// Registers a class under the name that content, scripts and messages use. It stands at namespace scope beside the
/// class:
///
///     const auto registered = engine::Register<DlgButton>("DlgButton").Base<DlgObjectSetting>()
///                                 .Operation("OnPress", &DlgButton::OnPress);
template <class T>
class Register
{
public:
    explicit Register(std::string fullName) : mType(const_cast<Type&>(TypeOf<T>()))
    {
        mType.Enter(std::move(fullName));
    }

    template <class B>
    requires std::derived_from<T, B> Register& Base()
    {
        mType.mBase = &TypeOf<B>();
        return *this;
    }

    /// Offers an operation to messages. It takes nothing, a bool or a text; a message that carries another kind doesn't
    /// reach it.
    template <class C>
    Register& Operation(std::string name, void (C::*operation)())
    {
        return Enter(std::move(name), [operation](Object& o, const Message&) { (static_cast<T&>(o).*operation)(); });
    }
    template <class C>
    Register& Operation(std::string name, void (C::*operation)(bool))
    {
        return Enter(std::move(name),
                     [operation](Object& o, const Message& message)
                     {
                         if (const bool* value = std::get_if<bool>(&message))
                             (static_cast<T&>(o).*operation)(*value);
                     });
    }
    template <class C>
    Register& Operation(std::string name, void (C::*operation)(const std::string&))
    {
        return Enter(std::move(name),
                     [operation](Object& o, const Message& message)
                     {
                         if (const std::string* value = std::get_if<std::string>(&message))
                             (static_cast<T&>(o).*operation)(*value);
                     });
    }

private:
    Register& Enter(std::string name, std::function<void(Object&, const Message&)> run)
    {
        mType.mOperations.push_back({std::move(name), std::move(run)});
        return *this;
    }

    Type& mType;
};

/// The members of an enumeration by name, for content and settings.
class Enumeration
{
public:
    using Members = std::vector<std::pair<std::string, std::int32_t>>;

    template <class E>
    static bool Enter(Members members)
    {
        return Enter(typeid(E), std::move(members));
    }
    static const Enumeration* Of(const std::type_info& info);

    const Members& All() const { return mMembers; }
    /// Reads a member's name in exact case, several joined by commas (their bits are combined), or an integer. Blanks
    /// around a name are allowed. Any other text gives false and leaves the value.
    bool Parse(std::string_view text, std::int32_t& value) const;
    /// The member's name, or the number when no member has it.
    std::string Text(std::int32_t value) const;

private:
    static bool Enter(const std::type_info& info, Members members);

    Members mMembers;
};

} // namespace engine
