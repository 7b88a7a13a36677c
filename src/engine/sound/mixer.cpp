/*
 * Runs the playing sources in two steps. Advance moves their positions on by a clock that stands
 * still during a pause; Output then takes the ear's place, weighs the sources, keeps at most
 * MOST_HEARD of them and starts or updates their voices. Both walk one list of raw pointers, which
 * sources enter and leave through Add and Remove as their state changes. Pause silences the listed
 * sources and stops Output from giving out voices until it ends.
 */
#include "engine/sound/mixer.h"

#include "engine/core/time.h"
#include "engine/core/transform.h"
#include "engine/sound/audiolistener.h"
#include "engine/sound/audiosource.h"
#include "engine/sound/sounddevice.h"

#include <cmath>
#include <optional>

namespace engine
{

namespace
{

/// The largest number of sources that are heard at once. The device has more voices, for sounds that are fading out.
constexpr std::size_t MOST_HEARD = 96;

// The real time at which the current pause began; empty when there is none.
std::optional<double> mixerPausedAt;
double mixerPausedSeconds = 0;
vec3 earPosition{0};
quat earRotation{1, 0, 0, 0};
Ref<AudioSource> soloSource;

/// Never freed: sources may go later than any static object.
std::vector<AudioSource*>& PlayingSources()
{
    static auto* const sources = new std::vector<AudioSource*>;
    return *sources;
}

} // namespace

struct Mixer::Candidate
{
    AudioSource* source;
    Voice::Settings settings;
};

double Mixer::Now()
{
    // If a first pause lasts from 10 s to 15 s, this stays at 10 meanwhile and goes on from there,
    // as 15 - 5.
    return mixerPausedAt.value_or(Time::Real()) - mixerPausedSeconds;
}

void Mixer::Add(AudioSource& source)
{
    PlayingSources().push_back(&source);
}

void Mixer::Remove(AudioSource& source)
{
    std::erase(PlayingSources(), &source);
}

void Mixer::Advance()
{
    const double now = Now();
    std::vector<AudioSource*>& sources = PlayingSources();
    // Going backwards, an erased entry shifts only entries that have already been advanced, so
    // none is skipped.
    for (std::size_t i = sources.size(); i-- > 0;) // a source that ends takes itself out
        sources[i]->Advance(now);
}

void Mixer::Pause(bool on)
{
    // A second pause in a row would move the start of the first, and a resume without a pause
    // would read an empty optional.
    if (on == mixerPausedAt.has_value())
        return;
    if (!on)
    {
        mixerPausedSeconds += Time::Real() - *std::exchange(mixerPausedAt, std::nullopt);
        return;
    }
    mixerPausedAt = Time::Real();
    // No frame runs now. Afterwards each source gets a new voice at its position.
    for (AudioSource* const source : PlayingSources())
        source->Silence();
    // This also reaches voices that no source holds, such as those of PlayOnce.
    if (SoundDevice* const device = SoundDevice::Current())
        device->StopAll();
}

void Mixer::Solo(AudioSource* source)
{
    soloSource = source;
}

void Mixer::Output()
{
    if (const AudioListener* const ear = AudioListener::Current())
    {
        earPosition = ear->GetTransform().Position();
        earRotation = ear->GetTransform().Rotation();
    }
    if (!SoundDevice::Current() || mixerPausedAt)
        return;

    static std::vector<Candidate> candidates;
    candidates.clear();
    for (AudioSource* const source : PlayingSources())
    {
        // A voice is kept through silence, so that a fade through 0 does not seek.
        const Candidate candidate = Weigh(*source);
        if (source->Audible() && (candidate.settings.gain > 0 || source->mVoice))
            candidates.push_back(candidate);
        else
            source->Silence();
    }
    if (candidates.size() > MOST_HEARD)
    {
        // Tuples compare from left to right and false comes before true: audible before silent,
        // then the lower priority number, then the louder. So priority 256 at gain 0.1 goes before
        // priority 0 at gain 0.
        const auto rank = [](const Candidate& one) // of equal ones, the source that has a voice keeps it
        { return std::tuple(one.settings.gain == 0, one.source->priority, -one.settings.gain, !one.source->mVoice); };
        // This only splits the list: the first MOST_HEARD rank no worse than the rest, and neither
        // part is sorted.
        std::ranges::nth_element(candidates, candidates.begin() + MOST_HEARD, {}, rank);
        for (const Candidate& unheard : std::span(candidates).subspan(MOST_HEARD))
            unheard.source->Silence();
        candidates.resize(MOST_HEARD);
    }
    for (const Candidate& candidate : candidates)
        Sound(candidate);
}

Mixer::Candidate Mixer::Weigh(AudioSource& source)
{
    // A track is moved on by its owner, so the source's pitch does not apply to it.
    Candidate candidate{&source, {.pitch = source.mClip ? source.Speed() : 1}};
    const float blend = Level(source.spatialBlend);
    float distance = 0;
    if (blend > 0)
    {
        // The conjugate of a unit quaternion is its inverse, so this turns the offset into the
        // ear's own axes.
        const vec3 seen = glm::conjugate(earRotation) * (source.GetTransform().Position() - earPosition);
        distance = glm::length(seen);
        // A source at the ear has no direction, and dividing by a distance near 0 would give a
        // useless one, so the default stays.
        if (distance > 0.001f && std::isfinite(distance))
            candidate.settings.direction = glm::mix(candidate.settings.direction, seen / distance, blend);
    }
    // Under a solo the others get gain 0 but stay in the list, so a voice they already have can go
    // on without a seek afterwards.
    candidate.settings.gain = soloSource && soloSource != &source ? 0 : source.Loudness(distance);
    return candidate;
}

void Mixer::Sound(const Candidate& candidate)
{
    AudioSource& source = *candidate.source;
    // Without a clip there is a track here, since Output passes on only sources whose Audible() is
    // not null.
    const Voice::Part part{.samples = source.Audible(),
                           .start = source.mClip ? source.mPosition : source.mTrack->position,
                           .isLooping = source.mClip && source.isLooping,
                           .isPositioned = source.spatialBlend > 0};
    if (source.mVoice && source.mVoice->Plays(part))
        return source.mVoice->Set(candidate.settings);
    source.Silence();
    // Start gives null when OpenAL has no source left; the next Output then tries again.
    source.mVoice = SoundDevice::Current()->Start(part, candidate.settings);
}

} // namespace engine
