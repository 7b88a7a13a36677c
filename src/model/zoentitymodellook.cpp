/*
 * Decides how a model looks: whether its body and attachments are drawn, which layer, shadows and
 * shader passes its renderers use, and which values its materials carry. The calls fan out to the
 * model's parts or go to mSkeleton, and those for the skeleton do nothing while there is none.
 * Body visibility rests on the bit set mBodyHiders: HideBody sets or clears one hider's bit, and
 * the body shows only while the set is zero. Material changes run over GetActiveRenderer and
 * GetMaterials, and KeepMaterialValue also remembers its value so that ApplyMaterialValues can
 * write it again.
 */
#include "action/zologicactionbarman.h"
#include "effects/material/zomaterialman.h"
#include "effects/material/zomaterialutil.h"
#include "engine/rendering/renderers/skinnedmeshrenderer.h"
#include "entity/components/zoentityragdoll.h"
#include "entity/zoactorentity.h"
#include "foundation/zoenginefileutil.h"
#include "model/data/zoanimationdata.h"
#include "model/data/zomodelaabbdata.h"
#include "model/data/zomodeldata.h"
#include "model/parts/zomodelanimationimplement.h"
#include "model/parts/zomodelattachimplement.h"
#include "model/parts/zomodelskeleimplement.h"
#include "model/parts/zomodelskinimplement.h"
#include "model/zoentitymodel.h"
#include "script/hook.h"

namespace
{

// Passes each non-null material of the model to change. A material listed under two renderers is
// passed twice, so change must be repeatable. It must not call GetActiveRenderer on the same model
// either, because that clears the list this loop walks.
template <class Change>
void ChangeModelMaterials(ZoEntityModel& model, Change change)
{
    for (const engine::Renderer* const renderer : model.GetActiveRenderer(true, true))
        for (engine::Material* const material : model.GetMaterials(renderer))
            if (material)
                change(*material);
}

// Collects one text per clip. The text argument may be a member pointer as well as a callable,
// since std::ranges::transform applies it through std::invoke.
template <class Text>
std::optional<std::vector<std::string>> TextsOfAnimations(const ZoEntityModel& model, Text text)
{
    const auto* const record = model.GetModelData<ZoAnimationData>();
    // A missing record, actor or Stellet gives nullopt, which a caller can tell from the empty
    // list of a record without clips.
    if (!record || !model.ActorEntity() || !model.ActorEntity()->Stellet())
        return std::nullopt;
    std::vector<std::string> texts;
    std::ranges::transform(record->ClipData, std::back_inserter(texts), text);
    return texts;
}

/// Shows all that hangs on a model and was hidden by its looks.
void ShowHung(const ZoEntityModel& carrier)
{
    for (const engine::Ref<ZoActorEntity>& hung : carrier.GetModelAllAttacherEntity())
        if (const engine::Ref<ZoEntityModel> model = hung->Model())
        {
            // Only the carrier's own bit is cleared, so a hung model that is also hidden for
            // another reason stays hidden.
            model->HideBody(ZoEntityModel::CARRIERS_LOOK, false);
            // The recursion ends only if no entity carries itself, which AddEntityAttacher checks
            // through IsOrCarries.
            ShowHung(*model);
        }
}

} // namespace

std::string ZoEntityModel::GetModelPath() const
{
    HOOK(this);
    return mSkeleton ? ZoEngineFileUtil::GetFileDirByPathName(mSkeleton->PathName) : "";
}

// Leaves mBodyHiders alone: the attachments get the flag and Visible records it, while the body is
// switched through HideBody.
void ZoEntityModel::SetVisible(bool visible)
{
    HOOK_VOID(this, visible);
    SetAttachVisible(visible);
    Visible = visible;
}

void ZoEntityModel::SetAttachVisible(bool visible)
{
    HOOK_VOID(this, visible);
    ForEachImplement(
        [visible](ZoModelImplement& part)
        {
            if (part.ModelType() == ZoMODEL_TYPE::ATTACH)
                part.SetVisible(visible);
        });
}

