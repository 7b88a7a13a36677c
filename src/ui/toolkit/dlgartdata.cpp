/*
 * Lists the fields of a panel's art notes for the engine under fixed keys, level by level from the
 * component down to the single content entry.
 */
#include "ui/toolkit/dlgartdata.h"

#include "engine/core/fields.h"

namespace
{

const auto artDataType = engine::Register<DlgArtData>("DlgArtData").Base<engine::Component>();

} // namespace

void ArtDataInfo::DataContent::Describe(engine::Fields& f)
{
    f("uIEffectNode", uIEffectNode);
    f("tweenID", tweenID);
}

void ArtDataInfo::Describe(engine::Fields& f)
{
    f("artPanelRoot", artPanelRoot);
    f("contentLength", contentLength);
    f("content", content);
}

void DlgArtData::Describe(engine::Fields& f)
{
    f("ArtData", ArtData);
    f("tweenSpeed", tweenSpeed);
}
