/*
 * Plays music and sounds through ZoAudioMan, mostly from Lua, and measures what the mixer puts
 * out. The good files are pure tones, so Loudness at one frequency tells how strongly one sound is
 * heard among others. Listen moves game and mixer on together, so the expected levels follow from
 * fade lengths and the time listened. The last two tests do without the manager: one reads a sound
 * record from bytes, the other drives ZoUpdateAudio by hand.
 */
#include "audio/hearing.h"
#include "audio/zoaudio.h"
#include "audio/zoaudiochannel.h"
#include "audio/zosoundparam.h"
#include "audio/zoupdateaudio.h"
#include "engine/assets/resources.h"
#include "foundation/files/zobinaryfile.h"
#include "scene/zoscene.h"
#include "script/state.h"

#include <sstream>

namespace
{

class AudioManager : public testing::Test, public Hearing
{
protected:
    // A tenth of a second holds 30, 70 and 110 whole waves, so over Listen(0.1) one tone does not
    // leak into another's Loudness.
    static constexpr int A = 300, B = 700, C = 1100;

    AudioManager()
    {
        Start({{"sounds", {{{"A.ogg", Tone(A, 1)}, {"B.ogg", Tone(B, 1)}, {"C.ogg", Tone(C, 1)}, {"bad.ogg", "x"}}}}});
        script::State& state = script::State::Create();
        state.Start();
        state.Run("man = ZoEngine.ZoEngineRoot.SoundMan A, B, C = 'Assets&Resources&A.ogg', 'Assets&Resources&B.ogg', "
                  "'Assets&Resources&C.ogg'");
    }
    ~AudioManager() override { script::State::Close(); }

