// An actor's bones, renderers and eyes, which are those of its model when it has one.

#include "engine/rendering/renderers/renderer.h"
#include "engine/services/text.h"
#include "entity/zoactorentity.h"
#include "model/data/zoeyemovementsparam.h"
#include "model/zoentitymodel.h"
#include "model/zomodelbonedef.h"
#include "script/hook.h"

namespace
{

// Writes (0, 0, 0) when there is no transform, so callers of the Float3 getters can't tell a
// missing bone from one at the world's origin.
void SplitPosition(const engine::Transform* transform, float& x, float& y, float& z)
{
    const engine::vec3 position = transform ? transform->Position() : engine::vec3(0);
    x = position.x, y = position.y, z = position.z;
}

} // namespace

// Bones and hang points

engine::Transform* ZoActorEntity::GetModelTransform(const std::string& name, const std::string& attachHangerName,
                                                    bool isattach) const
{
    HOOK(this, name, attachHangerName, isattach);
    if (!mModel)
        return nullptr;
    // With isattach set, the root and the bones are skipped, so a hang point is reached even if a
    // bone has the same name. Otherwise the order is model root, bone, hang point, and the first
    // match wins.
    if (!isattach)
    {
        if (name.empty() || engine::EqualsIgnoringCase(name, "default"))
            return mModel->ModelTransform();
        if (engine::Transform* bone = mModel->GetSkeletonTransform(name))
            return bone;
    }
    return mModel->GetAttachTransform(name, attachHangerName, true);
}

engine::Transform* ZoActorEntity::GetModelTransform(BONE_DEFINE_ID nameid) const
{
    HOOK(this, nameid);
    if (!mModel)
        return nullptr;
    const std::string& name = ZoModelBoneDef::GetBoneNameByID(nameid);
    // Compared exactly, while the version above ignores case: here the name comes from
    // ZoModelBoneDef and not from the caller.
    if (name.empty() || name == "default")
        return mModel->ModelTransform();
    engine::Transform* const bone = mModel->GetSkeletonTransform(name);
    // A name that is no bone is looked up among the hang points.
    return bone ? bone : mModel->GetAttachTransform(name, "", false);
}

void ZoActorEntity::GetModelTransformPositionFloat3(BONE_DEFINE_ID nameid, float& x, float& y, float& z) const
{
    HOOK_VOID(this, nameid, x, y, z);
    SplitPosition(GetModelTransform(nameid), x, y, z);
}

engine::Transform* ZoActorEntity::GetNearestBJHangPoint(const vec3& curPos) const
{
    HOOK(this, curPos);
    // Without a model the actor's own transform stands in, so the Float3 version then gives the
    // actor's position.
    return mModel ? mModel->GetNearestBJHangPoint(curPos) : Transform();
}

void ZoActorEntity::GetNearestBJHangPointPositionFloat3(const vec3& curPos, float& x, float& y, float& z) const
{
    HOOK_VOID(this, curPos, x, y, z);
    SplitPosition(GetNearestBJHangPoint(curPos), x, y, z);
}

engine::Transform* ZoActorEntity::GetBindPoint(const std::string& name)
{
    HOOK_OVER(ZoEntity::GetBindPoint(name), this, name);
    // Until loading is done the base class answers, even if there is a model already. The same
    // name may therefore give another transform after loading.
    return mModel && IsLoaded() ? GetModelTransform(name, "", false) : ZoEntity::GetBindPoint(name);
}

engine::Transform* ZoActorEntity::GetBindPoint(const std::string& name, const std::string& attachHangerName,
                                               bool isattach)
{
    HOOK_OVER(ZoEntity::GetBindPoint(name, attachHangerName, isattach), this, name, attachHangerName, isattach);
    // Follows the same rule as the version above, but lets the caller go straight to the hang
    // points through isattach.
    return mModel && IsLoaded() ? GetModelTransform(name, attachHangerName, isattach)
                                : ZoEntity::GetBindPoint(name, attachHangerName, isattach);
}

engine::Transform* ZoActorEntity::GetTransform(const std::string& name)
{
    HOOK_OVER(ZoEntity::GetTransform(name), this, name);
    if (!mModel || !IsLoaded())
        return ZoEntity::GetTransform(name);
    // Looks among the bones but not the hang points, so a name that GetBindPoint resolves to a
    // hang point isn't found here.
    return name.empty() ? mModel->ModelTransform() : mModel->GetSkeletonTransform(name);
}

std::optional<std::vector<engine::Transform*>> ZoActorEntity::GetTransforms()
{
    HOOK_OVER(ZoEntity::GetTransforms(), this);
    // A model is enough here, loaded or not. With one, the result holds a list, if perhaps an
    // empty one; without one, the base class decides whether there is a list.
    if (!mModel)
        return ZoEntity::GetTransforms();
    std::vector<engine::Transform*> bones;
    // Null entries are dropped, so an index into the result needn't match the skeleton's own list.
    for (engine::Transform* const bone : mModel->GetSkeletonTransforms().All())
        if (bone)
            bones.push_back(bone);
    return bones;
}

void ZoActorEntity::AddSwingBone()
{
    HOOK_VOID(this);
    if (mModel)
        mModel->AddSwingBone();
}

