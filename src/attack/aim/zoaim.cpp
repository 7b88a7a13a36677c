/*
 * Draws one aiming shape from a template node and a material of its own, into which the values of
 * Param are written. LoadAim asks for the template, and OnLoadAimPrefab makes the node and
 * material from it. A pose set earlier waits in mPosition and mDirection, and a fill begun earlier
 * waits in BEFORE_ANIM; loading applies both. Update then moves the fill on until FINISHED. Stop
 * only hides the aim and keeps its node for reuse, while Release gives up everything that was
 * loaded.
 */
#include "attack/aim/zoaim.h"

#include "attack/aim/zoaimman.h"
#include "diagnostics/zologman.h"
#include "engine/core/finite.h"
#include "engine/rendering/assets/material.h"
#include "engine/rendering/renderers/renderer.h"
#include "foundation/nodes/transformextensions.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

using engine::Ref;
using engine::vec3;

ZoAim::ZoAim(ZoAimParam param) : Param(std::move(param)) {}
ZoAim::~ZoAim() = default;

// Its life

void ZoAim::LoadAim()
{
    HOOK_VOID(this);
    if (Param.AimPathName.empty())
        return ZoLogMan::LogError({"ZoAim LoadAim error AimPathName is null! aimtype: ", Param.AimType});
    // Lets go of the node, material and textures of an earlier load, which the new ones would
    // otherwise replace without destroying them. It also sets the fill time back to 0.
    Release();
    if (!mTemplate.Request(Param.AimPathName, {this, &ZoAim::OnLoadAimPrefab}, LOADPRIORITY::NORMAL,
                           ASSET_STAY_TYPE::USE_LIFE, LOAD_ASYNC::SYNC))
        LogLoadError("ZoAim LoadAim error load AimPathName is false!");
}

void ZoAim::OnLoadAimPrefab(const std::string& path, const Ref<engine::Object>& object)
{
    HOOK_VOID(this, path, object);
    if (!object)
        return LogLoadError("ZoAim OnLoadAimPrefab error null == obj!");
    const auto original = engine::Cast<engine::Node>(object);
    // An asset that is not a node gives null here too, and so ends in the same error as a failed
    // copy.
    const Ref<engine::Node> node = mAimObject = original ? ZoStelletUtil::Instantiate(original) : nullptr;
    if (!node)
    {
        mTemplate.Release();
        return LogLoadError("ZoAim OnLoadAimPrefab error Instantiate(obj) is null!");
    }

    // Stop may have come before there was a node to hide.
    if (AnimState == AIM_ANIMATION_STATE::STOPED)
        ShowObject(false);
    if (const ZoAimMan* aims = ZoEngineRoot::ZoAimMan(); aims && aims->AimMan)
        node->Parent(aims->AimMan);
    // Zero counts as not set: the node then stays where it was made.
    if (mPosition != vec3(0))
        SetPosition(mPosition);
    SetDirection(mDirection);

    const Ref renderer = node->GetBelow<engine::Renderer>(true);
    if (!renderer)
        return LogLoadError("ZoAim get Glyvar error mr is null!");
    // Update adds no time in BEFORE_ANIM, so a fill that waited starts from its beginning.
    if (AnimState == AIM_ANIMATION_STATE::BEFORE_ANIM)
        AnimState = AIM_ANIMATION_STATE::ANIMING;
    // The renderer and mMat share the clone, so later colour changes reach this aim without
    // touching the template's material. This has to come before SetShaderParam, which writes
    // nothing to a missing material.
    if (const auto materials = ZoStelletUtil::CloneMaterials(original); !materials.empty())
        renderer->SharedMaterial(mMat = materials.front());
    SetShaderParam();
    mLoaded = true;
}

void ZoAim::LogLoadError(const char* what) const
{
    ZoLogMan::LogError({what, " aimtype: ", Param.AimType, " AimPathName: ", Param.AimPathName});
}

void ZoAim::Stop()
{
    HOOK_VOID(this);
    ShowObject(false);
    // ZoAimMan looks for this state when it needs an aim to hand out again.
    AnimState = AIM_ANIMATION_STATE::STOPED;
}

void ZoAim::Reset()
{
    HOOK_VOID(this);
    mBeginTime = 0;
    AnimState = AIM_ANIMATION_STATE::NONE;
    SetShaderParam();
    // Only the stored pose is cleared; the node stays where it is until a setter moves it.
    mDirection = mPosition = vec3(0);
    ShowObject(true);
}

