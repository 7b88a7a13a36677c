/*
 * Plays movies through ZoMovie, from Lua by PlayMovie or directly as the start-up video, and
 * checks picture, sound and what is left afterwards. Film builds small uncompressed films of one
 * colour in memory, which the fixture packs beside a real movie and damaged copies of it. The
 * decoder has its own thread, so the tests wait with RunUntil or PlayUntil for a state instead of
 * counting frames. The script's global "ends" counts the calls of Ended.
 */
#include "audio/hearing.h"
#include "audio/video/zomovie.h"
#include "engine/rendering/camera.h"
#include "script/state.h"

extern "C"
{
#include <libavformat/avformat.h>
}

#include <thread>

namespace
{

/// A film of one colour, narrow and not compressed.
std::string Film(int lines, glm::ivec3 yuv, AVColorSpace matrix)
{
    constexpr int WIDTH = 16;
    AVFormatContext* film = nullptr;
    avformat_alloc_output_context2(&film, nullptr, "mov", nullptr);
    // The film is written to memory. This buffer must be closed before the context that points to
    // it is freed, and its bytes then have to be freed separately.
    avio_open_dyn_buf(&film->pb);
    AVStream* const stream = avformat_new_stream(film, nullptr);
    stream->time_base = {1, 25};
    AVCodecParameters& pictures = *stream->codecpar;
    pictures.codec_type = AVMEDIA_TYPE_VIDEO;
    pictures.codec_id = AV_CODEC_ID_RAWVIDEO;
    pictures.format = AV_PIX_FMT_UYVY422;
    pictures.width = WIDTH;
    pictures.height = lines;
    pictures.color_space = matrix;
    if (matrix != AVCOL_SPC_UNSPECIFIED) // else the file leaves out the matrix too
    {
        pictures.color_primaries = AVCOL_PRI_SMPTE170M;
        pictures.color_trc = AVCOL_TRC_SMPTE170M;
    }
    EXPECT_GE(avformat_write_header(film, nullptr), 0);
    for (int frame = 0; frame < 50; ++frame)
    {
        AVPacket* packet = av_packet_alloc();
        av_new_packet(packet, WIDTH * lines * 2);
        // Two pixels are stored as U, Y, V, Y, so i % 4 is 0 at U and 2 at V.
        for (int i = 0; i < packet->size; i += 2)
        {
            packet->data[i] = static_cast<std::uint8_t>(i % 4 ? yuv.z : yuv.y);
            packet->data[i + 1] = static_cast<std::uint8_t>(yuv.x);
        }
        // Writing the header may change the stream's time base, so times are converted to the one
        // it has now; frame 25 is then one second in.
        packet->pts = packet->dts = av_rescale_q(frame, {1, 25}, stream->time_base);
        packet->duration = av_rescale_q(1, {1, 25}, stream->time_base);
        packet->flags = AV_PKT_FLAG_KEY;
        av_write_frame(film, packet);
        av_packet_free(&packet);
    }
    av_write_trailer(film);
    std::uint8_t* bytes = nullptr;
    const int size = avio_close_dyn_buf(film->pb, &bytes);
    std::string file(reinterpret_cast<const char*>(bytes), static_cast<std::size_t>(size));
    av_free(bytes);
    avformat_free_context(film);
    return file;
}

class Movie : public testing::Test, public Hearing
{
protected:
    Movie()
    {
        const std::string movie = engine::File::ReadAll("content/Assets/Resources/Video/Intro.mp4");
        std::string garbled = movie;
        // Half the bytes are overwritten but the size stays, unlike in the cut copy; the two fail
        // with different messages.
        std::fill(garbled.begin() + std::ssize(movie) / 2, garbled.end(), '\x55');
        Start({{"videos",
                {{{"movie.mp4", movie},
                  {"cut.mp4", movie.substr(0, movie.size() / 2)},
                  {"garbled.mp4", garbled},
                  {"small.mp4", Film(360, {81, 90, 240}, AVCOL_SPC_UNSPECIFIED)},
                  {"large.mp4", Film(720, {63, 102, 240}, AVCOL_SPC_UNSPECIFIED)},
                  {"told.mp4", Film(720, {81, 90, 240}, AVCOL_SPC_SMPTE170M)},
                  {"text.txt", "no video"}}}}});
        script::State::Create().Start();
        Lua("man, ends = ZoEngine.ZoEngineRoot.SoundMan, 0 function Ended() ends = ends + 1 end "
            "function Play(name, onEnd, sound) return ZoEngine.ZoEngineUtil.PlayMovie('Assets&Resources&' .. name, "
            "onEnd, "
            "false, sound) end");
    }
    ~Movie() override
    {
        // This goes before the script closes, as a movie still on may have a script function to
        // call at its end.
        ZoMovie::GetInstance().Release();
        script::State::Close();
    }

