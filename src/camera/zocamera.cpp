/*
 * Builds the camera rig outside the editor and decides which camera counts at a given moment: the
 * main one, that of a cut-scene, or the one for models in dialogs. A change of cut-scene camera
 * runs from CameraForSeq through SetCurActiveCameraType to SyncImageEffect. The layer mask and the
 * distances are kept here as well as in the engine's camera, because the camera's own mask is 0
 * while it is hidden. OnEnterScene and OnLeaveScene enclose each scene, while the rig lives on
 * until Release.
 */
#include "camera/zocamera.h"

#include "camera/postfx/zoimageeffect.h"
#include "camera/zocameracullblend.h"
#include "camera/zocamerashakecomponent.h"
#include "camera/zodichroismlight.h"
#include "engine/animation/clipplayer.h"
#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/rendering/camera.h"
#include "engine/sound/audiolistener.h"
#include "entity/zorenderlayerdef.h"
#include "foundation/nodes/zodraxtools.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "script/hook.h"
#include "ui/tools/zouitools.h"

using engine::Camera;
using engine::Ref;

namespace
{

// CreateMainCamera gives this tag to its own camera, and OnEnterScene searches for it to find the
// cameras that a scene brings along.
constexpr const char* MAIN_CAMERA_TAG = "MainCamera";

} // namespace

// Life

ZoCamera::ZoCamera()
{
    CreateMainCamera();
}

ZoCamera::~ZoCamera() = default;

void ZoCamera::CreateMainCamera()
{
    HOOK_VOID(this);
    // Returning here also leaves LayerCullDistances empty, which SetLayerCullDistances and
    // GetLayerCullDistances take as the sign that there are no distances to work with.
    if (ZoEngineRoot::IsEditor())
        return;
    mMainCameraStellet = ZoStelletUtil::NewStellet("MainCamera");
    mMainCameraTransform = &mMainCameraStellet->GetTransform();
    ZoStelletUtil::DontDestroyOnLoad(mMainCameraStellet);

    const Ref<engine::Node> node = ZoStelletUtil::NewStellet("camera");
    node->Tag(MAIN_CAMERA_TAG);
    node->Parent(mMainCameraStellet);
    mRealMainCameraTransform = &node->GetTransform();
    mMainCamera = node->Add<Camera>();
    node->Add<engine::AudioListener>();
    // Called for its side effect: it adds the effects to the camera's node. It needs mMainCamera,
    // so it must come after the camera is added.
    ImageEffect();

    mMainCamera->depth = -1;
    Near(1);
    Far(2000);
    mMainCamera->fieldOfView = 50;
    mMainCamera->isHdr = false;
    ZoEngineUtil::SetCameraMsaa(mMainCamera, false);
    InitCamLayers();
    mMainCamera->clear = engine::ClearKind::Sky;
    LayerCullDistances.assign(Camera::LAYERS, 0);
}

void ZoCamera::Update(float seconds)
{
    HOOK_OVER_VOID(ZoComponentOperation::Update(seconds), this, seconds);
    ZoComponentOperation::Update(seconds);
    FitEffectsToAspect();
    ZoCameraCullBlend::GetInstance().Update();
    ZoDichroismLight::Get().Update(seconds);
}

void ZoCamera::OnEnterScene()
{
    HOOK_VOID(this);
    // The editor has no rig, so the scene's own camera is adopted and none of the steps below run.
    if (ZoEngineRoot::IsEditor())
        return MainCamera(Camera::Main());
    const std::vector<engine::Node*> tagged = engine::Node::FindAllWithTag(MAIN_CAMERA_TAG);
    // The raw pointers are first copied into Refs, so that a node destroyed while an earlier one
    // is being switched off tests as empty. The rig's own camera has the same tag and must be left
    // out, or the game would switch off its own view.
    for (const Ref<engine::Node>& node : std::vector<Ref<engine::Node>>(tagged.begin(), tagged.end()))
        if (node && (!mMainCamera || mMainCamera->GetNode() != node.Get()))
            node->Activate(false);
    // The components are of mixed kinds, and only those made for a camera have EnterScene; the
    // cast passes over the others.
    ForEachComponent(
        [](ZoBaseComponent& component)
        {
            if (auto* const ofCamera = dynamic_cast<ZoCameraComponent*>(&component))
                ofCamera->EnterScene();
        });
    ZoCameraCullBlend::GetInstance().OnSkyChange();
}