void ZoAim::Release()
{
    HOOK_VOID(this);
    ShowObject(false); // it lasts to the end of the frame
    // The members are emptied before the objects are destroyed, so nothing reaches a dying object
    // through them.
    ZoStelletUtil::Destroy(std::exchange(mMat, nullptr));
    ZoStelletUtil::Destroy(std::exchange(mAimObject, nullptr));
    mTemplate.Release();
    mLoaded = false;
    mBeginTime = 0;
    ReleaseBackgroundTexture();
}

// Its pose

vec3 ZoAim::GetPosition() const
{
    HOOK(this);
    return mAimObject ? mAimObject->GetTransform().Position() : mPosition;
}

void ZoAim::SetPosition(const vec3& position)
{
    HOOK_VOID(this, position);
    if (!engine::IsFinite(position))
        return;
    // The node is moved if there is one, and the field is kept for a node that loads later.
    // Positions with NaN or infinity have been dropped by then.
    if (mAimObject)
        TransformExtensions::SetPosition(mAimObject->GetTransform(), position);
    mPosition = position;
}

vec3 ZoAim::GetDirection() const
{
    HOOK(this);
    return mAimObject ? mAimObject->GetTransform().Forward() : mDirection;
}

void ZoAim::SetDirection(const vec3& direction)
{
    HOOK_VOID(this, direction);
    // Below a length of 0.00001 there is no usable direction: (0, 0, 0.000001) has the square
    // 1e-12 and is ignored. The second test catches NaN, which passes the first, and squares that
    // overflow.
    if (const float square = glm::dot(direction, direction); square < 1e-10f || !std::isfinite(square))
        return;
    // Stored as given, not normalized, so until the node loads GetDirection returns this length.
    mDirection = direction;
    SetRotation(engine::LookRotation(direction));
}

void ZoAim::SetRotation(const engine::quat& rotation)
{
    HOOK_VOID(this, rotation);
    // Without a node the rotation is lost; only a direction is remembered for loading.
    if (mAimObject)
        mAimObject->GetTransform().Rotation(rotation);
}

void ZoAim::ShowObject(bool show)
{
    HOOK_VOID(this, show);
    if (mAimObject)
        mAimObject->Activate(show);
}

// Its look

void ZoAim::ScaleAimPrefab()
{
    HOOK_VOID(this);
    const float size = Param.AimType == AIM_TYPE::RING ? Param.RingOutsideWidth : Param.Radius;
    // The shape lies in x and z. A rectangle with Width 3 and Lenth 5 gets (3, 1, 10), a circle
    // with Radius 4 gets (4, 1, 4).
    const vec3 scale =
        Param.AimType == AIM_TYPE::RECTANGLE ? vec3(Param.Width, 1, 2 * Param.Lenth) : vec3(size, 1, size);
    // One test covers both sides, because NaN or infinity in either makes the sum not finite.
    if (mAimObject && std::isfinite(scale.x + scale.z))
        mAimObject->GetTransform().LocalScale(scale);
}

void ZoAim::SetShaderFeature()
{
    HOOK_VOID(this);
    if (!mMat)
        return;
    const std::int32_t type = Param.AimType;
    mMat->Keyword("CIRCLE", type == AIM_TYPE::CIRCULAR);
    mMat->Keyword("SQUARE", type == AIM_TYPE::RECTANGLE);
    mMat->Keyword("SECTOR", type == AIM_TYPE::SECTOR);
    // The ring is the fallback for every type outside the range from CIRCULAR to SECTOR, so one
    // shape is always switched on.
    mMat->Keyword("RING", type < AIM_TYPE::CIRCULAR || type > AIM_TYPE::SECTOR);
}

