/*
 * Holds the instance of a skeleton asset and what is built on it: one skinned renderer, a mesh for
 * merged skins, eye movements and materials. SetData picks the path, OnLoadModelAsset prepares the
 * instance and leaves it inactive, and OnSkeletonLoaded then adds the eye movements. The renderer
 * switches have no effect before SetSkinRenderer has run. DestoryObject takes everything down
 * again, beginning with what hangs on the renderer.
 */
#include "model/parts/zomodelskeleimplement.h"

#include "engine/core/time.h"
#include "engine/rendering/renderers/skinnedmeshrenderer.h"
#include "foundation/nodes/zostelletutil.h"
#include "foundation/zomacroconf.h"
#include "model/assets/zoanimationclipconfig.h"
#include "model/data/zomodelrecords.h"
#include "model/parts/zoeyemovements.h"
#include "script/hook.h"

ZoModelSkeleImplement::ZoModelSkeleImplement() : ZoModelImplement(ZoMODEL_TYPE::SKELETON) {}
// The header only declares ZoEyeMovements, so the Ref to it is destroyed here, where the type is
// complete.
ZoModelSkeleImplement::~ZoModelSkeleImplement() = default;

void ZoModelSkeleImplement::SetData(ZoModelCompData* record)
{
    HOOK_OVER_VOID(ZoModelImplement::SetData(record), this, record);
    // A null record is stored as well; PathName and IsRagdoll then keep their former values.
    mData = record;
    if (!record)
        return;
    // Comes after mData is set, since HaveRagdollData looks at the record. When it is true, the
    // record is known to be there and can be used unchecked below. With TryLoadRagdoll set but an
    // empty RagdollPath, IsRagdoll is false and the record's ordinary name is loaded.
    IsRagdoll = TryLoadRagdoll && HaveRagdollData();
    PathName = IsRagdoll ? GetData<ZoSkeletonData>()->RagdollPath : record->Name();
}

bool ZoModelSkeleImplement::OnLoadModelAsset(const std::string& name, engine::Object* asset)
{
    HOOK_OVER(ZoModelImplement::OnLoadModelAsset(name, asset), this, name, asset);
    if (ZoModelImplement::OnLoadModelAsset(name, asset))
    {
        ZoStelletUtil::DontDestroyOnLoad(mCompObj);
        ClipConf = mCompObj->Get<ZoAnimationClipConfig>();
        mCompObj->Activate(false);
        // The instance has just been made inactive, so the search must include inactive nodes.
        if (auto* const mesh = mCompObj->GetBelow<engine::Renderer>(true))
            mMaterials.Copy(*mesh);
    }
    // Also reached when the base method has returned false. The notification is held back only
    // while the component is still loading, and the result is true either way.
    if (State != MODEL_PART_LOAD_STATE::LOADING_COMPONENT)
        NotifyTypeLoaded();
    return true;
}

void ZoModelSkeleImplement::OnSkeletonLoaded(const ZoEyeMovementsParam* look)
{
    HOOK_VOID(this, look);
    if (!mCompObj)
        return;
    mEyeMovements = engine::Make<ZoEyeMovements>(*mCompObj);
    mEyeMovements->SetEyeMovementsParam(look);
    // Must follow the line above, so that the parameters given here are the ones remembered.
    mEyeMovements->RememberEyeMovementsParam();
    // Eye movements start with weight 0, reached in no time; SetEyeMoventsWeight raises it later.
    mEyeMovements->SetTweenTargetWeight(0, false, 0);
}

void ZoModelSkeleImplement::LateUpdate()
{
    HOOK_OVER_VOID(ZoModelImplement::LateUpdate(), this);
    // From here on GetActiveRenderer lists the renderer again for callers that leave inCombine
    // false.
    IsMeshCombining = false;
    // An actor runs its model's late step twice in a frame, and a fade must not count the frame twice.
    if (mEyeMovements && std::exchange(mLookFrame, engine::Time::FrameNumber()) != engine::Time::FrameNumber())
        mEyeMovements->LateUpdate();
}

void ZoModelSkeleImplement::OnBegin()
{
    HOOK_OVER_VOID(ZoModelImplement::OnBegin(), this);
    SetRendererEnabled(true);
}

