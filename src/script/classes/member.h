#pragma once

#include "script/stack.h"

#include <memory>
#include <tuple>
#include <utility>

/// How one operation of a class is called from Lua: its arguments read, its result pushed, without a generic value in
/// between. Class<T> makes these.
namespace script
{

/// What error texts and the choice between forms know of a parameter.
struct ParameterInfo
{
    bool (*fits)(lua_State*, int index);
    std::string (*kind)();
    const Crossing* crossing;
};

/// An operation, getter, setter or constructor; one form of it where there are several.
struct Member
{
    enum class Use : std::uint8_t
    {
        OPERATION,
        GETTER,
        SETTER,
        CLASS_GETTER,
        CLASS_SETTER,
        CONSTANT,
        CONSTRUCTOR
    };

    /// Returns the number of results. Exceptions reach the caller.
    int (*run)(lua_State*, const Member&) = nullptr;
    const ParameterInfo* parameters = nullptr;
    const Crossing* result = nullptr;
    std::uint8_t count = 0;    // parameters that scripts pass, the object included
    std::uint8_t required = 0; // of these
    std::uint8_t first = 1;    // where they stand
    bool hasObject = false;    // scripts write a colon before its name
    Use use = Use::OPERATION;
    std::string_view name{};
    const ClassInfo* owner = nullptr;
};

/// The members of a class as they were listed.
struct Description
{
    /// One name, with all forms of the operation.
    struct Entry
    {
        std::string_view name;
        Member::Use use;
        std::vector<const Member*> forms;
    };
    std::vector<std::unique_ptr<Entry>> entries; // scripts keep addresses of these
};
/// Pushes the function by which scripts call an entry.
void PushEntry(lua_State* L, const Description::Entry& entry);

/// Values for the last parameters, for scripts that leave them out.
template <class... D>
struct Default
{
    explicit constexpr Default(D... given) : values(given...) {}
    std::tuple<D...> values;
};

/// The parameters, counted from 1, that only carry a value out. Other references to values go in and come back out.
template <int... N>
struct Out
{
};

/// Chooses between overloaded operations by the kinds of the parameters: pick<int, float>(&ZoFoo::Bar).
template <class... A>
struct Pick
{
    template <class R, class C>
    constexpr auto operator()(R (C::*operation)(A...)) const
    {
        return operation;
    }
    template <class R, class C>
    constexpr auto operator()(R (C::*operation)(A...) const) const
    {
        return operation;
    }
    template <class R>
    constexpr auto operator()(R (*operation)(A...)) const
    {
        return operation;
    }
};
template <class... A>
inline constexpr Pick<A...> pick;

namespace detail
{

/// An argument on its way into an operation.
template <class A>
struct Argument
{
    using Value = std::remove_cvref_t<A>;
    static constexpr bool COMES_BACK = std::is_lvalue_reference_v<A> && !std::is_const_v<std::remove_reference_t<A>>;

    Argument() = default;
    Argument(lua_State* L, int index) : value(Stack<Value>::Read(L, index)) {}
    template <class D>
    explicit Argument(const D& given) : value(given)
    {
    }

    A Pass()
    {
        if constexpr (std::is_reference_v<A>)
            return static_cast<A>(value);
        else
            return std::move(value);
    }
    void PushBack(lua_State* L) const { Stack<Value>::Push(L, value); }
    static constexpr ParameterInfo INFO{&Stack<Value>::Fits, &Stack<Value>::Kind, &crossingOf<Value>};

    Value value{};
};

/// Objects and records by reference: the one that the script holds.
template <class A>
requires(Object<std::remove_cvref_t<A>> ||
         (Record<std::remove_cvref_t<A>> && std::is_reference_v<A>)) struct Argument<A>
{
    using Value = std::remove_cvref_t<A>;
    static constexpr bool COMES_BACK = false;

    Argument(lua_State* L, int index) : value(ObjectAt<Value>(L, index))
    {
        if (!value)
            ThrowWrongObject(L, index, infoOf<Value>);
    }
    A Pass() { return static_cast<A>(*value); }
    static bool Fits(lua_State* L, int index) { return ObjectAt<Value>(L, index); }
    static constexpr ParameterInfo INFO{&Fits, &Stack<Value*>::Kind, &crossingOf<Value>};

    Value* value;
};

/// A class, given by its table.
template <>
struct Argument<const engine::Type&> : Argument<const engine::Type*>
{
    Argument(lua_State* L, int index) : Argument<const engine::Type*>(L, index)
    {
        if (!value)
            ThrowWrongKind(L, index, "class");
    }
    const engine::Type& Pass() const { return *value; }
};

template <class R>
int PushResult(lua_State* L, R&& result)
{
    using Value = std::remove_cvref_t<R>;
    if constexpr (Object<Value>)
        Stack<Value*>::Push(L, const_cast<Value*>(&result));
    else
        Stack<Value>::Push(L, result);
    return 1;
}

template <class P>
int PushBack(lua_State* L, const P& argument)
{
    if constexpr (P::COMES_BACK)
        argument.PushBack(L);
    return P::COMES_BACK;
}

/// What an operation answers for an object that was destroyed: 0, false or none.
template <class R>
int PushNothing(lua_State* L)
{
    if constexpr (std::is_void_v<R>)
        return 0;
    else if constexpr (std::is_arithmetic_v<std::remove_cvref_t<R>> || std::is_enum_v<std::remove_cvref_t<R>>)
        Stack<std::remove_cvref_t<R>>::Push(L, {});
    else
        lua_pushnil(L);
    return 1;
}

/// F is called with Self (or void) and the parameters A.
template <class F, class Defaults, class Outs, class Self, class R, class... A>
struct Form : Member
{
    Form(F given, Defaults defaultValues) : function(given), defaults(std::move(defaultValues))
    {
        run = &Run;
        parameters = INFOS;
        count = COUNT;
        required = COUNT - DEFAULTS;
        hasObject = HAS_SELF;
        if constexpr (!std::is_void_v<R>)
            result = &crossingOf<std::remove_cvref_t<R>>;
    }

