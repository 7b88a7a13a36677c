/*
 * Plays generated tones through audio sources and measures what the mixer gives back, as loudness
 * at one frequency, as a peak or sample by sample. The sources sit on one node that belongs to the
 * fixture, and they pile up there until the test ends. Two clocks matter: stepping frames moves a
 * source's own time, while mixing draws the sound, and several tests run one without the other on
 * purpose. A test that plays sounds one after the other stops the old one and listens a little, so
 * that its tail stays out of the next measurement.
 */
#include "audio/hearing.h"
#include "engine/assets/bundlefile.h"
#include "engine/sound/audiolistener.h"
#include "engine/sound/soundfile.h"

#include <filesystem>
#include <fstream>

namespace
{

using engine::AudioClip;
using engine::AudioSource;

class SoundSource : public testing::Test, public Hearing
{
protected:
    SoundSource() { Start({}); }
    ~SoundSource() override { engine::DestroyNow(node); }

    static engine::Ref<AudioClip> ClipOf(std::string bytes)
    {
        // The file object ends with this call, so the clip has to live on the samples and the
        // length alone.
        const auto file = engine::Make<engine::SoundFile>(engine::Make<engine::SharedBytes>(std::move(bytes)));
        return engine::Make<AudioClip>(file->seconds, file->samples);
    }
    // Adds one more source with each call. Callers hand in temporary clips, so they count on the
    // source to keep its clip alive. Looping is set before the start, so that even a very short
    // clip can't end first.
    AudioSource& Playing(AudioClip* clip, bool isLooping = false)
    {
        AudioSource& source = *node->Add<AudioSource>();
        source.Clip(clip);
        source.isLooping = isLooping;
        source.Play();
        return source;
    }

