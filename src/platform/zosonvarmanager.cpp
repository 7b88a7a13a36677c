/*
 * Drives the voice package for recorded messages, their transfer, their conversion to text, and
 * team rooms. Init starts and authenticates the package and connects its events; after that Update
 * must run regularly, because it polls for events and then moves the queues on. Requests return at
 * once with whether they were accepted, and the result reaches a stored handler later. Transfers
 * and conversions each have a queue whose front item is the one in progress. Items that take too
 * long are given up, and their names are remembered so that a late event is dropped.
 */
#include "platform/zosonvarmanager.h"

#include "audio/zoaudioman.h"
#include "diagnostics/zologman.h"
#include "engine/core/folders.h"
#include "engine/core/time.h"
#include "engine/services/datetime.h"
#include "engine/services/text.h"
#include "engine/services/voicechat.h"
#include "frame/zoengineroot.h"
#include "platform/buildsettings.h"

#include <algorithm>

namespace
{

constexpr double LONGEST_WAIT = 30; // s, for an end that is never reported
constexpr int SUCCESS = engine::VoiceChat::SUCCESS;

const bool enteredSonvarManager = BuildSettings::Enter("VoiceAppId", ZoSonvarManager::AppID) &&
                                  BuildSettings::Enter("VoiceAppKey", ZoSonvarManager::AppKey);

/// The voice package; null until it was started.
engine::VoiceChat* Chat()
{
    // Going through this instead of VoiceChat::Current() is what makes operations fail quietly
    // before Init has succeeded.
    return ZoSonvarManager::IsInitSucess ? engine::VoiceChat::Current() : nullptr;
}

// An empty room is used for the login itself. OpenID must be set before this is called, since it
// is part of what gets authenticated.
std::string Authentication(const std::string& room)
{
    return engine::VoiceChat::Authentication(engine::Read<int>(ZoSonvarManager::AppID).value_or(0), room,
                                             ZoSonvarManager::OpenID, ZoSonvarManager::AppKey);
}

// Both the direction and the name must match. Finding nothing is normal: a transfer started
// directly was never in the queue.
void RemoveFirst(std::vector<VoiceData>& queue, bool isDownload, const std::string& file)
{
    const auto item =
        std::find_if(queue.begin(), queue.end(),
                     [&](const VoiceData& data) { return data.isdown == isDownload && data.file == file; });
    if (item != queue.end())
        queue.erase(item);
}

// Looks at the name only, so an upload and a download with the same name count as duplicates.
bool Holds(const std::vector<VoiceData>& queue, const std::string& file)
{
    return std::any_of(queue.begin(), queue.end(), [&](const VoiceData& data) { return data.file == file; });
}

bool IsOverdue(const VoiceData& item)
{
    // The limit itself counts: an item started at 100.0 is overdue from 130.0 on.
    return engine::Time::Real() - item.since >= LONGEST_WAIT;
}

// The scales 1 and 1 bring back the normal volumes. There may be no audio manager, and then
// nothing happens.
void SetGameVolumes(float music, float sound)
{
    if (ZoAudioMan* const sounds = ZoEngineRoot::SoundMan())
        sounds->LowerForVoiceRoom(music, sound);
}

} // namespace

std::string ZoSonvarManager::AppID, ZoSonvarManager::AppKey;

ZoSonvarManager& ZoSonvarManager::instance()
{
    HOOK_REF();
    static ZoSonvarManager manager;
    return manager;
}

void ZoSonvarManager::Report(const char* text, int code)
{
    mError(code);
    ZoLogMan::LogError({text, code});
}

// The package

bool ZoSonvarManager::Init(const std::string& openId)
{
    HOOK(this, openId);
    // A second call succeeds without touching the package, so the openId of the first successful
    // call stays in force.
    if (IsInitSucess)
    {
        ZoLogMan::LogError("Quenrel语音已经完成过初始化了");
        return true;
    }
    engine::VoiceChat* chat = engine::VoiceChat::Current();
    // The id has to be readable as an int because Authentication passes it on as one and would
    // otherwise fall back to 0.
    if (!chat || !engine::Read<int>(AppID))
    {
        ZoLogMan::LogError(chat ? "the voice service's application id is no number" : "there is no voice service");
        return false;
    }
    int code = chat->Start(AppID, openId);
    if (code == SUCCESS)
    {
        // Set before Authenticate, because Authentication reads it.
        OpenID = openId;
        code = chat->Authenticate(Authentication(""));
    }
    if (code != SUCCESS)
    {
        ZoLogMan::LogError({"Quenrel语音初始化错误, id：", code});
        return false;
    }
    // Set only after both steps succeeded, so a failed Init can be tried again. Connecting the
    // events afterwards loses none, as they arrive through Poll, which Update skips until this is
    // true.
    IsInitSucess = true;
    ZoLogMan::LogMsg("Quenrel语音聊天初始化完成");
    ListenToEvents();
    return true;
}

