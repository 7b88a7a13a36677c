#pragma once

#include "script/classes/member.h"

/// Offers a class to scripts. One file beside the class, `zofoo.lua.cpp`, with a line for each member; nothing else is
/// there for scripts. It costs nothing until a script first names the class.
///
///     #include "foundation/zofoo.h"
///     #include "script/class.h"
///
///     namespace
///     {
///
///     void DescribeZoFoo(script::Members<ZoFoo>& c)
///     {
///         c.Constructor<const std::string&>(); // ZoFoo("name"); only where scripts may create
///         c.Operation("Load", &ZoFoo::Load);   // foo:Load(path); for class-wide ones ZoFoo.Load(path)
///         c.Operation("Play", &ZoFoo::Play, script::Default(1.0f, false)); // the last two may be left out
///         c.Operation("Find", script::pick<int>(&ZoFoo::Find)); // one of several forms, tried in this order
///         c.Operation("Find", script::pick<const std::string&>(&ZoFoo::Find));
///         c.Operation("Half", [](ZoFoo& foo) { return foo.Size() / 2; });
///
///         // float& and the like go in, and come back after the result; the third parameter only comes back.
///         c.Operation("Trace", &ZoFoo::Trace, script::Out<3>());
///
///         c.Property("Layer", &ZoFoo::Layer, &ZoFoo::Layer); // foo.Layer = foo.Layer + 1
///         c.Property("Size", &ZoFoo::Size);                  // read-only
///         c.Field("id", &ZoFoo::id);                         // a variable; class-wide ones too
///         c.Constant("LARGEST", 64);
///     }
///     const script::Class<ZoFoo> zoFooClass("ZoFoo", DescribeZoFoo); // the name that engine::Register uses
///
///     const script::Enumeration<ZoFooKind> zoFooKinds("ZoFoo.Kind"); // with the names of engine::Enumeration
///     const script::CallbackName zoFooDone("ZoFoo.Done");            // ZoFoo.Done(f) is f
///
///     } // namespace
///
/// Members of offered base classes work on derived objects by themselves. What may cross: see stack.h. Objects derive
/// from engine::Counted, managers from engine::Watched, and any other class is a record that is copied. Headers of the
/// classes in the signatures must be included. Files of a room are compiled together: name all after the class, as
/// here.
namespace script
{

namespace detail
{

template <class Self, class R, class... A>
struct Signature
{
};

template <class T, class C, class R, class... A>
Signature<T, R, A...> SignatureOf(R (C::*)(A...));
template <class T, class C, class R, class... A>
Signature<T, R, A...> SignatureOf(R (C::*)(A...) const);
template <class T, class R, class... A>
Signature<void, R, A...> SignatureOf(R (*)(A...));
/// A function whose first parameter is the object counts as one of its operations.
template <class T, class R, class C, class... A>
requires std::derived_from<T, std::remove_const_t<C>> Signature<T, R, A...> SignatureOf(R (*)(C&, A...));
template <class T, class F>
requires std::is_class_v<F>
auto SignatureOf(F function) -> decltype(SignatureOf<T>(+function));

template <class... A>
void TakeEvent(engine::Event<A...>&);
template <class R>
concept IsEvent = std::is_lvalue_reference_v<R> && requires(R value)
{
    TakeEvent(value);
};

template <class... O>
struct Options
{
    static Default<> DefaultsOf() { return Default<>(); }
    static Out<> OutsOf() { return {}; }
};
template <class... D, class... O>
struct Options<Default<D...>, O...>
{
    static Default<D...> DefaultsOf(const Default<D...>& defaults, const O&...) { return defaults; }
    static auto OutsOf(const Default<D...>&, const O&... others) { return Options<O...>::OutsOf(others...); }
};
template <int... N, class... O>
struct Options<Out<N...>, O...>
{
    static auto DefaultsOf(const Out<N...>&, const O&... others) { return Options<O...>::DefaultsOf(others...); }
    static Out<N...> OutsOf(const Out<N...>& outs, const O&...) { return outs; }
};

template <class F, class Defaults, class Outs, class Self, class R, class... A>
Member* MakeForm(F function, Defaults defaults, Outs, Signature<Self, R, A...>)
{
    return new Form<F, Defaults, Outs, Self, R, A...>(function, defaults);
}

} // namespace detail

/// What the descriptions of classes and of mere constants have in common.
class MemberList
{
public:
    explicit MemberList(ClassInfo& info) : mInfo(info) {}

    template <class V>
    void Constant(const char* name, V value)
    {
        Enter(
            name, Member::Use::CONSTANT, [value] { return value; }, detail::Signature<void, V>());
    }

    /// An operation that works on Lua's stack itself and returns the number of its results. It may throw.
    void Raw(const char* name, int (*run)(lua_State*));

protected:
    template <class F, class Signature, class... O>
    void Enter(const char* name, Member::Use use, F function, Signature signature, const O&... options)
    {
        using Options = detail::Options<O...>;
        Enter(name, use,
              detail::MakeForm(function, Options::DefaultsOf(options...), Options::OutsOf(options...), signature));
    }
    void Enter(const char* name, Member::Use use, Member* member);

    ClassInfo& mInfo;
};

/// The members of a class, as its description lists them.
template <class T>
class Members : public MemberList
{
public:
    using MemberList::MemberList;

    template <class... A, class... O>
    void Constructor(O... options)
    {
        const auto make = [](A... arguments)
        {
            if constexpr (HoldingOf<T>() == Holding::COUNTED)
                return engine::Make<T>(std::forward<A>(arguments)...);
            else
                return T(std::forward<A>(arguments)...);
        };
        Enter("", Member::Use::CONSTRUCTOR, make, detail::Signature<void, decltype(make(std::declval<A>()...)), A...>(),
              options...);
    }

