// ZoCamera: where it stands, what it sees, and the effects that hang on it.

#include "camera/zocamera.h"
#include "camera/zocameracullblend.h"
#include "camera/zocamerashakecomponent.h"
#include "effects/zoeffectparam.h"
#include "engine/rendering/camera.h"
#include "foundation/nodes/transformextensions.h"
#include "foundation/nodes/zostelletutil.h"
#include "foundation/zomathutil.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"
#include "world/geometry/aabb.h"

namespace
{

// How far behind the near plane textures are put that cover the view; right on the plane, rounding
// could get them cut off.
constexpr float BEYOND_NEAR_PLANE = 0.01f;

void SpreadOut(const engine::vec3& vector, float& x, float& y, float& z)
{
    x = vector.x, y = vector.y, z = vector.z;
}

} // namespace

// The rig's root

engine::Node* ZoCamera::GetMainCameraStellet() const
{
    HOOK(this);
    return mMainCameraStellet;
}

engine::Transform* ZoCamera::GetMainCameraTransform() const
{
    HOOK(this);
    return mMainCameraTransform;
}

engine::vec3 ZoCamera::MainPosition() const
{
    HOOK(this);
    return mMainCameraTransform ? mMainCameraTransform->Position() : vec3(0);
}

void ZoCamera::MainPosition(const vec3& position)
{
    HOOK_VOID(this, position);
    if (mMainCameraTransform)
        TransformExtensions::SetPosition(*mMainCameraTransform, position);
}

void ZoCamera::GetMainCameraPositionFloat3(float& x, float& y, float& z) const
{
    HOOK_VOID(this, x, y, z);
    SpreadOut(MainPosition(), x, y, z);
}

void ZoCamera::GetMainCameraEulerFloat3(float& x, float& y, float& z) const
{
    HOOK_VOID(this, x, y, z);
    SpreadOut(mMainCameraTransform ? mMainCameraTransform->Euler() : vec3(0), x, y, z);
}

void ZoCamera::SetMainCameraPositionFloat3(float x, float y, float z)
{
    HOOK_VOID(this, x, y, z);
    MainPosition({x, y, z});
}

void ZoCamera::SetMainCameraForwardFloat3(float x, float y, float z)
{
    HOOK_VOID(this, x, y, z);
    if (mMainCameraTransform)
        mMainCameraTransform->Forward({x, y, z});
}

void ZoCamera::SetMainCameraRotationFloat3(float x, float y, float z, float w)
{
    HOOK_VOID(this, x, y, z, w);
    // The parameters end with w, but the quaternion's constructor takes it first.
    if (mMainCameraTransform)
        mMainCameraTransform->Rotation(engine::quat(w, x, y, z));
}

engine::Node* ZoCamera::GetEntityRelativeObj()
{
    HOOK(this);
    if (!mEntityRelativeObj)
    {
        mEntityRelativeObj = ZoStelletUtil::NewStellet("cam_anim_relative_obj");
        if (!ZoEngineRoot::IsEditor())
            ZoStelletUtil::DontDestroyOnLoad(mEntityRelativeObj);
    }
    return mEntityRelativeObj;
}

// The camera's node, and what it sees

engine::Transform* ZoCamera::GetRealMainCameraTransform() const
{
    HOOK(this);
    return mRealMainCameraTransform;
}

engine::vec3 ZoCamera::GetCameraPosition() const
{
    HOOK(this);
    if (!mRealMainCameraTransform)
        return vec3(0);
    const engine::Transform* const parent = mRealMainCameraTransform->Parent();
    // The node's place includes the shake, which is taken off here. The offset runs along the
    // parent's axes and has to be turned into the world's first: with a parent turned half round
    // about y, an offset of (1, 0, 0) is (-1, 0, 0) in the world, and a node at (4, 2, 0) gives
    // (5, 2, 0).
    const vec3 shaken = mShakeComp ? mShakeComp->Offset() : vec3(0);
    return mRealMainCameraTransform->Position() - (parent ? parent->DirectionToWorld(shaken) : shaken);
}

void ZoCamera::GetCameraPositionFloat3(float& x, float& y, float& z) const
{
    HOOK_VOID(this, x, y, z);
    SpreadOut(GetCameraPosition(), x, y, z);
}

void ZoCamera::SetCameraPosition(const vec3& position)
{
    HOOK_VOID(this, position);
    if (mRealMainCameraTransform)
        TransformExtensions::SetPosition(*mRealMainCameraTransform, position);
    // Has to follow the move: the shake takes the place where the node is now as the one it goes
    // on from.
    if (mShakeComp)
        mShakeComp->ShakeAgain();
}