// The two directions are not mirror images. Showing drops the bits of all hiders, hiding sets only
// ACTION: with ACTION and CARRIERS_LOOK both set, true leaves zero, and a following false leaves
// ACTION alone.
void ZoEntityModel::SetRendererVisible(bool visible)
{
    HOOK_VOID(this, visible);
    if (visible)
        mBodyHiders = 0;
    // When showing, the bit is clear already, but the call is still needed to hand the new state
    // to skeleton, skins and attachments.
    HideBody(ACTION, !visible);
}

// With two bits set, clearing one leaves the body hidden until the other goes too. The state is
// handed on even when nothing changed, so parts added since the last call receive it as well.
void ZoEntityModel::HideBody(BodyHider by, bool hide)
{
    HOOK_VOID(this, by, hide);
    mBodyHiders = hide ? mBodyHiders | by : mBodyHiders & ~by;
    const bool isSeen = mBodyHiders == 0;
    if (mSkeleton)
        mSkeleton->SetRendererEnabled(isSeen);
    for (const engine::Ref<ZoModelSkinImplement>& skin : Skins())
        skin->SetVisible(isSeen);
    // Attachments are not given isSeen; they are asked to apply their visibility anew, and that
    // has to come after mBodyHiders has changed.
    for (const engine::Ref<ZoModelAttachImplement>& attachment : GetAllAttachImplement())
        attachment->ApplyVisible();
}

// Reads the skeleton's renderer and not mBodyHiders. A model without a skeleton or renderer counts
// as visible, so true does not prove that something is drawn.
bool ZoEntityModel::IsRendererVisible() const
{
    HOOK(this);
    return !mSkeleton || !mSkeleton->SkeletonRender || mSkeleton->SkeletonRender->IsEnabled();
}

// Lifts all hiders at once, then shows the attachments that are not handed over and the models
// hung below. CheckAction has to stay last, because SetRendererVisible(true) would wipe a bit that
// it sets.
void ZoEntityModel::ShowBody()
{
    HOOK_VOID(this);
    if (mBodyHiders == 0)
        return;
    SetRendererVisible(true);
    for (const engine::Ref<ZoModelAttachImplement>& attachment : GetAllAttachImplement())
        if (!attachment->IsHandedOver())
            attachment->SetVisible(true);
    ShowHung(*this);
    CheckAction(); // one that hides it does so again
}

void ZoEntityModel::SetNameBindVisible(bool visible)
{
    HOOK_VOID(this, visible);
    if (const ZoActorEntity* const actor = ActorEntity())
        actor->OnNameCallBack(visible);
}

void ZoEntityModel::SetRenderLayer(int layer, const std::string& exceptHanger)
{
    HOOK_VOID(this, layer, exceptHanger);
    ForEachImplement([&](ZoModelImplement& part) { part.SetRenderLayer(layer, exceptHanger); });
}

// Without an actor the result is 0, which cannot be told from an actor on layer 0.
int ZoEntityModel::GetEntityLayer() const
{
    HOOK(this);
    return ActorEntity() ? ActorEntity()->Layer() : 0;
}

// Refills the member list mRenderers and returns a reference to it, so the next call overwrites
// what an earlier caller still holds. Copy the list to keep it.
ZoEntityModel::Renderers& ZoEntityModel::GetActiveRenderer(bool inAttach, bool inCombine)
{
    HOOK_REF(this, inAttach, inCombine);
    mRenderers.clear();
    ForEachImplement([&](const ZoModelImplement& part) { part.GetActiveRenderer(mRenderers, inAttach, inCombine); });
    return mRenderers;
}

// Starts with the renderer's shared materials and adds the old ones that the material managers of
// the actor and of directly hung entities hold for it. Without these, a change made while
// materials are replaced would miss the old ones. The list may contain null entries, which
// ChangeModelMaterials skips.
std::vector<engine::Ref<engine::Material>> ZoEntityModel::GetMaterials(const engine::Renderer* renderer) const
{
    HOOK(this, renderer);
    if (!renderer)
        return {};
    std::vector<engine::Ref<engine::Material>> materials = renderer->SharedMaterials();
    const auto addReplaced = [&](const ZoActorEntity* wearer)
    {
        if (const auto looks = wearer ? wearer->FindMaterialMan() : nullptr)
            std::ranges::copy(looks->GetOldMaterials(*renderer), std::back_inserter(materials));
    };
    addReplaced(ActorEntity());
    for (const engine::Ref<ZoActorEntity>& hung : GetModelAllAttacherEntity())
        addReplaced(hung);
    return materials;
}

