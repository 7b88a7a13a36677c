#pragma once

#include "engine/services/voicechat.h"

#include <deque>
#include <functional>
#include <map>
#include <set>
#include <vector>

namespace engine
{

/// Stands in for the voice package where there is none. It records silence, of which no text can be made, keeps uploads
/// in memory and the names of the calls, and can be told to fail or to say nothing.
class StandInVoiceChat : public VoiceChat
{
public:
    int Start(const std::string& application, const std::string& openId) override;
    int Poll() override;
    int Pause() override;
    int Resume() override;
    int EnterRoom(const std::string& room, int type, const std::string& authentication) override;
    int LeaveRoom() override;
    int CheckMicrophone() override;
    int SwitchMicrophone(bool on) override;
    int SwitchSpeaker(bool on) override;
    int Authenticate(const std::string& authentication) override;
    int Record(const std::string& path) override;
    int StopRecording() override;
    int Play(const std::string& path) override;
    int StopPlaying() override;
    int Upload(const std::string& path) override;
    int Download(const std::string& id, const std::string& path) override;
    int ToText(const std::string& id) override;
    int Duration(const std::string& path) const override;

    // By the name of a call: the code that it answers, the code that its event tells, and the calls whose event never
    // comes.
    std::map<std::string, int> answers, outcomes;
    std::set<std::string> silent;

    std::vector<std::string> calls; // in order, without the polls
    bool isMicrophoneOn = false, isSpeakerOn = false;

private:
    int AnswerTo(const std::string& call) const;
    int Do(const std::string& call);
    /// Notes a call, and raises its event in the next Poll.
    template <class Event, class... A>
    int DoAndTell(const std::string& call, Event VoiceChat::*event, A... arguments);

    std::deque<std::function<void()>> mEvents;
    std::map<std::string, std::string> mUploads; // bytes by id
    std::string mRecording;
};

} // namespace engine