engine::vec3 ZoCamera::WorldToViewportPoint(const vec3& position) const
{
    HOOK(this, position);
    return mMainCamera ? mMainCamera->WorldToViewport(position) : vec3(0);
}

void ZoCamera::WorldToScreenPointFloat3(const vec3& world, float& x, float& y, float& z) const
{
    HOOK_VOID(this, world, x, y, z);
    SpreadOut(mMainCamera ? mMainCamera->WorldToScreen(world) : vec3(0), x, y, z);
}

void ZoCamera::ScreenToWorldPointFloat3(const vec3& screen, float& x, float& y, float& z) const
{
    HOOK_VOID(this, screen, x, y, z);
    SpreadOut(mMainCamera ? mMainCamera->ScreenToWorld(screen) : vec3(0), x, y, z);
}

void ZoCamera::InverseTransformDirectionFloat3(const vec3& direction, float& x, float& y, float& z) const
{
    HOOK_VOID(this, direction, x, y, z);
    const engine::Transform* const node = mRealMainCameraTransform;
    // The conjugate of a unit quaternion is its inverse, which turns a direction from the world's
    // axes to the camera's. Position and scale play no part.
    SpreadOut(node ? glm::conjugate(node->Rotation()) * direction : vec3(0), x, y, z);
}

// Gives a flag for each side of the view beyond which the point lies; the borders count as inside.
// Across and up, the view runs from 0 to 1, while z is a depth between the two planes: a viewport
// point (1.3, 1.2, 10) with planes at 0.3 and 1000 gives CLIP_RIGHT | CLIP_TOP. Without a camera
// the numbers are 0 except for those upper borders of 1, and the point counts as inside.
int ZoCamera::ClipWorldPos(const vec3& position) const
{
    HOOK(this, position);
    const auto side = [](float value, float low, float high, int below, int above) {
        return value < low ? below : value > high ? above : CLIP_NONE;
    };
    const vec3 seen = WorldToViewportPoint(position);
    return side(seen.x, 0, 1, CLIP_LEFT, CLIP_RIGHT) | side(seen.y, 0, 1, CLIP_BOTTOM, CLIP_TOP) |
           side(seen.z, Near(), Far(), CLIP_NEAR, CLIP_FAR);
}

bool ZoCamera::IsAABBVisible(const AABB& box) const
{
    HOOK(this, box);
    if (!mMainCamera || ZoMathUtil::IsAABBInvalide(box))
        return false;
    // Only flags that all corners share survive the &, and one that does means that the whole box
    // lies beyond that side. With some corners left of the view and others right of it, none
    // survives and the box counts as visible. So does a box that is outside past a corner of the
    // view, but not wholly beyond one side.
    int allBeyond = ~0;
    // The bits of the number pick the corner: 5 is 101 in binary, so x and z come from the maxs
    // and y from the mins.
    for (int corner = 0; corner < 8 && allBeyond != 0; ++corner)
        allBeyond &= ClipWorldPos(glm::mix(box.Mins(), box.Maxs(), glm::bvec3(corner & 4, corner & 2, corner & 1)));
    return allBeyond == 0;
}

// The lens

float ZoCamera::Fov() const
{
    HOOK(this);
    return mMainCamera ? mMainCamera->fieldOfView : 0;
}

void ZoCamera::SetFieldOfView(float degrees)
{
    HOOK_VOID(this, degrees);
    if (!mMainCamera || std::exchange(mMainCamera->fieldOfView, degrees) == degrees)
        return;
    const vec3 size = ViewSize(Near() + BEYOND_NEAR_PLANE);
    for (std::size_t i = 0; i < mCameraTextureEffectList.size(); ++i)
        if (ZoEffect* const effect = mCameraTextureEffectList[i].Get())
            effect->Scale(size);
}

/// What is as high as the view stays as wide, too, when the screen changes its shape.
void ZoCamera::FitEffectsToAspect()
{
    if (!mMainCamera || mCameraTextureEffectList.empty())
        return;
    const vec3 size = ViewSize(Near() + BEYOND_NEAR_PLANE);
    // The heights are compared exactly: the same near plane and angle give the same number again,
    // so effects made to fill the view match, and those of another height keep their shape.
    for (std::size_t i = 0; i < mCameraTextureEffectList.size(); ++i)
        if (ZoEffect* const effect = mCameraTextureEffectList[i].Get();
            effect && effect->Scale().y == size.y && effect->Scale().x != size.x)
            effect->Scale(size);
}