void ZoModelSkeleImplement::OnReset()
{
    HOOK_OVER_VOID(ZoModelImplement::OnReset(), this);
    // The renderer is only switched off and stays on the instance, so that OnBegin can switch it
    // on again.
    SetRendererEnabled(false);
    mMaterials.Reset();
    if (mEyeMovements)
        mEyeMovements->Reset();
}

void ZoModelSkeleImplement::DestoryObject()
{
    HOOK_OVER_VOID(ZoModelImplement::DestoryObject(), this);
    // Must come before SkeletonRender is cleared, because the materials to destroy are reached
    // through it.
    RemoveSkinRenderer();
    SkeletonRender = nullptr;
    ClipConf = nullptr;
    mEyeMovements = nullptr;
    mMaterials.Release();
    ZoModelImplement::DestoryObject();
}

void ZoModelSkeleImplement::OnResetClass()
{
    HOOK_OVER_VOID(ZoModelImplement::OnResetClass(), this);
    ZoModelImplement::OnResetClass();
    // TryLoadRagdoll falls back to false too, so it has to be set again before the next SetData.
    IsMeshCombining = TryLoadRagdoll = IsRagdoll = false;
}

bool ZoModelSkeleImplement::IsObjectExist() const
{
    HOOK(this);
    return mCompObj != nullptr;
}

bool ZoModelSkeleImplement::HaveRagdollData() const
{
    HOOK(this);
    const auto* const record = GetData<ZoSkeletonData>();
    return record && !record->RagdollPath.empty();
}

std::vector<engine::Transform*> ZoModelSkeleImplement::GetSkeletonTransform() const
{
    HOOK(this);
    // The list is empty without an instance, so a caller must check before it takes the first
    // entry as the root.
    return mCompObj ? mCompObj->GetAllBelow<engine::Transform>(true) : std::vector<engine::Transform*>();
}

void ZoModelSkeleImplement::SetSkinRenderer()
{
    HOOK_VOID(this);
    // Can be called before each merge: the renderer is added once and kept until DestoryObject
    // clears the field.
    if (SkeletonRender || !mCompObj)
        return;
    SkeletonRender = mCompObj->Add<engine::SkinnedMeshRenderer>();
    SkeletonRender->shadowCasting = engine::ShadowCasting::Off;
    SkeletonRender->receivesShadows = false;
    ZoMacroConf::SetAdvancedSkinRenderer(SkeletonRender);
}

// Empties the renderer but leaves the component and SkeletonRender in place, so a later
// SetSkinRenderer adds no second one.
void ZoModelSkeleImplement::RemoveSkinRenderer()
{
    HOOK_VOID(this);
    RemoveMesh();
    if (!SkeletonRender)
        return;
    // RemoveMesh has dealt with the merged mesh. A mesh that is still shown here belongs to
    // someone else, so it is let go but not destroyed.
    SkeletonRender->Mesh(nullptr);
    SkeletonRender->Bones({});
    // Unlike a foreign mesh, the materials are destroyed. The list must therefore hold only
    // materials made for this renderer, none that belong to an asset.
    for (engine::Material* const material : SkeletonRender->SharedMaterials())
        ZoStelletUtil::Destroy(material);
    // Leaves the renderer with no pointers to the materials just destroyed.
    SkeletonRender->SharedMaterials({});
}

engine::Mesh& ZoModelSkeleImplement::CombinedMesh()
{
    // Made on first use and then reused by later merges, until RemoveMesh; a reference from an
    // earlier call must not be used after that. The name takes PathName as it is at this moment.
    if (!mCombinedMesh)
    {
        mCombinedMesh = engine::Make<engine::Mesh>();
        mCombinedMesh->Name("SharedMesh_" + PathName);
    }
    return *mCombinedMesh;
}

void ZoModelSkeleImplement::RemoveMesh()
{
    HOOK_VOID(this);
    // The local Ref keeps the mesh for the comparison and the destruction below, while
    // CombinedMesh would already make a new one.
    const engine::Ref<engine::Mesh> mesh = std::exchange(mCombinedMesh, nullptr);
    // The renderer is cleared only if it shows this very mesh; another one, such as the copy of a
    // material effect, stays.
    if (mesh && SkeletonRender && SkeletonRender->Mesh() == mesh.Get())
        SkeletonRender->Mesh(nullptr);
    ZoStelletUtil::Destroy(mesh);
}

