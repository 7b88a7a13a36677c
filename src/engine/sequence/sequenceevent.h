#pragma once

#include "engine/core/node.h"

namespace engine
{

class Clip;
class Sequence;
class TrackTarget;

/// Something that happens in a sequence: it fires at its time, runs for its duration and ends. A step that jumps over
/// it does all three.
class SequenceEvent : public Component
{
public:
    float time = 0, duration = 0; // seconds; a negative duration lasts to the sequence's end

    /// Its own node, unless content names another.
    Node* Affected() const { return mAffected.Identity() ? mAffected.Get() : GetNode(); }

    // For the sequence.
    void Reach(Sequence& sequence, float now, bool isLast);
    /// As before it fired.
    void Rewind();
    virtual void Preload() {}

    void Destroyed() { Rewind(); }
    void Describe(Fields& f) override;

protected:
    virtual void Fire(Sequence&) {}
    /// Seconds since it fired, up to its duration.
    virtual void Run(float /*seconds*/) {}
    virtual void End() {}
    /// After its end, when the sequence is stopped or goes.
    virtual void Undo() {}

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

/// Goes over to the camera on the affected node.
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