    F function;
    Defaults defaults;

private:
    static constexpr bool HAS_SELF = !std::is_void_v<Self>;
    static constexpr int DEFAULTS = std::tuple_size_v<decltype(Defaults::values)>;

    /// The object's own list or map, not one made for the call.
    static constexpr bool GivesView()
    {
        if constexpr (HAS_SELF)
            if (HoldingOf<Self>() == Holding::RECORD)
                return false;
        return std::is_lvalue_reference_v<R> && sizeof...(A) == 0 && IsContainer<R>;
    }

    template <int... N>
    static constexpr bool IsOut(Out<N...>, int parameter)
    {
        return ((N == parameter) || ...);
    }
    /// How many parameters a script passes before this one, the object included.
    static constexpr int Place(int parameter)
    {
        int place = HAS_SELF;
        for (int i = 0; i < parameter; ++i)
            place += !IsOut(Outs(), i + 1);
        return place;
    }
    static constexpr int COUNT = Place(sizeof...(A));

    template <std::size_t I, class P>
    static P Read(lua_State* L, const Form& form)
    {
        constexpr int PLACE = Place(I);
        if constexpr (IsOut(Outs(), I + 1))
            return P();
        else
        {
            const int index = form.first + PLACE;
            if constexpr (PLACE >= COUNT - DEFAULTS)
                if (lua_isnone(L, index) || (lua_isnil(L, index) && !P::INFO.fits(L, index)))
                    return P(std::get<PLACE - (COUNT - DEFAULTS)>(form.defaults.values));
            return P(L, index);
        }
    }

    static int Run(lua_State* L, const Member& member)
    {
        if constexpr (GivesView())
        {
            engine::Counted* owner = nullptr;
            if constexpr (HAS_SELF)
            {
                if (!ObjectAt<Self>(L, 1))
                    ThrowWrongObject(L, 1, infoOf<Self>);
                owner = HeldAt(L, 1)->object;
            }
            NewRecord(L, View{owner, &member, &ViewCalls<R, &Source>::CALLS});
            return 1;
        }
        return Run(L, static_cast<const Form&>(member), std::index_sequence_for<A...>());
    }
    template <std::size_t... I>
    static int Run(lua_State* L, const Form& form, std::index_sequence<I...>)
    {
        Self* self = nullptr;
        if constexpr (HAS_SELF)
        {
            self = ObjectAt<Self>(L, form.first);
            if (!self) [[unlikely]]
                ThrowWrongObject(L, form.first, infoOf<Self>);
            if constexpr (HoldingOf<Self>() == Holding::COUNTED)
                if (self->IsDestroyed()) [[unlikely]]
                    return PushNothing<R>(L);
        }
        return Finish(L, form.function, self, Read<I, Argument<A>>(L, form)...);
    }
    static int Finish(lua_State* L, const F& function, Self* self, Argument<A>... arguments)
    {
        int results = 0;
        if constexpr (std::is_void_v<R>)
            Call(function, self, arguments...);
        else
            results = PushResult<R>(L, Call(function, self, arguments...));
        return (results + ... + PushBack(L, arguments));
    }
    /// As std::invoke, which takes the compiler longer.
    static R Call(const F& function, Self* self, Argument<A>&... arguments)
    {
        if constexpr (std::is_member_object_pointer_v<F>)
            return self->*function;
        else if constexpr (std::is_member_pointer_v<F>)
            return (self->*function)(arguments.Pass()...);
        else if constexpr (HAS_SELF)
            return function(*self, arguments.Pass()...);
        else
            return function(arguments.Pass()...);
    }

    /// For views of what this getter gives.
    static const std::remove_cvref_t<R>* Source(const View& view)
    {
        const F& getter = static_cast<const Form*>(view.source)->function;
        if constexpr (!HAS_SELF)
            return &std::invoke(getter);
        else if constexpr (HoldingOf<Self>() == Holding::COUNTED)
            return view.owner ? &std::invoke(getter, static_cast<Self&>(*view.owner)) : nullptr;
        else
        {
            engine::Watched* manager = static_cast<engine::Watched::Watch&>(*view.owner).object;
            return manager ? &std::invoke(getter, static_cast<Self&>(*manager)) : nullptr;
        }
    }

    template <class... P>
    static constexpr auto Infos()
    {
        std::array<ParameterInfo, COUNT + 1> infos{};
        std::size_t next = 0;
        if constexpr (HAS_SELF)
            infos[next++] = Argument<Self&>::INFO;
        int parameter = 0;
        [[maybe_unused]] const auto add = [&](const ParameterInfo& info)
        {
            if (!IsOut(Outs(), ++parameter))
                infos[next++] = info;
        };
        (add(Argument<P>::INFO), ...);
        return infos;
    }
    static constexpr auto INFO_ARRAY = Infos<A...>();
    static constexpr const ParameterInfo* INFOS = INFO_ARRAY.data();
};

} // namespace detail
} // namespace script