void ZoCamera::OnLeaveScene()
{
    HOOK_VOID(this);
    RemoveAttachedEffects();
    for (const Ref<engine::Node>& animated : {mMainCameraStellet, mEntityRelativeObj})
        if (animated)
            engine::DestroyNow(animated->Get<engine::ClipPlayer>()); // the next scene may want one in this very frame
    if (mImageEffect)
        mImageEffect->Reset();
}

void ZoCamera::OnDestroy()
{
    HOOK_OVER_VOID(ZoComponentOperation::OnDestroy(), this);
    ZoComponentOperation::OnDestroy();
    Release();
}

void ZoCamera::Release()
{
    HOOK_VOID(this);
    engine::Console::Echo(engine::Console::Level::Error, "Release zocamera............................", false);
    ZoCameraCullBlend::GetInstance().Destroy();
    ZoDichroismLight::Get().Destroy();
    mCameraTextureEffectList.clear(); // their pool has gone before
    if (mImageEffect)                 // its assets go back while the resource manager is still there
        mImageEffect->Release();
    // The exchange empties the field before the node is destroyed, so code that runs during the
    // destruction no longer finds the node here.
    ZoStelletUtil::Destroy(std::exchange(mMainCameraStellet, nullptr));
    ZoStelletUtil::Destroy(std::exchange(mEntityRelativeObj, nullptr));
    mMainCameraTransform = mRealMainCameraTransform = nullptr;
    mMainCamera = mCameraForSeq = nullptr;
    mShakeComp = nullptr;
    mImageEffect = nullptr;
}

// Which camera

Camera* ZoCamera::MainCamera() const
{
    return mMainCamera;
}

void ZoCamera::MainCamera(Camera* camera)
{
    HOOK_VOID(this, camera);
    if (camera != mMainCamera && mShakeComp)
        mShakeComp->ClearShake(); // it keeps to its node, and the next shake is for the new camera
    mMainCamera = camera;
    OnResteMainCamera();
}

// Derives the rig from the camera: its own node is the one that shakes, and the parent is the root
// that scripts move. A camera at the top of the scene has no parent, hence the second test.
void ZoCamera::OnResteMainCamera()
{
    HOOK_VOID(this);
    if (!mMainCamera)
        return;
    mRealMainCameraTransform = &mMainCamera->GetTransform();
    mMainCameraTransform = mRealMainCameraTransform->Parent();
    if (mMainCameraTransform)
        mMainCameraStellet = mMainCameraTransform->GetNode();
}

Camera* ZoCamera::CameraForSeq() const
{
    return mCameraForSeq;
}

void ZoCamera::CameraForSeq(Camera* camera)
{
    HOOK_VOID(this, camera);
    if (camera == mCameraForSeq.Identity()) // one that was destroyed must still be switched off
        return;
    if (camera)
        OnEnableSeqCamera(camera);
    else
        OnDisableSeqCamera(mCameraForSeq);
    // Set last, because switching off above still needs the camera that was there before.
    mCameraForSeq = camera;
}

void ZoCamera::OnEnableSeqCamera(Camera* camera)
{
    HOOK_VOID(this, camera);
    SetCurActiveCameraType(ENUM_ACTIVE_CAMERA_TYPE::ACTIVE_CAMERA_TYPE_SEQUENCER, true);
    SyncImageEffect(camera, true);
}

void ZoCamera::OnDisableSeqCamera(Camera* camera)
{
    HOOK_VOID(this, camera);
    SetCurActiveCameraType(ENUM_ACTIVE_CAMERA_TYPE::ACTIVE_CAMERA_TYPE_SEQUENCER, false);
    SyncImageEffect(camera, false);
}

