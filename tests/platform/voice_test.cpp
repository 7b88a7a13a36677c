#include "audio/zoaudioman.h"
#include "engine/core/time.h"
#include "engine/services/standinvoicechat.h"
#include "frame/zoengineroot.h"
#include "platform/zosonvarmanager.h"
#include "recordedlog.h"

namespace
{

class Voice : public testing::Test
{
protected:
    // The callbacks append to one string, so a single comparison checks the order of the events as
    // well as their number.
    Voice()
    {
        ZoSonvarManager::AppID = "1400000001";
        ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_RESOURCES, LOG_TYPE::LOG_NO, true);
        manager.SetParceVoiceCallBack([this](bool success, const std::string&, const std::string& text)
                                      { told += "text " + std::string(success ? text : "failed") + ";"; });
        manager.SetVoiceErrorCallBack([this](int code) { told += "error " + std::to_string(code) + ";"; });
    }
    ~Voice() override
    {
        chat.answers.clear();
        chat.outcomes.clear();
        chat.silent.clear();
        manager.StopRecordVoice();
        manager.Update();
        ZoSonvarManager::IsInitSucess = false;
        ZoEngineRoot::DestroyRoot();
        engine::Time::ByHand(false);
    }

    static bool IsMuted() { return ZoEngineRoot::SoundMan()->IsSpeech; }
    static float MusicVolume() { return ZoEngineRoot::SoundMan()->GetScaleVolume(ZO_SOUND_TYPE::SOUND_BACKGROUND); }
    // Makes one complete recording and returns its file. The path stays empty if the callback has
    // not run by the end of Update.
    std::string Record()
    {
        std::string path;
        manager.StartRecordVoice([&](bool, int, const std::string& file) { path = file; });
        manager.StopRecordVoice();
        manager.Update();
        return path;
    }
    // Returns whether the upload was accepted into the queue. The outcome arrives later through
    // the callback, which also keeps the id for the download and text checks.
    bool Upload(const std::string& path)
    {
        return manager.UploadVoice(path,
                                   [this](bool success, const std::string&, const std::string& id)
                                   {
                                       told += success ? "up;" : "not up;";
                                       lastId = id;
                                   });
    }

    RecordedLog log;
    ZoSonvarManager& manager = ZoSonvarManager::instance();
    // The cast to a reference throws std::bad_cast if another kind of service is current, so no
    // test can run against it by mistake.
    engine::StandInVoiceChat& chat = dynamic_cast<engine::StandInVoiceChat&>(*engine::VoiceChat::Current());
    std::string told, lastId;
};

TEST_F(Voice, StartsOnlyWhenAllIsInPlace)
{
    EXPECT_FALSE(manager.StopVoice());
    // The second id has eleven digits, one more than the accepted one, and is larger than a 32-bit
    // number can hold.
    for (const char* id : {"", "12345678901"})
    {
        ZoSonvarManager::AppID = id;
        EXPECT_FALSE(manager.Init("player"));
    }
    ZoSonvarManager::AppID = "1400000001";
    chat.answers["Authenticate"] = 5;
    EXPECT_FALSE(manager.Init("player"));
    // A refused Authenticate must not leave the manager marked as started, or the next Init would
    // have nothing to retry.
    EXPECT_FALSE(ZoSonvarManager::IsInitSucess);
    chat.answers.clear();
    EXPECT_TRUE(manager.Init("player"));
    // A second Init on a started manager succeeds as well.
    EXPECT_TRUE(manager.Init("player"));
}

TEST_F(Voice, MessagesGoUpOneByOneAndComeBack)
{
    manager.Init("player");
    const std::string first = Record(), second = Record();
    ASSERT_NE(first, second);
    EXPECT_TRUE(Upload(first));
    // The file is already waiting, so asking for it again is refused and the queue holds it once.
    EXPECT_FALSE(Upload(first));
    EXPECT_TRUE(Upload(second));
    EXPECT_FALSE(manager.DownloadVoice(second, nullptr)); // the name is taken
    // This call only starts the first upload, so nothing has been told yet.
    manager.Update();
    EXPECT_TRUE(manager.IsUploading());
    EXPECT_EQ(told, "");
    manager.Update(); // the first one ends and the second starts
    EXPECT_EQ(told, "up;");
    EXPECT_TRUE(manager.IsUploading());
    manager.Update();
    manager.Update();
    EXPECT_EQ(told, "up;up;error 1;text failed;error 1;text failed;"); // nobody listens here
    // The result is handed in directly, under the id the service gave the last upload.
    chat.turnedToText(engine::VoiceChat::SUCCESS, lastId, "hello");
    EXPECT_TRUE(told.ends_with(";text hello;"));

    std::string path;
    manager.DownloadVoice(lastId, [&](bool, const std::string& file, const std::string&) { path = file; });
    manager.Update();
    manager.Update();
    EXPECT_TRUE(std::filesystem::exists(path));
}

