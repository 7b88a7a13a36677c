/*
 * Tests the films that SDKMan plays over a running game: their picture and sound, the input they
 * take, and how they end or fail. The fixture leaves a looping tone on, whose loudness tells
 * whether the game is heard or silenced. Play asks for a film, IsSeen tells when its picture is
 * there, and Ends steps the game until isFinlishPlayerVideo is set. Successive films share that
 * flag, so a new request has to clear it.
 */
#include "audio/hearing.h"
#include "engine/input/input.h"
#include "engine/input/inputfeed.h"
#include "engine/rendering/camera.h"
#include "engine/services/standinhost.h"
#include "engine/sound/soundfile.h"
#include "platform/sdk/sdkman.h"
#include "web/httpserver.h"

#include <thread>

namespace
{

using engine::InputFeed;

/// A game that hums, on a phone that plays films.
class Film : public testing::Test, public Hearing
{
protected:
    // 44 whole waves in a tenth of a second, so the tenths that Tone repeats join without a jump,
    // and so does the loop.
    static constexpr int HUM = 440;

    Film()
    {
        Start({});
        engine::HostActivity::Current(std::make_unique<engine::StandInHost>());
        SDKMan::CreateInstance();
        const std::string intro = engine::File::ReadAll("content/Assets/Resources/Video/Intro.mp4");
        Package("film.mp4", intro);
        Package("cut.mp4", intro.substr(0, intro.size() / 2));
        Package("text.mp4", "no film");

        const auto file = engine::Make<engine::SoundFile>(engine::Make<engine::SharedBytes>(Tone(HUM, 1)));
        engine::AudioSource& source = *node->Add<engine::AudioSource>();
        source.isLooping = true;
        source.Clip(engine::Make<engine::AudioClip>(file->seconds, file->samples));
        source.Play();
    }
    ~Film() override
    {
        // Fingers and keys still down are kept in static state and would reach the next test.
        InputFeed::Reset();
        SDKMan::ReleaseInstance();
        engine::Frame::End();
    }

    void Package(const std::string& name, const std::string& bytes) const
    {
        engine::File::Replace(content.Path("data/StreamingAssets/" + name), bytes);
    }
    static void Play(const std::string& address, bool isHeard = true, bool maySkip = true)
    {
        Sdk().GetVideoPlayer(address, isHeard, maySkip);
    }
    static SDKMan& Sdk() { return *SDKMan::GetInstance(); }
    static bool IsOn() { return engine::Node::FindInWorld("Film"); }
    // Stricter than IsOn, as the node can be there before its first picture is.
    static bool IsSeen()
    {
        const engine::Node* const film = engine::Node::FindInWorld("Film");
        return film && film->Get<engine::Camera>()->Picture();
    }
    static bool Ends()
    {
        return RunUntil(
            []
            {
                std::this_thread::sleep_for(std::chrono::milliseconds(1)); // the decoder's thread sets the pace
                Step(1, 0.1);
                return Sdk().isFinlishPlayerVideo;
            });
    }

