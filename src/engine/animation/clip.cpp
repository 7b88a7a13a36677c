/*
 * Checks the keys of a clip once and then finds values between them at a given second. Tracks from
 * content and from the constructor both go through Prepare, and Sample relies on what it leaves
 * behind: filled, rising times, one value for each, and aligned rotations. A caller turns its
 * normalised time into seconds with SecondsAt and passes these to Sample, which uses Locate for
 * the two keys around them.
 */
#include "engine/animation/clip.h"

#include "engine/assets/assetkind.h"
#include "engine/core/fields.h"
#include "engine/core/type.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace engine
{

namespace
{

const auto clipClass = Register<Clip>("Clip").Base<Object>();
const bool clipKind = AssetKind::Enter<Clip>("clip", {".anim"});
const bool channelNames =
    Enumeration::Enter<Channel>({{"Position", 0}, {"Rotation", 1}, {"Euler", 2}, {"Scale", 3}, {"Field", 4}});
const bool wrapModeNames = Enumeration::Enter<WrapMode>({{"Once", 0}, {"Loop", 1}});

int NumbersOfKey(Channel channel)
{
    return channel == Channel::Field ? 1 : channel == Channel::Rotation ? 4 : 3;
}

/// Gives each rotation length 1 and the sign that is nearer to the one before, so that a straight line between two is
/// the short way.
void AlignRotations(std::vector<vec4>& keys)
{
    // A quaternion and its negative turn a node alike. After (0, 0, 0, 1) a key (0, 0, 0, -1)
    // gives a dot of -1 and is negated; otherwise the point halfway between them would have length
    // 0, which Sample can't normalise.
    for (std::size_t i = 0; i < keys.size(); ++i)
    {
        keys[i] = AsKey(glm::normalize(OrIdentity(AsRotation(keys[i]))));
        if (i > 0 && glm::dot(keys[i - 1], keys[i]) < 0)
            keys[i] = -keys[i];
    }
}

void CheckKeys(const Track& track, const std::vector<float>& times)
{
    const auto fail = [&](const char* reason) { throw std::runtime_error("track \"" + track.node + "\": " + reason); };
    if (track.channel < Channel::Position || track.channel > Channel::Field)
        fail("there is no such channel");
    if (times.empty() || times.size() != track.values.size())
        fail("one value for each time is needed");
    // Equal neighbours pass, as a step needs them. Finite comes first, because NaN compares false
    // with everything and could slip through is_sorted.
    if (!std::ranges::all_of(times, [](float time) { return std::isfinite(time); }) || !std::ranges::is_sorted(times))
        fail("the times must rise");
    // NaN or infinity in one of the four numbers carries over into the dot product, so one test
    // covers the whole key.
    if (!std::ranges::all_of(track.values, [](const vec4& key) { return std::isfinite(glm::dot(key, key)); }))
        fail("a value is no finite number");
}

} // namespace

void Track::Describe(Fields& f)
{
    f("node", node);
    f("channel", channel);
    f("component", component);
    f("field", field);
    f("times", times);

    // The width depends on the channel, which therefore has to be read before the values.
    const int width = NumbersOfKey(channel);
    std::vector<float> numbers;
    for (const vec4& value : values)
        numbers.insert(numbers.end(), &value.x, &value.x + width);
    f("values", numbers);
    if (!f.IsReading())
        return;
    if (numbers.size() % width != 0)
        throw std::runtime_error("track \"" + node + "\": a value has " + std::to_string(width) + " numbers");
    values.assign(numbers.size() / width, vec4(0));
    // With a width of 3, number 4 goes to key 1 as its y. What a key doesn't use stays 0.
    for (std::size_t i = 0; i < numbers.size(); ++i)
        values[i / width][static_cast<int>(i % width)] = numbers[i];
}

Clip::Clip(std::string name, float length, std::vector<Track> tracks) : mLength(length), mTracks(std::move(tracks))
{
    Name(std::move(name));
    Prepare();
}

void Clip::Prepare()
{
    if (!std::isfinite(mLength) || mLength < 0)
        throw std::runtime_error("length: seconds from 0 on are expected");
    const std::vector<float>* times = nullptr;
    float lastKey = 0;
    for (Track& track : mTracks)
    {
        // A list equal to the one in force is dropped, so that Sample locates the keys once for
        // both tracks. An empty list on the first track has nothing to refer to and fails in
        // CheckKeys.
        if (times && track.times == *times)
            track.times = {};
        if (!times || !track.times.empty())
            times = &track.times;
        CheckKeys(track, *times);
        if (track.channel == Channel::Rotation)
            AlignRotations(track.values);
        lastKey = std::max(lastKey, times->back());
    }
    // Without tracks, or with keys only at 0, the length is still 0 after this, so users of Length
    // must not divide by it unasked.
    if (mLength == 0)
        mLength = lastKey;
}

float Clip::SecondsAt(double normalisedTime, bool loops) const
{
    // In a clip of 2 seconds, 2.25 gives 0.5 seconds when it loops and 2 when it doesn't. A loop
    // at exactly 1 is at its start again, not at its end.
    const double share = loops ? normalisedTime - std::floor(normalisedTime) : std::clamp(normalisedTime, 0.0, 1.0);
    return static_cast<float>(share * mLength);
}

Clip::Between Clip::Locate(const std::vector<float>& times, float seconds)
{
    // For the times 0, 1, 1, 2 and second 1 this gives 3, so the later of the two equal keys
    // counts. The time before is thus at most `seconds` and the time after is greater, which keeps
    // the division below from dividing by 0. Outside the keys the first or last value holds.
    const auto after = static_cast<std::size_t>(std::ranges::upper_bound(times, seconds) - times.begin());
    if (after == 0)
        return {};
    const std::size_t before = after - 1;
    if (after == times.size())
        return {before, before, 0};
    return {before, after, (seconds - times[before]) / (times[after] - times[before])};
}

vec4 Clip::FromAngles(const vec4& degrees)
{
    return AsKey(FromEuler(vec3(degrees)));
}

void Clip::Describe(Fields& f)
{
    f("length", mLength);
    f("isLooping", isLooping);
    f("wrapMode", wrapMode);
    f("tracks", mTracks);
    if (f.IsReading())
        Prepare();
}

} // namespace engine
