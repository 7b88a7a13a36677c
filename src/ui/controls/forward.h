#pragma once

#include "engine/core/counted.h"
#include "script/hook.h"

/// Most members of a wrapper only pass a call on to its component. Each of these defines one such member, with its
/// hook, in the wrapper's `.cpp`. `view` names the member that gives the component; while that gives none, an
/// operation does nothing and a question is answered with `fallback`.
///
///     FORWARD(ZoDlgButton, mButton, SetEnable, (bool isEnable, bool setGray), isEnable, setGray)
///     FORWARD_AS(ZoDlgInput, mInput, SetCharacterLimit, (int limit), characterLimit = limit, limit)
///     FORWARD_QUERY(ZoDlgButton, mButton, bool, IsGray, false)
///     FORWARD_PROPERTY(ZoDlgWidget, mWidget, float, alpha, 0)
///
/// What follows the named arguments are the names of the member's parameters.

/// Defines `view` itself, for a header that only declares the component's class.
#define FORWARD_VIEW(Wrapper, view, Component)                                                                         \
    Component* Wrapper::view() const                                                                                   \
    {                                                                                                                  \
        return Wrapped<Component>();                                                                                   \
    }

/// Defines an operation that does something else with the component than call the member of the same name.
#define FORWARD_AS(Wrapper, view, Operation, parameters, action, ...)                                                  \
    void Wrapper::Operation parameters                                                                                 \
    {                                                                                                                  \
        HOOK_VOID(this __VA_OPT__(, ) __VA_ARGS__);                                                                    \
        if (const engine::Ref held_ = view()) /* a callback may release the wrapper */                                 \
            held_->action;                                                                                             \
    }
#define FORWARD(Wrapper, view, Operation, parameters, ...)                                                             \
    FORWARD_AS(Wrapper, view, Operation, parameters, Operation(__VA_ARGS__), __VA_ARGS__)

#define FORWARD_QUERY_AS(Wrapper, view, Result, Query, parameters, answer, fallback, ...)                              \
    Result Wrapper::Query parameters const                                                                             \
    {                                                                                                                  \
        HOOK(this __VA_OPT__(, ) __VA_ARGS__);                                                                         \
        if (auto* const asked_ = view())                                                                               \
            return asked_->answer;                                                                                     \
        return fallback;                                                                                               \
    }
#define FORWARD_QUERY(Wrapper, view, Result, Query, fallback)                                                          \
    FORWARD_QUERY_AS(Wrapper, view, Result, Query, (), Query(), fallback)

/// Defines the reading and the writing half of a property. FORWARD_PROPERTY passes on to a property of the component,
/// FORWARD_FIELD to a plain field.
#define FORWARD_PROPERTY(Wrapper, view, Value, property, fallback)                                                     \
    FORWARD_QUERY(Wrapper, view, Value, property, fallback)                                                            \
    FORWARD(Wrapper, view, property, (Value newValue), newValue)
#define FORWARD_FIELD(Wrapper, view, Value, field, fallback)                                                           \
    FORWARD_QUERY_AS(Wrapper, view, Value, field, (), field, fallback)                                                 \
    FORWARD_AS(Wrapper, view, field, (Value newValue), field = newValue, newValue)