TEST_F(Voice, NothingBlocksTheQueue)
{
    manager.Init("player");
    engine::Time::ByHand(true);
    // The clock moves further than the 31 seconds used below before anything is queued, so a time
    // limit not counted from the start of the upload would show.
    engine::Time::Advance(60);
    const std::string message = Record();
    Upload(log.Folder() + "/missing");
    manager.Update();
    // A missing file fails on the first Update without waiting for the time limit.
    EXPECT_EQ(told, "error 1;not up;");

    told.clear();
    manager.StartRecordVoice(nullptr);
    Upload(message);
    manager.Update(); // waits for the recording
    EXPECT_EQ(told, "");
    manager.StopRecordVoice();
    chat.silent = {"Upload"};
    manager.Update();
    manager.Update();
    EXPECT_TRUE(manager.IsUploading());
    // The service never answers this upload. The time limit alone ends it and frees the queue.
    engine::Time::Advance(31);
    manager.Update();
    EXPECT_EQ(told, "not up;");
    EXPECT_FALSE(manager.IsUploading());

    chat.silent = {};
    chat.outcomes["Upload"] = 3;
    told.clear();
    Upload(message);
    for (int i = 0; i < 4; ++i)
        manager.Update();
    EXPECT_EQ(told, "not up;"); // and no text of it
}

TEST_F(Voice, AnUploadOutsideTheQueueIsGivenUpToo)
{
    manager.Init("player");
    engine::Time::ByHand(true);
    const std::string message = Record();
    Upload(message); // for its callback
    for (int i = 0; i < 4; ++i)
        manager.Update();
    told.clear();
    chat.silent = {"Upload"};
    // This upload brings no callback of its own, yet the callback left from the first upload is
    // told of the failure.
    ASSERT_TRUE(manager.UploadVoice(message));
    engine::Time::Advance(31);
    manager.Update();
    EXPECT_FALSE(manager.IsUploading());
    // The answer comes after the upload was given up, so it must add nothing to what was told.
    chat.uploaded(engine::VoiceChat::SUCCESS, message, "late");
    EXPECT_EQ(told, "not up;");
}

TEST_F(Voice, TheGameIsHeardAgain)
{
    manager.Init("player");
    const std::string message = Record();
    EXPECT_FALSE(IsMuted());
    chat.outcomes["Play"] = 4;
    // True means only that playing was requested. The failure arrives with Update, which has to
    // end the muting too.
    EXPECT_TRUE(manager.PlayVoice(message, nullptr));
    EXPECT_TRUE(IsMuted());
    manager.Update();
    EXPECT_FALSE(IsMuted());

    manager.StartRecordVoice(nullptr);
    EXPECT_TRUE(IsMuted());
    // The service ends the recording without the manager being asked, so Update has to notice it
    // and lift the muting.
    chat.StopRecording(); // by itself
    manager.Update();
    EXPECT_FALSE(IsMuted());
    EXPECT_FALSE(manager.IsRecording());

    manager.StartRecordVoice(nullptr);
    manager.StopVoice();
    EXPECT_TRUE(IsMuted()) << "it would be recorded";
    // Playing and recording now overlap. Muting ends only when neither is left, so stopping the
    // recording is not enough.
    manager.PlayVoice(message, nullptr);
    manager.StopRecordVoice();
    EXPECT_TRUE(IsMuted()) << "the message still plays";
    manager.Update();
    EXPECT_FALSE(IsMuted());

    chat.outcomes.clear();
    const std::string next = Record();
    manager.PlayVoice(message, nullptr);
    // The first message has its end already on the way, while the second will never report one. If
    // the late end were taken for the second message, the game would be heard over it.
    chat.silent = {"Play"};
    manager.PlayVoice(next, nullptr);
    manager.Update(); // brings the end of the first one
    EXPECT_TRUE(IsMuted());
    EXPECT_EQ(chat.calls.back(), "Play") << "the second one was stopped, too";
    manager.StopVoice();

    ZoEngineRoot::SoundMan()->SetMusicVolume(0.5f);
    EXPECT_TRUE(manager.ToggleTeamVoiceMode(true, "room", nullptr, nullptr));
    // Team voice lowers the music to three tenths: 0.5 * 0.3 = 0.15.
    EXPECT_FLOAT_EQ(MusicVolume(), 0.15f);
    manager.Update();
    EXPECT_TRUE(chat.isMicrophoneOn);
    // The return value is the mode that now holds, so switching off gives false.
    EXPECT_FALSE(manager.ToggleTeamVoiceMode(false, "room", nullptr, nullptr));
    EXPECT_EQ(MusicVolume(), 0.5f);
    // Entering is accepted at first and fails on Update, which must give the music its full volume
    // back.
    chat.outcomes["EnterRoom"] = 9;
    EXPECT_TRUE(manager.ToggleTeamVoiceMode(true, "room", nullptr, nullptr));
    manager.Update();
    EXPECT_EQ(MusicVolume(), 0.5f);
}

} // namespace