void ZoSonvarManager::ListenToEvents()
{
    // Dereferenced without a test because Init, the only caller, has already made sure that the
    // service exists.
    engine::VoiceChat& chat = *engine::VoiceChat::Current();
    chat.roomEntered = {this, &ZoSonvarManager::OnRoomEntered};
    chat.roomLeft = {this, &ZoSonvarManager::OnRoomLeft};
    chat.recorded = {this, &ZoSonvarManager::OnRecorded};
    chat.played = {this, &ZoSonvarManager::OnPlayed};
    chat.uploaded = {this, &ZoSonvarManager::OnUploaded};
    chat.downloaded = {this, &ZoSonvarManager::OnDownloaded};
    chat.turnedToText = {this, &ZoSonvarManager::OnTurnedToText};
    chat.streamedText = {this, &ZoSonvarManager::OnStreamedText};
}

void* ZoSonvarManager::iMardoxContent() const
{
    HOOK(this);
    // Not tied to Init: this gives the package's object even before it was started, or null if
    // there is none.
    return engine::VoiceChat::Current();
}

void ZoSonvarManager::PauseVoiceEngine()
{
    HOOK_VOID(this);
    if (engine::VoiceChat* chat = Chat())
        if (const int code = chat->Pause(); code != SUCCESS)
            Report("Quenrel MardoxEngine Pause fail, result : ", code);
}

void ZoSonvarManager::ResumeVoiceEngine()
{
    HOOK_VOID(this);
    if (engine::VoiceChat* chat = Chat())
        if (const int code = chat->Resume(); code != SUCCESS)
            Report("Quenrel MardoxEngine Resume fail, result : ", code);
}

void ZoSonvarManager::Update()
{
    HOOK_VOID(this);
    engine::VoiceChat* chat = Chat();
    if (!chat)
        return;
    // Polling comes before the time checks, so a transfer whose end is reported in this very frame
    // counts as ended and is not given up as overdue.
    chat->Poll(); // its events come now
    UpdateTransfers();
    if (IS_PARSE_VOICE)
        UpdateSpeechToText();
}

// Files

bool ZoSonvarManager::CheckFolder()
{
    HOOK(this);
    // The path is worked out on first use and then kept. NewFileName relies on it, so this must
    // have succeeded before a name is made.
    if (mAudioFolderPath.empty())
        mAudioFolderPath = ZoEngineRoot::PersistentDataPath() + "/sonvar";
    try
    {
        engine::Folders::Create(mAudioFolderPath);
        return true;
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogException(exception);
        return false;
    }
}

std::string ZoSonvarManager::NewFileName() const
{
    HOOK(this);
    static const engine::DateTime START({1601, 1, 1, 0, 0, 0});
    // The name is the number of ticks since the start of 1601 in UTC, so later files get higher
    // numbers.
    return mAudioFolderPath + "/" + engine::Text(engine::DateTime::UtcNow().Ticks() - START.Ticks()) + ".silk";
}

bool ZoSonvarManager::IsRecording() const
{
    HOOK(this);
    return mIsRecording;
}

bool ZoSonvarManager::IsUploading() const
{
    HOOK(this);
    return mIsUploading;
}

bool ZoSonvarManager::IsOpenMic() const
{
    HOOK(this);
    return mIsOpenMic;
}

bool ZoSonvarManager::IsOpenSpeaker() const
{
    HOOK(this);
    return mIsOpenSpeaker;
}

// Recording and playing

void ZoSonvarManager::MuteGame() const
{
    // Works from the current state instead of taking a flag, so it must be called after each
    // change to mIsRecording or mPlayingFilePath. When playback stops during a recording, the game
    // stays silent.
    if (ZoAudioMan* const sounds = ZoEngineRoot::SoundMan())
        sounds->VarneMute(mIsRecording || !mPlayingFilePath.empty());
}

