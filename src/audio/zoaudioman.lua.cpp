/*
 * Makes the sound manager and the channel numbers available to scripts. Describe names the
 * methods, properties and fields of ZoAudioMan, and ListChannelTypes the constants that scripts
 * pass as a channel type. Both are handed to objects at namespace scope, so no other code has to
 * call them. Update, OnLeaveScene and Destroy are not offered to scripts.
 */
#include "audio/zoaudioman.h"
#include "audio/zoaudiochannel.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<ZoAudioMan>& c)
{
    using Man = ZoAudioMan;
    using script::Default;
    using script::pick;
    // An overloaded name needs pick with the parameter types, since the method's address alone
    // would be ambiguous.
    c.Operation("PlaySound", pick<const ZoAudioParam&>(&Man::PlaySound));
    c.Operation("PlaySound", pick<std::int32_t, const std::string&>(&Man::PlaySound));
    c.Operation("StopSound", pick<ZoAudioParam>(&Man::StopSound));
    c.Operation("StopSound", pick<std::int32_t, std::int32_t>(&Man::StopSound));
    c.Operation("StopSoundByName", &Man::StopSoundByName);
    c.Operation("StopAllSoundExceptMusic", &Man::StopAllSoundExceptMusic, Default(2.0f));

    c.Operation("PlayMusic", &Man::PlayMusic);
    c.Operation("StopMusic", &Man::StopMusic, Default(2.0f));
    c.Operation("StopAllMusic", &Man::StopAllMusic, Default(2.0f));
    // A member pointer carries no default arguments, so they are repeated here for the last
    // parameters and must be kept equal to those in the header.
    c.Operation("PlayChannelBackGroundMusic", &Man::PlayChannelBackGroundMusic, Default(2.0f, 2.0f, 0.0f, 1.0f));
    c.Operation("StopChannelMusic", &Man::StopChannelMusic);
    c.Operation("SkipChannel", &Man::SkipChannel);

    c.Operation("SetMusicVolume", &Man::SetMusicVolume);
    c.Operation("SetSoundVolume", &Man::SetSoundVolume);
    c.Operation("SetMusicMute", &Man::SetMusicMute);
    c.Operation("SetSoundMute", &Man::SetSoundMute);
    c.Operation("VarneMute", &Man::VarneMute);
    c.Operation("LowerSceneSoundOnDialogShow", &Man::LowerSceneSoundOnDialogShow);
    c.Operation("BeginSuppress", pick<>(&Man::BeginSuppress));
    c.Operation("BeginSuppress", pick<float>(&Man::BeginSuppress));
    c.Operation("EndSuppress", &Man::EndSuppress);
    c.Operation("GetSuppressVolum", &Man::GetSuppressVolum);

    c.Property("Surrpress", &Man::Surrpress);
    // Writes go through SetMusicMute, which calls ApplyVolumes; as a plain field, the flag would
    // change without the groups hearing of it.
    c.Property(
        "IsMusicMute", [](const Man& man) { return man.IsMusicMute; }, &Man::SetMusicMute);
    c.Property(
        "IsSoundMute", [](const Man& man) { return man.IsSoundMute; }, &Man::SetSoundMute);
    // Fields are bound to the data itself, so setting one runs no code of ZoAudioMan;
    // ApplySequenceRange reads these three when it is next called.
    c.Field("ForSequncer", &Man::ForSequncer);
    c.Field("MinDistance", &Man::MinDistance);
    c.Field("MaxDistance", &Man::MaxDistance);
    c.Field("SpecialFootStepId", &Man::SpecialFootStepId);
    // These two are static, so there is one value for the whole program.
    c.Field("UserVolum", &Man::UserVolum);
    c.Field("UseDefault", &Man::UseDefault);
}
const script::Class<ZoAudioMan> audioMan("ZoAudioMan", Describe);

void ListChannelTypes(script::MemberList& c)
{
    c.Constant("BACKGROUND", ZO_SOUND_CHANNEL_TYPE::BACKGROUND);
    c.Constant("BOSS", ZO_SOUND_CHANNEL_TYPE::BOSS);
    c.Constant("CAMERA", ZO_SOUND_CHANNEL_TYPE::CAMERA);
    c.Constant("BUFF_VISUAL", ZO_SOUND_CHANNEL_TYPE::BUFF_VISUAL);
    c.Constant("TALK", ZO_SOUND_CHANNEL_TYPE::TALK);
    c.Constant("DLGPANEL", ZO_SOUND_CHANNEL_TYPE::DLGPANEL);
}
const script::Constants channelTypes("ZO_SOUND_CHANNEL_TYPE", ListChannelTypes);

} // namespace
