#pragma once

#include "engine/animation/clip.h"

#include <string_view>

namespace engine
{

class Animator;

/// The hash by which states and parameters are named.
std::int32_t NameHash(std::string_view name);

/// What an animator tells of a layer's state; all 0 where there is none.
struct StateInfo
{
    std::int32_t nameHash = 0;
    std::int32_t pathHash = 0; // of "Layer.state"
    float normalisedTime = 0;  // keeps counting: 2.25 is a quarter into the third round
    float speed = 0;

    /// By name or by path.
    bool Is(std::string_view name) const;
};

/// Listens to a state of a controller. Content names it by its registered class.
class StateBehaviour : public Object
{
public:
    /// When the fade into the state begins.
    virtual void Entered(Animator&, const StateInfo&, int /*layer*/) {}
    /// When the fade out of it has ended.
    virtual void Left(Animator&, const StateInfo&, int /*layer*/) {}
};

/// The layers, states and transitions that an animator runs. In content, "x.controller":
///
///     {"parameters": [{"name": "Stop", "clearsItself": true}, {"name": "Pace", "value": 1}],
///      "layers": [{"name": "Base",
///                  "states": [{"name": "idle"}, {"name": "spin", "clip": {"asset": "..."}, "speed": "Pace"}],
///                  "transitions": [{"to": "idle", "when": [{"name": "Stop"}], "fade": 0.2}]}]}
class Controller : public Asset
{
public:
    /// A float, or a bool as 0 and 1.
    struct Parameter
    {
        std::string name;
        float value = 0;
        bool clearsItself = false; // false again after the next update

        std::int32_t hash = 0;
        void Describe(Fields& f);
    };
    struct State
    {
        std::string name;
        Ref<Clip> clip = {};
        std::string speed = {};       // the parameter that multiplies it, if any
        std::string placeholder = {}; // the name by which an override finds it; else that of its clip
        std::vector<Ref<StateBehaviour>> behaviours = {};

        std::int32_t hash = 0, pathHash = 0;
        int speedIndex = -1, number = 0; // the number counts through all layers
        void Describe(Fields& f);
    };
    struct Condition
    {
        std::string name;
        bool value = true;

        int index = 0;
        void Describe(Fields& f);
    };
    struct Transition
    {
        std::string from, to; // from none: from any other state
        std::vector<Condition> when = {};
        float fade = 0;   // seconds
        float after = -1; // the normalised time to be reached, unless negative

        int fromIndex = -1, toIndex = 0;
        void Describe(Fields& f);
    };
    struct Mask
    {
        std::string name;
        std::vector<std::string> nodes; // the paths that a layer may write

        void Describe(Fields& f);
    };
    struct Layer
    {
        std::string name;
        std::vector<State> states;                // the first is the default
        std::vector<Transition> transitions = {}; // the first that fits is taken
        std::string mask = {};

        int maskIndex = -1;
        bool waitsForTimes = false;
        void Describe(Fields& f);
    };

    Controller() = default;
    /// Fills in the hashes and indices; throws for a name that nothing has.
    Controller(std::vector<Layer> layers, std::vector<Parameter> parameters = {}, std::vector<Mask> masks = {});

    const std::vector<Layer>& Layers() const { return mLayers; }
    const std::vector<Parameter>& Parameters() const { return mParameters; }
    /// Null for a layer that may write everything.
    const Mask* MaskOf(const Layer& layer) const { return layer.maskIndex < 0 ? nullptr : &mMasks[layer.maskIndex]; }

    /// The controller whose layers run: this one, or the base of an override.
    virtual Controller* Base() { return this; }
    virtual Clip* ClipOf(const State& state) const { return state.clip; }

    void Describe(Fields& f) override;

private:
    void Resolve();

    std::vector<Layer> mLayers;
    std::vector<Parameter> mParameters;
    std::vector<Mask> mMasks;
};

/// Another controller with some of its clips replaced.
class OverrideController : public Controller
{
public:
    Controller* Base() override { return mBase; }
    /// Of another override it takes the base. A new base starts without replacements.
    void Base(Controller* base);

    /// Every state that plays the placeholder plays the clip, at once and from where it stands; none takes that back.
    /// An unknown name is ignored.
    void Set(std::string_view placeholder, Clip* clip);
    /// The replacement; none when there is none.
    Clip* Get(std::string_view placeholder) const;

    Clip* ClipOf(const State& state) const override;
    void Describe(Fields& f) override;

private:
    Ref<Controller> mBase;
    std::vector<Ref<Clip>> mClips; // by the number of the state
};

} // namespace engine