    static void Lua(const std::string& text) { script::State::Main()->Run(text); }
    static int Ends() { return script::State::Main()->Globals().Get<int>("ends"); }
    // Null while there is no camera node or its picture is not a Texture2D, so it also tells
    // whether a movie is on the screen.
    static const engine::Texture2D* Shown()
    {
        const engine::Node* const node = engine::Node::FindInWorld("_VideoPlayerCamera");
        return node ? dynamic_cast<engine::Texture2D*>(node->Get<engine::Camera>()->Picture()) : nullptr;
    }
    /// The decoder's thread sets the pace.
    static bool PlayUntil(const std::function<bool()>& isSo)
    {
        return RunUntil(
            [&]
            {
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
                Step(1, 0.1);
                return isSo();
            });
    }
};

TEST_F(Movie, ShowsItsPicturesWithItsSoundAndGivesTheGamesSoundBack)
{
    Lua("man:SetMusicVolume(0.5) assert(Play('movie.mp4', Ended, true)) assert(man.IsMusicMute and man.IsSoundMute)");
    ASSERT_TRUE(RunUntil([] { return Shown(); }));
    // Row 10 is grass and row 530 sky, so a picture turned upside down would fail.
    const std::uint8_t* const grass = Shown()->Picture().At(480, 10);
    EXPECT_GT(grass[1], grass[2]);
    const auto sky = [] { return Shown()->Picture().At(100, 530)[2]; };
    EXPECT_NEAR(sky(), 68, 10); // the night's blue
    EXPECT_GT(Peak(Listen(0.5)), 0.1);

    engine::Application::Pause(true);
    // A minute in pause must not move the movie on; only the 2.5 s after it lead to the last note.
    Step(1, 60);
    engine::Application::Pause(false);
    Step(1, 2.5);
    Listen(0.1);
    EXPECT_GT(Loudness(1047), 0.2); // the flute's last note
    EXPECT_TRUE(RunUntil([&] { return sky() > 180; }));

    Lua("assert(Play('text.txt', nil, false))"); // changes nothing of the movie that is on
    ASSERT_TRUE(PlayUntil([] { return Ends() > 0; }));
    Listen(0.2);
    EXPECT_EQ(Peak(Listen(0.2)), 0);
    Lua("assert(ends == 1 and not man.IsMusicMute and not man.IsSoundMute)");
    EXPECT_EQ(Sounds().GetScaleVolume(ZO_SOUND_TYPE::SOUND_BACKGROUND), 0.5f);
    EXPECT_FALSE(engine::Node::FindInWorld("_VideoPlayerCamera"));
    EXPECT_EQ(References("movie.mp4"), 0);

    // With no movie on, StopMovie must leave the player's own mute alone.
    Lua("man:SetSoundMute(true) ZoEngine.ZoEngineUtil.StopMovie() assert(man.IsSoundMute)");
}

TEST_F(Movie, ARedFilmIsRedWhateverItsMatrix)
{
    // Red is 81, 90, 240 by the BT.601 matrix and 63, 102, 240 by BT.709. Where the file names no
    // matrix, 360 lines are read by the first and 720 by the second. The film told.mp4 has 720
    // lines but names its matrix, and that has to win.
    for (const char* name : {"small.mp4", "large.mp4", "told.mp4"})
    {
        Lua(std::string("assert(Play('") + name + "', Ended, false))");
        ASSERT_TRUE(RunUntil([] { return Shown(); })) << name;
        const std::uint8_t* const color = Shown()->Picture().At(8, 100);
        EXPECT_TRUE(color[0] > 250 && color[1] < 5 && color[2] < 5)
            << name << ": " << int(color[0]) << " " << int(color[1]) << " " << int(color[2]);
        Lua("ZoEngine.ZoEngineUtil.StopMovie()");
        // Otherwise the old picture could satisfy the next wait at once.
        Step(3);
    }
}

TEST_F(Movie, IsSilentWhileMusicIsMutedAndCanBeStopped)
{
    // The music mute is the player's, so the movie keeps silent and does not mute the sounds
    // either.
    Lua("man:SetMusicMute(true) assert(Play('movie.mp4', Ended, true)) assert(not man.IsSoundMute)");
    ASSERT_TRUE(RunUntil([] { return Shown(); }));
    EXPECT_EQ(Peak(Listen(0.3)), 0);
    Lua("ZoEngine.ZoEngineUtil.StopMovie()");
    Step(3);
    // Being stopped is not an end: the callback is not called, and the player's mute stays.
    Lua("assert(ends == 0 and man.IsMusicMute)");
    EXPECT_FALSE(Shown());
}

TEST_F(Movie, ABadOneCallsBackOnceAndGoes)
{
    for (const std::string name : {"none.mp4", "cut.mp4", "garbled.mp4", "text.txt"})
    {
        SCOPED_TRACE(name);
        // Play accepts even a bad file and reports its end later, not from inside the call.
        Lua("ends = 0 assert(Play('" + name + "', Ended, true) and ends == 0)");
        ASSERT_TRUE(PlayUntil([] { return Ends() > 0; }));
        // A second callback would show in these frames.
        Step(3);
        Lua("assert(ends == 1 and not man.IsMusicMute)");
        EXPECT_FALSE(engine::Node::FindInWorld("_VideoPlayerCamera"));
        EXPECT_EQ(References(name), 0);
    }
    EXPECT_EQ(log.Count("the video is cut off"), 1);
    EXPECT_EQ(log.Count("garbled.mp4 can't be played"), 1);
}

TEST_F(Movie, TheEndCallbackMayBeginTheNextOrFail)
{
    // The first callback starts a movie while the missing one is being ended; the second raises an
    // error after it has counted. The mute must be lifted all the same.
    Lua("Play('none.mp4', function() Play('movie.mp4', function() Ended() error('too bad') end, true) end, true)");
    ASSERT_TRUE(RunUntil([] { return Shown(); }));
    ASSERT_TRUE(PlayUntil([] { return Ends() > 0; }));
    Lua("assert(not man.IsMusicMute)");
    EXPECT_GE(log.Count("too bad"), 1);
}

TEST_F(Movie, TheStartUpVideoLoopsAndKeepsMoviesOut)
{
    const auto texture = engine::Make<engine::RenderTexture>();
    ZoMovie& movie = ZoMovie::GetInstance();
    EXPECT_FALSE(movie.PlayInitMovie(Path("movie.mp4"), nullptr));
    ASSERT_TRUE(movie.PlayInitMovie(Path("movie.mp4"), texture));
    // The video goes to the texture it was given, so its camera stays off.
    EXPECT_FALSE(engine::Node::FindInWorld("CameraVideoPlayer")->Get<engine::Camera>()->IsEnabled());
    Lua("assert(not Play('movie.mp4', Ended, true) and not man.IsMusicMute)");
    EXPECT_TRUE(PlayUntil([&] { return log.Count("PlayInitCallBack state   : End msg  LoopPointReached") >= 2; }));
    movie.ReStartMoive();
    // The two are the first start and the restart. The loops before must not log one, or the count
    // would already be past 2.
    EXPECT_TRUE(PlayUntil([&] { return log.Count("Started msg  DoStarted") == 2; }));

    // Setting the path again must not leave a reference that Release misses.
    engine::Node::FindInWorld("CameraVideoPlayer")->Get<ZoVideoPlayer>()->SetVideoPath(Path("movie.mp4"));
    movie.Release();
    EXPECT_EQ(References("movie.mp4"), 0);
    EXPECT_EQ(Ends(), 0);
}

} // namespace