void ZoModelSkeleImplement::SetCombineMesh(bool isCombined)
{
    HOOK_VOID(this, isCombined);
    // After a merge that did without CombinedMesh, the mesh of an earlier merge is of no more use.
    if (!isCombined)
        RemoveMesh();
}

void ZoModelSkeleImplement::SetMeshCombining()
{
    HOOK_VOID(this);
    IsMeshCombining = true;
}

void ZoModelSkeleImplement::SetRendererEnabled(bool enabled)
{
    HOOK_VOID(this, enabled);
    if (SkeletonRender)
        SkeletonRender->Enable(enabled);
}

void ZoModelSkeleImplement::SetUpdateWhenOffscreen(bool update)
{
    HOOK_VOID(this, update);
    if (SkeletonRender)
        SkeletonRender->updatesOffScreen = update;
}

void ZoModelSkeleImplement::SetVisible(bool visible)
{
    HOOK_OVER_VOID(ZoModelImplement::SetVisible(visible), this, visible);
    // Switches the whole instance, with everything below it, whereas SetRendererEnabled touches
    // only the renderer.
    if (mCompObj)
        mCompObj->Activate(visible);
}

void ZoModelSkeleImplement::GetActiveRenderer(std::vector<engine::Renderer*>& renderers, bool inAttach,
                                              bool inCombine) const
{
    HOOK_OVER_VOID(ZoModelImplement::GetActiveRenderer(renderers, inAttach, inCombine), this, renderers, inAttach,
                   inCombine);
    // During a merge the renderer is listed only for callers that pass inCombine; at other times
    // it is listed for both. inAttach plays no part here.
    if (SkeletonRender && (inCombine || !IsMeshCombining))
        renderers.push_back(SkeletonRender);
}

void ZoModelSkeleImplement::OpenEyeMovementControl(bool enable, bool immediately)
{
    HOOK_VOID(this, enable, immediately);
    // Without eye movements, that is before OnSkeletonLoaded or after DestoryObject, the call is
    // dropped and not kept for later. The same goes for the other eye methods below.
    if (mEyeMovements)
        mEyeMovements->OpenEyeMovementControl(enable, immediately);
}

void ZoModelSkeleImplement::OpenEyeMovementsCamControl(bool enable)
{
    HOOK_VOID(this, enable);
    if (mEyeMovements)
        mEyeMovements->OpenEyeMovementsCamControl(enable);
}

void ZoModelSkeleImplement::EnableEyeMovementsComponent(bool enable)
{
    HOOK_VOID(this, enable);
    if (mEyeMovements)
        mEyeMovements->EnableEyeMovementsComponent(enable);
}

void ZoModelSkeleImplement::SetEyeMoventsWeight(float weight, bool isTweenClose, float tweenTime)
{
    HOOK_VOID(this, weight, isTweenClose, tweenTime);
    if (mEyeMovements)
        mEyeMovements->SetTweenTargetWeight(weight, isTweenClose, tweenTime);
}

void ZoModelSkeleImplement::SetEyeMovementsCenter(engine::Transform* center)
{
    HOOK_VOID(this, center);
    if (mEyeMovements)
        mEyeMovements->SetEyeMovementsCenter(center);
}

engine::Transform* ZoModelSkeleImplement::GetEyeMovementsCenter() const
{
    HOOK(this);
    return mEyeMovements ? mEyeMovements->GetEyeMovementsCenter() : nullptr;
}

void ZoModelSkeleImplement::SetEyeMovementsParam(const ZoEyeMovementsParam* param)
{
    HOOK_VOID(this, param);
    if (mEyeMovements)
        mEyeMovements->SetEyeMovementsParam(param);
}

void ZoModelSkeleImplement::ResetEyeMovementsParam()
{
    HOOK_VOID(this);
    if (mEyeMovements)
        mEyeMovements->ResetEyeMovementsParam();
}
