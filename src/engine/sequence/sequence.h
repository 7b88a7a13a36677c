#pragma once

#include "engine/core/node.h"

namespace engine
{

class Camera;
class SequenceEvent;

/// The timeline of a cut-scene, on the root of its node tree. Its events are the SequenceEvent components at and below
/// that node. Time moves only through Step. Of the cameras below it only the active one is on.
///
///     {"type": "Sequence", "length": 6, "startCamera": {"node": "Wide"}, "canSkip": true},
///     {"type": "SequenceClip", "affected": {"node": "Wide"}, "clip": {"asset": ...}, "duration": 4},
///     {"type": "SequenceCut", "time": 4, "affected": {"node": "Close"}}
class Sequence : public Component
{
public:
    Sequence();
    ~Sequence() override;

    float length = 0; // seconds
    Ref<Camera> startCamera;
    Ref<Node> observer; // whoever plays it may put this node somewhere else first
    // For whoever offers to skip it.
    bool canSkip = false;
    float skipDelay = 0;
    std::int32_t showData = 0; // 1 the player's, 2 another character's

    /// When it first stands on an active node, which may be before anybody listens.
    Callback<void(Sequence*)> initialised;
    /// Once, after the last events. The handler may do anything to the sequence.
    Callback<void(Sequence*)> finished;
    Callback<void(Camera*)> cameraChanged;

    bool IsInitialised() const { return mIsInitialised; }
    bool IsPlaying() const { return mIsPlaying; }
    float RunningTime() const { return mTime; }

    /// Goes on after a pause, and begins anew after the end.
    void Play();
    void Pause() { mIsPlaying = false; }
    /// Undoes the events and goes back to the start, without `finished`. The camera stays on.
    void Stop();
    void Step(float seconds);

    Camera* ActiveCamera() const;
    /// None switches all off.
    void SwitchTo(Camera* camera);
    void IgnoreLayer(int layer);
    /// Lets the events load now what they would load when they fire.
    void PreloadEffects();

    void Created();
    void Describe(Fields& f) override;

private:
    std::vector<Ref<SequenceEvent>> mEvents; // by time
    Ref<Camera> mActiveCamera;
    float mTime = 0;
    std::uint32_t mStops = 0; // tells a step that an event has stopped it
    bool mIsInitialised = false, mIsPlaying = false, mIsOver = false;
};

} // namespace engine
