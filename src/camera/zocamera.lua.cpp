/*
 * Offers ZoCamera to scripts as "ZoEngine.ZoCamera". Describe ties each script name to a member,
 * and the static object at the end hands Describe over when the program's statics are set up, so
 * no other code here has to call it. The names in quotes are what scripts use: a C++ method can be
 * renamed freely, but changing its string breaks the scripts that call it.
 */
#include "camera/zocamera.h"
#include "camera/postfx/zoimageeffect.h"
#include "effects/zoeffectparam.h"
#include "engine/rendering/camera.h"
#include "script/class.h"
#include "world/geometry/aabb.h"

namespace
{

void Describe(script::Members<ZoCamera>& c)
{
    using script::Out;
    c.Field("ZO_ALLOW_HDR", &ZoCamera::ZO_ALLOW_HDR);
    // With one member given, the property can only be read; those below pass a second one for
    // writing.
    c.Property("CodeVersion", &ZoCamera::CodeVersion);
    // Getter and setter are overloads of one name, so the same expression stands twice. The first
    // place selects the getter and the second the setter.
    c.Property("MainCamera", &ZoCamera::MainCamera, &ZoCamera::MainCamera);
    c.Property("CameraForSeq", &ZoCamera::CameraForSeq, &ZoCamera::CameraForSeq);
    c.Property("MainPosition", &ZoCamera::MainPosition, &ZoCamera::MainPosition);
    c.Property("Fov", &ZoCamera::Fov, &ZoCamera::Fov);
    c.Property("Near", &ZoCamera::Near, &ZoCamera::Near);
    c.Property("Far", &ZoCamera::Far, &ZoCamera::Far);
    c.Property("ImageEffect", &ZoCamera::ImageEffect, &ZoCamera::ImageEffect);

    // The method has two overloads, and pick selects the one that takes a plain number. That one
    // casts to the enum and passes on to the other, which refuses numbers outside the known kinds.
    c.Operation("SetCurActiveCameraType", script::pick<std::int32_t, bool>(&ZoCamera::SetCurActiveCameraType));
    c.Operation("GetCurActiveCamera", &ZoCamera::GetCurActiveCamera);
    c.Operation("IsSequenserCamera", &ZoCamera::IsSequenserCamera);
    c.Operation("GetCameraIncludeSeq", &ZoCamera::GetCameraIncludeSeq);
    c.Operation("GetPositionIncludeSeq", &ZoCamera::GetPositionIncludeSeq);
    c.Operation("FindMainCamera", &ZoCamera::FindMainCamera);

    c.Operation("InitCamLayers", &ZoCamera::InitCamLayers);
    // SetCullLayer is not offered here. A script hides a layer by passing a distance of 0, and any
    // other distance shows it again.
    c.Operation("SetLayerCullDistances", &ZoCamera::SetLayerCullDistances);
    c.Operation("GetLayerCullDistances", &ZoCamera::GetLayerCullDistances);
    c.Operation("SetCullAndDistance", &ZoCamera::SetCullAndDistance);
    c.Operation("SetMainCamShowByLayer", &ZoCamera::SetMainCamShowByLayer);
    c.Operation("IsMainCamShowByLayer", &ZoCamera::IsMainCamShowByLayer);
    c.Operation("SetAntialiasingMode", &ZoCamera::SetAntialiasingMode);
    c.Operation("GetAntialiasingMode", &ZoCamera::GetAntialiasingMode);
    c.Operation("SetAntialiasingQuality", &ZoCamera::SetAntialiasingQuality);
    c.Operation("GetAntialiasingQuality", &ZoCamera::GetAntialiasingQuality);
    c.Operation("AllowMSAA", &ZoCamera::AllowMSAA);
    c.Operation("IsAllowMSAA", &ZoCamera::IsAllowMSAA);
    c.Operation("AllowBloom", &ZoCamera::AllowBloom);
    c.Operation("SetDichroismRoleDir", &ZoCamera::SetDichroismRoleDir);
    c.Operation("SetDichroismPitchDeg", &ZoCamera::SetDichroismPitchDeg);

    c.Operation("CameraShake", &ZoCamera::CameraShake);
    c.Operation("StopCameraShake", &ZoCamera::StopCameraShake);
    c.Operation("IsCameraShakeEnable", &ZoCamera::IsCameraShakeEnable);
    // This and RemoveCameraEffect are static, like FindMainCamera, so they use no state of a
    // ZoCamera; the transform to hang the effect on is an argument.
    c.Operation("AddCameraEffect", &ZoCamera::AddCameraEffect);
    c.Operation("RemoveCameraEffect", &ZoCamera::RemoveCameraEffect);
    c.Operation("SetCameraEffect", &ZoCamera::SetCameraEffect);
    c.Operation("SetCameraTextureEffect", &ZoCamera::SetCameraTextureEffect);

    c.Operation("GetMainCameraStellet", &ZoCamera::GetMainCameraStellet);
    c.Operation("GetMainCameraTransform", &ZoCamera::GetMainCameraTransform);
    c.Operation("GetEntityRelativeObj", &ZoCamera::GetEntityRelativeObj);
    c.Operation("GetCameraPosition", &ZoCamera::GetCameraPosition);
    c.Operation("SetCameraPosition", &ZoCamera::SetCameraPosition);
    c.Operation("SetMainCameraPositionFloat3", &ZoCamera::SetMainCameraPositionFloat3);
    c.Operation("SetMainCameraForwardFloat3", &ZoCamera::SetMainCameraForwardFloat3);
    c.Operation("SetMainCameraRotationFloat3", &ZoCamera::SetMainCameraRotationFloat3);
    c.Operation("WorldToViewportPoint", &ZoCamera::WorldToViewportPoint);
    c.Operation("IsAABBVisible", &ZoCamera::IsAABBVisible);
    // Out lists which parameters are results, counted from 1 without the object itself. Here x, y
    // and z are all of them.
    c.Operation("GetCameraPositionFloat3", &ZoCamera::GetCameraPositionFloat3, Out<1, 2, 3>());
    c.Operation("GetMainCameraPositionFloat3", &ZoCamera::GetMainCameraPositionFloat3, Out<1, 2, 3>());
    c.Operation("GetMainCameraEulerFloat3", &ZoCamera::GetMainCameraEulerFloat3, Out<1, 2, 3>());
    // The first parameter is the point that goes in, so the results move on by one, to 2, 3 and 4.
    // A changed signature needs these numbers changed with it.
    c.Operation("WorldToScreenPointFloat3", &ZoCamera::WorldToScreenPointFloat3, Out<2, 3, 4>());
    c.Operation("ScreenToWorldPointFloat3", &ZoCamera::ScreenToWorldPointFloat3, Out<2, 3, 4>());
    c.Operation("InverseTransformDirectionFloat3", &ZoCamera::InverseTransformDirectionFloat3, Out<2, 3, 4>());
}
const script::Class<ZoCamera> offeredCamera("ZoEngine.ZoCamera", Describe);

} // namespace
