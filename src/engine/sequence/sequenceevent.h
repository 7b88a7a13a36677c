#pragma once

#include "engine/core/node.h"

namespace engine
{

class Clip;
class Sequence;
class TrackTarget;

/// Something that happens in a sequence: it fires at its time, runs for its duration and ends. When a step jumps over
/// it, it does all three at once.
class SequenceEvent : public Component
{
public:
    float time = 0, duration = -1; // seconds; a negative duration lasts until the sequence ends

    /// The node that the event is about: its own, unless content names another.
    Node* Affected() const { return mAffected.Identity() ? mAffected.Get() : GetNode(); }

    // Only the sequence calls these.
    void Reach(Sequence& sequence, float now, bool isLast);
    /// Brings the event back to where it was before it fired.
    void Rewind();
    void Skip();
    virtual void Preload() {}

    void Destroyed() { Rewind(); }
    void Describe(Fields& f) override;

protected:
    virtual void Fire(Sequence&) {}
    /// Called in each step with the seconds since the event fired, at most its duration.
    virtual void Run(float /*seconds*/) {}
    virtual void End() {}
    /// Called after the end, when the sequence is stopped or destroyed.
    virtual void Undo() {}
    /// Called when the sequence is skipped before the event has fired.
    virtual void Skipped() {}

private:
    enum class Stage
    {
        Waiting,
        Running,
        Ended
    };

    Ref<Node> mAffected;
    Stage mStage = Stage::Waiting;
};

/// Switches to the camera on the affected node.
class SequenceCut : public SequenceEvent
{
protected:
    void Fire(Sequence& sequence) override;
};

/// Moves the affected node and those below it by a clip.
class SequenceClip : public SequenceEvent
{
public:
    SequenceClip();
    ~SequenceClip() override;

    Ref<Clip> clip;

    void Describe(Fields& f) override;

protected:
    void Fire(Sequence& sequence) override;
    void Run(float seconds) override;

private:
    std::vector<TrackTarget> mTargets;
};

} // namespace engine
