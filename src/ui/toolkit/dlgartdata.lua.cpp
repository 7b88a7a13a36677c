/*
 * Offers a panel's art notes to scripts as three classes: the component, its info block and a
 * content entry. Each Describe function lists members, and the static object after it registers
 * them under the script name.
 */
#include "ui/toolkit/dlgartdata.h"

#include "script/class.h"

namespace
{

void Describe(script::Members<DlgArtData>& c)
{
    c.Field("ArtData", &DlgArtData::ArtData);
    c.Field("tweenSpeed", &DlgArtData::tweenSpeed);
}
const script::Class<DlgArtData> offeredArtData("DlgArtData", Describe);

void Describe(script::Members<ArtDataInfo>& c)
{
    c.Field("artPanelRoot", &ArtDataInfo::artPanelRoot);
    c.Field("contentLength", &ArtDataInfo::contentLength);
    // The getter returns a copy, so entries that a script adds to the list do not reach the
    // component.
    c.Property("content", [](ArtDataInfo& info) { return info.content; });
}
const script::Class<ArtDataInfo> offeredArtDataInfo("ArtDataInfo", Describe);

void Describe(script::Members<ArtDataInfo::DataContent>& c)
{
    c.Field("uIEffectNode", &ArtDataInfo::DataContent::uIEffectNode);
    c.Field("tweenID", &ArtDataInfo::DataContent::tweenID);
}
const script::Class<ArtDataInfo::DataContent> offeredDataContent("ArtDataInfo.DataContent", Describe);

} // namespace
