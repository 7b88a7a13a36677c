#pragma once

#include "effects/effecthold.h"
#include "engine/core/math.h"
#include "entity/zocomponentoperation.h"

#include <array>
#include <string>

namespace engine
{
class Camera;
struct CameraPipelineData;
class Node;
class Transform;
} // namespace engine
class AABB;
class ZoCameraShakeComponent;
class ZoEffectParam;
class ZoImageEffect;

enum class ENUM_ACTIVE_CAMERA_TYPE
{
    ACTIVE_CAMERA_TYPE_MAIN = 0,
    ACTIVE_CAMERA_TYPE_SEQUENCER = 1,
    ACTIVE_CAMERA_TYPE_3DTEXTURE = 2 // the camera that shows models in dialogs
};

/// The game's camera. Its rig has two nodes: the root "MainCamera", which scripts move and turn, and below it "camera",
/// which shakes and carries the engine's camera, the ear and the image effects. In the editor there is no rig, and the
/// camera of the scene is used. Without a camera, setters do nothing and getters give 0.
class ZoCamera : public ZoComponentOperation
{
public:
    using vec3 = engine::vec3;

    // What ClipWorldPos answers: on which sides a point lies outside the view.
    static constexpr int CLIP_NONE = 0, CLIP_LEFT = 1, CLIP_RIGHT = 2, CLIP_TOP = 4, CLIP_BOTTOM = 8, CLIP_FAR = 16,
                         CLIP_NEAR = 32;

    /// Whether the camera may use float colours for bloom.
    static inline bool ZO_ALLOW_HDR = true;

    ZoCamera();
    ~ZoCamera() override;
    int CodeVersion() const { return 1; }

    // Which camera
    engine::Camera* MainCamera() const;
    void MainCamera(engine::Camera* camera);
    /// The camera of the cut-scene that plays; null without one.
    engine::Camera* CameraForSeq() const;
    void CameraForSeq(engine::Camera* camera);
    bool IsSequenserCamera() const;
    /// The camera of the cut-scene while one plays, otherwise the main camera.
    engine::Camera* GetCameraIncludeSeq() const;
    vec3 GetPositionIncludeSeq() const;
    /// Makes another kind of camera the current one. Switching any kind off goes back to the one before.
    void SetCurActiveCameraType(ENUM_ACTIVE_CAMERA_TYPE kind, bool enable);
    void SetCurActiveCameraType(std::int32_t kind, bool enable);
    engine::Camera* GetCurActiveCamera() const;
    /// The first camera with "Main" in its name or tag.
    static engine::Camera* FindMainCamera();

    // The rig's root, in the world.
    engine::Node* GetMainCameraStellet() const;
    engine::Transform* GetMainCameraTransform() const;
    vec3 MainPosition() const;
    void MainPosition(const vec3& position);
    void GetMainCameraPositionFloat3(float& x, float& y, float& z) const;
    void GetMainCameraEulerFloat3(float& x, float& y, float& z) const;
    void SetMainCameraPositionFloat3(float x, float y, float z);
    void SetMainCameraForwardFloat3(float x, float y, float z);
    void SetMainCameraRotationFloat3(float x, float y, float z, float w); // a quaternion
    /// A node for camera animations that are played at the place of an entity.
    engine::Node* GetEntityRelativeObj();

    // The camera's node, and what it sees
    engine::Transform* GetRealMainCameraTransform() const;
    vec3 GetCameraPosition() const;
    void GetCameraPositionFloat3(float& x, float& y, float& z) const;
    /// Moves the camera's node alone; MainPosition moves the whole rig. A shake goes on around the new place, and
    /// GetCameraPosition leaves it out.
    void SetCameraPosition(const vec3& position);
    /// The place of a point in the view: x and y are 0 to 1, from the lower left, and z is the distance in front of the
    /// camera.
    vec3 WorldToViewportPoint(const vec3& position) const;
    /// The place of a point on the screen: x and y are pixels from the lower left, and z is the distance in front of
    /// the camera.
    void WorldToScreenPointFloat3(const vec3& world, float& x, float& y, float& z) const;
    /// The point that lies behind a pixel, at a distance of z metres in front of the camera.
    void ScreenToWorldPointFloat3(const vec3& screen, float& x, float& y, float& z) const;
    /// A direction in the world as the camera sees it: x to the right, y upwards, z forwards.
    void InverseTransformDirectionFloat3(const vec3& direction, float& x, float& y, float& z) const;
    /// On which sides a point lies outside the view, as CLIP_ flags; CLIP_NONE when it is in view.
    int ClipWorldPos(const vec3& position) const;
    /// Whether a box may be in view. Always false for a flat box.
    bool IsAABBVisible(const AABB& box) const;

