// The UI root's three cameras.
#include "camera/draxcamerashakecomponent.h"
#include "camera/zocamera.h"
#include "devtools/console/dlgtouchscreen.h"
#include "engine/services/text.h"
#include "engine/widgets/events/uicamera.h"
#include "foundation/nodes/transformextensions.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "ui/dialog/dlgroot.h"
#include "ui/dialog/uimanager.h"
#include "ui/tools/uiwidgettofullscreen.h"

// Builds a child of the root with one camera on it and returns that camera. A texture camera gets
// its mask and depth here through Set3DViewCamera; the other kinds get only a depth and still need
// SetUICamera for their culling and event masks.
engine::Camera* DlgRoot::CreateUICamera(DlgRoot& dlgRoot, const std::string& name, bool is2D, bool withUICamera,
                                        bool isTexture, bool isOverlay)
{
    HOOK(dlgRoot, name, is2D, withUICamera, isTexture, isOverlay);
    const engine::Ref<Node> node = ZoDraxTools::NewStellet(name);
    ZoDraxTools::SetChildIdentity(dlgRoot.GetNode(), node);
    Camera& camera = *node->Add<Camera>();
    if (engine::CameraPipelineData* const data = camera.PipelineData())
        data->kind = isOverlay ? engine::CameraKind::Overlay : engine::CameraKind::Base;
    // A texture starts from the fully transparent background colour, so only the models show in
    // it. The other cameras clear nothing but depth, which keeps the picture drawn before them.
    camera.clear = isTexture ? engine::ClearKind::Color : engine::ClearKind::Depth;
    camera.background = TEXTURE_3D_CAMERA_BG_COLOR;
    camera.isOrthographic = is2D;
    camera.orthographicSize = 1;
    camera.nearPlane = is2D ? -10 : 0.03f;
    camera.farPlane = is2D ? 10 : 100;
    camera.fieldOfView = isTexture ? CAMERA_3D_TEXTURE_FIELD_OF_VIEW
                         : is2D    ? CAMERA_2D_FIELD_OF_VIEW
                                   : CAMERA_3D_FIELD_OF_VIEW;
    camera.isHdr = false;
    ZoEngineUtil::SetCameraMsaa(&camera, false);
    if (isTexture)
        dlgRoot.Set3DViewCamera(&camera, CAMERA_3D_TEXTURE_DEPTH);
    else
        camera.depth =
            static_cast<float>(is2D ? DlgCamLayer::UI_2D : DlgCamLayer::UI_3D); // the event cameras sort by it
    if (withUICamera)
        node->Add<engine::UICamera>();
    return &camera;
}

void DlgRoot::AddUICamerasToBaseCameraStack(std::vector<engine::Ref<Camera>>& cameraStack) const
{
    HOOK_VOID(this, cameraStack);
    // The order is 3D, 2D, then the touch display if it has a camera. The first two are added
    // unchecked, so both must exist by then.
    cameraStack.push_back(Camera3D);
    cameraStack.push_back(Camera2D);
    if (Camera* const touches = DlgTouchScreen::DlgInstance ? DlgTouchScreen::DlgInstance->TouchShowCam() : nullptr)
        cameraStack.push_back(touches);
}

engine::Camera* DlgRoot::GetCameraByLayer(DlgCamLayer layer) const
{
    HOOK(this, layer);
    // Layers count from 1, so layer 1 is place 0. A layer of 0 wraps round to the largest size_t
    // and fails the bound test, as does one past the end; both give null.
    const std::size_t place = static_cast<std::size_t>(layer) - 1;
    return place < mUICameras.size() ? mUICameras[place].Get() : nullptr;
}

int DlgRoot::GetLayerByCamLayer(DlgCamLayer cameraLayer)
{
    HOOK(cameraLayer);
    return cameraLayer == DlgCamLayer::UI_3D ? 17 : cameraLayer == DlgCamLayer::UI_2D ? 16 : -1;
}

int DlgRoot::GetLayerMaskByCamLayer(DlgCamLayer cameraLayer)
{
    HOOK(cameraLayer);
    const int layer = GetLayerByCamLayer(cameraLayer);
    // Layer 16 gives 65536 and layer 17 gives 131072. The -1 is passed on unshifted, since a shift
    // by a negative count is undefined; as a mask it has every bit set.
    return layer < 0 ? -1 : 1 << layer;
}

int DlgRoot::GetUILayerMask()
{
    HOOK();
    return GetLayerMaskByCamLayer(DlgCamLayer::UI_2D) | GetLayerMaskByCamLayer(DlgCamLayer::UI_3D);
}

int DlgRoot::Get3DTextureLayerMask()
{
    HOOK();
    // Bits 0, 9, 13 and 14 add up to 25089. Layers 16 and 17 are left out, so this camera draws
    // nothing that is on the two UI layers.
    return 1 << 0 | 1 << 9 | 1 << 13 | 1 << 14;
}

bool DlgRoot::IsLayerInCamLayer(int objLayer, DlgCamLayer cameraLayer)
{
    HOOK(objLayer, cameraLayer);
    return (objLayer & GetLayerMaskByCamLayer(cameraLayer)) > 0;
}

void DlgRoot::SetUICamera(Camera* camera, DlgCamLayer cameraLayer)
{
    HOOK_VOID(this, camera, cameraLayer);
    if (!camera)
        return;
    camera->cullingMask = static_cast<std::uint32_t>(GetLayerMaskByCamLayer(cameraLayer));
    camera->depth = static_cast<float>(cameraLayer);
    // The camera takes events only for the layers it draws, so both masks must change together.
    if (engine::UICamera* const events = camera->Get<engine::UICamera>())
        events->eventReceiverMask = camera->cullingMask;
}

