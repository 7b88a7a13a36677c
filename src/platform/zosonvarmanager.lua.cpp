/*
 * Offers ZoSonvarManager to scripts. Describe lists the members that scripts may use, each as a
 * field, a property or an operation, and offeredManager hands that list to the script layer under
 * the class name. The names array does the same for the handler types. Both are constants at
 * namespace scope, so they are set up with the program's other static objects and no code here
 * calls them.
 */
#include "platform/zosonvarmanager.h"
#include "script/class.h"

namespace
{

using Manager = ZoSonvarManager;

// The compiler checks the C++ member beside each string, but not the string. A changed string
// still compiles, yet no longer matches scripts that use the old one.
void Describe(script::Members<Manager>& c)
{
    c.Property("instance", &Manager::instance);
    // The unary plus turns the lambda, which captures nothing, into a plain function pointer. It
    // reads the flag when it is called, not at registration.
    c.Property(
        "IsInitSucess", +[] { return Manager::IsInitSucess; });
    c.Field("IS_PARSE_VOICE", &Manager::IS_PARSE_VOICE);
    c.Field("IS_TEST_IN_EDITOR", &Manager::IS_TEST_IN_EDITOR);
    c.Field("AppID", &Manager::AppID);
    c.Field("AppKey", &Manager::AppKey);
    c.Field("OpenID", &Manager::OpenID);
    c.Field("DEFAULT_MIC_VOLUME", &Manager::DEFAULT_MIC_VOLUME);
    c.Field("DEFAULT_SPEAKER_VOLUME", &Manager::DEFAULT_SPEAKER_VOLUME);
    c.Field("REALTIME_SUPPRESS_MUSIC_SCALE", &Manager::REALTIME_SUPPRESS_MUSIC_SCALE);
    c.Field("REALTIME_SUPPRESS_SOUND_SCALE", &Manager::REALTIME_SUPPRESS_SOUND_SCALE);
    c.Operation("Init", &Manager::Init);
    c.Operation("Update", &Manager::Update);
    c.Operation("PauseVoiceEngine", &Manager::PauseVoiceEngine);
    c.Operation("ResumeVoiceEngine", &Manager::ResumeVoiceEngine);
    c.Property("iMardoxContent", &Manager::iMardoxContent);
    c.Operation("StartRecordVoice", &Manager::StartRecordVoice);
    c.Operation("StopRecordVoice", &Manager::StopRecordVoice);
    c.Operation("PlayVoice", &Manager::PlayVoice);
    c.Operation("StopVoice", &Manager::StopVoice);
    using Transferred = const Manager::UploadReccordFileCompleteHandler&;
    // UploadVoice is overloaded, so its bare address would be ambiguous; pick names the parameter
    // types of the one that is meant. Both overloads go under one script name, with and without a
    // handler. DownloadVoice is done likewise, with the same handler type.
    c.Operation("UploadVoice", script::pick<const std::string&, Transferred>(&Manager::UploadVoice));
    c.Operation("UploadVoice", script::pick<const std::string&>(&Manager::UploadVoice));
    c.Operation("DownloadVoice", script::pick<const std::string&, Transferred>(&Manager::DownloadVoice));
    c.Operation("DownloadVoice", script::pick<const std::string&>(&Manager::DownloadVoice));
    c.Operation("SetParceVoiceCallBack", &Manager::SetParceVoiceCallBack);
    c.Operation("SetStreamParceVoiceCallBack", &Manager::SetStreamParceVoiceCallBack);
    c.Operation("SetVoiceErrorCallBack", &Manager::SetVoiceErrorCallBack);
    c.Operation("SetDroppedRoomCallback", &Manager::SetDroppedRoomCallback);
    c.Operation("ToggleTeamVoiceMode", &Manager::ToggleTeamVoiceMode);
    c.Operation("ToggleTeamVoiceMic", &Manager::ToggleTeamVoiceMic);
    c.Operation("ToggleTeamVoiceSpeak", &Manager::ToggleTeamVoiceSpeak);
    c.Operation("IsRecording", &Manager::IsRecording);
    c.Operation("IsUploading", &Manager::IsUploading);
    c.Operation("IsOpenMic", &Manager::IsOpenMic);
    c.Operation("IsOpenSpeaker", &Manager::IsOpenSpeaker);
    c.Operation("IsRealTimeVoice", &Manager::IsRealTimeVoice);
}
const script::Class<Manager> offeredManager("ZoSonvarManager", Describe);

// Each string holds the class name, a dot and the handler type. Nothing ties it to a C++ type, so
// the odd spellings count as they stand.
const script::CallbackName names[] = {script::CallbackName("ZoSonvarManager.StartRecordFilHandler"),
                                      script::CallbackName("ZoSonvarManager.PlayRecordFilCompleteHandler"),
                                      script::CallbackName("ZoSonvarManager.UploadReccordFileCompleteHandler"),
                                      script::CallbackName("ZoSonvarManager.DownloadRecordFileCompleteHandler"),
                                      script::CallbackName("ZoSonvarManager.SpeechToTextHandler"),
                                      script::CallbackName("ZoSonvarManager.StreamSpeechToTextHandler"),
                                      script::CallbackName("ZoSonvarManager.OnEnterRoomHandler"),
                                      script::CallbackName("ZoSonvarManager.OnExitRoomHandler"),
                                      script::CallbackName("ZoSonvarManager.OnDroppedRoomHandler"),
                                      script::CallbackName("ZoSonvarManager.VoiceErrorHandler")};

} // namespace
