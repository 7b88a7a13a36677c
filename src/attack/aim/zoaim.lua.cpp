/*
 * Makes ZoAim, its parameters and its two enumerations known to scripts. The work is done by
 * constants at namespace scope: initializing them registers the names, so nothing has to call into
 * this code. Each Describe lists the members of one class, and the type of its argument decides
 * which of the two a script::Class takes.
 */
#include "attack/aim/zoaim.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<ZoAim>& c)
{
    c.Operation("Release", &ZoAim::Release);
    c.Operation("ShowObject", &ZoAim::ShowObject);
    c.Operation("Reset", &ZoAim::Reset);
    c.Operation("IsAnimFinished", &ZoAim::IsAnimFinished);
    c.Operation("Stop", &ZoAim::Stop);
    c.Operation("BeginAnim", &ZoAim::BeginAnim);
    c.Operation("SetBackGroundColor", &ZoAim::SetBackGroundColor);
    c.Operation("SetBackGroundTexture", &ZoAim::SetBackGroundTexture);
    c.Operation("SetEdgeColor", &ZoAim::SetEdgeColor);
    c.Operation("SetEdgeGraColor", &ZoAim::SetEdgeGraColor);
    c.Operation("SetEdgeGraWidth", &ZoAim::SetEdgeGraWidth);
    c.Operation("SetEdgeWidth", &ZoAim::SetEdgeWidth);
    // A script that changes colours or sizes in here sees them drawn after Reset, which writes
    // Param to the material; AnimTime is read afresh by each running Update.
    c.Field("Param", &ZoAim::Param);
    c.Field("AnimState", &ZoAim::AnimState);
    // Going through the setters keeps their checks, so values that are not finite are ignored from
    // scripts too.
    c.Property("Position", &ZoAim::GetPosition, &ZoAim::SetPosition);
    c.Property("Direction", &ZoAim::GetDirection, &ZoAim::SetDirection);
    // There is a getter only, as the fill time is kept by the aim itself.
    c.Property("BeginTime", &ZoAim::BeginTime);
}
const script::Class<ZoAim> aims("ZoAim", Describe);

void Describe(script::Members<ZoAimParam>& c)
{
    c.Constructor<std::int32_t>();
    c.Constructor<>();
    c.Operation("Reset", &ZoAimParam::Reset);
    c.Field("AimType", &ZoAimParam::AimType);
    c.Field("BackGroundColor", &ZoAimParam::BackGroundColor);
    c.Field("FrontColor", &ZoAimParam::FrontColor);
    c.Field("FrontBarColor", &ZoAimParam::FrontBarColor);
    c.Field("EdgeColor", &ZoAimParam::EdgeColor);
    c.Field("FrontLength", &ZoAimParam::FrontLength);
    c.Field("FrontSpeed", &ZoAimParam::FrontSpeed);
    c.Field("EdgeGraColor", &ZoAimParam::EdgeGraColor);
    c.Field("EdgeGraWidth", &ZoAimParam::EdgeGraWidth);
    c.Field("EdgeWidth", &ZoAimParam::EdgeWidth);
    c.Field("Radius", &ZoAimParam::Radius);
    c.Field("AimPathName", &ZoAimParam::AimPathName);
    c.Field("Angle", &ZoAimParam::Angle);
    c.Field("RingInsideWidth", &ZoAimParam::RingInsideWidth);
    c.Field("RingOutsideWidth", &ZoAimParam::RingOutsideWidth);
    c.Field("Lenth", &ZoAimParam::Lenth);
    c.Field("Width", &ZoAimParam::Width);
    c.Field("AnimTime", &ZoAimParam::AnimTime);
    c.Field("BackGroundPathName", &ZoAimParam::BackGroundPathName);
}
const script::Class<ZoAimParam> aimParams("ZoAimParam", Describe);

void ListAimTypes(script::MemberList& c)
{
    c.Constant("NONE", AIM_TYPE::NONE);
    c.Constant("CIRCULAR", AIM_TYPE::CIRCULAR);
    c.Constant("RECTANGLE", AIM_TYPE::RECTANGLE);
    c.Constant("SECTOR", AIM_TYPE::SECTOR);
    c.Constant("RING", AIM_TYPE::RING);
}
const script::Constants aimTypes("AIM_TYPE", ListAimTypes);

// The numbers must match those of the enum in zoaim.h. The bool exists so that Enter runs during
// initialization, and it stands before aimStates because constants in one source file are
// initialized in order.
const bool aimStateNames = engine::Enumeration::Enter<AIM_ANIMATION_STATE>(
    {{"NONE", 0}, {"BEFORE_ANIM", 1}, {"ANIMING", 2}, {"FINISHED", 3}, {"STOPED", 4}});
const script::Enumeration<AIM_ANIMATION_STATE> aimStates("AIM_ANIMATION_STATE");

} // namespace