// Touches the renderers present now and stores nothing, so the call has to be repeated for
// renderers that come later.
void ZoEntityModel::SetCastShadow(bool cast)
{
    HOOK_VOID(this, cast);
    for (engine::Renderer* const renderer : GetActiveRenderer(true, true))
        renderer->shadowCasting = cast ? engine::ShadowCasting::On : engine::ShadowCasting::Off;
}

void ZoEntityModel::EnableShaderPassByLightMode(const std::string& pass, bool enable)
{
    HOOK_VOID(this, pass, enable);
    ChangeModelMaterials(*this,
                         [lightMode = engine::PropertyId(pass), enable](engine::Material& material)
                         {
                             // Writing only on a difference leaves a material alone when it
                             // already has the wanted state.
                             if (material.Pass(lightMode) != enable)
                                 material.Pass(lightMode, enable);
                         });
}

void ZoEntityModel::SetOutline(bool on)
{
    HOOK_VOID(this, on);
    EnableShaderPassByLightMode("CustomOutline", on);
}

void ZoEntityModel::SetBlockOutline(bool on)
{
    HOOK_VOID(this, on);
    static const std::string PASS = "CustomBlockOutline"; // too long to be made without the heap
    EnableShaderPassByLightMode(PASS, on);
}

// The switch travels in the fourth component: direction (0, 1, 0) becomes (0, 1, 0, 1) when
// enabled and (0, 1, 0, 0) when not. The disabled value is kept too, so ApplyMaterialValues also
// repeats the off state.
void ZoEntityModel::EnableCustomLightDir(bool enable, const engine::vec3& direction)
{
    HOOK_VOID(this, enable, direction);
    KeepMaterialValue(ZoMaterialUtil::Property_CustomLightDirID, engine::vec4(direction, enable ? 1 : 0));
}

// The write reaches the materials present now, the stored copy serves those that arrive later. A
// model without an actor passes the check and keeps its values.
void ZoEntityModel::KeepMaterialValue(engine::PropertyId id, const engine::PropertyValue& value)
{
    if (ActorEntity() && !ActorEntity()->InUse) // an actor in its pool keeps none
        return;
    mMaterialValues.Set(id, value);
    ChangeModelMaterials(*this, [&](engine::Material& material) { material.Set(id, value); });
}

void ZoEntityModel::ApplyMaterialValues()
{
    HOOK_VOID(this);
    // The test saves gathering renderers and materials when there is nothing to write.
    if (!mMaterialValues.IsEmpty())
        ChangeModelMaterials(*this,
                             [this](engine::Material& material)
                             {
                                 for (const auto& [id, value] : mMaterialValues.Entries())
                                     material.Set(id, value);
                             });
}

void ZoEntityModel::SetUpdateWhenOffscreen(bool update)
{
    HOOK_VOID(this, update);
    // Stored even without a skeleton, so that ApplyUpdateWhenOffscreen can use it later.
    mUpdateWhenOffscreen = update;
    ApplyUpdateWhenOffscreen();
}

// Combines the stored wish with the ragdoll's state: wish false and an active ragdoll give true.
// Call it again when the ragdoll starts or stops, otherwise the skeleton keeps the former result.
void ZoEntityModel::ApplyUpdateWhenOffscreen()
{
    HOOK_VOID(this);
    const ZoEntityRagdoll* const ragdoll = ActorEntity() ? ActorEntity()->RagdollComp() : nullptr;
    if (mSkeleton) // a fallen one lies outside its bounds
        mSkeleton->SetUpdateWhenOffscreen(mUpdateWhenOffscreen || (ragdoll && ragdoll->IsActive));
}

void ZoEntityModel::DestorySkeleMesh()
{
    HOOK_VOID(this);
    if (mSkeleton)
        mSkeleton->RemoveMesh();
}

