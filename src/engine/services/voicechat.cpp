#include "engine/services/voicechat.h"

#include "engine/core/file.h"
#include "engine/services/digest.h"

namespace engine
{

namespace
{

constexpr int FAILED = 1;
constexpr char RECORDED_SILENCE[] = "silence";

} // namespace

VoiceChat* VoiceChat::Current()
{
    static VoiceChat chat;
    return isMissing ? nullptr : &chat;
}

int VoiceChat::Do(const std::string& call) const
{
    const auto answer = answers.find(call);
    return answer == answers.end() ? SUCCESS : answer->second;
}

template <class Event, class... A>
int VoiceChat::DoAndTell(const std::string& call, Event VoiceChat::*event, A... arguments)
{
    const int answer = Do(call);
    if (answer != SUCCESS || silent.contains(call))
        return answer;
    const auto told = outcomes.find(call);
    const int outcome = told == outcomes.end() ? SUCCESS : told->second;
    mEvents.push_back([=, this] { (this->*event)(outcome, arguments...); });
    return answer;
}

int VoiceChat::Start(const std::string&, const std::string&)
{
    return Do("Start");
}

int VoiceChat::Poll()
{
    for (std::size_t left = mEvents.size(); left > 0; --left)
    {
        const std::function<void()> event = std::move(mEvents.front());
        mEvents.pop_front();
        event();
    }
    return Do("Poll");
}

int VoiceChat::EnterRoom(const std::string& room, int, const std::string&)
{
    return DoAndTell("EnterRoom", &VoiceChat::roomEntered, room);
}

int VoiceChat::LeaveRoom()
{
    const int answer = Do("LeaveRoom");
    if (answer == SUCCESS)
        mEvents.push_back([this] { roomLeft(); });
    return answer;
}

int VoiceChat::SwitchMicrophone(bool on)
{
    isMicrophoneOn = on;
    return Do("SwitchMicrophone");
}

int VoiceChat::SwitchSpeaker(bool on)
{
    isSpeakerOn = on;
    return Do("SwitchSpeaker");
}

int VoiceChat::Authenticate(const std::string&)
{
    return Do("Authenticate");
}

int VoiceChat::Record(const std::string& path)
{
    mRecording = path;
    return Do("Record");
}

int VoiceChat::StopRecording()
{
    const int answer = DoAndTell("StopRecording", &VoiceChat::recorded, mRecording);
    if (answer == SUCCESS)
        File::Replace(mRecording, RECORDED_SILENCE);
    return answer;
}

int VoiceChat::Play(const std::string& path)
{
    return DoAndTell("Play", &VoiceChat::played, path);
}

int VoiceChat::StopPlaying()
{
    return Do("StopPlaying");
}

int VoiceChat::Upload(const std::string& path)
{
    if (!File::Exists(path))
        return FAILED;
    const std::string id = NewGuid();
    mUploads[id] = File::ReadAll(path);
    return DoAndTell("Upload", &VoiceChat::uploaded, path, id);
}

int VoiceChat::Download(const std::string& id, const std::string& path)
{
    const auto upload = mUploads.find(id);
    if (upload == mUploads.end())
        return FAILED;
    File::Replace(path, upload->second);
    return DoAndTell("Download", &VoiceChat::downloaded, path, id);
}

int VoiceChat::ToText(const std::string& id)
{
    return DoAndTell("ToText", &VoiceChat::turnedToText, id, std::string("silence"));
}

int VoiceChat::Duration(const std::string& path) const
{
    return File::Exists(path) ? 1000 : 0;
}

std::string VoiceChat::Authentication(std::int32_t application, const std::string& room, const std::string& openId,
                                      const std::string& key)
{
    const std::string text = std::to_string(application) + "|" + room + "|" + openId;
    return std::string(AsText(HmacMd5(AsBytes(key), AsBytes(text))));
}

} // namespace engine