// Returns whether the recording began; its result comes through OnRecorded. An exception from any
// step is logged and turned into false.
bool ZoSonvarManager::StartRecordVoice(const StartRecordFilHandler& callback)
try
{
    HOOK(this, callback);
    mRecorded = callback;
    engine::VoiceChat* chat = Chat();
    if (!chat || !CheckFolder() || mIsRecording || mIsUploading)
        return false;
    // Ends playback first, so that a message being played does not run on into the recording.
    StopVoice();
    mRecordingFilePath = NewFileName();
    if (const int code = chat->Record(mRecordingFilePath); code != SUCCESS)
    {
        Report("Quenrel StartRecording fail with error code ", code);
        return false;
    }
    // Set only once the package has accepted the recording, so a refusal leaves the game audible
    // and a new attempt possible.
    mIsRecording = true;
    MuteGame();
    return true;
}
catch (const std::exception& exception)
{
    ZoLogMan::LogError("Quenrel MardoxEngine SDK Error !!!");
    ZoLogMan::LogException(exception);
    return false;
}

bool ZoSonvarManager::StopRecordVoice()
try
{
    HOOK(this);
    engine::VoiceChat* chat = Chat();
    if (!chat || !mIsRecording)
        return false;
    // If the package refuses to stop, mIsRecording stays true and the game stays muted, and the
    // call can be repeated.
    if (const int code = chat->StopRecording(); code != SUCCESS)
    {
        Report("Quenrel StopRecording fail with error code ", code);
        return false;
    }
    mIsRecording = false;
    MuteGame();
    return true;
}
catch (const std::exception& exception)
{
    ZoLogMan::LogError("Quenrel SDK Error !!!");
    ZoLogMan::LogException(exception);
    return false;
}

void ZoSonvarManager::OnRecorded(int code, const std::string& path)
{
    HOOK_VOID(this, code, path);
    // The path is compared because the event of an earlier recording may arrive after a new one
    // has begun. If a.silk was stopped and b.silk is running, the event for a.silk must not clear
    // the flag.
    if (mIsRecording && path == mRecordingFilePath) // the package ended it by itself
    {
        mIsRecording = false;
        MuteGame();
    }
    if (code != SUCCESS)
    {
        mError(code);
        ZoLogMan::LogError({"MardoxEngine start record file fail.\tError code is: ", code, "."});
    }
    mRecorded(code == SUCCESS, engine::VoiceChat::Current()->Duration(path), path);
}

bool ZoSonvarManager::PlayVoice(const std::string& path, const PlayRecordFilCompleteHandler& callback)
{
    HOOK(this, path, callback);
    mPlayed = callback;
    engine::VoiceChat* chat = Chat();
    if (!chat)
        return false;
    // Clears mPlayingFilePath when it succeeds, so if Play then fails, nothing is marked as
    // playing and the game is audible again.
    StopVoice();
    if (const int code = chat->Play(path); code != SUCCESS)
    {
        ZoLogMan::LogError("Quenrel播放聊天语音失败! \n");
        ZoLogMan::LogError({"Quenrel MardoxEngine PlayRecordedFile fail, result : ", code});
        return false;
    }
    mPlayingFilePath = path;
    MuteGame();
    return true;
}

bool ZoSonvarManager::StopVoice()
{
    HOOK(this);
    engine::VoiceChat* chat = Chat();
    if (!chat)
        return false;
    // On failure the path is kept, because the file may still be playing, and the game stays muted
    // with it.
    if (const int code = chat->StopPlaying(); code != SUCCESS)
    {
        Report("Quenrel MardoxEngine StopPlayFile fail, result : ", code);
        return false;
    }
    mPlayingFilePath.clear();
    MuteGame();
    return true;
}

void ZoSonvarManager::OnPlayed(int code, const std::string& path)
{
    HOOK_VOID(this, code, path);
    // If A was replaced by B, the event for A arrives while B is the current path and is dropped.
    // After a plain StopVoice the path is empty, so an event for the stopped file still reaches
    // the handler.
    if (!mPlayingFilePath.empty() && path != mPlayingFilePath)
        return; // it was stopped for the one that plays now
    if (code == SUCCESS)
        engine::VoiceChat::Current()->StopPlaying();
    else
    {
        mError(code);
        ZoLogMan::LogError({"MardoxEngine Play the record file meets some error.\tThe complete code is: ", code,
                            "\t.The filePath is: ", path, "."});
    }
    // Cleared before the handler runs: a handler that plays the next message sets a new path,
    // which clearing afterwards would wipe out.
    mPlayingFilePath.clear();
    MuteGame();
    mPlayed(code == SUCCESS, path);
}