bool ZoEntityModel::GetModelAABB(AABB& box) const
{
    HOOK(this, box);
    return mData && mData->AABBInfo->GetAABB(box);
}

// Asks the skeleton, whereas ApplyUpdateWhenOffscreen asks the actor's ragdoll component; these
// are separate flags.
bool ZoEntityModel::IsRagdoll() const
{
    HOOK(this);
    return mSkeleton && mSkeleton->IsRagdoll;
}

bool ZoEntityModel::HaveRagdollData() const
{
    HOOK(this);
    return mSkeleton && mSkeleton->HaveRagdollData();
}

void ZoEntityModel::CheckAction()
{
    HOOK_VOID(this);
    // The local counted reference keeps the manager alive during the call, even if an action makes
    // the model drop it.
    if (const engine::Ref<ZoLogicActionBarMan> actions = mActionBarMan)
        actions->CheckAction();
}

bool ZoEntityModel::IsMoveActionRun() const
{
    HOOK(this);
    return mActionBarMan && mActionBarMan->IsMoveActionRun();
}

ZoAnimationStateData* ZoEntityModel::GetAnimDataByClipName(const std::string& clipName) const
{
    HOOK(this, clipName);
    const auto* const animations = GetModelImplement<ZoModelAnimationImplement>();
    return animations ? animations->GetAnimDataByClipName(clipName) : nullptr;
}

ZoAnimationStateData* ZoEntityModel::GetAnimDataByClipNameHash(std::uint32_t hash) const
{
    HOOK(this, hash);
    const auto* const animations = GetModelImplement<ZoModelAnimationImplement>();
    return animations ? animations->GetAnimDataByClipNameHash(hash) : nullptr;
}

std::optional<std::vector<std::string>> ZoEntityModel::GetAnimationClipList() const
{
    HOOK(this);
    return TextsOfAnimations(*this, &ZoAnimationStateData::AnimDataClipName);
}

std::optional<std::vector<std::string>> ZoEntityModel::GetAnimationClipPathNameList() const
{
    HOOK(this);
    return TextsOfAnimations(*this, &ZoAnimationStateData::GetAnimNamePath);
}

// Like the eye methods below, this only forwards to the skeleton. Nothing is stored here, so a
// setting made before the skeleton exists has to be made again.
void ZoEntityModel::OpenEyeMovementControl(bool enable, bool immediately)
{
    HOOK_VOID(this, enable, immediately);
    if (mSkeleton)
        mSkeleton->OpenEyeMovementControl(enable, immediately);
}

void ZoEntityModel::OpenEyeMovementsCamControl(bool enable)
{
    HOOK_VOID(this, enable);
    if (mSkeleton)
        mSkeleton->OpenEyeMovementsCamControl(enable);
}

void ZoEntityModel::EnableEyeMovementsComponent(bool enable)
{
    HOOK_VOID(this, enable);
    if (mSkeleton)
        mSkeleton->EnableEyeMovementsComponent(enable);
}

void ZoEntityModel::SetEyeMoventsWeight(float weight, bool isTweenClose, float tweenTime)
{
    HOOK_VOID(this, weight, isTweenClose, tweenTime);
    if (mSkeleton)
        mSkeleton->SetEyeMoventsWeight(weight, isTweenClose, tweenTime);
}

void ZoEntityModel::SetEyeMovementsCenter(engine::Transform* center)
{
    HOOK_VOID(this, center);
    if (mSkeleton)
        mSkeleton->SetEyeMovementsCenter(center);
}

engine::Transform* ZoEntityModel::GetEyeMovementsCenter() const
{
    HOOK(this);
    return mSkeleton ? mSkeleton->GetEyeMovementsCenter() : nullptr;
}

void ZoEntityModel::SetEyeMovementsParam(const ZoEyeMovementsParam* param)
{
    HOOK_VOID(this, param);
    if (mSkeleton)
        mSkeleton->SetEyeMovementsParam(param);
}

void ZoEntityModel::ResetEyeMovementsParam()
{
    HOOK_VOID(this);
    if (mSkeleton)
        mSkeleton->ResetEyeMovementsParam();
}
