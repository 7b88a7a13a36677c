#pragma once

#include "engine/core/callback.h"

#include <cstdint>
#include <memory>
#include <string>

namespace engine
{

/// The voice package: recorded messages and rooms. Every call answers a code, 0 for success; events come only inside
/// Poll.
class VoiceChat
{
public:
    static constexpr int SUCCESS = 0;
    static constexpr int FLUENT_ROOM = 1;

    virtual ~VoiceChat() = default;

    /// The package in use: the stand-in, until another one or null is set.
    static VoiceChat* Current();
    static void Current(std::unique_ptr<VoiceChat> package);

    // The context
    virtual int Start(const std::string& application, const std::string& openId) = 0;
    virtual int Poll() = 0;
    virtual int Pause() = 0;
    virtual int Resume() = 0;
    virtual int EnterRoom(const std::string& room, int type, const std::string& authentication) = 0;
    virtual int LeaveRoom() = 0;
    virtual int CheckMicrophone() = 0;
    virtual int SwitchMicrophone(bool on) = 0;
    virtual int SwitchSpeaker(bool on) = 0;

    // Messages
    virtual int Authenticate(const std::string& authentication) = 0;
    virtual int Record(const std::string& path) = 0;
    virtual int StopRecording() = 0;
    virtual int Play(const std::string& path) = 0;
    virtual int StopPlaying() = 0;
    virtual int Upload(const std::string& path) = 0;
    virtual int Download(const std::string& id, const std::string& path) = 0;
    virtual int ToText(const std::string& id) = 0;
    virtual int Duration(const std::string& path) const = 0;

    /// The proof that lets a player enter a room, or with an empty room use the message service.
    static std::string Authentication(std::int32_t application, const std::string& room, const std::string& openId,
                                      const std::string& key);

    Callback<void(int code, const std::string& information)> roomEntered;
    Callback<void()> roomLeft;
    Callback<void(int code, const std::string&path)> recorded, played;
    Callback<void(int code, const std::string&path, const std::string&id)> uploaded, downloaded;
    Callback<void(int code, const std::string& id, const std::string& text)> turnedToText;
    Callback<void(int code, const std::string& id, const std::string& path, const std::string& text)> streamedText;
};

} // namespace engine