    /// A function that makes the object in the constructor's place.
    template <class F, class... O>
    void Maker(F function, O... options)
    {
        Add("", Member::Use::CONSTRUCTOR, function, options...);
    }

    template <class F, class... O>
    void Operation(const char* name, F function, O... options)
    {
        Add(name, Member::Use::OPERATION, function, options...);
    }

    template <class C, class R>
    void Property(const char* name, R (C::*get)() const)
    {
        Add(name, Member::Use::GETTER, get);
    }
    /// An event that the getter gives can be changed by scripts: foo.OnMove = foo.OnMove + f
    template <class C, class R>
    void Property(const char* name, R (C::*get)())
    {
        Add(name, Member::Use::GETTER, get);
        if constexpr (detail::IsEvent<R>)
            Enter(
                name, Member::Use::SETTER, [get](T& object, const Given<R>& value) { (object.*get)() = value; },
                detail::Signature<T, void, const Given<R>&>());
    }
    template <class R>
    void Property(const char* name, R (*get)())
    {
        Add(name, Member::Use::CLASS_GETTER, get);
        if constexpr (detail::IsEvent<R>)
            Enter(
                name, Member::Use::CLASS_SETTER, [get](const Given<R>& value) { get() = value; },
                detail::Signature<void, void, const Given<R>&>());
    }
    template <class C, class R, class D, class S, class V>
    void Property(const char* name, R (C::*get)() const, S (D::*set)(V))
    {
        Property(name, get);
        WriteOnly(name, set);
    }
    template <class C, class R, class D, class S, class V>
    void Property(const char* name, R (C::*get)(), S (D::*set)(V))
    {
        Property(name, get);
        WriteOnly(name, set);
    }
    template <class R, class S, class V>
    void Property(const char* name, R (*get)(), S (*set)(V))
    {
        Property(name, get);
        WriteOnly(name, set);
    }
    template <class C, class R, class S>
    requires std::is_class_v<S>
    void Property(const char* name, R (C::*get)() const, S set)
    {
        Property(name, get);
        Add(name, Member::Use::SETTER, set);
    }
    /// A property may also have functions written for it: [](ZoFoo& foo) { ... }, [](ZoFoo& foo, int value) { ... }
    template <class G>
    requires std::is_class_v<G>
    void Property(const char* name, G get) { Add(name, Member::Use::GETTER, get); }
    template <class G, class S>
    requires std::is_class_v<G>
    void Property(const char* name, G get, S set)
    {
        Add(name, Member::Use::GETTER, get);
        Add(name, Member::Use::SETTER, set);
    }

    template <class C, class S, class V>
    void WriteOnly(const char* name, S (C::*set)(V))
    {
        Add(name, Member::Use::SETTER, set);
    }
    template <class S, class V>
    void WriteOnly(const char* name, S (*set)(V))
    {
        Add(name, Member::Use::CLASS_SETTER, set);
    }

    template <class C, class V>
    void Field(const char* name, V C::*field)
    {
        Enter(name, Member::Use::GETTER, field, detail::Signature<T, V&>());
        if constexpr (!std::is_const_v<V>)
            Enter(
                name, Member::Use::SETTER, [field](T& object, const Given<V>& value) { object.*field = value; },
                detail::Signature<T, void, const Given<V>&>());
    }
    template <class V>
    void Field(const char* name, V* variable)
    {
        Enter(
            name, Member::Use::CLASS_GETTER, [variable]() -> V& { return *variable; }, detail::Signature<void, V&>());
        if constexpr (!std::is_const_v<V>)
            Enter(
                name, Member::Use::CLASS_SETTER, [variable](const Given<V>& value) { *variable = value; },
                detail::Signature<void, void, const Given<V>&>());
    }

private:
    template <class V>
    using Given = std::remove_cvref_t<V>;

    template <class F, class... O>
    void Add(const char* name, Member::Use use, F function, const O&... options)
    {
        Enter(name, use, function, decltype(detail::SignatureOf<T>(function))(), options...);
    }
};

/// Offers a class. Make one at namespace scope, as shown above.
template <class T>
class Class
{
public:
    using Describe = void (*)(Members<T>&);

    Class(const char* fullName, Describe describe)
    {
        infoOf<T>.describe = [](ClassInfo& info)
        {
            Members<T> members(info);
            sDescribe(members);
        };
        sDescribe = describe;
        Offer(infoOf<T>, fullName);
    }

private:
    static inline Describe sDescribe;
};

/// An enumeration under its full name, with the members that engine::Enumeration has for it.
template <class E>
class Enumeration : ClassInfo
{
public:
    explicit Enumeration(const char* fullName) : ClassInfo{&typeid(E), Holding::RECORD}
    {
        describe = [](ClassInfo& info)
        {
            if (const engine::Enumeration* names = engine::Enumeration::Of(*info.type))
                for (const auto& [name, value] : names->All())
                    MemberList(info).Constant(name.c_str(), value);
        };
        Offer(*this, fullName);
    }
};

/// The name of a kind of callback: scripts may write YELK.GLinkClient.IOCallback(f) where f alone would do.
class CallbackName : ClassInfo
{
public:
    explicit CallbackName(const char* fullName);
};

/// A class that only has constants.
class Constants : ClassInfo
{
public:
    using List = void (*)(MemberList&);

    Constants(const char* fullName, List list);

private:
    List mList;
};

} // namespace script
