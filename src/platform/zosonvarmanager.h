#pragma once

#include "engine/core/callback.h"

#include <cstdint>
#include <set>
#include <string>
#include <vector>

enum class VoiceState
{
    Normal = 0, // not started yet
    Uploading = 1,
    UploadFail = 2,
    Downloading = 3,
    DownloadFail = 4,
    Parsing = 5,
    ParseFail = 6
};

struct VoiceData
{
    bool isdown = false;
    std::string file; // the path of a file to upload, or the id of one to download
    VoiceState state = VoiceState::Normal;
    double since = 0; // when it was started, in real seconds
};

/// The client's use of the voice package: recorded messages, of which one is sent or fetched at a time, and team rooms.
/// The game's own sounds get quieter meanwhile. All callbacks come inside Update.
class ZoSonvarManager : public engine::Watched
{
public:
    using StartRecordFilHandler = engine::Callback<void(bool success, int duration, const std::string& path)>;
    using PlayRecordFilCompleteHandler = engine::Callback<void(bool success, const std::string& path)>;
    using UploadReccordFileCompleteHandler =
        engine::Callback<void(bool success, const std::string& path, const std::string& id)>;
    using DownloadRecordFileCompleteHandler = UploadReccordFileCompleteHandler;
    using SpeechToTextHandler = engine::Callback<void(bool success, const std::string& id, const std::string& text)>;
    using StreamSpeechToTextHandler =
        engine::Callback<void(bool success, const std::string& path, const std::string& text)>;
    using OnEnterRoomHandler = engine::Callback<void(const std::string& information)>;
    using OnExitRoomHandler = engine::Callback<void()>;
    using OnDroppedRoomHandler = engine::Callback<void()>;
    using VoiceErrorHandler = engine::Callback<void(int code)>;

    static inline bool IsInitSucess = false;
    static inline bool IS_PARSE_VOICE = true; // uploads are turned into text
    static inline bool IS_TEST_IN_EDITOR = false;
    static std::string AppID, AppKey; // build settings; the AppID is a number
    static inline std::string OpenID;
    static inline int DEFAULT_MIC_VOLUME = 150, DEFAULT_SPEAKER_VOLUME = 150;
    static inline float REALTIME_SUPPRESS_MUSIC_SCALE = 0.3f, REALTIME_SUPPRESS_SOUND_SCALE = 0.5f;

    /// The instance, which lives as long as the program.
    static ZoSonvarManager& instance();

    /// Starts the voice package. False when that fails; every other operation then fails too.
    bool Init(const std::string& openId);
    /// Brings the events of the package, once a frame.
    void Update();
    void PauseVoiceEngine();
    void ResumeVoiceEngine();
    void* iMardoxContent() const;

    /// Records a message until StopRecordVoice. The callback gets whether that went well, the message's length and the
    /// path of its file.
    bool StartRecordVoice(const StartRecordFilHandler& callback);
    bool StopRecordVoice();
    /// Plays the file of a message. At its end the callback gets whether that went well, and the path.
    bool PlayVoice(const std::string& path, const PlayRecordFilCompleteHandler& callback);
    bool StopVoice();
    /// Queues a message to be sent. It waits for its turn.
    bool UploadVoice(const std::string& path, const UploadReccordFileCompleteHandler& callback);
    /// Queues a message to be fetched. It waits for its turn.
    bool DownloadVoice(const std::string& id, const DownloadRecordFileCompleteHandler& callback);
    /// Sends a message at once.
    bool UploadVoice(const std::string& path);
    /// Fetches a message at once.
    bool DownloadVoice(const std::string& id);

    /// The callback gets the text of each message that was uploaded: whether that went well, the id of the message, and
    /// the text.
    void SetParceVoiceCallBack(const SpeechToTextHandler& callback);
    /// The callback gets the text of a message that is still being spoken: whether that went well, the path of its
    /// file, and the text.
    void SetStreamParceVoiceCallBack(const StreamSpeechToTextHandler& callback);
    /// The callback gets the voice package's own error codes.
    void SetVoiceErrorCallBack(const VoiceErrorHandler& callback);
    /// The callback never comes.
    void SetDroppedRoomCallback(const OnDroppedRoomHandler& callback);

    /// Enters a team room, or leaves it. True when a room is being entered.
    bool ToggleTeamVoiceMode(bool open, const std::string& roomId, const OnEnterRoomHandler& entered,
                             const OnExitRoomHandler& left);

    // These always give false. Ask IsOpenMic and IsOpenSpeaker.
    bool ToggleTeamVoiceMic(bool open);
    bool ToggleTeamVoiceSpeak(bool open);

    bool IsRecording() const;
    bool IsUploading() const;
    bool IsOpenMic() const;
    bool IsOpenSpeaker() const;
    bool IsRealTimeVoice() const;

private:
    void ListenToEvents();
    /// Tells the scripts and the log of a code that means a failure.
    void Report(const char* text, int code);
    /// Makes the game silent while a message is recorded or played.
    void MuteGame() const;
    bool CheckFolder();
    std::string NewFileName() const;

    bool Enqueue(bool isDownload, const std::string& file, const char* refusal);
    void AddSpeechToText(const std::string& id);
    void UpdateTransfers();
    void UpdateSpeechToText();
    bool StartSpeechToText(const std::string& id);
    void EndTransfer(const VoiceData& item);

    void OnRoomEntered(int code, const std::string& information);
    void OnRoomLeft();
    void OnRecorded(int code, const std::string& path);
    void OnPlayed(int code, const std::string& path);
    void OnUploaded(int code, const std::string& path, const std::string& id);
    void OnDownloaded(int code, const std::string& path, const std::string& id);
    void OnTurnedToText(int code, const std::string& id, const std::string& text);
    void OnStreamedText(int code, const std::string& id, const std::string& path, const std::string& text);

    std::string mRecordingFilePath, mAudioFolderPath;
    std::string mPlayingFilePath; // empty while none plays
    bool mIsOpenMic = false, mIsOpenSpeaker = false, mIsRecording = false, mIsUploading = false;
    std::vector<VoiceData> mVoiceQueue, mParseQueue;
    VoiceData mUpload;                             // the last upload that was started
    std::set<std::string> mGivenUp, mTextsGivenUp; // files and texts whose late events are ignored

    StartRecordFilHandler mRecorded;
    PlayRecordFilCompleteHandler mPlayed;
    UploadReccordFileCompleteHandler mUploaded;
    DownloadRecordFileCompleteHandler mDownloaded;
    SpeechToTextHandler mTurnedToText;
    StreamSpeechToTextHandler mStreamedText;
    OnEnterRoomHandler mRoomEntered;
    OnExitRoomHandler mRoomLeft;
    OnDroppedRoomHandler mRoomDropped;
    VoiceErrorHandler mError;
};