    static void Lua(const std::string& text) { script::State::Main()->Run(text); }
    // Without this a request is answered after an unknown number of frames, and the timed checks
    // would measure too early.
    static void CacheAll()
    {
        for (const char* name : {"A.ogg", "B.ogg", "C.ogg"})
            Cache(name);
    }
    /// "AC"
    static std::string Tones(const Wave& wave, double least)
    {
        std::string names;
        for (const auto& [name, hertz] : {std::pair('A', A), {'B', B}, {'C', C}})
            if (Loudness(wave, hertz) > least)
                names += name;
        return names;
    }
};

/// "0A" asks channel 0 for A, "-1" stops channel 1, "." lets all fades end; "=A" is what is then heard in full.
struct MusicHandOver : AudioManager, testing::WithParamInterface<const char*>
{
};

TEST_P(MusicHandOver, Story)
{
    CacheAll();
    std::istringstream words(GetParam());
    for (std::string word; words >> word;)
    {
        const std::string path = Path(word.substr(word.size() - 1) + ".ogg");
        // Five seconds pass in 25 long frames without mixing; the tenth that is then heard and
        // dropped lets the mixer catch up.
        if (word == ".")
            Step(25, 0.2), Listen(0.1);
        else if (word == "frame")
            Listen(0.1);
        else if (word[0] == '=')
        {
            const Wave wave = Listen(0.1);
            // Both limits must give the same letters: a tone between 0.05 and 0.9 is a fade left
            // hanging. A bare "=" asks for silence.
            EXPECT_EQ(Tones(wave, 0.9), word.substr(1));
            EXPECT_EQ(Tones(wave, 0.05), word.substr(1));
        }
        else if (word[0] == '-')
            Sounds().StopChannelMusic(word[1] - '0');
        else if (word == "all")
            Sounds().StopAllMusic();
        else if (word == "speech" || word == "quiet")
            Sounds().VarneMute(word == "speech");
        else if (word.starts_with("stop"))
            Sounds().StopMusic(path);
        else if (word.starts_with("play"))
            Sounds().PlayMusic(path);
        else
            Sounds().PlayChannelBackGroundMusic(path, word[0] - '0');
    }
    // Whatever the story did, no clip may keep its file referenced once the manager is gone.
    Sounds().Destroy();
    EXPECT_EQ(References("A.ogg") + References("B.ogg") + References("C.ogg"), 0);
}

// The highest channel with music is the one heard. In "0A . 4B . 2C . -4 . =C" channel 4 covers 2
// and 0, and when it stops, 2 comes before 0. Music started by "play" has no channel and sounds
// beside the others, as in "0A . playB . =AB". X is not packed, so a request for it fails and the
// earlier music stays or comes back.
constexpr const char* STORIES[] = {
    "0A . =A 1B . =B -1 . =A",
    "0A . all . = 0C . =C",
    "0A . stopA . = 0C . =C",
    "0A . stopA . playC . =C",
    "3A . all . 0B . =B 0C . =C -0 . =",
    "0A . 0B 0C . =C",
    "0A 0B 0A . =A",
    "0A . 0B frame 0C . =C",
    "0A . 1B . 0C . =B -1 . =C",
    "0A . 4B . 2C . -4 . =C",
    "5B . 0A . =B -5 . =A",
    "0A . 1B . 4C . -1 . =C -4 . =A",
    "0A . 1B . -0 . =B -1 . =",
    "0A . 1X . -1 . =A",
    "0A . 1X . 5B . 2X . =B -5 . =A",
    "0A . 1B . stopB . -1 . =A",
    "0A . 1B . all . -1 . =",
    "0A . 1B . all . 1C . =C -1 . =",
    "0A . 1B 0C . all . 2B . -2 . =",
    "0A all . 1B . -1 . =",
    "0A . 0B 0A . =A",
    "0A . 0X . =A 0B . =B",
    "0A . 0X . -0 . =",
    "0A . playB . =AB",
    "0A . stopA playB playC . =BC",
    "playA stopA . =",
    "0A . speech 1B . = quiet -1 . =A",
    "0A . 1B . speech -1 . = quiet . =A",
    "0A . 6B -6 -1 . =A",
};
INSTANTIATE_TEST_SUITE_P(Audio, MusicHandOver, testing::ValuesIn(STORIES));

TEST_F(AudioManager, NewMusicFadesInAfterTheOldHasFadedOut)
{
    CacheAll();
    Lua("man:PlayChannelBackGroundMusic(A, ZO_SOUND_CHANNEL_TYPE.BACKGROUND)");
    // The tenth measured next is centred on 1.01 s, half of a fade-in of two seconds.
    Listen(0.96);
    EXPECT_NEAR(Loudness(A), 0.5, 0.05);
    Listen(1.2);
    Lua("man:PlayChannelBackGroundMusic(B, 0, 1, 2)");
    Listen(0.96);
    const Wave wave = Listen(0.1);
    EXPECT_NEAR(Loudness(wave, A), 0.5, 0.05);
    EXPECT_LT(Loudness(wave, B), 0.01);
    // 2.58 s have passed since the request, so the next measurement is centred on 2.63 s. Half
    // volume in B's fade of one second puts its start near 2.13 s, after the two seconds in which
    // A goes out.
    Listen(1.52);
    EXPECT_NEAR(Loudness(B), 0.5, 0.07);
    EXPECT_EQ(References("A.ogg"), 0);
}

TEST_F(AudioManager, QuestSoundsOfOnePathBothPlayAndDuckTheMusic)
{
    Cache("A.ogg");
    Lua("man:PlayMusic(A)");
    Listen(0.1);
    Lua("man:PlaySound(ZO_SOUND_TYPE.SOUND_QUEST, B) man:PlaySound(3, B)");
    // B is not cached, so its arrival has to be awaited; the ducking tells of it.
    ASSERT_TRUE(RunUntil([] { return Sounds().Surrpress(); }));
    Listen(0.7);
    const Wave wave = Listen(0.1);
    EXPECT_NEAR(Loudness(wave, A), 0.8, 0.05);
    // Two tones in step add up to 2; dropping the second request as a duplicate would give 1.
    EXPECT_NEAR(Loudness(wave, B), 2, 0.15);
    Listen(1);
    EXPECT_FALSE(Sounds().Surrpress());
    EXPECT_NEAR(Loudness(A), 1, 0.05);
    EXPECT_EQ(References("B.ogg"), 0);
}

TEST_F(AudioManager, DuckingLeavesTheMusicsOwnVolumeAlone)
{
    CacheAll();
    Lua("man:PlayChannelBackGroundMusic(A, 0, 0, 0, 0, 0.2)");
    Listen(0.1);
    Lua("man:PlaySound(ZO_SOUND_TYPE.SOUND_QUEST, B)");
    Listen(0.7);
    // The music's own 0.2 times the 0.8 of the ducking.
    EXPECT_NEAR(Loudness(A), 0.16, 0.01);
    Listen(1.5);
    EXPECT_FALSE(Sounds().Surrpress());
    EXPECT_NEAR(Loudness(A), 0.2, 0.01);
}

TEST_F(AudioManager, AScriptDucksForAsLongAsItWants)
{
    CacheAll();
    Lua("man:PlayMusic(A)");
    Listen(0.1);
    Lua("man:BeginSuppress(0.2)");
    Listen(2);
    EXPECT_NEAR(Loudness(A), 0.2, 0.01);
    Lua("man:EndSuppress()");
    // Going from 0.2 to 1 in half a second gains 0.16 in a tenth, which averages 0.28.
    EXPECT_NEAR(Loudness(A), 0.28, 0.05); // over the first tenth of the way back
    Lua("man:BeginSuppress(0.2)");
    // The second ducking sets out from the 0.36 reached so far; starting over from 1 would be far
    // louder.
    EXPECT_NEAR(Loudness(A), 0.35, 0.05);
    Lua("man:PlaySound(3, B)");
    Listen(2);
    // The script does not end this ducking itself: the quest sound, one second long, does so when
    // it is over.
    EXPECT_NEAR(Loudness(A), 1, 0.05);
}

TEST_F(AudioManager, MusicThatFadesInFadesOutFromThereWhileDucked)
{
    CacheAll();
    Lua("man:BeginSuppress() man:PlayChannelBackGroundMusic(A, 0)");
    Listen(0.5);
    Lua("man:PlayChannelBackGroundMusic(B, 1)");
    // After 0.5 s of the two-second fade-in A stands at 0.25, times the ducking's 0.8. A fade-out
    // that began at full volume would give nearly 0.8.
    EXPECT_NEAR(Loudness(A), 0.8 * 0.25, 0.03);
}

TEST_F(AudioManager, ThePlayersVolumesOutliveMutesAndDialogs)
{
    const auto volumes = []
    {
        std::string text;
        for (const std::int32_t type : {ZO_SOUND_TYPE::SOUND_BACKGROUND, ZO_SOUND_TYPE::SOUND_ACTION,
                                        ZO_SOUND_TYPE::SOUND_UI, ZO_SOUND_TYPE::SOUND_QUEST})
            text += std::to_string(std::lround(Sounds().GetScaleVolume(type) * 100)) + " ";
        return text;
    };
    Lua("man:SetMusicVolume(0.5) man:SetSoundVolume(0.8)");
    // Each step starts from the state the last one left. A dialog takes music and action sounds to
    // a fifth, 50 to 10 and 80 to 16, and spares the other two. A volume set while muted is kept:
    // 0.6 shows as 60 once the mute goes.
    for (const auto& [step, wanted] : {std::pair("LowerSceneSoundOnDialogShow(true)", "10 16 80 80 "),
                                       {"SetMusicMute(true)", "0 16 80 80 "},
                                       {"SetSoundMute(true)", "0 0 0 0 "},
                                       {"LowerSceneSoundOnDialogShow(false)", "0 0 0 0 "},
                                       {"SetMusicVolume(0.6)", "0 0 0 0 "},
                                       {"SetMusicMute(false)", "60 0 0 0 "},
                                       {"SetSoundMute(false)", "60 80 80 80 "},
                                       {"LowerSceneSoundOnDialogShow(true) man.IsMusicMute = true", "0 16 80 80 "},
                                       {"LowerSceneSoundOnDialogShow(false) man.IsSoundMute = true", "0 0 0 0 "},
                                       {"SetSoundVolume(0.5) man.IsMusicMute, man.IsSoundMute = false, false",
                                        "60 50 50 50 "}})
    {
        Lua(std::string("man:") + step);
        EXPECT_EQ(volumes(), wanted) << step;
    }
}

TEST_F(AudioManager, ALoopStoppedBeforeItArrivesNeverPlays)
{
    for (const char* stop : {"loop:StopSound()", "man:StopSound(2, id)", "man:StopSoundByName(A, 2)"})
    {
        // Both requests carry the id of the one record, so stopping that id has to end both. No
        // frame runs before the stop, so neither sound has arrived yet.
        Lua("loop = ZoAudioParam(2) loop.ResPathName = A loop.Loop = true man:PlaySound(loop) id = "
            "man:PlaySound(loop)");
        Lua(stop);
        Cache("A.ogg"); // from the second round on it is there before the request
        EXPECT_EQ(Peak(Listen(0.2)), 0) << stop;
        EXPECT_EQ(References("A.ogg"), 0) << stop;
    }
}

TEST_F(AudioManager, LimitsAndRefusals)
{
    CacheAll();
    // The third limited request still returns its id but is not heard, whereas a fourth B is
    // answered with 0. The volumes 1.2 and NaN are refused, so 0.5 stays.
    Lua(R"(
        function Limited()
            local request = ZoAudioParam(ZO_SOUND_TYPE.SOUND_UI)
            request.ResPathName, request.LimitNum, request.LimitDuration = A, 2, 1.5
            assert(man:PlaySound(request) == request.HashCode)
        end
        Limited() Limited() Limited()
        for i = 1, 3 do assert(man:PlaySound(2, B) ~= 0) end
        assert(man:PlaySound(2, B) == 0)
        assert(man:PlaySound(0, C) == 0 and man:PlaySound(1, "a.MP3") == 0 and man:PlaySound(1, "") == 0)
        man:SetSoundVolume(0.5) man:SetSoundVolume(1.2) man:SetSoundVolume(0 / 0))");
    Listen(0.1);
    const Wave wave = Listen(0.1);
    // Two of A at volume 0.5 add up to 1, and three of B to 1.5.
    EXPECT_NEAR(Loudness(wave, A), 1, 0.1);
    EXPECT_NEAR(Loudness(wave, B), 1.5, 0.1);
    // By now the limit of 1.5 s and the one-second B sounds are over, so both are accepted again.
    Listen(1.4);
    Lua("Limited() assert(man:PlaySound(2, B) ~= 0)");
    EXPECT_EQ(Tones(Listen(0.2), 0.3), "AB");

    Lua("man:SetSoundMute(true) assert(man:PlaySound(1, C) == 0) man:SetSoundMute(false)");
    ZoAudioParam::mCount = std::numeric_limits<std::int32_t>::max();
    // After the largest number the ids go on from 1, since 0 is the answer to a refused request.
    EXPECT_EQ(ZoAudioParam(1).HashCode, 1);
}

TEST_F(AudioManager, MissingAndGarbledSoundsFreeTheirClips)
{
    const ZoAudio& group = *Sounds().GetAudioByType(ZO_SOUND_TYPE::SOUND_QUEST);
    Sounds().PlaySound(ZO_SOUND_TYPE::SOUND_QUEST, Path("none.ogg"));
    Sounds().PlaySound(ZO_SOUND_TYPE::SOUND_QUEST, Path("bad.ogg"));
    EXPECT_TRUE(RunUntil([&] { return !group.HasClipInPlay(); }));
    // A clip left behind in this group would keep the music ducked.
    EXPECT_FALSE(Sounds().Surrpress());
    EXPECT_EQ(log.Count("it is no sound"), 1);
}

TEST_F(AudioManager, LeavingASceneKeepsTheMusicAndTrimsThePools)
{
    CacheAll();
    Lua("man:PlayMusic(A) for i = 1, 7 do man:PlaySound(1, B) end man.SpecialFootStepId = 4");
    Listen(1.2);
    Lua("local loop = ZoAudioParam(2) loop.ResPathName = C loop.Loop = true man:PlaySound(loop)");
    Listen(0.1);
    ZoEngineRoot::Scene()->UnLoadScene(false, 0.5f);
    Listen(0.7);
    // C loops and would still sound if leaving the scene did not stop it; only the music may go
    // on.
    EXPECT_EQ(Tones(Listen(0.1), 0.05), "A");
    EXPECT_EQ(engine::Node::FindInWorld("UISound")->ChildCount(), 4);
    EXPECT_EQ(Sounds().SpecialFootStepId, 0);
}

TEST_F(AudioManager, TheSoundRecordPlaysAndStops)
{
    CacheAll();
    ZoSoundParam record;
    record.SoundPath = Path("none.ogg");
    EXPECT_FALSE(record.PlaySound({0, 0, 0}));
    EXPECT_EQ(log.Count("hit comp play sound error: " + record.SoundPath), 1);

    record = {.SoundPath = Path("A.ogg"), .Volume = 0.5f, .Pitch = 1.5f, .Loop = true, .Is3DLevel = false};
    std::int32_t id = 0;
    EXPECT_TRUE(record.PlaySound({500, 0, 0}, id) && record.PlaySound({500, 0, 0}));
    Listen(0.1);
    // Two requests at 0.5 add up to 1, not weakened by the distance of 500, since Is3DLevel is
    // false.
    EXPECT_NEAR(Loudness(A), 1, 0.05);
    // The id ends one of the two sounds; the record's own StopSound then ends the other.
    Sounds().StopSound(ZO_SOUND_TYPE::SOUND_ACTION, id);
    Listen(0.1);
    EXPECT_NEAR(Loudness(A), 0.5, 0.05);
    record.StopSound();
    Listen(0.1);
    EXPECT_EQ(Peak(Listen(0.1)), 0);
}

TEST(SoundRecord, Layout)
{
    using namespace std::string_literals;
    // The suffix keeps the zero bytes. In order: text length 2, "a", Loop as a 2 that reads as
    // true, 0.5, 2.0, Is3DLevel, then 3 and 1.5, which version 6 does not read, so both limits
    // stay at -1.
    const std::string bytes = "\2\0\0\0a\0\2\0\0\0\x3f\0\0\0\x40\0\3\0\0\0\0\0\xc0\x3f"s;
    for (const std::uint32_t version : {6, 7})
    {
        ZoBinaryFile file(engine::Encoding::UTF16LE);
        ASSERT_TRUE(file.OpenRead(std::as_bytes(std::span(bytes))));
        ZoSoundParam record;
        ASSERT_TRUE(record.Load(&file, version));
        EXPECT_EQ(std::tuple(record.SoundPath, record.Loop, record.Volume, record.Pitch, record.Is3DLevel),
                  std::tuple("a"s, true, 0.5f, 2.0f, false));
        EXPECT_EQ(record.LimitNum, version == 7 ? 3 : -1);
        EXPECT_EQ(record.LimitDuration, version == 7 ? 1.5f : -1);
    }
}

TEST(PatchTimeMusic, ChangesWithoutAnyManager)
{
    engine::Time::ByHand(true);
    const auto pass = [](double seconds)
    {
        engine::Frame::Run(seconds);
        ZoUpdateAudio::Get().Update();
    };
    for (const char* name : {"Update/a", "Update/b"})
        engine::Resources::Register(name, engine::Make<engine::AudioClip>(1));
    ZoUpdateAudio& music = ZoUpdateAudio::Get();
    music.PlayMusic(); // which is not there
    EXPECT_FALSE(music.HasClipInPlay());

    music.PlayMusicInFade("Update/a", 1, 2);
    const engine::Ref<ZoAudioClip> a = music.GetClipInMap("Update/a");
    pass(0.6);
    music.PlayMusicInFade("Update/b", 2, 2);
    pass(1);
    // This one had risen to 0.6 and is halfway through its two seconds down, hence 0.3. The new
    // music rises meanwhile, where the manager's channels let it wait.
    EXPECT_NEAR(a->Source->Volume(), 0.3, 1e-4);
    EXPECT_NEAR(music.GetClipInMap("Update/b")->Source->Volume(), 0.5, 1e-4);
    pass(1.05);
    // Silence is reached after 2 s but the clip finishes a little later: not yet at 2.05 s, but by
    // 2.15 s.
    EXPECT_TRUE(a->Source->Volume() == 0 && !a->IsFinished());
    pass(0.1);
    EXPECT_TRUE(a->IsFinished() && music.HasClipInPlay());

    music.Destroy();
    engine::Frame::Run(0);
    EXPECT_FALSE(engine::Node::FindInWorld("UpdateAudio"));
    // Registered clips and hand-driven time are shared by the whole process, so later tests would
    // meet them.
    for (const char* name : {"Update/a", "Update/b"})
        engine::Resources::Register(name, nullptr);
    engine::Time::ByHand(false);
}

} // namespace