engine::vec3 ZoCamera::ViewSize(float distance) const
{
    // Half the height is the distance times the tangent of half the angle: at 0.31 and 60 degrees
    // the height is 2 * 0.31 * 0.577 = 0.358, and 16:9 makes it 0.636 wide. The main camera must
    // exist; callers check that first.
    const float height = 2 * distance * std::tan(glm::radians(Fov()) / 2);
    return {height * mMainCamera->Aspect(), height, 1};
}

float ZoCamera::Near() const
{
    HOOK(this);
    return mMainCamera ? mMainCamera->nearPlane : 0;
}

void ZoCamera::Near(float distance)
{
    HOOK_VOID(this, distance);
    if (mMainCamera)
        mMainCamera->nearPlane = distance;
}

float ZoCamera::Far() const
{
    HOOK(this);
    return mMainCamera ? mMainCamera->farPlane : 0;
}

void ZoCamera::Far(float distance)
{
    HOOK_VOID(this, distance);
    constexpr float FADING = 40; // the stretch over which things turn into sky
    if (!mMainCamera)
        return;
    mMainCamera->farPlane = distance;
    // Fading ends just where the far plane cuts: a distance of 1000 gives the range 960 to 1000.
    // The range is passed on even while fading is off, so it is there when that is switched on.
    ZoCameraCullBlend::GetInstance().SetCullBlendRange(distance - FADING, distance);
}

// Attached effects

ZoEffect* ZoCamera::AddCameraEffect(ZoEffectParam param, engine::Transform* cameraTr)
{
    HOOK(param, cameraTr);
    return param.AddCameraEffect(cameraTr);
}

void ZoCamera::RemoveCameraEffect(ZoEffect* effect)
{
    HOOK_VOID(effect);
    EffectHold<>(effect).Release();
}

void ZoCamera::SetCameraEffect(bool isUseEffect, const std::string& effectPathName)
{
    HOOK_VOID(this, isUseEffect, effectPathName);
    if (isUseEffect)
        Internal_AddCameraEffect(effectPathName);
    else
        Internal_RemoveCameraEffect(effectPathName);
}

void ZoCamera::SetCameraTextureEffect(bool isUseEffect, const std::string& effectPathName)
{
    HOOK_VOID(this, isUseEffect, effectPathName);
    if (!isUseEffect)
        return Internal_RemoveCameraEffect(effectPathName);
    ZoEffect* const effect = Internal_AddCameraEffect(effectPathName);
    if (!effect || !mMainCamera)
        return;
    // Place and size go by one distance, as the view widens with depth: a picture sized for
    // another would leave edges bare or hang over.
    const float distance = Near() + BEYOND_NEAR_PLANE;
    effect->LocalPosition({0, 0, distance});
    effect->Scale(ViewSize(distance));
}

ZoEffect* ZoCamera::Internal_AddCameraEffect(const std::string& path)
{
    HOOK(this, path);
    if (!mRealMainCameraTransform || path.empty())
        return nullptr;
    // An effect of this path that is still held goes first, so that the new one replaces it
    // instead of joining it.
    Internal_RemoveCameraEffect(path);
    ZoEffectParam request(path, EffectLV::NORMAL);
    request.PlayState = EFFECT_PLAY_STATE::IN_USE;
    request.StayType = ASSET_STAY_TYPE::USE_LIFE;
    ZoEffect* const effect = AddCameraEffect(std::move(request), mRealMainCameraTransform);
    if (effect)
        mCameraTextureEffectList.emplace_back(effect);
    return effect;
}

void ZoCamera::Internal_RemoveCameraEffect(const std::string& path)
{
    HOOK_VOID(this, path);
    // By the name under which the pool knows it.
    const std::string pooled = ZoEffectParam::GetEffectPathName(path, EffectLV::NORMAL);
    // Has to come before the search, which looks into each hold and would meet those whose effect
    // is gone.
    std::erase_if(mCameraTextureEffectList, [](const EffectHold<>& held) { return !held; });
    const auto found = std::ranges::find_if(mCameraTextureEffectList, [&](const EffectHold<>& held)
                                            { return held->PathName() == path || held->PathName() == pooled; });
    if (found == mCameraTextureEffectList.end())
        return;
    // Copied out first, since erase ends the life of what `found` points to.
    const EffectHold<> held = *found;
    mCameraTextureEffectList.erase(found);
    RemoveCameraEffect(held.Get());
}

void ZoCamera::RemoveAttachedEffects()
{
    // The member is empty before the first effect is let go; the loop runs over the list that was
    // taken out of it.
    for (const EffectHold<>& held : std::exchange(mCameraTextureEffectList, {}))
        RemoveCameraEffect(held.Get());
}