void ZoAim::SetShaderParam()
{
    HOOK_VOID(this);
    // Scaling comes first, since _MeshXLen and _MeshZLen are read back from the node below.
    ScaleAimPrefab();
    SetShaderFeature();
    if (!mMat || !mAimObject)
        return;
    mMat->Color("_BackColor", Param.BackGroundColor);
    mMat->Color("_FrontColor", Param.FrontColor);
    mMat->Color("_ContourColor", Param.EdgeColor);
    mMat->Float("_ContourWidth", Param.EdgeWidth);
    mMat->Color("_ContourGraColor", Param.EdgeGraColor);
    mMat->Float("_ContourGraWidth", Param.EdgeGraWidth);
    mMat->Color("_FrontBarColor", Param.FrontBarColor);
    mMat->Float("_FrontLength", Param.FrontLength);
    mMat->Float("_FrontSpeed", Param.FrontSpeed);
    // The outer edge is fixed at 0.5 and the inner one is its share of that: inside 2 and outside
    // 4 give 0.25. The test avoids a division by zero.
    mMat->Float("_RingMinWidth",
                Param.RingOutsideWidth > 0 ? Param.RingInsideWidth * 0.5f / Param.RingOutsideWidth : 0);
    mMat->Float("_RingMaxWidth", 0.5f);
    mMat->Float("_Factor", 0);
    if (Param.AimType == AIM_TYPE::SECTOR)
        mMat->Float("_Angle", Param.Angle);
    const vec3 scale = mAimObject->GetTransform().LocalScale();
    mMat->Float("_MeshXLen", scale.x);
    mMat->Float("_MeshZLen", scale.z);
    SetBackGroundTexture(Param.BackGroundPathName);
}

void ZoAim::SetBackGroundColor(const engine::Color& color)
{
    HOOK_VOID(this, color);
    if (mMat)
        mMat->Color("_BackColor", color);
}

void ZoAim::SetEdgeColor(const engine::Color& color)
{
    HOOK_VOID(this, color);
    if (mMat)
        mMat->Color("_ContourColor", color);
}

void ZoAim::SetEdgeGraColor(const engine::Color& color)
{
    HOOK_VOID(this, color);
    if (mMat)
        mMat->Color("_ContourGraColor", color);
}

void ZoAim::SetEdgeGraWidth(float width)
{
    HOOK_VOID(this, width);
    if (mMat)
        mMat->Float("_ContourGraWidth", width);
}

void ZoAim::SetEdgeWidth(float width)
{
    HOOK_VOID(this, width);
    if (mMat)
        mMat->Float("_ContourWidth", width);
}

void ZoAim::SetBackGroundTexture(const std::string& path)
{
    HOOK_VOID(this, path);
    // A path that failed to load is remembered as well, so it is not tried again until another
    // path is set or the texture is released.
    if (!mMat || path == mBackgroundPath)
        return;
    ReleaseBackgroundTexture();
    if (!path.empty())
        mBackgroundTextue.Load(path);
    mBackgroundPath = path;
    mMat->Texture("_BackgroundTex", mBackgroundTextue.Get<engine::Texture2D>());
    mMat->Keyword("BACKGROUND_TEXTURE", !path.empty());
}

void ZoAim::ReleaseBackgroundTexture()
{
    HOOK_VOID(this);
    mBackgroundTextue.Release();
    // Clearing the path matters after a release: otherwise the same path would be skipped for the
    // next material, which has no texture yet.
    mBackgroundPath.clear();
}

// The fill

bool ZoAim::BeginAnim()
{
    HOOK(this);
    // Written this way round, the test also refuses NaN.
    if (!(Param.AnimTime > 0))
        return false;
    mBeginTime = 0;
    TiledAnimation(0);
    AnimState = mLoaded ? AIM_ANIMATION_STATE::ANIMING : AIM_ANIMATION_STATE::BEFORE_ANIM;
    return true;
}

void ZoAim::Update(float milliseconds)
{
    HOOK_VOID(this, milliseconds);
    if (AnimState != AIM_ANIMATION_STATE::ANIMING)
        return;
    mBeginTime += milliseconds;
    // With AnimTime 1000 and steps of 400, the fill shows 0.4, then 0.8, and at 1200 it is full
    // and shows exactly 1.
    const bool isFull = !(mBeginTime < Param.AnimTime);
    if (isFull)
        AnimState = AIM_ANIMATION_STATE::FINISHED;
    TiledAnimation(isFull ? 1 : mBeginTime / Param.AnimTime);
}

void ZoAim::TiledAnimation(float fraction)
{
    HOOK_VOID(this, fraction);
    if (mMat)
        mMat->Float("_Factor", std::clamp(fraction, 0.0f, 1.0f));
}

bool ZoAim::IsAnimFinished() const
{
    HOOK(this);
    return AnimState == AIM_ANIMATION_STATE::FINISHED;
}
