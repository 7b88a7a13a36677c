#pragma once

#include "engine/animation/animated.h"
#include "engine/animation/controller.h"
#include "engine/animation/crossfader.h"

namespace engine
{

/// What an animator does while no camera sees a renderer below its node.
enum class AnimatorCulling
{
    AlwaysAnimate,
    KeepTime, // the states run on, but the nodes are not moved
    Stop
};

/// Runs a controller and poses the nodes below its own. While it is disabled it stands still; when its node turns
/// inactive it forgets its states and parameters. Until it is initialised, calls do nothing and questions give 0.
class Animator : public Animated
{
public:
    /// A state or parameter, by its name or its NameHash. A state may also be called "Layer.state".
    struct Id
    {
        std::int32_t hash;
        std::string_view name; // for the error line, where it is known

        Id(std::int32_t hash) : hash(hash) {}
        Id(std::string_view name) : hash(NameHash(name)), name(name) {}
        Id(const char* name) : Id(std::string_view(name)) {}
        Id(const std::string& name) : Id(std::string_view(name)) {}
    };
    /// Stands for the first layer that has the state.
    static constexpr int ANY_LAYER = -1;

    AnimatorCulling culling = AnimatorCulling::KeepTime;

    Animator();
    ~Animator() override;

    engine::Controller* Controller() const { return mController; }
    /// Sets the controller. All layers and parameters start anew.
    void Controller(engine::Controller* controller);
    /// Whether it has a controller and its node is active. The component may be disabled.
    bool IsInitialised() const;

    // Each of these starts the state anew. Questions give the new state at once, and the pose follows with the next
    // update.
    void Play(Id state, int layer = ANY_LAYER, float normalisedTime = 0);
    void PlayAt(Id state, int layer, float seconds);
    void CrossFade(Id state, int layer, float fadeSeconds, float offsetSeconds = 0);

    // The controller's parameters. An unknown name is 0, and setting it does nothing; nor does a number that is not
    // finite. Transitions look at them in the next update.
    void Bool(Id parameter, bool value) { Float(parameter, value); }
    void Float(Id parameter, float value);
    bool Bool(Id parameter) { return Float(parameter) != 0; }
    float Float(Id parameter);

    /// Moves all layers on and writes the pose at once, even when nobody sees it or the component is disabled.
    void Update(float seconds);

    int LayerCount();
    /// The state that a layer is in. During a fade it is the one being left, unless that has no clip.
    StateInfo CurrentState(int layer);
    /// The clip of that state; may be null.
    Clip* CurrentClip(int layer);

    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;

protected:
    void Advance(float seconds) override;
    void Dead() override;

private:
    using Playback = CrossFader::Playback;
    struct Place
    {
        int layer = -1, state = -1;
    };
    struct Notice
    {
        Ref<StateBehaviour> behaviour;
        StateInfo info;
        int layer;
        bool isEntry;
    };

    bool Ready();
    void Restart(engine::Controller& base);
    const engine::Controller::State& StateAt(int layer, int state) const;
    Place Find(Id state, int layer);
    float* FindParameter(Id parameter);
    const Playback* Current(int layer);
    float SpeedOf(int layer, const Playback& playback) const;
    StateInfo InfoOf(int layer, const Playback& playback) const;

    void Enter(Place place, double normalisedTime, float fadeSeconds);
    void Run(float seconds, bool writesPose);
    bool FollowTransitions(int layer);
    void AdvanceLayer(int layer, float seconds);
    void WritePose();
    void Note(int layer, const Playback& playback, bool isEntry);
    void Notify();

    Ref<engine::Controller> mController;
    Ref<engine::Controller> mRunning; // the controller whose layers these are; null when they must start anew
    std::vector<CrossFader> mLayers;
    std::vector<float> mValues;
    Rig mRig;
    bool mHasPosed = false;  // a pass has posed the nodes since the layers started
    bool mIsPoseDue = false; // the layers moved on while nobody looked
    bool mIsNotifying = false;
    std::vector<Notice> mNotices;
};

} // namespace engine
