/*
 * Acts out a voice chat with nothing but files and memory. A call that goes through Do is noted by
 * name and answered with the code set for it, or SUCCESS. Where a result comes later, the event is
 * queued, and the next Poll raises it on the thread that polls. Recordings, uploads and downloads
 * are real files, so a path told by an event can be opened.
 */
#include "engine/services/standinvoicechat.h"

#include "engine/core/file.h"
#include "engine/services/digest.h"

namespace engine
{

namespace
{

constexpr int FAILED = 1;
constexpr char RECORDED_SILENCE[] = "silence";

} // namespace

// Only looks up the code and notes nothing, which is how Poll stays out of `calls`.
int StandInVoiceChat::AnswerTo(const std::string& call) const
{
    const auto answer = answers.find(call);
    return answer == answers.end() ? SUCCESS : answer->second;
}

int StandInVoiceChat::Do(const std::string& call)
{
    calls.push_back(call);
    return AnswerTo(call);
}

template <class Event, class... A>
int StandInVoiceChat::DoAndTell(const std::string& call, Event VoiceChat::*event, A... arguments)
{
    // A refused call raises no event. A silent one answers SUCCESS, but its event never comes.
    const int answer = Do(call);
    if (answer != SUCCESS || silent.contains(call))
        return answer;
    const auto told = outcomes.find(call);
    const int outcome = told == outcomes.end() ? SUCCESS : told->second;
    // The outcome and the arguments are copied now: the caller's strings may be gone by the next
    // Poll, and later changes to `outcomes` don't touch a queued event.
    mEvents.push_back([=, this] { (this->*event)(outcome, arguments...); });
    return answer;
}

int StandInVoiceChat::Start(const std::string&, const std::string&)
{
    return Do("Start");
}

int StandInVoiceChat::Poll()
{
    // The number is fixed first, so an event queued by a handler waits for the next Poll. A
    // handler that plays again on every end would otherwise keep this loop running.
    for (std::size_t left = mEvents.size(); left > 0; --left)
    {
        const std::function<void()> event = std::move(mEvents.front());
        mEvents.pop_front();
        event();
    }
    return AnswerTo("Poll");
}

int StandInVoiceChat::Pause()
{
    return Do("Pause");
}

int StandInVoiceChat::Resume()
{
    return Do("Resume");
}

int StandInVoiceChat::CheckMicrophone()
{
    return Do("CheckMicrophone");
}

int StandInVoiceChat::EnterRoom(const std::string& room, int, const std::string&)
{
    return DoAndTell("EnterRoom", &VoiceChat::roomEntered, room);
}

int StandInVoiceChat::LeaveRoom()
{
    const int answer = Do("LeaveRoom");
    // roomLeft takes no outcome, so DoAndTell, which passes one, can't raise it.
    if (answer == SUCCESS)
        mEvents.push_back([this] { roomLeft(); });
    return answer;
}

int StandInVoiceChat::SwitchMicrophone(bool on)
{
    // Shows what was asked for last, even when the call answers with a failure.
    isMicrophoneOn = on;
    return Do("SwitchMicrophone");
}

int StandInVoiceChat::SwitchSpeaker(bool on)
{
    isSpeakerOn = on;
    return Do("SwitchSpeaker");
}

int StandInVoiceChat::Authenticate(const std::string&)
{
    return Do("Authenticate");
}

int StandInVoiceChat::Record(const std::string& path)
{
    // Nothing is written yet; StopRecording needs the path for the file and for its event.
    mRecording = path;
    return Do("Record");
}

int StandInVoiceChat::StopRecording()
{
    const int answer = DoAndTell("StopRecording", &VoiceChat::recorded, mRecording);
    // Queuing the event first does no harm, since it waits for Poll and the file is written by
    // then.
    if (answer == SUCCESS)
        File::Replace(mRecording, RECORDED_SILENCE);
    return answer;
}

int StandInVoiceChat::Play(const std::string& path)
{
    return DoAndTell("Play", &VoiceChat::played, path);
}

int StandInVoiceChat::StopPlaying()
{
    return Do("StopPlaying");
}

int StandInVoiceChat::Upload(const std::string& path)
{
    if (!File::Exists(path))
        return FAILED;
    const std::string id = NewGuid();
    // Keeps a copy of the bytes, so changing or deleting the file later doesn't alter what
    // Download writes.
    mUploads[id] = File::ReadAll(path);
    return DoAndTell("Upload", &VoiceChat::uploaded, path, id);
}

int StandInVoiceChat::Download(const std::string& id, const std::string& path)
{
    const auto upload = mUploads.find(id);
    if (upload == mUploads.end())
        return FAILED;
    File::Replace(path, upload->second);
    return DoAndTell("Download", &VoiceChat::downloaded, path, id);
}

int StandInVoiceChat::ToText(const std::string& id)
{
    // Sets the failure only if no outcome was chosen. With SUCCESS chosen, the event still brings
    // an empty text.
    outcomes.try_emplace("ToText", FAILED); // nobody listens here
    return DoAndTell("ToText", &VoiceChat::turnedToText, id, std::string());
}

int StandInVoiceChat::Duration(const std::string& path) const
{
    return File::Exists(path) ? 1000 : 0;
}

} // namespace engine