    engine::Ref<engine::Node> node = engine::Node::New("hum");
};

TEST_F(Film, IsAloneToBeSeenAndHeardUntilItEnds)
{
    EXPECT_GT(Loudness(HUM), 0.5);
    Play("film.mp4");
    ASSERT_TRUE(RunUntil(&IsSeen));
    Listen(0.1); // the hum fades
    const Wave film = Listen(0.5);
    EXPECT_GT(Peak(film), 0.1);
    EXPECT_LT(Loudness(film, HUM), 0.05);
    // The film's camera has the greatest depth, so that no camera of the game draws over it.
    for (const engine::Camera* camera : engine::Camera::All())
        EXPECT_LE(camera->depth, engine::Node::FindInWorld("Film")->Get<engine::Camera>()->depth);
    EXPECT_FALSE(Sdk().isFinlishPlayerVideo);
    ASSERT_TRUE(Ends());
    EXPECT_FALSE(IsOn());
    Listen(0.1);
    EXPECT_GT(Loudness(HUM), 0.5);

    Play("film.mp4", false);
    EXPECT_FALSE(Sdk().isFinlishPlayerVideo) << "the film before has ended, not this one";
    ASSERT_TRUE(RunUntil(&IsSeen));
    Listen(0.1);
    // Exactly zero: a film played without sound still silences the game.
    EXPECT_EQ(Peak(Listen(0.5)), 0);
}

TEST_F(Film, TakesTheTouchesAndKeysAndIsSkippedOnlyIfItMay)
{
    // Both are held before the film begins, so it has to take them from the game; the finger is
    // then reported as cancelled.
    InputFeed::FingerDown(1, {10, 10});
    InputFeed::KeyDown(engine::Key('w'));
    Step();
    const auto gameHears = []
    {
        return !engine::Input::Touches().empty() || !engine::Input::Keystrokes().empty() ||
               engine::Input::IsKeyHeld(engine::Key('w')) || engine::Input::IsKeyHeld(engine::Key::Escape);
    };
    Play("film.mp4", true, false);
    Step();
    ASSERT_EQ(engine::Input::Touches().size(), 1u);
    EXPECT_EQ(engine::Input::Touches()[0].phase, engine::Touch::Phase::Cancelled);
    for (const bool maySkip : {false, true})
        for (const engine::Key key : {engine::Key('w'), engine::Key::Escape, engine::Key::None})
        {
            Play("film.mp4", true, maySkip);
            Step(2);
            key == engine::Key::None ? InputFeed::FingerDown(2, {10, 10}) : InputFeed::KeyDown(key);
            Step();
            EXPECT_FALSE(gameHears());
            EXPECT_EQ(IsOn(), !maySkip || key == engine::Key('w'));
            InputFeed::KeyRepeat(key); // it is held a little longer
            Step();
            // This also covers the frames after a skip, when the film is gone: the press that
            // ended it must not reach the game while it is held or when it is let go.
            EXPECT_FALSE(gameHears());
            key == engine::Key::None ? InputFeed::FingerUp(2) : InputFeed::KeyUp(key);
            Step();
            EXPECT_FALSE(gameHears());
            EXPECT_EQ(Sdk().isFinlishPlayerVideo, !IsOn());
        }
    InputFeed::KeyDown(engine::Key('w'));
    Step();
    EXPECT_TRUE(gameHears());
}

TEST_F(Film, EndsAtOnceWhenItIsMissingOrBroken)
{
    HttpServer server;
    for (const std::string& name :
         {std::string("none.mp4"), std::string("../film.mp4"), std::string(), "/" + content.Path("x"),
          std::string("text.mp4"), std::string("cut.mp4"), server.At("/film.mp4?status=404"),
          std::string("http://127.0.0.1:1/film.mp4"), std::string("https://:no")})
    {
        SCOPED_TRACE(name);
        const std::size_t lines = log.Lines().size();
        // It may not be skipped, so only its failure can end it.
        Play(name, true, false);
        EXPECT_TRUE(Ends());
        EXPECT_FALSE(IsOn());
        EXPECT_GT(log.Lines().size(), lines);
    }
    Listen(0.1);
    EXPECT_GT(Loudness(HUM), 0.5);
}

TEST_F(Film, MakesRoomForTheNextAndGoesWithTheGame)
{
    Play("film.mp4");
    ASSERT_TRUE(RunUntil(&IsSeen));
    // A request that fails leaves the running film and the flag alone, while the good one further
    // down replaces the film at once.
    Play("none.mp4");
    Step(3);
    EXPECT_TRUE(IsSeen() && !Sdk().isFinlishPlayerVideo) << "the film on the screen goes on";
    Play("film.mp4");
    EXPECT_FALSE(IsSeen());
    ASSERT_TRUE(RunUntil(&IsSeen));
    EXPECT_FALSE(Sdk().isFinlishPlayerVideo);

    // A film destroyed from outside has not ended, so the flag stays false, yet sound and touches
    // must come back to the game.
    engine::DestroyNow(engine::Node::FindInWorld("Film")); // as a restart does
    Step(3);
    EXPECT_FALSE(Sdk().isFinlishPlayerVideo);
    EXPECT_GT(Loudness(HUM), 0.5);
    InputFeed::FingerDown(1, {10, 10});
    Step();
    EXPECT_EQ(engine::Input::FingersDown(), 1);
}

} // namespace
