#pragma once

#include "audio/zoaudioman.h"
#include "engine/core/node.h"
#include "engine/sound/audiosource.h"
#include "engine/sound/sounddevice.h"
#include "resources/packedgame.h"

#include <sndfile.h>

#include <complex>
#include <numbers>

/// A game whose sound is mixed into memory, and files of pure tones to tell its sounds apart.
class Hearing : public PackedGame
{
public:
    using Wave = std::vector<engine::vec2>;
    static constexpr int RATE = engine::SoundDevice::LOOPBACK_RATE;

    Hearing() { EXPECT_TRUE(engine::SoundDevice::OpenLoopback()); }
    ~Hearing() { engine::SoundDevice::Close(); }

    /// A stereo file with a tone of level 0.25, which is heard as loudness 1.
    std::string Tone(int hertz, double seconds, int format = SF_FORMAT_OGG | SF_FORMAT_VORBIS,
                     int rates = SF_BITRATE_MODE_VARIABLE) const
    {
        SF_INFO info{0, RATE, 2, format, 0, 0};
        SNDFILE* const file = sf_open(content.Path("tone").c_str(), SFM_WRITE, &info);
        sf_command(file, SFC_SET_BITRATE_MODE, &rates, sizeof rates);
        std::vector<engine::vec2> tenth(RATE / 10);
        for (std::size_t i = 0; i < tenth.size(); ++i)
            tenth[i] = engine::vec2(0.25 * std::sin(Angle(hertz, i)));
        for (long i = 0; i < std::lround(seconds * 10); ++i)
            sf_writef_float(file, &tenth[0].x, std::ssize(tenth));
        sf_close(file);
        return engine::File::ReadAll(content.Path("tone"));
    }

    static ZoAudioMan& Sounds() { return *ZoEngineRoot::SoundMan(); }

    /// Runs the game for that long, and gives what came out.
    static Wave Listen(double seconds)
    {
        Wave heard;
        for (long i = 0; i < std::lround(seconds * 50); ++i)
        {
            Step();
            const Wave part = engine::SoundDevice::Current()->Mix(RATE / 50);
            heard.insert(heard.end(), part.begin(), part.end());
        }
        return heard;
    }
    /// Of one tone; `side` 0 is left.
    static double Loudness(const Wave& wave, int hertz, int side = 0)
    {
        std::complex<double> sum;
        for (std::size_t i = 0; i < wave.size(); ++i)
            sum += static_cast<double>(wave[i][side]) * std::polar(1.0, Angle(hertz, i));
        return std::abs(sum) * 8 / static_cast<double>(wave.size());
    }
    /// Over the next tenth of a second.
    static double Loudness(int hertz) { return Loudness(Listen(0.1), hertz); }
    static float Peak(const Wave& wave)
    {
        float peak = 0;
        for (const engine::vec2& frame : wave)
            peak = std::max({peak, std::abs(frame.x), std::abs(frame.y)});
        return peak;
    }

    static int References(const std::string& name)
    {
        const ZoAsset* const asset = Assets().GetLoadedAsset(Path(name));
        return asset ? asset->GetReference() : 0;
    }
    /// So that a request for it is answered in the next frame.
    static void Cache(const std::string& name)
    {
        Man().GetAsset(Path(name));
        Man().ReleaseAsset(Path(name));
    }

private:
    static double Angle(int hertz, std::size_t frame)
    {
        return 2 * std::numbers::pi * hertz * static_cast<double>(frame) / RATE;
    }
};