void ZoActorEntity::RemoveSwingBone()
{
    HOOK_VOID(this);
    if (mModel)
        mModel->RemoveSwingBone();
}

bool ZoActorEntity::IsRagdoll()
{
    HOOK_OVER(ZoEntity::IsRagdoll(), this);
    // The model answers here; mRagdollComp, which ChooseMover asks, plays no part.
    return mModel && mModel->IsRagdoll();
}

bool ZoActorEntity::HaveRagdollData()
{
    HOOK_OVER(ZoEntity::HaveRagdollData(), this);
    return mModel && mModel->HaveRagdollData();
}

// Renderers

void ZoActorEntity::SetRenderLayer(int layer, const std::string& excepthang)
{
    HOOK_OVER_VOID(ZoEntity::SetRenderLayer(layer, excepthang), this, layer, excepthang);
    // Both the base class and the model get the layer, whereas GetActiveRenderer below asks just
    // one of them.
    ZoEntity::SetRenderLayer(layer, excepthang);
    if (mModel)
        mModel->SetRenderLayer(layer, excepthang);
}

std::vector<engine::Renderer*> ZoActorEntity::GetActiveRenderer(bool inattach, bool incombine)
{
    HOOK_OVER(ZoEntity::GetActiveRenderer(inattach, incombine), this, inattach, incombine);
    if (!mModel)
        return ZoEntity::GetActiveRenderer(inattach, incombine);
    // Copies the pointers, so the caller's list stays as it is when the model's changes. The copy
    // doesn't keep the renderers alive.
    const auto& renderers = mModel->GetActiveRenderer(inattach, incombine);
    return {renderers.begin(), renderers.end()};
}

engine::Renderer* ZoActorEntity::GetEntityRender() const
{
    HOOK(this);
    // With a model its skin renderer is the answer, even if that is null; the search on Stellet()
    // serves actors without a model.
    if (mModel)
        return mModel->GetSpecialRender(ZoMODEL_TYPE::SKIN, "");
    return Stellet() ? Stellet()->Get<engine::Renderer>() : nullptr;
}

engine::Renderer* ZoActorEntity::GetSpecialRender(ZoMODEL_TYPE modeltype, const std::string& subattacher) const
{
    HOOK(this, modeltype, subattacher);
    // An empty subattacher gives null whatever the type, so the actor's main renderer has to come
    // from GetEntityRender.
    return mModel && !subattacher.empty() ? mModel->GetSpecialRender(modeltype, subattacher) : nullptr;
}

void ZoActorEntity::SetUpdateWhenOffscreen(bool updateWhenOffscreen)
{
    HOOK_VOID(this, updateWhenOffscreen);
    // The actor doesn't store the setting: a call without a model has no effect and has to be
    // repeated once there is one. The same holds for the light direction and the eye settings
    // below.
    if (mModel)
        mModel->SetUpdateWhenOffscreen(updateWhenOffscreen);
}

void ZoActorEntity::EnableCustomLightDir(const vec3& customLightDir)
{
    HOOK_VOID(this, customLightDir);
    if (mModel)
        mModel->EnableCustomLightDir(true, customLightDir);
}

void ZoActorEntity::DisableCustomLightDir()
{
    HOOK_VOID(this);
    if (mModel)
        mModel->EnableCustomLightDir(false, vec3(0));
}

// Eyes and head

void ZoActorEntity::OpenEyeMovementControl(bool enable, bool immediately)
{
    HOOK_VOID(this, enable, immediately);
    if (mModel)
        mModel->OpenEyeMovementControl(enable, immediately);
}

void ZoActorEntity::OpenEyeMovementsCamControl(bool enable)
{
    HOOK_VOID(this, enable);
    if (mModel)
        mModel->OpenEyeMovementsCamControl(enable);
}

void ZoActorEntity::EnableEyeMovementsComponent(bool enable)
{
    HOOK_VOID(this, enable);
    if (mModel)
        mModel->EnableEyeMovementsComponent(enable);
}

void ZoActorEntity::SetEyeMoventsWeight(float weight, bool isTweenClose, float tweenTime)
{
    HOOK_VOID(this, weight, isTweenClose, tweenTime);
    if (mModel)
        mModel->SetEyeMoventsWeight(weight, isTweenClose, tweenTime);
}

void ZoActorEntity::SetEyeMovementsCenter(engine::Transform* eyeCenter)
{
    HOOK_VOID(this, eyeCenter);
    // The pointer goes on to the model as it is, null included, and the actor keeps no reference
    // to it.
    if (mModel)
        mModel->SetEyeMovementsCenter(eyeCenter);
}

void ZoActorEntity::SetEyeMovementsParam(ZoEyeMovementsParam* eyeParam)
{
    HOOK_VOID(this, eyeParam);
    if (mModel)
        mModel->SetEyeMovementsParam(eyeParam);
}

void ZoActorEntity::ResetEyeMovementsParam()
{
    HOOK_VOID(this);
    if (mModel)
        mModel->ResetEyeMovementsParam();
}

engine::Transform* ZoActorEntity::GetEyeMovementsCenter() const
{
    HOOK(this);
    // Null can mean that there is no model, so it doesn't prove that a model lacks a centre.
    return mModel ? mModel->GetEyeMovementsCenter() : nullptr;
}