void ZoCamera::SyncImageEffect(Camera* camera, bool enable)
{
    // Outside play mode the effects may not have been set here, so they are taken from the camera
    // that FindMainCamera finds.
    if (!mImageEffect && !engine::Application::isPlaying)
        if (const Camera* const found = FindMainCamera())
            mImageEffect = found->Get<ZoImageEffect>();
    ZoImageEffect::SyncImageEffectToOtherCamera(mImageEffect, camera, enable);
}

bool ZoCamera::IsSequenserCamera() const
{
    HOOK(this);
    return mCameraForSeq && mCameraForSeq->IsEnabled();
}

Camera* ZoCamera::GetCameraIncludeSeq() const
{
    HOOK(this);
    // A cut-scene camera that is set but switched off does not count, and the main camera is given
    // instead.
    return IsSequenserCamera() ? mCameraForSeq : mMainCamera;
}

engine::vec3 ZoCamera::GetPositionIncludeSeq() const
{
    HOOK(this);
    // GetCameraPosition leaves a shake out, whereas the place of a cut-scene camera is read from
    // its node just as it stands.
    return IsSequenserCamera() ? mCameraForSeq->GetTransform().Position() : GetCameraPosition();
}

void ZoCamera::SetCurActiveCameraType(std::int32_t kind, bool enable)
{
    HOOK_VOID(this, kind, enable);
    SetCurActiveCameraType(static_cast<ENUM_ACTIVE_CAMERA_TYPE>(kind), enable);
}

// Remembers one step back. For example, from main (0), switching on 1 gives current 1 and last 0,
// and switching on 2 gives current 2 and last 1. Switching off 2 finds 1 still on, so current is 1
// and last is main; switching off 1 then ends at main.
void ZoCamera::SetCurActiveCameraType(ENUM_ACTIVE_CAMERA_TYPE kind, bool enable)
{
    HOOK_VOID(this, kind, enable);
    constexpr auto MAIN = ENUM_ACTIVE_CAMERA_TYPE::ACTIVE_CAMERA_TYPE_MAIN;
    const auto index = static_cast<std::size_t>(kind);
    // A negative number from a script turns into a huge index in the cast, so this one test
    // catches both ends: -1 is refused just like 3.
    if (index >= mCameraTypeStateArr.size())
        return ZoLogMan::LogError({"SetCurActiveCameraType : there is no camera kind ", static_cast<int>(kind)});
    mCameraTypeStateArr[index] = enable;
    if (enable)
        mLastActiveCameraType = std::exchange(mCurActiveCameraType, kind);
    else if (mCameraTypeStateArr[static_cast<std::size_t>(mLastActiveCameraType)])
        mCurActiveCameraType = std::exchange(mLastActiveCameraType, MAIN);
    else
        mCurActiveCameraType = MAIN;
}

Camera* ZoCamera::GetCurActiveCamera() const
{
    HOOK(this);
    // The sequencer kind can be current while its camera is gone or switched off, so
    // GetCameraIncludeSeq decides and may still give the main camera.
    if (mCurActiveCameraType == ENUM_ACTIVE_CAMERA_TYPE::ACTIVE_CAMERA_TYPE_SEQUENCER)
        return GetCameraIncludeSeq();
    // The dialog camera counts only while its node is active; otherwise the main camera is given
    // below.
    if (mCurActiveCameraType == ENUM_ACTIVE_CAMERA_TYPE::ACTIVE_CAMERA_TYPE_3DTEXTURE && !ZoEngineRoot::IsEditor())
        if (Camera* const camera = ZoUITools::Get3DTextureCamera(); camera && camera->GetNode()->IsActive())
            return camera;
    return mMainCamera;
}

