/*
 * Runs the life of one material effect: put the look on, advance it, take it off. Init copies the
 * request and enables the effect; OnEnabled leads through SetMaterial to ChangeMaterial, which
 * records each renderer's materials in mOldMatDic before ChangeToNewMaterial gets its turn. Update
 * counts the time and refreshes the properties. Disabling, pausing, resetting and destroying all
 * go through RecoverMaterial. mMatSeted tells whether the look is on and keeps it from being put
 * on or taken off twice; several steps, such as ChangeToNewMaterial, do nothing in this class.
 */
#include "effects/material/zomaterial.h"

#include "effects/material/zomaterialman.h"
#include "engine/rendering/renderers/skinnedmeshrenderer.h"
#include "entity/zoactorentity.h"
#include "foundation/nodes/zostelletutil.h"
#include "model/assets/zotextureconfig.h"
#include "model/parts/zomodelattachimplement.h"
#include "model/zoentitymodel.h"
#include "script/hook.h"

#include <cmath>

namespace
{

constexpr std::int32_t DEEPEST_HUNG_ENTITY = 10;

// Null for an entity that is not an actor, and for a null entity, since dynamic_cast passes null
// through.
ZoEntityModel* ModelOfLook(ZoEntity* entity)
{
    const auto* actor = dynamic_cast<ZoActorEntity*>(entity);
    return actor ? actor->Model() : nullptr;
}

} // namespace

// Init may have cleared mParam.Entity, so whoever needs the whole request must take this copy and
// not mParam.
MaterialParam ZoMaterial::Request() const
{
    MaterialParam request = mParam;
    request.Entity = Entity();
    return request;
}

std::vector<engine::Ref<ZoActorEntity>> ZoMaterial::HungEntities() const
{
    const ZoEntityModel* model = mParam.ContainsAttach ? ModelOfLook(Entity()) : nullptr;
    return model ? model->GetModelAllAttacherEntity() : std::vector<engine::Ref<ZoActorEntity>>();
}

void ZoMaterial::SetEnable(bool enable)
{
    HOOK_VOID(this, enable);
    // The new state is stored before the handlers run, so OnEnabled can set mEnable back to false
    // when the effect cannot start.
    if (std::exchange(mEnable, enable) == enable)
        return;
    if (enable)
        OnEnabled();
    else
        OnDisabled();
}

bool ZoMaterial::Init(const MaterialParam& param)
{
    HOOK(this, param);
    mParam = param;
    // The owner is kept only if the request is for its entity. Without it, KeepOverwritten leaves
    // the records untracked.
    if (mOwner && mParam.Entity && mParam.Entity == mOwner->entity)
        mParam.Entity = nullptr;
    else
        mOwner = nullptr;
    if (std::isnan(mParam.TotalTime)) // it would never be over
        mParam.TotalTime = 0;
    CanPlay = mParam.CanPlay;
    mAge = mParam.Age;
    mTotalTime = mParam.TotalTime;
    // A copy may start in the middle: with TotalTime 5 and Age 2, 3 are left.
    mLeftTime = mTotalTime - mAge;
    mLasting = mParam.Continued;
    // Must come last, because enabling reads the fields set above.
    Enable(true);
    return true;
}

void ZoMaterial::Play()
{
    HOOK_VOID(this);
    // SetMaterial does nothing while the look is on, so it is taken off first.
    if (mEnable)
        RecoverMaterial();
    CanPlay = true;
    SetMaterial();
    StartHung();
}

void ZoMaterial::StartHung(bool onlyToNew) const
{
    for (const engine::Ref<ZoActorEntity>& hung : HungEntities())
    {
        // With onlyToNew, entities on which this type already runs keep their effect and do not
        // start over.
        if (!hung || (onlyToNew && hung->MaterialMan()->IsMaterialActive(mParam.MatType)))
            continue;
        MaterialParam clone = mParam.Clone();
        // Keeps the copy in step with this effect.
        clone.Age = mAge;
        clone.Entity = hung;
        clone.MatObj = hung->Stellet();
        // A copy with CopyTime 9 still hands the look on, one with 10 does not.
        clone.ContainsAttach = clone.CopyTime < DEEPEST_HUNG_ENTITY;
        hung->MaterialMan()->SetMaterial(clone);
    }
}

void ZoMaterial::Pause()
{
    HOOK_VOID(this);
    RecoverMaterial();
}

