#pragma once

#include "engine/animation/animated.h"
#include "engine/animation/rig.h"

#include <optional>
#include <string_view>

namespace engine
{

/// Plays named clips on its node, one at a time. A clip that doesn't loop ends on its last pose, which stays. In
/// content: {"type": "ClipPlayer", "clip": {"asset": ...}, "clips": [{"clip": {"asset": ...}, "name": "open"}]}
class ClipPlayer : public Animated
{
public:
    /// Plays the default clip from its start each time the component is enabled.
    bool playsAutomatically = true;

    /// Adds a clip under a name. It takes the place of one that has the name already.
    void Add(Clip* clip, std::string_view name);
    Clip* Find(std::string_view name) const;
    /// The names of the clips, in the order in which they were added.
    std::vector<std::string> Names() const;

    Clip* DefaultClip() const { return mDefault; }
    /// Sets the default clip. It is added under its own name unless it is there already.
    void DefaultClip(Clip* clip);

    /// Plays a clip and stops any other. One that plays already runs on. False for an unknown name, and while the
    /// component is disabled or its node inactive.
    bool Play(std::string_view name);
    /// Plays the default clip.
    bool Play();
    /// Stops a clip and sets its time back to 0. The nodes stay as they are.
    void Stop(std::string_view name);
    void Stop();
    /// Stops, and shows the first pose: of the default clip when it plays automatically, otherwise of the clip played
    /// last.
    void Rewind();
    bool IsPlaying() const;
    /// The name of the clip that plays; empty when none does.
    std::string Playing() const;
    bool IsPlaying(std::string_view name) const;

    // These ask for a clip of this player by its name. An unknown name gives 0, or Once.
    float Length(std::string_view name) const;
    float NormalisedTime(std::string_view name) const;
    void NormalisedTime(std::string_view name, float time);
    /// Whether the clip repeats. It is the clip's own mode until another one is set here.
    engine::WrapMode WrapMode(std::string_view name) const;
    void WrapMode(std::string_view name, engine::WrapMode mode);

    /// Moves the nodes as the clip played last has them at its present time.
    void Sample();

    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;

protected:
    void Advance(float seconds) override;
    void Dead() override;

private:
    struct Entry
    {
        Ref<Clip> clip;
        std::string name;
        double time = 0; // normalised
        std::optional<engine::WrapMode> wrapMode = {};

        bool Loops() const { return wrapMode.value_or(clip->wrapMode) == engine::WrapMode::Loop; }
        void Describe(Fields& f);
    };
    static constexpr int NONE = -1;

    int IndexOf(std::string_view name) const;
    int DefaultIndex() const;
    bool PlayEntry(int index);
    void Choose(int index);

    std::vector<Entry> mEntries;
    Ref<Clip> mDefault;
    int mLast = NONE; // the clip played last
    bool mIsPlaying = false;
    std::vector<TrackTarget> mTargets; // what its tracks move
};

} // namespace engine
