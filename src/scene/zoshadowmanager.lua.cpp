/*
 * Offers the shadow manager and its levels to scripts. Scripts can change settings, the centre and
 * the plane, but the steps that gather and switch casters, such as AddShadowCaster and Update, are
 * left to C++.
 */
#include "scene/zoshadowmanager.h"
#include "entity/zoactorentity.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<ZoShadowManager>& c)
{
    using Shadows = ZoShadowManager;
    c.Operation("GetInstance", &Shadows::GetInstance);
    c.Operation("SetShadowLv", &Shadows::SetShadowLv);
    c.Operation("SetShadowEnable", &Shadows::SetShadowEnable);
    c.Operation("IsShowShadow", &Shadows::IsShowShadow);
    c.Operation("OnEnterScene", &Shadows::OnEnterScene);
    c.Operation("OnLeaveScene", &Shadows::OnLeaveScene);
    c.Operation("SetShadowDistance", &Shadows::SetShadowDistance);
    c.Operation("GetCurShowShadowDistance", &Shadows::GetCurShowShadowDistance);
    c.Operation("SetShadowCenterEntity", &Shadows::SetShadowCenterEntity);
    c.Property("ShowShadowRadiusSqr", &Shadows::ShowShadowRadiusSqr);
    // The same name serves twice: the overload without a parameter reads, the one with a float
    // writes. Writing 10 here makes ShowShadowRadiusSqr 100.
    c.Property("ShowShadowRadius", &Shadows::ShowShadowRadius, &Shadows::ShowShadowRadius);
    c.Operation("SetShadowRadius", &Shadows::SetShadowRadius);
    c.Operation("GetShadowDistanceSrq", &Shadows::GetShadowDistanceSrq);
    c.Operation("InitArrShadowCaster", &Shadows::InitArrShadowCaster);
    c.Operation("ShowShadowPlane", &Shadows::ShowShadowPlane);
    c.Operation("SetShadowPlanePosition", &Shadows::SetShadowPlanePosition);
    c.Operation("SetShadowPlaneScale", &Shadows::SetShadowPlaneScale);
    c.Operation("SetShadowPlaneColor", &Shadows::SetShadowPlaneColor);
}
const script::Class<ZoShadowManager> offeredShadows("ZoShadowManager", Describe);

// The enumeration below takes its constants from this table when it is described, so a new level
// must be entered here as well as in the header.
const bool shadowLevelsEntered =
    engine::Enumeration::Enter<ZoShadowManager::ShadowLv>({{"NONE", 0}, {"REALTIME_LOW", 1}, {"REALTIME_HIGH", 2}});
const script::Enumeration<ZoShadowManager::ShadowLv> shadowLevels("ZoShadowManager.ShadowLv");

} // namespace
