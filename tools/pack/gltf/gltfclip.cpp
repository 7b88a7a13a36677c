/*
 * Turns one glTF animation into the JSON of a clip: a length and a list of tracks, each for one
 * channel of one node. ImportClip walks the channels, and ImportTrack reads, mirrors and checks
 * the keys of each. One of three functions then writes the keys out by the sampler's
 * interpolation, adding more where a straight line would stray from the file's motion. The checks
 * must come before these functions, which index the values without looking.
 */
#include "tools/pack/gltf/gltffile.h"

#include "engine/animation/clip.h"

#include <algorithm>

using engine::Channel;
using engine::Track;
using engine::vec4;
using nlohmann::json;

namespace
{

// Clips go straight from key to key, so steps, curves and wide turns get more keys.
constexpr float CURVE_KEYS_A_SECOND = 60, MOST_CURVE_KEYS = 600;
constexpr float WIDEST_TURN = 0.5f; // radians

void AddKey(Track& track, float time, const vec4& value)
{
    track.times.push_back(time);
    track.values.push_back(value);
}

// Every time after the first gets two keys, the old value and then the new one, so the jump takes
// no time. Times 0 and 1 with values a and b become (0, a), (1, a), (1, b).
void AddSteps(Track& track, const std::vector<float>& times, const std::vector<vec4>& values)
{
    for (std::size_t i = 0; i < times.size(); ++i)
    {
        if (i > 0)
            AddKey(track, times[i], values[i - 1]);
        AddKey(track, times[i], values[i]);
    }
}

void AddLines(Track& track, const std::vector<float>& times, const std::vector<vec4>& values)
{
    for (std::size_t i = 0; i < times.size(); ++i)
    {
        AddKey(track, times[i], values[i]);
        // The last key has nothing after it, and positions and scales already move in straight
        // lines.
        if (i + 1 == times.size() || !track.IsRotation())
            continue;
        const engine::quat from = glm::normalize(engine::AsRotation(values[i]));
        const engine::quat to = glm::normalize(engine::AsRotation(values[i + 1]));
        // The angle between two rotations is twice the arc cosine of their dot product. The
        // absolute value is there because q and -q are the same rotation, and the minimum keeps
        // rounding above 1 from giving NaN. A turn of 1.2 radians makes ceil(2.4) = 3 parts, so
        // two keys go between; equal rotations make 0 parts and add none.
        const float parts = std::ceil(2 * std::acos(std::min(std::abs(glm::dot(from, to)), 1.0f)) / WIDEST_TURN);
        for (float part = 1; part < parts; ++part)
            AddKey(track, std::lerp(times[i], times[i + 1], part / parts),
                   engine::AsKey(engine::Slerp(from, to, part / parts)));
    }
}

/// Adds a curve. Each of its keys has three values: the slope before the key, the value itself, and the slope after it.
void AddCurve(Track& track, const std::vector<float>& times, const std::vector<vec4>& values)
{
    for (std::size_t i = 0; i < times.size(); ++i)
    {
        // From here key[0] is the value, key[1] the slope after it, key[2] the slope before the
        // next key and key[3] the next value.
        const vec4* key = &values[3 * i + 1];
        AddKey(track, times[i], *key);
        // For the last key the span is 0, so the loop below doesn't run and key[2] and key[3]
        // aren't read past the end.
        const float span = i + 1 < times.size() ? times[i + 1] - times[i] : 0;
        const float parts = std::min(std::round(span * CURVE_KEYS_A_SECOND), MOST_CURVE_KEYS);
        for (float part = 1; part < parts; ++part)
        {
            const float t = part / parts, rest = 1 - t;
            // A cubic Hermite curve. Slopes are per second, hence the factor span. Halfway, it
            // gives half of each value plus an eighth of the span times the difference of the
            // slopes.
            AddKey(track, std::lerp(times[i], times[i + 1], t),
                   rest * rest * ((1 + 2 * t) * key[0] + t * span * key[1]) +
                       t * t * ((1 + 2 * rest) * key[3] - rest * span * key[2]));
        }
    }
}

Channel ChannelNamed(const std::string& path)
{
    if (path == "translation")
        return Channel::Position;
    if (path == "rotation")
        return Channel::Rotation;
    if (path == "scale")
        return Channel::Scale;
    throw std::runtime_error("the " + path + " of a node can't be animated");
}

Track ImportTrack(const GltfFile& file, const tinygltf::AnimationChannel& channel,
                  const tinygltf::AnimationSampler& sampler)
{
    Track track{file.PathOf(channel.target_node), ChannelNamed(channel.target_path), {}, {}};
    const std::vector<double> stored = file.Numbers(sampler.input, 1);
    const std::vector<float> times(stored.begin(), stored.end());
    std::vector<vec4> values = file.Vectors(sampler.output, track.IsRotation() ? 4 : 3);
    // Mirroring only flips signs, so it suits the slopes of a curve as well as its values. Scales
    // run along the node's own axes and stay as they are.
    if (track.channel != Channel::Scale)
        std::ranges::transform(values, values.begin(), track.IsRotation() ? MirroredRotation : MirroredPoint);

    const bool isCurve = sampler.interpolation == "CUBICSPLINE";
    if (times.empty() || !std::ranges::is_sorted(times) || values.size() != times.size() * (isCurve ? 3 : 1))
        throw std::runtime_error("the times and values for \"" + track.node + "\" don't fit together");
    if (isCurve)
        AddCurve(track, times, values);
    else if (sampler.interpolation == "STEP")
        AddSteps(track, times, values);
    else if (sampler.interpolation == "LINEAR")
        AddLines(track, times, values);
    else
        throw std::runtime_error("there is no interpolation " + sampler.interpolation);
    return track;
}

} // namespace

json ImportClip(const GltfFile& file, const tinygltf::Animation& animation)
{
    std::vector<Track> tracks;
    float length = 0;
    for (const tinygltf::AnimationChannel& channel : animation.channels)
    {
        // A channel may name no node, and a node outside the main scene has no path to write.
        if (channel.target_node < 0 || file.PathOf(channel.target_node).empty())
            continue;
        Track track = ImportTrack(file, channel, GltfFile::At(animation.samplers, channel.sampler, "sampler"));
        // Taken before the track may shrink below, so a pose held for 2 seconds still makes a clip
        // of 2 seconds.
        length = std::max(length, track.times.back());
        if (std::ranges::count(track.values, track.values.front()) == std::ssize(track.values))
        {
            track.times = {0};
            track.values.resize(1);
        }
        tracks.push_back(std::move(track));
    }
    std::ranges::stable_sort(tracks, {}, &Track::times); // neighbours with the same times share them

    json list = json::array();
    for (const Track& track : tracks)
    {
        std::vector<float> numbers;
        // Values are stored flat: two positions give six numbers, two rotations eight.
        for (const vec4& value : track.values)
            numbers.insert(numbers.end(), &value.x, &value.x + (track.IsRotation() ? 4 : 3));
        list.push_back({{"node", track.node}, {"channel", track.channel}, {"times", track.times}, {"values", numbers}});
    }
    return {{"length", length}, {"tracks", list}};
}