// Transfers

bool ZoSonvarManager::Enqueue(bool isDownload, const std::string& file, const char* refusal)
{
    HOOK(this, isDownload, file, refusal);
    if (!IsInitSucess)
        return false;
    if (Holds(mVoiceQueue, file))
    {
        ZoLogMan::LogError(refusal);
        return false;
    }
    // The item starts in state Normal, which tells UpdateTransfers that it has not been started.
    // It leaves the queue when it ends, and then the same name can be queued again.
    mVoiceQueue.push_back({isDownload, file});
    return true;
}

bool ZoSonvarManager::UploadVoice(const std::string& path, const UploadReccordFileCompleteHandler& callback)
{
    HOOK(this, path, callback);
    // There is one handler for all uploads, so the handler given last also receives the results of
    // those queued earlier and has to tell them apart by path.
    mUploaded = callback;
    return Enqueue(false, path, "Quenrel MardoxEngine Add Upload Queue fail .");
}

bool ZoSonvarManager::DownloadVoice(const std::string& id, const DownloadRecordFileCompleteHandler& callback)
{
    HOOK(this, id, callback);
    mDownloaded = callback;
    return Enqueue(true, id, "Quenrel MardoxEngine Add to Download Queue fail .");
}

bool ZoSonvarManager::UploadVoice(const std::string& path)
{
    HOOK(this, path);
    engine::VoiceChat* chat = Chat();
    // Only one upload runs at a time, and none begins during a recording.
    if (!chat || mIsUploading || mIsRecording)
        return false;
    if (const int code = chat->Upload(path); code != SUCCESS)
    {
        Report("Quenrel MardoxEngine UploadRecordedFile fail, result : ", code);
        return false;
    }
    mIsUploading = true;
    // Kept apart from the queue so that uploads started directly are also subject to the time
    // limit.
    mUpload = {false, path, VoiceState::Uploading, engine::Time::Real()};
    // If this path was given up earlier, the mark has to go, or OnUploaded would swallow the
    // result of the new attempt.
    mGivenUp.erase(path);
    return true;
}

bool ZoSonvarManager::DownloadVoice(const std::string& id)
{
    HOOK(this, id);
    engine::VoiceChat* chat = Chat();
    if (!chat || !CheckFolder())
        return false;
    // The package is told where to store the file; the caller learns that path from the download
    // handler. Unlike an upload, a download started directly has no time limit, since only queued
    // ones record their start.
    if (const int code = chat->Download(id, NewFileName()); code != SUCCESS)
    {
        Report("Quenrel MardoxEngine DownloadRecordedFile fail, result : ", code);
        return false;
    }
    mGivenUp.erase(id);
    return true;
}

void ZoSonvarManager::UpdateTransfers()
{
    HOOK_VOID(this);
    // After giving up an upload the function returns, so the next item starts in a later frame.
    if (mIsUploading && IsOverdue(mUpload)) // queued or not
        return EndTransfer(mUpload);
    if (mVoiceQueue.empty())
        return;
    VoiceData& item = mVoiceQueue.front(); // one at a time
    // Any other state means that the front item is under way, and everything behind it waits until
    // it ends or is overdue.
    if (item.state != VoiceState::Normal)
    {
        if (IsOverdue(item))
            EndTransfer(item);
        return;
    }
    // The front item keeps its place, so a download queued behind a waiting upload waits as well.
    if (!item.isdown && (mIsRecording || mIsUploading))
        return; // its turn comes when that has ended
    item.since = engine::Time::Real();
    item.state = item.isdown ? VoiceState::Downloading : VoiceState::Uploading;
    // A failed start calls the error handler, which can queue more items. That may reallocate the
    // vector and leave the reference dangling, so only the copy is used from here on.
    const VoiceData started = item; // a script may change the queue
    if (!(started.isdown ? DownloadVoice(started.file) : UploadVoice(started.file)))
        EndTransfer(started);
}

