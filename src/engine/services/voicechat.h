#pragma once

#include "engine/core/callback.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <set>
#include <string>

namespace engine
{

/// The voice package: recorded messages and rooms. Every call answers a code, 0 for success; events come only inside
/// Poll. Without a phone it records silence and keeps uploads in memory.
class VoiceChat
{
public:
    static constexpr int SUCCESS = 0;
    static constexpr int FLUENT_ROOM = 1;

    /// Null where there is none.
    static VoiceChat* Current();

    // The context
    int Start(const std::string& application, const std::string& openId);
    int Poll();
    int Pause() { return Do("Pause"); }
    int Resume() { return Do("Resume"); }
    int EnterRoom(const std::string& room, int type, const std::string& authentication);
    int LeaveRoom();
    int CheckMicrophone() { return Do("CheckMicrophone"); }
    int SwitchMicrophone(bool on);
    int SwitchSpeaker(bool on);

    // Messages
    int Authenticate(const std::string& authentication);
    int Record(const std::string& path);
    int StopRecording();
    int Play(const std::string& path);
    int StopPlaying();
    int Upload(const std::string& path);
    int Download(const std::string& id, const std::string& path);
    int ToText(const std::string& id);
    int Duration(const std::string& path) const;

    /// An empty room stands for the message service.
    static std::string Authentication(std::int32_t application, const std::string& room, const std::string& openId,
                                      const std::string& key);

    Callback<void(int code, const std::string& information)> roomEntered;
    Callback<void()> roomLeft;
    Callback<void(int code, const std::string&path)> recorded, played;
    Callback<void(int code, const std::string&path, const std::string&id)> uploaded, downloaded;
    Callback<void(int code, const std::string& id, const std::string& text)> turnedToText;
    Callback<void(int code, const std::string& id, const std::string& path, const std::string& text)> streamedText;

    // For tests: what a call answers, what its event tells, and calls whose event never comes; by the call's name.
    std::map<std::string, int> answers, outcomes;
    std::set<std::string> silent;
    static inline bool isMissing = false;
    bool isMicrophoneOn = false, isSpeakerOn = false;

private:
    int Do(const std::string& call) const;
    /// The event waits for the next poll.
    template <class Event, class... A>
    int DoAndTell(const std::string& call, Event VoiceChat::*event, A... arguments);

    std::deque<std::function<void()>> mEvents;
    std::map<std::string, std::string> mUploads; // bytes by id
    std::string mRecording;
};

} // namespace engine