void ZoMaterial::Update(float deltaTime)
{
    HOOK_VOID(this, deltaTime);
    if (!CanUpdate())
        return;
    mAge += deltaTime;
    UpdateMaterialProperty(deltaTime);
}

bool ZoMaterial::IsTimeOver() const
{
    HOOK(this);
    // Strictly below 0: an effect with TotalTime 0 starts with 0 left and is over after the first
    // update that takes time away.
    return !mLasting && mEnable && mLeftTime < 0;
}

void ZoMaterial::StopMat()
{
    HOOK_VOID(this);
    Enable(false);
    StopAttachMat();
}

bool ZoMaterial::HandleNewMaterial(const MaterialParam& param)
{
    HOOK(this, param);
    return false;
}

bool ZoMaterial::HandleStop(ZoMaterialType type)
{
    HOOK(this, type);
    return false;
}

void ZoMaterial::OnResetClass()
{
    HOOK_VOID(this);
    // Comes before the fields are cleared, because recovering still needs the cover, the callback
    // and the entity.
    RecoverMaterial();
    ClearOldMat();
    mEnable = mMatSeted = false;
    mAge = mLeftTime = mTotalTime = 0;
    mLasting = CanPlay = true;
    OnRecoverCallBack = nullptr;
    mCover = nullptr;
    mOwner = nullptr;
    mParam.Entity = nullptr;
    mParam.MatObj = nullptr;
}

void ZoMaterial::OnDestroy()
{
    HOOK_VOID(this);
    RecoverMaterial();
    ClearOldMat();
}

bool ZoMaterial::ResetMaterial()
{
    HOOK(this);
    if (!CanResetMaterial())
        return false;
    // The old materials must be back before ChangeMaterial runs, or it would record those of the
    // look as the originals.
    ResetCurMaterialsToOld();
    ChangeMaterial();
    return true;
}

bool ZoMaterial::CanResetMaterial()
{
    HOOK(this);
    if (Entity() && Entity()->Stellet()) // it may have got another model
        mParam.MatObj = Entity()->Stellet();
    return mMatSeted; // also when there was no renderer yet
}

void ZoMaterial::ResetCurMaterialsToOld()
{
    HOOK_VOID(this);
}

bool ZoMaterial::ChangeMaterial()
{
    HOOK(this);
    const std::vector<engine::Ref<engine::Renderer>> renderers = GetActiveRender();
    const auto actor = engine::Cast<ZoActorEntity>(Entity());
    // Old records must go, since BackupCurMaterialInfo keeps a record it finds.
    ClearMaterial();
    for (const engine::Ref<engine::Renderer>& renderer : renderers)
    {
        if (!renderer)
            continue;
        if (auto* const textures = renderer->Get<ZoTextureConfig>(); textures && !textures->IsAllLoaded())
        {
            // They are written on the materials that it has when they come, which must not be those of a look.
            if (actor)
                textures->OnShown = {actor, &ZoActorEntity::ResetMaterial};
            continue;
        }
        const Materials sharedMaterials = renderer->SharedMaterials();
        BackupCurMaterialInfo(renderer, sharedMaterials);
        ChangeToNewMaterial(renderer, sharedMaterials);
    }
    OnMaterialChanged();
    return true;
}

void ZoMaterial::RecoverMaterial()
{
    HOOK_VOID(this);
    // Looks come off from the top, or the cover would later put this effect's dead materials back.
    const engine::Ref<ZoMaterial> cover = mMatSeted && mCover && mCover->MaterialSeted() ? mCover : nullptr;
    if (cover)
        cover->ResetCurMaterialsToOld();
    // CanRecoverMaterial also clears mMatSeted, so a second call neither restores nor runs the
    // callback again.
    if (CanRecoverMaterial())
    {
        Internal_RecoverMaterial();
        OnSetMaterialRecoverFinished();
    }
    // Asked again, because the callback may have taken the cover off in the meantime.
    if (cover && cover->MaterialSeted())
        cover->ChangeMaterial();
}