Camera* ZoCamera::FindMainCamera()
{
    HOOK();
    // The search minds upper and lower case. The rig's camera node is named "camera", which does
    // not match, but its tag "MainCamera" does.
    const auto saysMain = [](const std::string& text) { return text.find("Main") != text.npos; };
    for (Camera* const camera : Camera::All())
        if (saysMain(camera->Name()) || saysMain(camera->GetNode()->Tag()))
            return camera;
    ZoLogMan::LogError("CameraGetMainCamera Error : No Main Camera Found");
    return nullptr;
}

// Culling

void ZoCamera::InitCamLayers()
{
    HOOK_VOID(this);
    constexpr std::uint32_t WORLD = 0x6FF8FF7F; // all but 7, 16, 17, 18, 28 and 31
    if (mMainCamera)
        SetMainCamCullingMask(WORLD);
}

void ZoCamera::SetMainCamCullingMask(std::uint32_t mask)
{
    HOOK_VOID(this, mask);
    // Stored even while the camera is missing or hidden. SetMainCamShowByLayer(true) later hands
    // the stored mask to the camera, so changes made meanwhile are not lost.
    mainCamCullingMask = mask;
    if (mMainCamera && !isMainCamClearCullingMask)
        mMainCamera->cullingMask = mask;
}

void ZoCamera::SetCullLayer(std::int32_t layer, bool open)
{
    HOOK_VOID(this, layer, open);
    // Shifting by a negative number or by 32 and more is undefined, so only the low five bits are
    // used: 5 gives 0x20, and 33 counts as 1.
    const std::uint32_t bit = 1u << (layer & 31);
    // Starts from the stored mask and not from the camera's, which is 0 while the camera is
    // hidden; one layer switched then would otherwise wipe out the rest.
    SetMainCamCullingMask(open ? mainCamCullingMask | bit : mainCamCullingMask & ~bit);
}

void ZoCamera::SetScnEffectCullLayer(bool open)
{
    HOOK_VOID(this, open);
    SetCullLayer(ZoRenderLayerDef::RL_SCN_EFFECT, open);
}

void ZoCamera::SetScnEffectCullDistances(float distance)
{
    HOOK_VOID(this, distance);
}

void ZoCamera::SetLayerCullDistances(std::int32_t layer, float distance)
{
    HOOK_VOID(this, layer, distance);
    if (LayerCullDistances.empty())
        return;
    // Hiding works through the mask alone and leaves the stored distance of the layer as it was. A
    // later call with another distance sets the bit again.
    if (distance == 0)
        return SetCullLayer(layer, false);
    if (layer < 0 || layer >= Camera::LAYERS)
        return ZoLogMan::LogError({"SetLayerCullDistances : there is no layer ", layer});
    SetCullLayer(layer, true);
    LayerCullDistances[static_cast<std::size_t>(layer)] = distance;
    // The camera takes the distances of all layers together, so the whole list is handed over
    // after one entry changes.
    if (mMainCamera)
        mMainCamera->CullDistances(LayerCullDistances);
}

const std::vector<float>* ZoCamera::GetLayerCullDistances() const
{
    HOOK(this);
    return LayerCullDistances.empty() ? nullptr : &LayerCullDistances;
}

void ZoCamera::SetCullAndDistance(bool cull, float distance)
{
    HOOK_VOID(this, cull, distance);
    using Type = ZoCameraCullBlend::CullBlendType;
    ZoCameraCullBlend::GetInstance().SetCullType(cull ? Type::Sky : Type::None);
    // Without culling the far plane goes to 3000, not back to the 2000 that CreateMainCamera sets.
    if (const float far = cull ? distance : 3000; far != Far())
        Far(far);
}

void ZoCamera::SetMainCamShowByLayer(bool canShow)
{
    HOOK_VOID(this, canShow);
    if (!mMainCamera)
        return;
    isMainCamClearCullingMask = !canShow;
    mMainCamera->cullingMask = canShow ? mainCamCullingMask : 0;
    // Hiding turns post-processing off in any case. Showing turns it on only when there are image
    // effects and they are enabled, so effects that were switched off stay off.
    if (engine::CameraPipelineData* const data = PipelineData();
        data && (!canShow || (mImageEffect && mImageEffect->IsEnabled())))
        data->postProcessing = canShow;
}