    engine::Ref<engine::Node> node = engine::Node::New("source");
};

TEST_F(SoundSource, KeepsItsOwnTimeWithoutADevice)
{
    // With no device, the position can come from frame time alone.
    engine::SoundDevice::Close();
    const auto clip = engine::Make<AudioClip>(2);
    clip->state = AudioClip::LoadState::Loading;
    AudioSource& source = Playing(clip);
    Step(1, 1);
    clip->state = AudioClip::LoadState::Loaded;
    Step(1, 1);
    engine::Application::Pause(true);
    Step(1, 60);
    engine::Application::Pause(false);
    Step(1, 0.9);
    EXPECT_TRUE(source.IsPlaying());
    // Of the 62.9 seconds stepped, 1 + 0.9 count: the first second went by while the clip was
    // loading, and the 60 during the pause.
    EXPECT_NEAR(source.Position(), 1.9, 1e-6);
    // 1.9 + 0.2 passes the clip's 2 seconds, which ends a source that doesn't loop and puts it
    // back to 0.
    Step(1, 0.2);
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_EQ(source.Position(), 0);

    source.Position(300);
    source.Play();
    EXPECT_FALSE(source.IsPlaying());

    source.isLooping = true;
    // Pitches that stand still, run backwards or are no number must still leave a position inside
    // the clip; a position of NAN would fail the comparison too.
    for (const float pitch : {0.0f, -1.0f, NAN, INFINITY})
    {
        source.pitch = pitch;
        source.Play();
        Step(1, 5);
        EXPECT_TRUE(source.IsPlaying() && source.Position() < 2) << pitch;
    }
    // The clip goes while its source plays, and the frame after that has to cope with the loss.
    engine::DestroyNow(clip);
    EXPECT_FALSE(source.IsPlaying());
    Step();
}

TEST_F(SoundSource, ShortLongAndMp3FilesLoopWithoutAGapThroughLongFrames)
{
    for (const std::string& file :
         {Tone(440, 0.3), Tone(440, 11), Tone(440, 11, SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III)})
    {
        const auto clip = ClipOf(file);
        AudioSource& source = Playing(clip, true);
        // Starting 0.2 s before the end puts the seam inside the 1.2 s mixed below: the clip of
        // 0.3 s wraps four times, at 0.2, 0.5, 0.8 and 1.1 s, the long ones once.
        source.Position(clip->Length() - 0.2);
        Step(1, 0);
        for (int tenth = 0; tenth < 12; ++tenth) // and no frame meanwhile
            EXPECT_NEAR(Loudness(engine::SoundDevice::Current()->Mix(RATE / 10), 440), 1, 0.1) << clip->Length();
        source.Stop();
        Listen(0.1);
    }
}

TEST_F(SoundSource, Mp3FilesThatStateNoLengthPlayAndLoop)
{
    for (const int seconds : {1, 11})
    {
        std::string file = Tone(440, seconds, SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III, SF_BITRATE_MODE_CONSTANT);
        // At a constant bitrate the encoder's header frame is marked "Info" and holds the length;
        // without the mark, the length must be found another way. Should the mark be absent,
        // replace throws and the test fails.
        file.replace(file.find("Info"), 4, "none");
        // The tag's size has 7 bits to a byte, so 0, 1, 0, 0 means 1 << 14, the number of zeros
        // that follow. The count of 10 is needed because the text itself contains zeros.
        file.insert(0, std::string("ID3\3\0\0\0\1\0\0", 10) + std::string(1 << 14, '\0')); // a tag, as for a cover
        AudioSource& source = Playing(ClipOf(file), true);
        source.Position(seconds - 0.5);
        Listen(1);
        EXPECT_NEAR(Loudness(440), 1, 0.1) << seconds;
        source.Stop();
        Listen(0.1);
    }
}

TEST_F(SoundSource, MusicIsReadFromItsBundleAsItPlays)
{
    const std::string path = content.Path("music.bundle");
    for (const int format : {SF_FORMAT_OGG | SF_FORMAT_VORBIS, SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III})
    {
        engine::BundleWriter writer("music");
        writer.Add({"music", "sound", Tone(440, 11, format), {}, "", false});
        // The temporary stream closes at the end of this statement, so the whole bundle is on disk
        // before it is opened.
        std::ofstream(path, std::ios::binary) << writer.Finish();
        auto bundle = engine::Make<engine::BundleFile>(path);
        const auto file = engine::Make<engine::SoundFile>(bundle->Read(bundle->Entries().front()));
        // From here on the sound file must hold by itself whatever it needs to go on reading.
        bundle = nullptr;

        AudioSource& source = Playing(engine::Make<AudioClip>(file->seconds, file->samples), true);
        source.Position(file->seconds - 0.5);
        Listen(1);
        EXPECT_NEAR(Loudness(440), 1, 0.1);

        std::filesystem::resize_file(path, 0); // no copy of it is in memory
        source.Position(5);
        // Gives what was already decoded a second to run out before silence is expected.
        Listen(1);
        EXPECT_LT(Peak(Listen(0.1)), 0.01);
        source.Stop();
    }
}

TEST_F(SoundSource, ASoundShorterThanItsFrameIsHeardWhole)
{
    const AudioSource& source = Playing(ClipOf(Tone(440, 0.2)));
    Step(2, 0);
    // One frame of 1 s passes the whole 0.2 s, so the source is done before its sound is listened
    // to; the tone must come out all the same.
    Step(1, 1);
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_NEAR(Loudness(Listen(0.2), 440), 1, 0.1);
    EXPECT_LT(Peak(Listen(0.1)), 0.05); // its last samples ring for a moment
}

TEST_F(SoundSource, ChangesOfVolumeAndStopsDoNotClick)
{
    AudioSource& source = Playing(ClipOf(Tone(110, 1)), true);
    Wave heard = Listen(0.1);
    // The -1 is no volume but stands for a stop.
    for (const float volume : {0.0f, 1.0f, 0.2f, 1.0f, -1.0f})
    {
        if (volume < 0)
            source.Stop();
        else
            source.Volume(volume);
        const Wave part = Listen(0.12);
        heard.insert(heard.end(), part.begin(), part.end());
    }
    // The first 1000 samples hold the start out of silence and are left out. The limit is twice
    // the tone's own movement, which leaves a fade as much again.
    for (std::size_t i = 1000; i < heard.size(); ++i) // the tone itself moves by 0.004 at most
        ASSERT_LT(std::abs(heard[i].x - heard[i - 1].x), 0.008) << i;
    EXPECT_EQ(heard.back().x, 0);
}

TEST_F(SoundSource, DistanceAndSideFollowTheEar)
{
    const auto ear = engine::Node::New("ear");
    ear->Add<engine::AudioListener>();
    AudioSource& source = Playing(ClipOf(Tone(440, 1)), true);
    source.spatialBlend = 1;
    const auto at = [&](const engine::vec3& place)
    {
        node->GetTransform().Position(place);
        // Thrown away, so that the level has settled at the new place before it is measured.
        Listen(0.06);
        return Listen(0.1);
    };
    const double near = Loudness(at({0, 0, 10}), 440);
    EXPECT_GT(near, 0.4);
    EXPECT_NEAR(Loudness(at({0, 0, 20}), 440), near / 2, 0.02);
    // Plain halving with distance would leave a third of the first loudness here, so the sound
    // also has an outer end.
    EXPECT_LT(Peak(at({0, 0, 30})), 0.001);
    EXPECT_LT(Peak(at({NAN, 0, 0})), 0.001);

    Wave wave = at({5, 0, 0});
    EXPECT_GT(Loudness(wave, 440, 1), 3 * Loudness(wave, 440, 0));
    // The ear turns round and the source stays at the same place, so the louder channel must
    // change from 1 to 0.
    ear->GetTransform().Rotation(engine::FromEuler({0, 180, 0}));
    wave = at({5, 0, 0});
    EXPECT_GT(Loudness(wave, 440, 0), 3 * Loudness(wave, 440, 1));
    engine::DestroyNow(ear);
}

TEST_F(SoundSource, OfTooManyTheImportantOnesAreHeard)
{
    const auto crowd = ClipOf(Tone(440, 1));
    // All 300 together reach 0.6 at most, and they are there to take up the mixer's voices.
    for (int i = 0; i < 300; ++i)
        Playing(crowd, true).Volume(0.002f);
    Listen(0.1);
    Playing(ClipOf(Tone(1000, 1)), true).priority = 0;
    Listen(0.04);
    EXPECT_NEAR(Loudness(1000), 1, 0.1);
    // Sources that go unheard still count as playing.
    EXPECT_TRUE(std::ranges::all_of(node->GetAll<AudioSource>(), &AudioSource::IsPlaying));
}

TEST_F(SoundSource, PausedApplicationIsSilentAndGoesOnAfterwards)
{
    Playing(ClipOf(Tone(440, 1)));
    engine::AudioListener::PlayOnce(ClipOf(Tone(1000, 1)));
    EXPECT_NEAR(Loudness(1000), 1, 0.1);
    engine::Application::Pause(true);
    engine::SoundDevice::Current()->Mix(RATE / 10);
    // The first 0.1 s after the pause may fade out; these 2 s must be exactly silent. They are
    // longer than either tone, so a mixer that went on reading would have nothing left to play
    // below.
    EXPECT_EQ(Peak(engine::SoundDevice::Current()->Mix(RATE * 2)), 0);
    engine::Time::Advance(60);
    engine::Application::Pause(false);
    EXPECT_NEAR(Loudness(440), 1, 0.1);
}

TEST_F(SoundSource, CutAndGarbledFilesAreRefused)
{
    const std::string ogg = Tone(440, 11);
    // The last two lack the end of the file: one is short of 9 bytes, the other of its whole last
    // page, since each Ogg page begins with "OggS".
    for (const std::string& file : {std::string(), std::string(5000, 'x'), ogg.substr(0, 20),
                                    ogg.substr(0, ogg.size() - 9), ogg.substr(0, ogg.rfind("OggS"))})
        EXPECT_THROW(ClipOf(file), std::runtime_error) << file.size();
}

} // namespace
