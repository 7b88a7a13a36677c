#pragma once

#include "script/error.h"
#include "script/reference.h"

namespace script
{

template <class T>
struct Stack; // how a kind of value crosses; see stack.h, which calls need

/// A script's function. It keeps the function alive, and is inert once the machine has closed: a call gives the
/// default. Calls need script/state.h.
class Function
{
public:
    Function(std::nullptr_t = nullptr) {}
    explicit Function(engine::Ref<Reference> reference) : mReference(std::move(reference)) {}

    bool IsLive() const { return mReference && mReference->IsLive(); }
    explicit operator bool() const { return IsLive(); }
    /// Two are equal when they stand for the same function of the script, however often it was passed.
    bool operator==(const Function&) const = default;
    /// Lets go of the function; twice is harmless.
    void Dispose() { mReference = nullptr; }

    /// Calls the function. An error in the script, or a result of another kind, is thrown as Error. Several results
    /// come as a std::tuple.
    template <class R = void, class... A>
    R Call(const A&... arguments) const;
    /// Calls the function. An error is logged, and the call gives the default.
    template <class R = void, class... A>
    R TryCall(const A&... arguments) const;

    const engine::Ref<Reference>& GetReference() const { return mReference; }

private:
    engine::Ref<Reference> mReference;
};

} // namespace script
