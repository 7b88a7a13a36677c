#pragma once

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <string_view>
#include <type_traits>
#include <typeinfo>

/// One line at the start of an operation lets a script function run after, before or instead of it:
///
///     bool ZoBundle::Open(int mode) { HOOK(this, mode); ... }
///     void ZoBundle::Close() { HOOK_VOID(this); ... }
///
/// Class-wide operations leave out `this`; those that wait across frames need hooksteps.h. Constructors, templates,
/// plain stored values and operations that return a unique_ptr carry none.
namespace script
{

/// An argument of a hooked operation: `this` by its value, a parameter by its address.
struct Argument
{
    template <class T>
    Argument(T& parameter)
        : value(const_cast<void*>(static_cast<const volatile void*>(&parameter))), type(&typeid(T)), size(sizeof(T))
    {
    }
    template <class T>
    Argument(T* const&& self) : value(const_cast<void*>(static_cast<const void*>(self))), type(&typeid(T)), size(0)
    {
    }
    void* value;
    const std::type_info* type;
    std::size_t size;
};

/// Reads the result of a script that ran instead of the body. A result of another kind leaves the value as it is.
void TakeResult(const Argument& value);
/// The object that such a script has given as its result, or null.
void* TakeObject(const std::type_info& type);

/// The result of a script that ran instead of the body. It turns into whatever the operation returns.
struct Result
{
    template <class T>
    operator T() const
    {
        T value{};
        TakeResult(value);
        return value;
    }
};
struct ResultReference
{
    template <class T>
    operator T&() const
    {
        if (void* object = TakeObject(typeid(T)))
            return *static_cast<T*>(object);
        static std::remove_const_t<T> value;
        value = std::remove_const_t<T>{};
        TakeResult(value);
        return value;
    }
};

/// A place where scripts can change an operation. It enters itself into the list of all hooks.
struct Hook
{
    Hook(std::string_view signature, std::atomic<bool>& hasFix, int kind, const std::type_info& owner,
         bool isPolymorphic, bool isConst);
    std::string_view signature; // the compiler's text for a function inside the operation
    std::atomic<bool>& hasFix;
    int kind;                    // HookedCall::Kind
    const std::type_info& owner; // the class of `this`; void for a class-wide operation
    bool isPolymorphic;
    bool isConst;                  // the operation, which leaves its object as it is
    struct Fixes* fixes = nullptr; // once it has had one
    Hook* next;
    static Hook* first;
};

template <class Operation>
inline constinit std::atomic<bool> hasFixFor{false}; // they lie side by side, away from the rest
template <class Operation>
inline Hook hookOf{Operation::Signature(),
                   hasFixFor<Operation>,
                   Operation::Kind(),
                   typeid(typename Operation::Owner),
                   std::is_polymorphic_v<typename Operation::Owner>,
                   std::is_const_v<typename Operation::Owner>};

// Only their types are asked for.
template <class T, class... A>
T* OwnerOf(T* const&& self, A&&...);
template <class... A>
void* OwnerOf(const A&...);

class HookedCall
{
public:
    HookedCall() = default;
    HookedCall(const HookedCall&) = delete;
    HookedCall& operator=(const HookedCall&) = delete;
    ~HookedCall()
    {
        if (mKept) [[unlikely]]
            Finish();
    }
    enum Kind
    {
        PLAIN = 0,
        OVERRIDES = 1,
        NO_RESULT = 2
    };
    /// When a fix runs its function. Scripts use these numbers. BASE is the operation that this one overrides.
    enum When
    {
        AFTER = 1,
        BEFORE = 2,
        INSTEAD = 3,
        AFTER_BASE = 8,
        BEFORE_BASE = 16
    };
    /// Runs what a fix wants before the body. Gives INSTEAD, AFTER_BASE or BEFORE_BASE, or 0 when the body has to run.
    [[gnu::cold]] int Enter(Hook& hook, std::initializer_list<Argument> arguments);
    [[gnu::cold]] void RunScript();

private:
    [[gnu::cold]] void Finish() noexcept; // the script that runs after the body, unless the body threw

    struct Kept* mKept = nullptr; // what the script needs that runs later
};

} // namespace script

// What an operation does with the answer of Enter() follows in braces.
#define ENTER_HOOK_(kind, ...)                                                                                         \
    using HookOwner_ = std::remove_pointer_t<decltype(script::OwnerOf(__VA_ARGS__))>;                                  \
    struct Operation_                                                                                                  \
    {                                                                                                                  \
        using Owner [[maybe_unused]] = HookOwner_;                                                                     \
        static constexpr int Kind() { return kind; }                                                                   \
        static constexpr std::string_view Signature() { return __PRETTY_FUNCTION__; }                                  \
    };                                                                                                                 \
    script::HookedCall hookedCall_;                                                                                    \
    if (script::hasFixFor<Operation_>.load(std::memory_order_relaxed)) [[unlikely]]                                    \
        switch (hookedCall_.Enter(script::hookOf<Operation_>, {__VA_ARGS__}))

#define HOOK_(kind, result, ...)                                                                                       \
    ENTER_HOOK_(kind, __VA_ARGS__)                                                                                     \
    {                                                                                                                  \
    case script::HookedCall::INSTEAD:                                                                                  \
        return result;                                                                                                 \
    }                                                                                                                  \
    static_assert(true)

#define HOOK(...) HOOK_(script::HookedCall::PLAIN, script::Result{}, __VA_ARGS__)
#define HOOK_VOID(...) HOOK_(script::HookedCall::NO_RESULT, , __VA_ARGS__)
#define HOOK_REF(...) HOOK_(script::HookedCall::PLAIN, script::ResultReference{}, __VA_ARGS__)

/// For an operation that overrides another one, which `base` calls: HOOK_OVER(ZoBase::Bar(a), this, a);
/// A test finds overrides that use HOOK instead.
#define HOOK_OVER(base, ...)                                                                                           \
    ENTER_HOOK_(script::HookedCall::OVERRIDES, __VA_ARGS__)                                                            \
    {                                                                                                                  \
    case script::HookedCall::INSTEAD:                                                                                  \
        return script::Result{};                                                                                       \
    case script::HookedCall::AFTER_BASE:                                                                               \
        base;                                                                                                          \
        hookedCall_.RunScript();                                                                                       \
        return script::Result{};                                                                                       \
    case script::HookedCall::BEFORE_BASE:                                                                              \
        return base;                                                                                                   \
    }                                                                                                                  \
    static_assert(true)

#define HOOK_OVER_VOID(base, ...)                                                                                      \
    ENTER_HOOK_(script::HookedCall::OVERRIDES | script::HookedCall::NO_RESULT, __VA_ARGS__)                            \
    {                                                                                                                  \
    case script::HookedCall::INSTEAD:                                                                                  \
        return;                                                                                                        \
    case script::HookedCall::AFTER_BASE:                                                                               \
        base;                                                                                                          \
        hookedCall_.RunScript();                                                                                       \
        return;                                                                                                        \
    case script::HookedCall::BEFORE_BASE:                                                                              \
        base;                                                                                                          \
        return;                                                                                                        \
    }                                                                                                                  \
    static_assert(true)
