#pragma once

#include "engine/animation/animated.h"
#include "engine/animation/rig.h"

#include <optional>
#include <string_view>

namespace engine
{

// Requests carry these two along; nothing goes by them.
enum class PlayMode
{
    StopSameLayer = 0
};
enum class QueueMode
{
    PlayNow = 2
};

/// Plays named clips on its node, one at a time. A clip that doesn't loop ends on its last pose, which stays. In
/// content: {"type": "ClipPlayer", "clip": {"asset": ...}, "clips": [{"clip": {"asset": ...}, "name": "open"}]}
class ClipPlayer : public Animated
{
public:
    /// The default clip starts from 0 at each enabling.
    bool playsAutomatically = true;

    /// In place of one of that name.
    void Add(Clip* clip, std::string_view name);
    Clip* Find(std::string_view name) const;
    /// In the order in which they were added.
    std::vector<std::string> Names() const;

    Clip* DefaultClip() const { return mDefault; }
    /// It is added under its own name unless it is there already.
    void DefaultClip(Clip* clip);

    /// False for an unknown name, and while disabled or hidden. A clip that plays runs on; any other stops.
    bool Play(std::string_view name);
    bool Play();
    /// Its time goes back to 0; the pose stays.
    void Stop(std::string_view name);
    void Stop();
    /// Stops, and shows the first pose of the clip that starts by itself, or else was played last.
    void Rewind();
    bool IsPlaying() const;
    bool IsPlaying(std::string_view name) const;

    // The state of a clip on this player; 0 and Once for an unknown name.
    float Length(std::string_view name) const;
    float NormalisedTime(std::string_view name) const;
    void NormalisedTime(std::string_view name, float time);
    /// The clip's own until it is written here.
    engine::WrapMode WrapMode(std::string_view name) const;
    void WrapMode(std::string_view name, engine::WrapMode mode);

    /// Writes the pose of the clip last played, at its present time.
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
    int mLast = NONE; // the entry last played
    bool mIsPlaying = false;
    std::vector<TrackTarget> mTargets; // of its tracks
};

} // namespace engine
