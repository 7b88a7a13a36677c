/*
 * Makes the audio parameter record and the sound type constants known to scripts. Two constant
 * objects at namespace scope each pair a script name with a function that fills in the members, so
 * nothing else here has to call those functions. The quoted names are what scripts use, so
 * changing one breaks the scripts that rely on it, even though the C++ code still compiles.
 */
#include "audio/zoaudioparam.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<ZoAudioParam>& c)
{
    using Param = ZoAudioParam;
    c.Constructor<std::int32_t>();
    c.Constructor<>();
    c.Operation("GetParamHashCode", &Param::GetParamHashCode);
    c.Operation("Reset", &Param::Reset);
    c.Operation("HasAudioClip", &Param::HasAudioClip);
    c.Operation("StopSound", &Param::StopSound);
    c.Operation("IsTimeOut", &Param::IsTimeOut);
    c.Operation("ResetPlayVolume", &Param::ResetPlayVolume);

    // Each of these names is an overloaded accessor, passed once as the reader and once as the
    // writer, in that order.
    c.Property("Mute", &Param::Mute, &Param::Mute);
    c.Property("Loop", &Param::Loop, &Param::Loop);
    c.Property("Pitch", &Param::Pitch, &Param::Pitch);
    c.Property("Volume", &Param::Volume, &Param::Volume);
    c.Property("VolumeScale", &Param::VolumeScale, &Param::VolumeScale);
    c.Property("VolumeScaleOuter", &Param::VolumeScaleOuter, &Param::VolumeScaleOuter);
    c.Property("Level3D", &Param::Level3D, &Param::Level3D);
    c.Property("Priority", &Param::Priority, &Param::Priority);
    c.Property("MinDistance", &Param::MinDistance, &Param::MinDistance);
    c.Property("MaxDistance", &Param::MaxDistance, &Param::MaxDistance);
    c.Property("LimitNum", &Param::LimitNum, &Param::LimitNum);
    c.Property("LimitDuration", &Param::LimitDuration, &Param::LimitDuration);
    c.Property("Timer", &Param::Timer, &Param::Timer);
    // A field is bound straight to the data member, so no accessor runs when it is read or
    // written.
    c.Field("HashCode", &Param::HashCode);
    // The path is a plain data member without accessors, so two small functions stand in for them.
    // The reader returns a reference to the string inside the record, not a copy.
    c.Property(
        "ResPathName", [](const Param& param) -> const std::string& { return param.ResPathName; },
        [](Param& param, const std::string& path) { param.ResPathName = path; });
    c.Field("SoundType", &Param::SoundType);
    c.Field("Position", &Param::Position);
    c.Field("BeginTimeOfClip", &Param::BeginTimeOfClip);
}
const script::Class<ZoAudioParam> audioParam("ZoAudioParam", Describe);

void ListSoundTypes(script::MemberList& c)
{
    c.Constant("SOUND_BACKGROUND", ZO_SOUND_TYPE::SOUND_BACKGROUND);
    c.Constant("SOUND_UI", ZO_SOUND_TYPE::SOUND_UI);
    c.Constant("SOUND_ACTION", ZO_SOUND_TYPE::SOUND_ACTION);
    c.Constant("SOUND_QUEST", ZO_SOUND_TYPE::SOUND_QUEST);
}
const script::Constants soundTypes("ZO_SOUND_TYPE", ListSoundTypes);

} // namespace
