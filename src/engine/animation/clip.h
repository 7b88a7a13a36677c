#pragma once

#include "engine/assets/asset.h"
#include "engine/core/math.h"

#include <vector>

namespace engine
{

enum class Channel
{
    Position,
    Rotation,
    Euler, // a rotation whose keys are angles, so that it may go round and round
    Scale,
    Field // a float of a component
};

enum class WrapMode
{
    Once,
    Loop
};

/// One value over time, straight from key to key. Two keys at the same time make a step.
struct Track
{
    std::string node; // "A/B" below the animated node; empty for that node itself
    Channel channel = Channel::Position;
    std::vector<float> times; // rising; empty: the same times as the track before
    std::vector<vec4> values; // one for each time; a rotation is x, y, z, w
    /// For a field: the class of the component and the name in its description, "alpha" or "color.a".
    std::string component = {}, field = {};

    bool IsRotation() const { return channel == Channel::Rotation || channel == Channel::Euler; }
    void Describe(Fields& f);
};

/// Moves the nodes below an animated one. Several players may share a clip, since each keeps its own time. In content,
/// "x.anim":
///
///     {"isLooping": true, "wrapMode": "Loop", "tracks": [
///         {"node": "Arm", "channel": "Euler", "times": [0, 2], "values": [0, 0, 0,  0, 360, 0]},
///         {"channel": "Field", "component": "Light", "field": "intensity", "values": [1, 0]}]}
class Clip : public Asset
{
public:
    bool isLooping = false;             // whether it repeats in an animator
    WrapMode wrapMode = WrapMode::Once; // whether it repeats in a ClipPlayer or a cut-scene

    Clip() = default;
    /// Throws for tracks whose times and values don't fit together. A length of 0 stands for the time of the last key.
    Clip(std::string name, float length, std::vector<Track> tracks = {});

    float Length() const { return mLength; }
    const std::vector<Track>& Tracks() const { return mTracks; }

    /// The seconds into the clip at a normalised time. A clip that loops starts again after 1, any other stays at its
    /// end.
    float SecondsAt(double normalisedTime, bool loops) const;
    /// Calls `take(index of the track, value)` for every track. Rotations come as unit quaternions.
    template <class F>
    void Sample(float seconds, F&& take) const
    {
        Between keys;
        for (std::size_t i = 0, count = mTracks.size(); i < count; ++i)
        {
            const Track& track = mTracks[i];
            if (!track.times.empty())
                keys = Locate(track.times, seconds);
            const vec4& before = track.values[keys.before];
            const vec4 value = before + (track.values[keys.after] - before) * keys.share;
            if (track.channel == Channel::Rotation)
                take(i, glm::normalize(value));
            else
                take(i, track.channel == Channel::Euler ? FromAngles(value) : value);
        }
    }

    void Describe(Fields& f) override;

private:
    struct Between
    {
        std::size_t before = 0, after = 0;
        float share = 0;
    };
    static Between Locate(const std::vector<float>& times, float seconds);
    static vec4 FromAngles(const vec4& degrees);
    void Prepare();

    float mLength = 0;
    std::vector<Track> mTracks;
};

inline vec4 AsKey(const quat& rotation)
{
    return {rotation.x, rotation.y, rotation.z, rotation.w};
}

inline quat AsRotation(const vec4& key)
{
    return {key.w, key.x, key.y, key.z};
}

} // namespace engine
