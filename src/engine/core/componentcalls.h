/*
 * Finds out at compile time which callbacks a component class T has, and turns them into a table
 * of plain function pointers. ComponentCalls::Of<T>() tests T for each known name and stores a
 * small function that casts the Component back to T and calls the member. An entry stays null
 * where T has no such member, so whoever uses the table tests the entry first, as
 * Component::Settle does. A component keeps just a pointer to its table, which therefore has to
 * outlive it.
 */
#pragma once

#include <concepts>

namespace engine
{

// Declarations are enough here: the table has only pointers to functions that take these types by
// reference or pointer, and Steps by value stands in a mere declaration.
class Component;
class RenderTexture;
class Scene;
class Steps;

/// The callbacks that a component class has. A class simply declares the members it needs, such as `void Late();`. They
/// must be public: a private callback is a compile error.
struct ComponentCalls
{
    using Call = void (*)(Component&);

    Call created = nullptr; // once, when it first stands on an active node, even if it is disabled
    Call enabled = nullptr; // each time it becomes enabled and active
    Call first = nullptr;   // once, before the first EachFrame or Late
    Call eachFrame = nullptr;
    Call late = nullptr;      // after EachFrame, steps and animation
    Call afterLate = nullptr; // when everything stands where it will be drawn
    // Settle runs it only for a component that was running, so one that never got enabled on an
    // active node doesn't get this call from there.
    Call disabled = nullptr;
    Call destroyed = nullptr;
    Call parentChanging = nullptr;
    Call parentChanged = nullptr; // on the node and all below it
    Call childrenChanged = nullptr;
    Call quitting = nullptr;
    Call aboutToBeDrawn = nullptr;
    Call gui = nullptr;
    void (*paused)(Component&, bool) = nullptr;
    void (*focused)(Component&, bool) = nullptr;
    void (*sceneLoaded)(Component&, Scene&) = nullptr;
    void (*image)(Component&, RenderTexture* source, RenderTexture* destination) = nullptr;

    template <class T>
    static constexpr ComponentCalls Of();
};

/// Runs the steps that a component's `First` has returned.
void StartFirstSteps(Component& component, Steps steps);

// Makes the concept Names##Name, which is true when T has a member of that name. Both##Name
// inherits from T and from the decoy. If T has a Late, even a private one, &BothLate<T>::Late
// could mean two members, the expression is invalid and NamesLate<T> is true. If T has none, the
// decoy's Late is found and the concept is false. Because Both##Name derives from T, a class that
// lacks one of these callbacks can't be final.
#define ENGINE_COMPONENT_CALL(Name)                                                                                    \
    struct Decoy##Name                                                                                                 \
    {                                                                                                                  \
        void Name();                                                                                                   \
    };                                                                                                                 \
    template <class T>                                                                                                 \
    struct Both##Name : T, Decoy##Name                                                                                 \
    {                                                                                                                  \
    };                                                                                                                 \
    template <class T>                                                                                                 \
    concept Names##Name = !requires                                                                                    \
    {                                                                                                                  \
        &Both##Name<T>::Name;                                                                                          \
    };

// Finds a member whether it is public or not: with a decoy of the same name beside it, the name is ambiguous.
ENGINE_COMPONENT_CALL(Created)
ENGINE_COMPONENT_CALL(Enabled)
ENGINE_COMPONENT_CALL(First)
ENGINE_COMPONENT_CALL(EachFrame)
ENGINE_COMPONENT_CALL(Late)
ENGINE_COMPONENT_CALL(AfterLate)
ENGINE_COMPONENT_CALL(Disabled)
ENGINE_COMPONENT_CALL(Destroyed)
ENGINE_COMPONENT_CALL(ParentChanging)
ENGINE_COMPONENT_CALL(ParentChanged)
ENGINE_COMPONENT_CALL(ChildrenChanged)
ENGINE_COMPONENT_CALL(Quitting)
ENGINE_COMPONENT_CALL(AboutToBeDrawn)
ENGINE_COMPONENT_CALL(Gui)
ENGINE_COMPONENT_CALL(Paused)
ENGINE_COMPONENT_CALL(Focused)
ENGINE_COMPONENT_CALL(SceneLoaded)
ENGINE_COMPONENT_CALL(Image)
#undef ENGINE_COMPONENT_CALL

template <class T>
constexpr ComponentCalls ComponentCalls::Of()
{
    ComponentCalls calls;
// Fills one entry. &T::Name is valid for a single public member, also an inherited one. It is
// invalid for a missing, a private or an overloaded member, and Names##Name then tells the missing
// one, which leaves null, from the others, which stop the build. The lambda captures nothing, so
// it turns into a plain function pointer. Its static_cast checks nothing at run time: the table of
// T fits only objects that are a T.
#define ENGINE_FILL_CALL(member, Name, parameters, arguments)                                                          \
    if constexpr (requires(T & t) { &T::Name; })                                                                       \
        calls.member = [] parameters { static_cast<T&>(component).Name arguments; };                                   \
    else                                                                                                               \
        static_assert(!Names##Name<T>, "the callback " #Name " must be public, and there may be only one");

    // For a T with `void Created();` this line stores a function that does
    // static_cast<T&>(component).Created().
    ENGINE_FILL_CALL(created, Created, (Component & component), ())
    ENGINE_FILL_CALL(enabled, Enabled, (Component & component), ())
    ENGINE_FILL_CALL(eachFrame, EachFrame, (Component & component), ())
    ENGINE_FILL_CALL(late, Late, (Component & component), ())
    ENGINE_FILL_CALL(afterLate, AfterLate, (Component & component), ())
    ENGINE_FILL_CALL(disabled, Disabled, (Component & component), ())
    ENGINE_FILL_CALL(destroyed, Destroyed, (Component & component), ())
    ENGINE_FILL_CALL(parentChanging, ParentChanging, (Component & component), ())
    ENGINE_FILL_CALL(parentChanged, ParentChanged, (Component & component), ())
    ENGINE_FILL_CALL(childrenChanged, ChildrenChanged, (Component & component), ())
    ENGINE_FILL_CALL(quitting, Quitting, (Component & component), ())
    ENGINE_FILL_CALL(aboutToBeDrawn, AboutToBeDrawn, (Component & component), ())
    ENGINE_FILL_CALL(gui, Gui, (Component & component), ())
    ENGINE_FILL_CALL(paused, Paused, (Component & component, bool value), (value))
    ENGINE_FILL_CALL(focused, Focused, (Component & component, bool value), (value))
    ENGINE_FILL_CALL(sceneLoaded, SceneLoaded, (Component & component, Scene & scene), (scene))
    ENGINE_FILL_CALL(image, Image, (Component & component, RenderTexture * source, RenderTexture * destination),
                     (source, destination))
#undef ENGINE_FILL_CALL

    if constexpr (requires(T & t) {
                      {
                          // First stands apart from the macro because its result matters. When it
                          // returns void it is simply called. When it returns Steps, the result
                          // goes through StartFirstSteps to Component::Start, so the steps run on
                          // as a sequence of that component. Both tests call it without arguments,
                          // so a First that needs one ends at the static_assert.
                          t.First()
                          } -> std::same_as<void>;
                  })
        calls.first = [](Component& component) { static_cast<T&>(component).First(); };
    else if constexpr (requires(T & t) { t.First(); })
        calls.first = [](Component& component) { StartFirstSteps(component, static_cast<T&>(component).First()); };
    else
        static_assert(!NamesFirst<T>, "the callback First must be public");
    return calls;
}

} // namespace engine
