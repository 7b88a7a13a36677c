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
    Ref<Node> observer; // a node that whoever plays the sequence may move first
    // These are for the client, which offers to skip the sequence.
    bool canSkip = false;
    float skipDelay = 0;
    std::int32_t showData = 0; // 1 shows the player's character, 2 another one

    /// Called when the sequence first stands on an active node, which may be before anybody listens.
    Callback<void(Sequence*)> initialised;
    /// Called once, after the last events. The handler may do anything to the sequence.
    Callback<void(Sequence*)> finished;
    Callback<void(Camera*)> cameraChanged;

    bool IsInitialised() const { return mIsInitialised; }
    bool IsPlaying() const { return mIsPlaying; }
    float RunningTime() const { return mTime; }

    /// Starts the sequence. It goes on after a pause, and begins anew after the end.
    void Play();
    void Pause() { mIsPlaying = false; }
    /// Undoes the events and goes back to the start, without calling `finished`. The active camera stays on.
    void Stop();
    /// Tells the events that have not fired that they won't. Stop is to follow.
    void Skip();
    /// Moves the time on, and runs the events that are due.
    void Step(float seconds);

    Camera* ActiveCamera() const;
    /// Switches to another camera. Null switches all of them off.
    void SwitchTo(Camera* camera);
    /// Lets no camera of the sequence draw this layer.
    void IgnoreLayer(int layer);
    /// Lets the events load now what they need, instead of when they fire.
    void PreloadEffects();

    void Created();
    void Describe(Fields& f) override;

private:
    std::vector<Ref<SequenceEvent>> mEvents; // by time
    Ref<Camera> mActiveCamera;
    float mTime = 0;
    std::uint32_t mStops = 0; // changes with each Stop, so that a step notices when an event has stopped it
    bool mIsInitialised = false, mIsPlaying = false, mIsOver = false;
};

} // namespace engine
