#pragma once

#include "engine/animation/clip.h"

#include <string_view>

namespace engine
{

class Animator;

/// The hash of the name of a state or parameter.
std::int32_t NameHash(std::string_view name);

/// What an animator tells of the state that a layer is in. All fields are 0 when there is none.
struct StateInfo
{
    std::int32_t nameHash = 0;
    std::int32_t pathHash = 0; // the hash of "Layer.state"
    float normalisedTime = 0;  // 1 for each time through the clip: 2.25 is a quarter into the third time
    float speed = 0;

    /// Whether the state has this name, alone or as "Layer.state".
    bool Is(std::string_view name) const;
};

/// Listens to a state of a controller. Content gives the registered class.
class StateBehaviour : public Object
{
public:
    /// Called when the fade into the state begins.
    virtual void Entered(Animator&, const StateInfo&, int /*layer*/) {}
    /// Called when the fade out of the state has ended.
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
    /// A value that scripts set and transitions ask for. It is a float, or a bool as 0 and 1.
    struct Parameter
    {
        std::string name;
        float value = 0;
        bool clearsItself = false; // it is set to 0 after each update

        std::int32_t hash = 0;
        void Describe(Fields& f);
    };
    struct State
    {
        std::string name;
        Ref<Clip> clip = {};
        std::string speed = {};       // the name of the parameter that multiplies the speed, if any
        std::string placeholder = {}; // the name by which an override replaces the clip; empty for the clip's own name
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
        std::string from, to; // an empty `from` stands for any other state
        std::vector<Condition> when = {};
        float fade = 0;   // seconds
        float after = -1; // the normalised time that must be reached first; negative for none

        int fromIndex = -1, toIndex = 0;
        void Describe(Fields& f);
    };
    struct Mask
    {
        std::string name;
        std::vector<std::string> nodes; // their paths

        void Describe(Fields& f);
    };
    struct Layer
    {
        std::string name;
        std::vector<State> states;                // the layer starts in the first one
        std::vector<Transition> transitions = {}; // the first one that fits is taken
        std::string mask = {};

        int maskIndex = -1;
        bool waitsForTimes = false;
        void Describe(Fields& f);
    };

    Controller() = default;
    /// Checks the names and fills in the hashes and indices. A name that doesn't exist throws.
    Controller(std::vector<Layer> layers, std::vector<Parameter> parameters = {}, std::vector<Mask> masks = {});

    const std::vector<Layer>& Layers() const { return mLayers; }
    const std::vector<Parameter>& Parameters() const { return mParameters; }
    /// The mask of a layer; null when it may move everything.
    const Mask* MaskOf(const Layer& layer) const { return layer.maskIndex < 0 ? nullptr : &mMasks[layer.maskIndex]; }

    /// The controller whose layers run: this one, or the base of an override.
    virtual Controller* Base() { return this; }
    /// The clip that a state plays.
    virtual Clip* ClipOf(const State& state) const { return state.clip; }

    void Describe(Fields& f) override;

private:
    void Resolve();

    std::vector<Layer> mLayers;
    std::vector<Parameter> mParameters;
    std::vector<Mask> mMasks;
};

/// A controller that runs the layers of another one, its base, with some of the clips replaced.
class OverrideController : public Controller
{
public:
    Controller* Base() override { return mBase; }
    /// Sets the base. For another override, that one's base is taken. A new base starts without replacements.
    void Base(Controller* base);

    /// Replaces a clip by the name of its placeholder. States that play it go on at the same place. Null brings the old
    /// clip back, and an unknown name is ignored.
    void Set(std::string_view placeholder, Clip* clip);
    /// The clip that replaces this placeholder; null when there is none.
    Clip* Get(std::string_view placeholder) const;

    Clip* ClipOf(const State& state) const override;
    void Describe(Fields& f) override;

private:
    Ref<Controller> mBase;
    std::vector<Ref<Clip>> mClips; // the replacements by the number of their state
};

} // namespace engine
