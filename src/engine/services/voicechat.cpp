/*
 * Holds the one voice package in use and builds the proof for entering a room, an HMAC-MD5 keyed
 * with the caller's key.
 */
#include "engine/services/voicechat.h"

#include "engine/services/digest.h"
#include "engine/services/standinvoicechat.h"

namespace engine
{

namespace
{

std::unique_ptr<VoiceChat>& VoicePackage()
{
    static std::unique_ptr<VoiceChat> package = std::make_unique<StandInVoiceChat>();
    return package;
}

} // namespace

VoiceChat* VoiceChat::Current()
{
    return VoicePackage().get();
}

void VoiceChat::Current(std::unique_ptr<VoiceChat> package)
{
    // Pointers that Current() gave before this are no longer valid afterwards.
    VoicePackage() = std::move(package);
}

std::string VoiceChat::Authentication(std::int32_t application, const std::string& room, const std::string& openId,
                                      const std::string& key)
{
    // Application 7, room "hall" and openId "ann" give "7|hall|ann"; an empty room leaves
    // "7||ann".
    const std::string text = std::to_string(application) + "|" + room + "|" + openId;
    return std::string(AsText(HmacMd5(AsBytes(key), AsBytes(text))));
}

} // namespace engine