std::vector<engine::Ref<engine::Renderer>> ZoMaterial::GetActiveRender() const
{
    HOOK(this);
    // Without an entity the renderers come from MatObj, and of those only mesh and skinned mesh
    // renderers count.
    if (!Entity())
    {
        std::vector<engine::Ref<engine::Renderer>> renderers;
        for (engine::Renderer* renderer : ZoStelletUtil::GetStelletRenderer(mParam.MatObj))
            if (dynamic_cast<engine::MeshRenderer*>(renderer) || dynamic_cast<engine::SkinnedMeshRenderer*>(renderer))
                renderers.emplace_back(renderer);
        return renderers;
    }

    std::vector<engine::Renderer*> found = Entity()->GetActiveRenderer(false, true);
    if (const ZoEntityModel* model = mParam.ContainsAttach ? ModelOfLook(Entity()) : nullptr)
        for (const engine::Ref<ZoModelAttachImplement>& attachment : model->GetAllAttachImplement())
            if (attachment && !attachment->ChildEntity) // a hung entity runs an effect of its own
                attachment->GetActiveRenderer(found, true, true);
    return {found.begin(), found.end()};
}

float ZoMaterial::GetProgress() const
{
    HOOK(this);
    // The share that remains, from 1 down to 0: with 4 in total and 1 left, 3 / 4 has passed and
    // the result is 0.25. A lasting effect gives -1.
    return mLasting ? -1 : 1 - std::clamp(ShareOf(mTotalTime - mLeftTime, mTotalTime), 0.0f, 1.0f);
}

void ZoMaterial::ShowEntity() const
{
    HOOK_VOID(this);
    if (const engine::Ref<ZoEntity> entity = Entity(); entity && mParam.CopyTime == 0)
        entity->Visible(true);
}

// The first case that fits wins. A copy from a carrier hides the body under a reason of its own,
// CARRIERS_LOOK, apart from the LOOK of the entity's own effect. MatObj is switched directly only
// when there is no model and no entity of its own to show.
void ZoMaterial::ShowObject(bool show)
{
    HOOK_VOID(this, show);
    if (ZoEntityModel* model = ModelOfLook(Entity()); model && mParam.CopyTime > 0)
        model->HideBody(ZoEntityModel::CARRIERS_LOOK, !show);
    else if (model && show)
        model->ShowBody();
    else if (model)
        model->HideBody(ZoEntityModel::LOOK);
    else if (const engine::Ref<ZoEntity> entity = Entity(); entity && mParam.CopyTime == 0)
        entity->Visible(show); // its node follows that in each frame
    else if (mParam.MatObj)
        mParam.MatObj->Activate(show);
}

void ZoMaterial::StopAttachMat()
{
    HOOK_VOID(this);
    StopHung(mMaterialType);
}

void ZoMaterial::StopHung(ZoMaterialType type) const
{
    for (const engine::Ref<ZoActorEntity>& hung : HungEntities())
        if (hung)
            hung->MaterialMan()->StopMaterial(type);
}

// 0.5 seconds give a rate of 2; 0 seconds would give infinity, so the result is 0.
float ZoMaterial::RateOf(float seconds)
{
    const float rate = 1 / seconds;
    return std::isfinite(rate) ? rate : 0;
}

// A duration of 0 or less counts as finished and gives 1. The result is not limited: 6 of 4
// seconds give 1.5, which GetProgress clamps itself.
float ZoMaterial::ShareOf(float elapsed, float seconds)
{
    const float share = elapsed / seconds;
    return seconds > 0 && std::isfinite(share) ? share : 1;
}

void ZoMaterial::OnEnabled()
{
    HOOK_VOID(this);
    if (!mParam.MatObj)
        mEnable = false;
    else if (CanPlay)
        SetMaterial();
}

void ZoMaterial::OnDisabled()
{
    HOOK_VOID(this);
    RecoverMaterial();
    Request().HideEntity();
}

void ZoMaterial::SetMaterial()
{
    HOOK_VOID(this);
    if (!CheckCanSetMaterial())
        mEnable = false;
    else if (CanChangeMaterial())
        ChangeMaterial();
}

bool ZoMaterial::CheckCanSetMaterial() const
{
    HOOK(this);
    return mParam.MatObj != nullptr;
}

bool ZoMaterial::CanChangeMaterial() const
{
    HOOK(this);
    return !mMatSeted;
}

void ZoMaterial::ClearMaterial()
{
    HOOK_VOID(this);
    mOldMatDic.Clear();
}