void DlgRoot::EnableCamera(DlgCamLayer layer, bool isEanble)
{
    HOOK_VOID(this, layer, isEanble);
    if (const Camera* const camera = GetCameraByLayer(layer))
        camera->GetNode()->Activate(isEanble);
}

void DlgRoot::SetShowCamera(const ZoDlgPanel* butPanel, ZoDlgPanel* includePanel)
{
    HOOK_VOID(this, butPanel, includePanel);
    constexpr DlgCamLayer LAYER = DlgCamLayer::UI_3D;
    EnableCamera(LAYER, UIManager::Instance().ContainsLayerBut(LAYER, butPanel) ||
                            (includePanel && includePanel->ContainsLayer(LAYER)));
}

void DlgRoot::SetViewByCamera(ZoDlgObjectBase* ui, DlgCamLayer cameraLayer)
{
    HOOK_VOID(ui, cameraLayer);
    if (ui && !IsLayerInCamLayer(ui->GetLayer(), cameraLayer))
        ui->SetLayer(GetLayerByCamLayer(cameraLayer));
    // This runs even without a ui, and it can only switch the camera on; SetShowCamera is what can
    // switch the 3D one off again.
    Instance().EnableCamera(cameraLayer, true);
}

// The camera that draws into textures

void DlgRoot::Set3DViewCamera(Camera* camera, int depth)
{
    HOOK_VOID(this, camera, depth);
    if (!camera)
        return;
    camera->cullingMask = static_cast<std::uint32_t>(Get3DTextureLayerMask());
    camera->depth = static_cast<float>(depth);
}

void DlgRoot::Reset3DTextureCam()
{
    HOOK_VOID(this);
    if (!Camera3DTexture)
        return;
    // Puts back what a view may have changed: place, rotation, projection, field of view, mask and
    // depth. The target texture and whether the camera runs stay as they are.
    TransformExtensions::SetLocalPosition(Camera3DTexture->GetTransform(), CAMERA_3D_TEXTURE_LOCAL_POS);
    Camera3DTexture->GetTransform().LocalRotation(engine::IDENTITY);
    Camera3DTexture->isOrthographic = false;
    Camera3DTexture->fieldOfView = CAMERA_3D_TEXTURE_FIELD_OF_VIEW;
    Set3DViewCamera(Camera3DTexture, CAMERA_3D_TEXTURE_DEPTH);
}

void DlgRoot::Enable3DTextureCamera(bool isEnable, bool customLight)
{
    HOOK_VOID(this, isEnable, customLight);
    if (!Camera3DTexture)
        return;
    Camera3DTexture->GetNode()->Activate(isEnable);
    const bool isCurrent = isEnable && !customLight; // the next view may want another light while the camera runs
    // The new state is stored and compared with the old, so only changes are passed on. Starting
    // from false, a call with (true, false) reports true, a following (true, true) reports false
    // although the camera keeps running, and a repeat of that reports nothing.
    if (std::exchange(mIs3DTextureCameraCurrent, isCurrent) != isCurrent)
        Active3DTextureCameraType(isCurrent);
}

void DlgRoot::Active3DTextureCameraType(bool isActive)
{
    HOOK_VOID(this, isActive);
    if (ZoCamera* const camera = ZoEngineRoot::ZoCamera())
        camera->SetCurActiveCameraType(ENUM_ACTIVE_CAMERA_TYPE::ACTIVE_CAMERA_TYPE_3DTEXTURE, isActive);
}

void DlgRoot::Set3DTextureCameraTarget(engine::RenderTexture* targetTexture, bool customLight)
{
    HOOK_VOID(this, targetTexture, customLight);
    if (Camera3DTexture)
        Camera3DTexture->Target(targetTexture);
    // The pointer doubles as the flag: null switches the camera off. The target is set first, so a
    // camera that starts here already has its texture.
    Enable3DTextureCamera(targetTexture, customLight);
}

void DlgRoot::SetTestCamera()
{
    HOOK_VOID(this);
    if (!Camera2D || !Camera3D)
        return;
    Camera2D->clear = engine::ClearKind::Sky;
    Camera3D->clear = engine::ClearKind::Color;
    Camera3D->background = {35 / 255.0f, 97 / 255.0f, 118 / 255.0f, 1};
    for (const engine::Ref<Camera>& camera : mUICameras)
        ZoDraxTools::GetOrAddComponent<ShowScreenInEditor>(camera->GetNode());
    EnableCamera(DlgCamLayer::UI_3D, false);
    Enable3DTextureCamera(false, false);
}

// Shaking

void DlgRoot::Shake2DCam(float time, float period, CameraShakeType mode, float amplitude, float weakvalue, bool loop,
                         bool bshake)
{
    HOOK_VOID(this, time, period, mode, amplitude, weakvalue, loop, bshake);
    // The component is made on the first call and kept for later ones; without Camera2D there is
    // nothing to put it on.
    if (!shakeComponent && Camera2D)
        shakeComponent = Camera2D->GetNode()->Add<DraxCameraShakeComponent>();
    if (!shakeComponent)
        return;
    if (bshake)
        shakeComponent->BeginShake({engine::ToInt<std::uint32_t>(time), engine::ToInt<std::uint32_t>(period), mode,
                                    amplitude, weakvalue, loop});
    shakeComponent->Enable(bshake);
}

void DlgRoot::StopCamShake()
{
    HOOK_VOID(this);
    // bshake is true here, so BeginShake runs with zero time, period and amplitude, and the
    // component stays enabled. If there is no component yet, this makes one.
    Shake2DCam(0, 0, CameraShakeType::Random, 0, 0, false, true);
}
