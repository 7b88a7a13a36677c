/*
 * Runs the layers of a controller, each a CrossFader with the state it has entered and, during a
 * fade, the one it is leaving. Ready guards the way in: it starts the layers anew when the
 * controller's base has changed or the node was inactive. Update and the animation pass both lead
 * to Run, which follows transitions, moves the times on and may write the pose through the rig.
 * Note collects entries and exits on the way, and Notify hands them to the behaviours at the end.
 */
#include "engine/animation/animator.h"

#include "engine/core/console.h"
#include "engine/core/fields.h"

#include <algorithm>
#include <cmath>

namespace engine
{

namespace
{

const auto animatorClass = Register<Animator>("Animator").Base<Component>();
// The numbers have to match the order of AnimatorCulling, where KeepTime comes second and so is 1.
const bool cullingNames = Enumeration::Enter<AnimatorCulling>({{"AlwaysAnimate", 0}, {"KeepTime", 1}, {"Stop", 2}});

// A NaN that got into a playback's time would stay there, since whatever is added to it gives NaN
// again.
float FiniteOrZero(float number)
{
    return std::isfinite(number) ? number : 0;
}

} // namespace

Animator::Animator() = default;

Animator::~Animator() = default;

void Animator::Controller(engine::Controller* controller)
{
    // Clearing mRunning makes the next Ready restart the layers, even if the same controller is
    // set again.
    mController = controller;
    mRunning = nullptr;
}

bool Animator::IsInitialised() const
{
    return mController && mController->Base() && GetNode() && GetNode()->IsActive();
}

/// Whether the layers can be used. They start anew here when they have to.
bool Animator::Ready()
{
    if (!IsInitialised())
    {
        mRunning = nullptr;
        return false;
    }
    // States, transitions and parameters come from the base, but clips are asked of mController.
    // Different clips over the same base therefore need no restart.
    if (engine::Controller* base = mController->Base(); base != mRunning.Identity())
        Restart(*base);
    return true;
}

// Puts each layer into its state 0, so a layer needs at least one state. mValues keeps the order
// of the base's parameters, because conditions and speeds refer to them by index. The entries
// noted here wait for the next Notify, as a mere question can cause a restart too.
void Animator::Restart(engine::Controller& base)
{
    mRunning = &base;
    mHasPosed = false;
    mValues.clear();
    for (const auto& parameter : base.Parameters())
        mValues.push_back(parameter.value);
    mLayers.resize(base.Layers().size());
    for (int layer = 0; layer < std::ssize(mLayers); ++layer)
    {
        mLayers[layer].Cut(0, mController->ClipOf(StateAt(layer, 0)), 0);
        Note(layer, mLayers[layer].entered, true);
    }
    if (GetNode()->GetScene())
        JoinPass(); // also while disabled: the pass notices when the node is hidden
}

const Controller::State& Animator::StateAt(int layer, int state) const
{
    return mRunning->Layers()[layer].states[state];
}

// Playing

Animator::Place Animator::Find(Id state, int layer)
{
    if (!Ready())
        return {};
    // With ANY_LAYER the lowest layer that has the state wins. A layer number out of range matches
    // nothing and ends at the error line.
    for (int i = 0; i < std::ssize(mLayers); ++i)
    {
        if (layer != i && layer != ANY_LAYER)
            continue;
        const auto& states = mRunning->Layers()[i].states;
        const auto found = std::ranges::find_if(states, [&](const auto& one)
                                                { return one.hash == state.hash || one.pathHash == state.hash; });
        if (found != states.end())
            return {i, static_cast<int>(found - states.begin())};
    }
    const std::string name = state.name.empty() ? std::to_string(state.hash) : std::string(state.name);
    Console::Error("the animator of " + Name() + " has no state " + name + " on layer " + std::to_string(layer));
    return {};
}

void Animator::Play(Id state, int layer, float normalisedTime)
{
    if (const Place place = Find(state, layer); place.layer >= 0)
        Enter(place, FiniteOrZero(normalisedTime), 0);
    // Needed even if no state was found, since Find may have restarted the layers and noted their
    // entries.
    Notify();
}

void Animator::PlayAt(Id state, int layer, float seconds)
{
    CrossFade(state, layer, 0, seconds);
}

void Animator::CrossFade(Id state, int layer, float fadeSeconds, float offsetSeconds)
{
    if (const Place place = Find(state, layer); place.layer >= 0)
    {
        // Turns seconds into rounds of the clip: with a round of 2 seconds, an offset of 0.5
        // starts at 0.25.
        const double round = Playback::RoundOf(mController->ClipOf(StateAt(place.layer, place.state)));
        Enter(place, FiniteOrZero(offsetSeconds) / round, FiniteOrZero(fadeSeconds));
    }
    Notify();
}

void Animator::Enter(Place place, double normalisedTime, float fadeSeconds)
{
    CrossFader& layer = mLayers[place.layer];
    Clip* clip = mController->ClipOf(StateAt(place.layer, place.state));
    // A layer holds two playbacks at most, so a new state pushes out the one being left. If A is
    // fading into B, a fade to C notes that A is left now and B when the new fade ends; a cut
    // notes both at once.
    if (layer.IsFading())
        Note(place.layer, layer.left, false);
    if (fadeSeconds > 0)
        layer.Fade(place.state, clip, normalisedTime, fadeSeconds, mRig);
    else
    {
        Note(place.layer, layer.entered, false);
        layer.Cut(place.state, clip, normalisedTime);
    }
    Note(place.layer, layer.entered, true);
}

// Parameters and questions

float* Animator::FindParameter(Id parameter)
{
    if (!Ready())
        return nullptr;
    const auto& parameters = mRunning->Parameters();
    const auto found = std::ranges::find(parameters, parameter.hash, &engine::Controller::Parameter::hash);
    // The pointer goes into mValues and is good only until the next restart.
    return found == parameters.end() ? nullptr : &mValues[found - parameters.begin()];
}

void Animator::Float(Id parameter, float value)
{
    if (float* stored = FindParameter(parameter); stored && std::isfinite(value))
        *stored = value;
}

float Animator::Float(Id parameter)
{
    const float* stored = FindParameter(parameter);
    return stored ? *stored : 0;
}

int Animator::LayerCount()
{
    return Ready() ? static_cast<int>(mLayers.size()) : 0;
}

const Animator::Playback* Animator::Current(int layer)
{
    // LayerCount also calls Ready. It gives 0 when that fails, so no layer number gets past this
    // check.
    if (layer < 0 || layer >= LayerCount())
        return nullptr;
    const CrossFader& fader = mLayers[layer];
    return fader.IsFading() && mController->ClipOf(StateAt(layer, fader.left.state)) ? &fader.left : &fader.entered;
}

StateInfo Animator::CurrentState(int layer)
{
    const Playback* current = Current(layer);
    return current ? InfoOf(layer, *current) : StateInfo();
}

Clip* Animator::CurrentClip(int layer)
{
    const Playback* current = Current(layer);
    return current ? mController->ClipOf(StateAt(layer, current->state)) : nullptr;
}

float Animator::SpeedOf(int layer, const Playback& playback) const
{
    // The parameter is a factor on the time: at 2, a step of 0.1 seconds counts as 0.2, and at 0
    // the state stands still.
    const int parameter = StateAt(layer, playback.state).speedIndex;
    return parameter < 0 ? 1 : mValues[parameter];
}

StateInfo Animator::InfoOf(int layer, const Playback& playback) const
{
    const auto& state = StateAt(layer, playback.state);
    return {state.hash, state.pathHash, static_cast<float>(playback.time), SpeedOf(layer, playback)};
}

// Updates

void Animator::Update(float seconds)
{
    if (Ready())
        Run(FiniteOrZero(seconds), true);
}

void Animator::Advance(float seconds)
{
    // No return here: Ready fails for an inactive node and clears mRunning, so the states are
    // forgotten even while the component is disabled.
    if (!GetNode()->IsActive())
        LeavePass();
    if (!Ready() || !IsActiveAndEnabled())
        return;
    // Nobody can have seen what was only just shown.
    const bool isWanted = culling == AnimatorCulling::AlwaysAnimate || !mHasPosed || IsOnScreen();
    mHasPosed |= isWanted;
    // When unseen after the first pose, KeepTime still runs but writes nothing, and Stop doesn't
    // run at all.
    if (isWanted || culling != AnimatorCulling::Stop)
        Run(seconds, isWanted);
}

void Animator::Run(float seconds, bool writesPose)
{
    for (int layer = 0; layer < std::ssize(mLayers); ++layer)
    {
        const bool hasMoved = FollowTransitions(layer);
        AdvanceLayer(layer, seconds);
        // A second look lets a state go in the frame in which its time is reached: with a
        // transition after 1, a step from 0.98 to 1.03 is caught now, not one frame late. A layer
        // takes one transition per run at most.
        if (!hasMoved && mRunning->Layers()[layer].waitsForTimes)
            FollowTransitions(layer);
    }
    // Cleared after all layers have looked, so one parameter can move several of them. It is
    // cleared even if no transition used it.
    const auto& parameters = mRunning->Parameters();
    for (std::size_t i = 0; i < parameters.size(); ++i)
        if (parameters[i].clearsItself)
            mValues[i] = 0;
    mIsPoseDue = true;
    if (writesPose)
        WritePose();
    Notify();
}

bool Animator::FollowTransitions(int layer)
{
    CrossFader& fader = mLayers[layer];
    const auto holds = [this](const auto& condition) { return (mValues[condition.index] != 0) == condition.value; };
    for (const auto& transition : mRunning->Layers()[layer].transitions)
    {
        // A transition from any state doesn't apply to the state already entered, or it would
        // restart it in every run while its conditions hold. The exception has no fade of its own:
        // it ends a fade into that state at once, and the state keeps its time.
        const bool isFromAny = transition.fromIndex < 0, isThere = transition.toIndex == fader.entered.state;
        const bool hurries = isFromAny && isThere && fader.IsFading() && transition.fade <= 0;
        const bool applies = isFromAny ? !isThere || hurries : transition.fromIndex == fader.entered.state;
        if (!applies || (transition.after >= 0 && fader.entered.time < transition.after) ||
            !std::ranges::all_of(transition.when, holds))
            continue;
        if (hurries)
        {
            Note(layer, fader.left, false);
            fader.EndFade();
        }
        else
            Enter({layer, transition.toIndex}, 0, transition.fade);
        return true;
    }
    return false;
}

void Animator::AdvanceLayer(int layer, float seconds)
{
    CrossFader& fader = mLayers[layer];
    const auto advance = [&](Playback& playback)
    {
        playback.Use(mController->ClipOf(StateAt(layer, playback.state)));
        playback.Advance(static_cast<double>(seconds) * SpeedOf(layer, playback));
    };
    // During a fade both states move on, each at its own speed, while the fade itself runs on
    // unscaled seconds.
    advance(fader.entered);
    if (!fader.IsFading())
        return;
    advance(fader.left);
    if (fader.AdvanceFade(seconds))
    {
        Note(layer, fader.left, false);
        fader.EndFade();
    }
}

void Animator::WritePose()
{
    mIsPoseDue = false;
    mRig.NoteRests(*GetNode());
    for (std::size_t i = 0; i < mLayers.size(); ++i)
        if (mLayers[i].Moves())
        {
            const auto* mask = mRunning->MaskOf(mRunning->Layers()[i]);
            mLayers[i].Bind(mRig, *GetNode(), mask ? &mask->nodes : nullptr);
        }
    const std::span<vec4> pose = mRig.BeginPose();
    // Goes in layer order, so later layers are laid over earlier ones.
    for (CrossFader& layer : mLayers)
        if (layer.Moves())
            layer.LayOver(pose, mRig);
    mRig.Write(pose);
}

// Behaviours are called when the work is done, since they may do anything to the animator.

void Animator::Note(int layer, const Playback& playback, bool isEntry)
{
    // InfoOf is taken now, so a behaviour gets the time at which the state changed, however late
    // it is told.
    for (const Ref<StateBehaviour>& behaviour : StateAt(layer, playback.state).behaviours)
        mNotices.push_back({behaviour, InfoOf(layer, playback), layer, isEntry});
}

void Animator::Notify()
{
    if (mNotices.empty() || mIsNotifying) // what a behaviour causes waits, so that it can't go on for ever
        return;
    // Keeps the animator in memory if a behaviour drops the last other reference to it.
    const Ref<Animator> keep = this;
    mIsNotifying = true;
    for (const Notice& notice : std::exchange(mNotices, {}))
    {
        if (IsDestroyed() || !notice.behaviour)
            continue;
        try
        {
            if (notice.isEntry)
                notice.behaviour->Entered(*this, notice.info, notice.layer);
            else
                notice.behaviour->Left(*this, notice.info, notice.layer);
        }
        catch (...)
        {
            // One failing behaviour doesn't stop the rest, and mIsNotifying is sure to be reset;
            // left set, it would silence all later notices.
            ReportException();
        }
    }
    mIsNotifying = false;
}

// Life

void Animator::Enabled()
{
    JoinPass();
}

void Animator::Disabled()
{
    // With the node still active, the states are kept and the component stays in the pass. A pose
    // that was put off while unseen is written now, as no pass will do it while disabled.
    if (GetNode()->IsActive())
    {
        if (IsEnabled())
            return;
        mRig.NoteRests(*GetNode()); // something else may move the bones now
        if (mIsPoseDue && Ready())
            WritePose();
        return;
    }
    mRunning = nullptr;
    LeavePass();
}

void Animator::Describe(Fields& f)
{
    f("controller", mController);
    f("culling", culling);
    mRig.Describe(f);
}

void Animator::Dead()
{
    Animated::Dead();
    mRunning = nullptr;
    mLayers.clear();
    // Notices still waiting are dropped, so behaviours don't hear that their states were left.
    mNotices.clear();
    mRig = {};
}

} // namespace engine