    // The lens
    float Fov() const;
    void Fov(float degrees) { SetFieldOfView(degrees); }
    /// Sets the vertical angle of view, in degrees. Attached effects are fitted to the new view.
    void SetFieldOfView(float degrees);
    float Near() const;
    void Near(float distance);
    float Far() const;
    void Far(float distance);

    // Culling
    void InitCamLayers();
    void SetMainCamCullingMask(std::uint32_t mask);
    /// Shows a render layer or hides it.
    void SetCullLayer(std::int32_t layer, bool open);
    void SetScnEffectCullLayer(bool open);
    void SetScnEffectCullDistances(float distance);
    /// Sets how far away things of a layer are still drawn; 0 hides the layer.
    void SetLayerCullDistances(std::int32_t layer, float distance);
    /// The distances of all layers; null in the editor.
    const std::vector<float>* GetLayerCullDistances() const;
    /// With `cull`, draws only up to `distance` and lets things fade into the sky before that.
    void SetCullAndDistance(bool cull, float distance);
    /// Shows or hides all that the camera sees. The layers to be shown are remembered meanwhile.
    void SetMainCamShowByLayer(bool canShow);
    bool IsMainCamShowByLayer() const;

    // The picture
    /// The image effects, which are made when there are none; null on a device with little memory.
    ZoImageEffect* ImageEffect();
    void ImageEffect(ZoImageEffect* effect);
    void AllowBloom(bool on);
    void AllowMSAA(bool allow); // smooth edges, where the device can
    bool IsAllowMSAA() const;
    void SetAntialiasingMode(int mode); // 0 for none; 1 and 2 smooth the edges
    int GetAntialiasingMode() const;
    void SetAntialiasingQuality(int quality); // only stored
    int GetAntialiasingQuality() const;
    /// Tells the light of ZoDichroismLight which way the hero faces. `uimodel` is not used.
    void SetDichroismRoleDir(const vec3& direction, bool uimodel);
    /// How steeply the light of ZoDichroismLight falls: 0 is level, and 90 straight down.
    void SetDichroismPitchDeg(float degrees);

    // Shakes
    /// Shakes the camera; the values are those of ZoShakeParam. With `bshake` false the running shake ends at once.
    void CameraShake(std::uint32_t time, std::uint32_t period, std::int32_t mode, float amplitude, float weakvalue,
                     bool loop, bool bshake);
    /// Ends the shake with the next frame.
    void StopCameraShake();
    bool IsCameraShakeEnable() const;

    // Effects that hang on the camera. Each path can be there once.
    static ZoEffect* AddCameraEffect(ZoEffectParam param, engine::Transform* cameraTr);
    static void RemoveCameraEffect(ZoEffect* effect);
    /// Hangs an effect on the camera, or takes it off.
    void SetCameraEffect(bool isUseEffect, const std::string& effectPathName);
    /// Like SetCameraEffect, but the effect fills the view, just behind the near plane.
    void SetCameraTextureEffect(bool isUseEffect, const std::string& effectPathName);
    ZoEffect* Internal_AddCameraEffect(const std::string& path);
    void Internal_RemoveCameraEffect(const std::string& path);

    // For the engine root and the scene.
    void Update(float seconds) override;
    void OnEnterScene();
    void OnLeaveScene();
    void OnDestroy() override;
    void Release();

private:
    void CreateMainCamera();
    void OnResteMainCamera();
    void OnEnableSeqCamera(engine::Camera* camera);
    void OnDisableSeqCamera(engine::Camera* camera);
    void SyncImageEffect(engine::Camera* camera, bool enable);
    engine::CameraPipelineData* PipelineData() const;
    void RemoveAttachedEffects();
    /// Width and height of the view at a distance from the camera.
    vec3 ViewSize(float distance) const;
    void FitEffectsToAspect();

    engine::Ref<engine::Node> mMainCameraStellet;
    engine::Ref<engine::Transform> mMainCameraTransform, mRealMainCameraTransform;
    engine::Ref<engine::Camera> mMainCamera, mCameraForSeq;
    engine::Ref<engine::Node> mEntityRelativeObj;
    engine::Ref<ZoImageEffect> mImageEffect;
    engine::Ref<ZoCameraShakeComponent> mShakeComp;
    std::vector<EffectHold<>> mCameraTextureEffectList;

    ENUM_ACTIVE_CAMERA_TYPE mCurActiveCameraType{}, mLastActiveCameraType{};
    std::array<bool, 3> mCameraTypeStateArr{true, false, false};

    std::uint32_t mainCamCullingMask = 0;
    bool isMainCamClearCullingMask = false;
    std::vector<float> LayerCullDistances;
};
