/*
 * Holds the layers, states and transitions of a state machine and makes them ready to run. Resolve
 * works once, after construction or reading: it turns names into indices and hashes, so that
 * whoever runs the layers needn't search, and it throws for names that don't exist. An override
 * has no layers of its own in use; it refers to those of its base and keeps replacement clips by
 * State::number. ClipOf then decides between the replacement and the state's own clip.
 */
#include "engine/animation/controller.h"

#include "engine/assets/assetkind.h"
#include "engine/assets/nosuch.h"
#include "engine/core/fields.h"
#include "engine/core/type.h"

#include <zlib.h>

#include <algorithm>
#include <stdexcept>

namespace engine
{

namespace
{

const auto controllerClass = Register<Controller>("Controller").Base<Object>();
const auto overrideClass = Register<OverrideController>("OverrideController").Base<Controller>();
const auto behaviourClass = Register<StateBehaviour>("StateBehaviour").Base<Object>();
const bool controllerKind = AssetKind::Enter<Controller>("controller", {".controller"});

// Gives the index of the first entry with the name, so a later one of the same name can't be
// reached. The error for an unknown name is built with the list of known ones.
template <class T>
int IndexByName(const std::vector<T>& list, const std::string& name, const char* what)
{
    const auto found = std::ranges::find(list, name, &T::name);
    if (found == list.end())
    {
        std::vector<std::string> known;
        for (const T& one : list)
            known.push_back(one.name);
        throw std::runtime_error(NoSuch(what, name, known));
    }
    return static_cast<int>(found - list.begin());
}

void DescribeBehaviour(Fields& f, Ref<StateBehaviour>& behaviour)
{
    // Only the class name is stored. Reading makes a new object from it, and a class that is no
    // StateBehaviour ends in the same error as an unknown one.
    const Type* type = behaviour ? Type::Of(*behaviour) : nullptr;
    std::string name = type ? type->FullName() : "";
    f(nullptr, name);
    if (!f.IsReading())
        return;
    type = Type::Find(name);
    behaviour = type ? Cast<StateBehaviour>(type->Make()) : nullptr;
    if (!behaviour)
        throw std::runtime_error("there is no state behaviour \"" + name + "\"");
}

bool PlaysPlaceholder(const Controller::State& state, std::string_view name)
{
    // A state with a placeholder answers to that alone: with the placeholder "attack" and the clip
    // "punch", only "attack" finds it.
    return state.placeholder.empty() ? state.clip && state.clip->Name() == name : state.placeholder == name;
}

} // namespace

std::int32_t NameHash(std::string_view name)
{
    // This is the CRC-32 of the bytes, so upper and lower case differ. The cast makes the upper
    // half of the range negative: 0xFFFFFFFF becomes -1.
    return static_cast<std::int32_t>(crc32_z(0, reinterpret_cast<const Bytef*>(name.data()), name.size()));
}

bool StateInfo::Is(std::string_view name) const
{
    const std::int32_t hash = NameHash(name);
    return hash == nameHash || hash == pathHash;
}

void Controller::Parameter::Describe(Fields& f)
{
    f("name", name);
    f("value", value);
    f("clearsItself", clearsItself);
}

void Controller::State::Describe(Fields& f)
{
    f("name", name);
    f("clip", clip);
    f("speed", speed);
    f("placeholder", placeholder);
    f.List("behaviours", behaviours, [&](Ref<StateBehaviour>& behaviour) { DescribeBehaviour(f, behaviour); });
}

void Controller::Condition::Describe(Fields& f)
{
    f("name", name);
    f("value", value);
}

void Controller::Transition::Describe(Fields& f)
{
    f("from", from);
    f("to", to);
    f("when", when);
    f("fade", fade);
    f("after", after);
}

void Controller::Mask::Describe(Fields& f)
{
    f("name", name);
    f("nodes", nodes);
}

void Controller::Layer::Describe(Fields& f)
{
    f("name", name);
    f("mask", mask);
    f("states", states);
    f("transitions", transitions);
}

Controller::Controller(std::vector<Layer> layers, std::vector<Parameter> parameters, std::vector<Mask> masks)
    : mLayers(std::move(layers)), mParameters(std::move(parameters)), mMasks(std::move(masks))
{
    Resolve();
}

void Controller::Resolve()
{
    for (Parameter& parameter : mParameters)
        parameter.hash = NameHash(parameter.name);
    // CrossFader looks up nodes in a mask with a binary search, which needs them sorted.
    for (Mask& mask : mMasks)
        std::ranges::sort(mask.nodes);
    // The count isn't reset between layers: after a layer with 2 states, the next one starts at 2.
    // Overrides use the number as an index, so it must be unique in the whole controller.
    int number = 0;
    for (Layer& layer : mLayers)
    {
        if (layer.states.empty())
            throw std::runtime_error("the layer \"" + layer.name + "\" has no state");
        layer.maskIndex = layer.mask.empty() ? -1 : IndexByName(mMasks, layer.mask, "mask");
        // An `after` of 0 counts as a time too; only negative ones mean none.
        layer.waitsForTimes = std::ranges::any_of(layer.transitions, [](const auto& one) { return one.after >= 0; });
        for (State& state : layer.states)
        {
            state.number = number++;
            state.hash = NameHash(state.name);
            state.pathHash = NameHash(layer.name + "." + state.name);
            state.speedIndex = state.speed.empty() ? -1 : IndexByName(mParameters, state.speed, "parameter");
        }
        for (Transition& transition : layer.transitions)
        {
            // States are looked up in the same layer only, so a transition can't lead into another
            // one. The -1 for an empty `from` keeps it apart from the first state, which has index
            // 0.
            transition.fromIndex = transition.from.empty() ? -1 : IndexByName(layer.states, transition.from, "state");
            transition.toIndex = IndexByName(layer.states, transition.to, "state");
            for (Condition& condition : transition.when)
                condition.index = IndexByName(mParameters, condition.name, "parameter");
        }
    }
}

void Controller::Describe(Fields& f)
{
    f("parameters", mParameters);
    f("masks", mMasks);
    f("layers", mLayers);
    if (f.IsReading())
        Resolve();
}

void OverrideController::Base(Controller* base)
{
    // Asking the given controller for its base goes past another override, whose replacements are
    // not taken over.
    base = base ? base->Base() : nullptr;
    if (mBase.Identity() == base)
        return;
    mBase = base;
    // The clips are stored by the numbers of the old base's states, which mean other states in a
    // new one.
    mClips.clear();
}

void OverrideController::Set(std::string_view placeholder, Clip* clip)
{
    if (!mBase)
        return;
    for (const Layer& layer : mBase->Layers())
        for (const State& state : layer.states)
            if (PlaysPlaceholder(state, placeholder))
            {
                // The list grows only as far as needed: a first replacement for state 4 makes 5
                // places, of which the first 4 stay empty.
                mClips.resize(std::max<std::size_t>(mClips.size(), state.number + 1));
                mClips[state.number] = clip;
            }
}

Clip* OverrideController::Get(std::string_view placeholder) const
{
    if (mBase)
        for (const Layer& layer : mBase->Layers())
            for (const State& state : layer.states)
                if (PlaysPlaceholder(state, placeholder) && state.number < std::ssize(mClips))
                    return mClips[state.number];
    return nullptr;
}

Clip* OverrideController::ClipOf(const State& state) const
{
    // A state past the end of the list, or with an empty place in it, falls back to its own clip.
    return state.number < std::ssize(mClips) && mClips[state.number].Identity() ? mClips[state.number] : state.clip;
}

void OverrideController::Describe(Fields& f)
{
    // No layers are described here. The clips follow the order of the base's states through all
    // layers, so adding a state to the base in the middle shifts what comes after it.
    f("base", mBase);
    f("clips", mClips);
}

} // namespace engine