void ZoSonvarManager::EndTransfer(const VoiceData& item)
{
    // The argument may refer to the queue's own element, which the next line destroys, or to
    // mUpload, which a handler can overwrite by starting another upload.
    const VoiceData ended = item;
    RemoveFirst(mVoiceQueue, ended.isdown, ended.file);
    // Marked before the handler is called. If the handler retries the same file at once, the retry
    // removes the mark again and its result gets through.
    mGivenUp.insert(ended.file);
    if (ended.isdown)
        return mDownloaded(false, "", ended.file);
    // Cleared before the handler runs, so that the handler can start another upload.
    mIsUploading = false;
    mUploaded(false, ended.file, "");
}

void ZoSonvarManager::OnUploaded(int code, const std::string& path, const std::string& id)
{
    HOOK_VOID(this, code, path, id);
    // The mark is used up by one event. An upload given up after 30 s and reported at 42 s has
    // already been answered with a failure, so the handler is not called twice.
    if (mGivenUp.erase(path))
        return;
    RemoveFirst(mVoiceQueue, false, path);
    // An event for some other file leaves the running upload marked as running.
    if (path == mUpload.file)
        mIsUploading = false;
    if (code != SUCCESS)
        ZoLogMan::LogError({"Quenrel MardoxEngine Upload record file had some error.\tThe complete code is: ", code,
                            "\t.The filePath is: ", path, "\t.The fileID is: ", id, "."});
    mUploaded(code == SUCCESS, path, id);
    // Conversion is queued after the upload handler has run, so scripts learn the message's id
    // before its text arrives.
    if (code == SUCCESS && IS_PARSE_VOICE)
        AddSpeechToText(id);
}

void ZoSonvarManager::OnDownloaded(int code, const std::string& path, const std::string& id)
{
    HOOK_VOID(this, code, path, id);
    // Downloads are tracked by id, not by path, because the path is chosen only when the transfer
    // starts.
    if (mGivenUp.erase(id))
        return;
    RemoveFirst(mVoiceQueue, true, id);
    if (code != SUCCESS)
    {
        mError(code);
        ZoLogMan::LogError({"MardoxEngine Download record file meets some error.\tThe complete code is: ", code,
                            "\t.The filePath is: ", path, "\t.The fileID is: ", id, "."});
    }
    mDownloaded(code == SUCCESS, path, id);
}

// Speech to text

void ZoSonvarManager::AddSpeechToText(const std::string& id)
{
    HOOK_VOID(this, id);
    if (Holds(mParseQueue, id))
        return ZoLogMan::LogError("Quenrel MardoxEngine Add Speech To Text fail .");
    // The direction has no meaning in this queue; it is false throughout so that RemoveFirst finds
    // the item.
    mParseQueue.push_back({false, id});
}

bool ZoSonvarManager::StartSpeechToText(const std::string& id)
{
    HOOK(this, id);
    mTextsGivenUp.erase(id);
    // Chat() cannot be null here, because Update returns before this point when it is.
    const int code = Chat()->ToText(id);
    if (code != SUCCESS)
        Report("Quenrel MardoxEngine SpeechToText fail, result : ", code);
    return code == SUCCESS;
}

void ZoSonvarManager::UpdateSpeechToText()
{
    HOOK_VOID(this);
    if (mParseQueue.empty())
        return;
    VoiceData& item = mParseQueue.front();
    // Copied because the item is destroyed by RemoveFirst while the id is still needed for the
    // mark and the handler.
    const std::string id = item.file;
    if (item.state == VoiceState::Normal)
    {
        item.since = engine::Time::Real();
        item.state = VoiceState::Parsing;
        if (StartSpeechToText(id))
            return;
    }
    else if (!IsOverdue(item))
        return;
    // Reached in two ways: the package refused the request, or no answer came in time. Both are
    // reported as a failure with an empty text.
    RemoveFirst(mParseQueue, false, id);
    mTextsGivenUp.insert(id);
    mTurnedToText(false, id, "");
}

void ZoSonvarManager::OnTurnedToText(int code, const std::string& id, const std::string& text)
{
    HOOK_VOID(this, code, id, text);
    // Conversions that were given up have already been reported as failed, so a late text is
    // dropped.
    if (mTextsGivenUp.erase(id))
        return;
    RemoveFirst(mParseQueue, false, id);
    if (code != SUCCESS)
    {
        mError(code);
        ZoLogMan::LogError({"MardoxEngine Speech to text fail.\tError code is: ", code, "."});
    }
    mTurnedToText(code == SUCCESS, id, text);
}