void ZoMaterial::BackupCurMaterialInfo(engine::Renderer* renderer, const Materials& sharedMaterials)
{
    HOOK_VOID(this, renderer, sharedMaterials);
    // The first record holds the originals; a renderer listed twice must not replace it with the
    // look's materials.
    if (mOldMatDic.Find(renderer))
        return;
    const auto info = engine::Make<RenderMatInfo>();
    info->Mats = sharedMaterials;
    if (const auto* skinned = dynamic_cast<engine::SkinnedMeshRenderer*>(renderer))
        info->SharedMesh = skinned->Mesh();
    KeepOverwritten(*info);
    mOldMatDic.Add(renderer, info);
}

void ZoMaterial::KeepOverwritten(RenderMatInfo& info) const
{
    if (!mOwner)
        return;
    info.Overwritten = mOwner->overwritten;
    // CopyTime serves as the carrier number: 0 makes the setters write for good, and higher
    // numbers can be put back.
    info.Carrier = mParam.CopyTime;
}

void ZoMaterial::ChangeToNewMaterial(engine::Renderer* renderer, const Materials& sharedMaterials)
{
    HOOK_VOID(this, renderer, sharedMaterials);
}

bool ZoMaterial::IsAddMaterials() const
{
    HOOK(this);
    return false;
}

void ZoMaterial::OnMaterialChanged()
{
    HOOK_VOID(this);
    // Set even if no renderer was found, so that ResetMaterial can put the look on later.
    mMatSeted = true;
    InitaterialProperty();
    if (CanUpdate()) // else one that comes back would show its first values for a frame
        UpdateMaterialProperty(0);
}

void ZoMaterial::InitaterialProperty()
{
    HOOK_VOID(this);
}

// Not a mere question: it clears the flag, so each look that was put on can be recovered once.
bool ZoMaterial::CanRecoverMaterial()
{
    HOOK(this);
    return std::exchange(mMatSeted, false);
}

void ZoMaterial::Internal_RecoverMaterial()
{
    HOOK_VOID(this);
    RecoverOldMaterial();
}

void ZoMaterial::RecoverOldMaterial()
{
    HOOK_VOID(this);
    mOldMatDic.ForEach([&](engine::Renderer& renderer, RenderMatInfo& info)
                       { RecoverEachRendererOldMaterial(&renderer, &info); });
    mOldMatDic.Clear();
}

void ZoMaterial::RecoverEachRendererOldMaterial(engine::Renderer* renderer, RenderMatInfo* info)
{
    HOOK_VOID(this, renderer, info);
}

void ZoMaterial::OnSetMaterialRecoverFinished()
{
    HOOK_VOID(this);
    if (OnRecoverCallBack)
        OnRecoverCallBack(Request());
}

void ZoMaterial::ClearOldMat()
{
    HOOK_VOID(this);
    // Unlike ClearMaterial, this also empties the records themselves, for anyone who still holds
    // one.
    mOldMatDic.Destroy();
}

bool ZoMaterial::CanUpdate() const
{
    HOOK(this);
    return mEnable && CanPlay;
}

void ZoMaterial::UpdateMaterialProperty(float deltaTime)
{
    HOOK_VOID(this, deltaTime);
    UpdateMaterialParam(deltaTime);
    UpdateMaterialProperty();
}

void ZoMaterial::UpdateMaterialParam(float deltaTime)
{
    HOOK_VOID(this, deltaTime);
    if (mLasting)
        return;
    // Comes before the subtraction, because the check works out for itself where this step will
    // end.
    CheckBeginOrEndEvent(deltaTime);
    mLeftTime -= deltaTime;
}

void ZoMaterial::UpdateMaterialProperty()
{
    HOOK_VOID(this);
}

// With 0.01 left and a step of 0.016 the end falls within this step, so OnTimeFinish runs;
// afterwards the time is below 0 and it does not run again. OnTimeBegin can run more than once,
// since the update with 0 in OnMaterialChanged leaves mLeftTime at the total. A copy that starts
// with an Age above 0 skips it.
void ZoMaterial::CheckBeginOrEndEvent(float deltaTime)
{
    HOOK_VOID(this, deltaTime);
    if (mLeftTime >= mTotalTime)
        OnTimeBegin();
    else if (mLeftTime > 0 && mLeftTime - deltaTime <= 0)
        OnTimeFinish();
}

void ZoMaterial::OnTimeBegin()
{
    HOOK_VOID(this);
}

void ZoMaterial::OnTimeFinish()
{
    HOOK_VOID(this);
}