bool ZoCamera::IsMainCamShowByLayer() const
{
    HOOK(this);
    return !isMainCamClearCullingMask;
}

// The picture

ZoImageEffect* ZoCamera::ImageEffect()
{
    HOOK(this);
    if (!mImageEffect && mMainCamera && !ZoEngineRoot::IsLowMemoryIphone())
        mImageEffect = ZoDraxTools::GetOrAddComponent<ZoImageEffect>(mMainCamera->GetNode());
    return mImageEffect;
}

void ZoCamera::ImageEffect(ZoImageEffect* effect)
{
    mImageEffect = effect;
}

void ZoCamera::AllowBloom(bool on)
{
    HOOK_VOID(this, on);
    // Reads the field and does not call ImageEffect(), which would add the component when there is
    // none.
    if (mMainCamera && mImageEffect)
        mImageEffect->SetBloom(on);
}

void ZoCamera::AllowMSAA(bool allow)
{
    HOOK_VOID(this, allow);
    if (mMainCamera)
        ZoEngineUtil::SetCameraMsaa(mMainCamera, allow);
}

bool ZoCamera::IsAllowMSAA() const
{
    HOOK(this);
    return mMainCamera && mMainCamera->isMultisampled;
}

engine::CameraPipelineData* ZoCamera::PipelineData() const
{
    return mMainCamera ? mMainCamera->PipelineData() : nullptr;
}

void ZoCamera::SetAntialiasingMode(int mode)
{
    HOOK_VOID(this, mode);
    if (PipelineData())
        PipelineData()->antialiasing = mode;
}

int ZoCamera::GetAntialiasingMode() const
{
    HOOK(this);
    return PipelineData() ? PipelineData()->antialiasing : 0;
}

void ZoCamera::SetAntialiasingQuality(int quality)
{
    HOOK_VOID(this, quality);
    if (PipelineData())
        PipelineData()->antialiasingQuality = quality;
}

int ZoCamera::GetAntialiasingQuality() const
{
    HOOK(this);
    return PipelineData() ? PipelineData()->antialiasingQuality : 0;
}

void ZoCamera::SetDichroismRoleDir(const vec3& direction, bool uimodel)
{
    HOOK_VOID(this, direction, uimodel);
    ZoDichroismLight::Get().SetRoleDir(direction);
}

void ZoCamera::SetDichroismPitchDeg(float degrees)
{
    HOOK_VOID(this, degrees);
    ZoDichroismLight::Get().SetPitchDeg(degrees);
}

// Shakes

void ZoCamera::CameraShake(std::uint32_t time, std::uint32_t period, std::int32_t mode, float amplitude,
                           float weakvalue, bool loop, bool bshake)
{
    HOOK_VOID(this, time, period, mode, amplitude, weakvalue, loop, bshake);
    // The component is looked up or added on the first call, even if that call only stops a shake,
    // and is then kept until Release.
    if (!mShakeComp)
    {
        mShakeComp = GetComponent<ZoCameraShakeComponent>();
        if (!mShakeComp)
            mShakeComp = AddComponent<ZoCameraShakeComponent>();
        mShakeComp->Owner(this);
    }
    if (bshake)
        mShakeComp->BeginShake({time, period, static_cast<CameraShakeType>(mode), amplitude, weakvalue, loop});
    else
        mShakeComp->Enable(false);
}

void ZoCamera::StopCameraShake()
{
    HOOK_VOID(this);
    // Replaces the running shake with one of no length and no amplitude, which then runs out by
    // itself. Passing false for the last value would instead disable the component at once.
    CameraShake(0, 0, static_cast<std::int32_t>(CameraShakeType::Random), 0, 0, false, true);
}

bool ZoCamera::IsCameraShakeEnable() const
{
    HOOK(this);
    return mShakeComp && mShakeComp->Enable();
}