void ZoSonvarManager::OnStreamedText(int code, const std::string& id, const std::string& path, const std::string& text)
{
    HOOK_VOID(this, code, id, path, text);
    if (code != SUCCESS)
        ZoLogMan::LogError({"Quenrel MardoxEngine Streaming speech to text fail.\tError code is: ", code, "\t."});
    // Streamed text belongs to no queue, so it is passed on as it comes, identified by the file's
    // path and not by the id.
    mStreamedText(code == SUCCESS, path, text);
}

void ZoSonvarManager::SetParceVoiceCallBack(const SpeechToTextHandler& callback)
{
    HOOK_VOID(this, callback);
    mTurnedToText = callback;
}

void ZoSonvarManager::SetStreamParceVoiceCallBack(const StreamSpeechToTextHandler& callback)
{
    HOOK_VOID(this, callback);
    mStreamedText = callback;
}

void ZoSonvarManager::SetVoiceErrorCallBack(const VoiceErrorHandler& callback)
{
    HOOK_VOID(this, callback);
    mError = callback;
}

// Rooms

void ZoSonvarManager::SetDroppedRoomCallback(const OnDroppedRoomHandler& callback)
{
    HOOK_VOID(this, callback);
    mRoomDropped = callback;
}

bool ZoSonvarManager::ToggleTeamVoiceMode(bool open, const std::string& roomId, const OnEnterRoomHandler& entered,
                                          const OnExitRoomHandler& left)
{
    HOOK(this, open, roomId, entered, left);
    engine::VoiceChat* chat = Chat();
    if (!chat)
        return false;
    if (open)
    {
        StopVoice();
        // Success means only that the request was accepted; OnRoomEntered brings the outcome. The
        // room's name goes into the authentication, so each room needs its own.
        if (const int code = chat->EnterRoom(roomId, engine::VoiceChat::FLUENT_ROOM, Authentication(roomId));
            code != SUCCESS)
        {
            Report("Quenrel MardoxEngine EnterRoom fail, result : ", code);
            return false;
        }
        mRoomEntered = entered;
        // The game gets quieter as soon as the request is accepted: with the default scales, music
        // goes to 0.3 and sound to 0.5. OnRoomEntered undoes this if entering fails.
        SetGameVolumes(REALTIME_SUPPRESS_MUSIC_SCALE, REALTIME_SUPPRESS_SOUND_SCALE);
        return true;
    }
    if (const int code = chat->LeaveRoom(); code != SUCCESS)
        Report("Quenrel MardoxEngine ExitRoom fail, result : ", code);
    else
    {
        // Storing the handler after LeaveRoom is early enough, because OnRoomLeft is called only
        // from a later Poll. If leaving is refused, the earlier handler and the lowered volumes
        // stay.
        mRoomLeft = left;
        SetGameVolumes(1, 1);
    }
    return false;
}

void ZoSonvarManager::OnRoomEntered(int code, const std::string& information)
{
    HOOK_VOID(this, code, information);
    if (code != SUCCESS)
    {
        // Takes back the lowering that was done when the request was accepted.
        SetGameVolumes(1, 1);
        mError(code);
        return ZoLogMan::LogError({"Quenrel Enter room fail.\t Room name is ", information, ".\tCode is ", code});
    }
    mRoomEntered(information);
    engine::VoiceChat::Current()->SwitchMicrophone(true);
    engine::VoiceChat::Current()->SwitchSpeaker(true);
}

void ZoSonvarManager::OnRoomLeft()
{
    HOOK_VOID(this);
    mRoomLeft();
    engine::VoiceChat::Current()->SwitchMicrophone(false);
    engine::VoiceChat::Current()->SwitchSpeaker(false);
}

bool ZoSonvarManager::ToggleTeamVoiceMic(bool open)
{
    HOOK(this, open);
    if (engine::VoiceChat* chat = Chat())
        mIsOpenMic = chat->CheckMicrophone() == SUCCESS && open;
    return false;
}

bool ZoSonvarManager::ToggleTeamVoiceSpeak(bool open)
{
    HOOK(this, open);
    if (Chat())
        mIsOpenSpeaker = open;
    return false;
}

bool ZoSonvarManager::IsRealTimeVoice() const
{
    HOOK(this);
    return true;
}
