/*
 * Finds the places on a model that other code works with: bones by name, points that attacks aim
 * at, nodes on attachments, and the renderers and mesh filters behind them. SetupTransforms copies
 * the skeleton's bones into a name table, a list of aim points and the root bone. The lookups by
 * name and the nearest-point search read those copies, so they find nothing new until it has run
 * again. Questions about a hanger go to the attachment parts instead. The swing bones also depend
 * on the table, because their bones are looked up there.
 */
#include "diagnostics/zologman.h"
#include "effects/art/swingbone.h"
#include "engine/core/enumname.h"
#include "engine/rendering/renderers/skinnedmeshrenderer.h"
#include "entity/zoactorentity.h"
#include "foundation/nodes/zodraxtools.h"
#include "foundation/nodes/zostelletutil.h"
#include "model/parts/zomodelattachimplement.h"
#include "model/parts/zomodelnodeimplement.h"
#include "model/parts/zomodelskeleimplement.h"
#include "model/zoentitymodel.h"
#include "model/zomodelbonedef.h"

namespace
{

// Adding and removing both walk this list, so a bone that is put in here gets its swing and loses
// it again without further changes.
constexpr const char* SWINGING_BONES[] = {ZoModelBoneDef::TAIL, ZoModelBoneDef::BONE001};
constexpr float TAIL_DRAG = 30, TAIL_ANGLE_DRAG = 5;

// The GUID is logged as 0 when the model has no actor, so this can be called at any stage of
// loading.
void LogMissingRenderer(const ZoEntityModel& model, const char* what, ZoMODEL_TYPE type, const std::string& hanger)
{
    ZoLogMan::LogError({"Model GetSpecialRender ", what, " RelativeModelType: ", engine::EnumName(type),
                        " SubRelativeAttacher: ", hanger, " entity: ",
                        model.ActorEntity() ? model.ActorEntity()->GUID() : 0, " modelname: ", model.GetModelPath()});
}

} // namespace

// Rebuilds the lookup data from the current skeleton. The table and the aim points are emptied
// first, so a second call does not list a bone twice. Without a skeleton the bone array is empty,
// and both stay empty but for the node below.
void ZoEntityModel::SetupTransforms()
{
    HOOK_VOID(this);
    mDictSkeletonTransforms.Clear();
    mListBJHangPointTransforms.clear();
    for (engine::Transform* const bone : GetSkeletonTransformArray())
    {
        mDictSkeletonTransforms.Add(*bone);
        // The prefix counts anywhere in the name, not just at its start. A bone that matches it
        // becomes an aim point and is not considered as the root bone.
        if (bone->Name().find(ZoModelBoneDef::PrefixBJ) != std::string::npos)
            mListBJHangPointTransforms.emplace_back(bone);
        else if (bone->Name() == ZoModelBoneDef::CENTROID)
            mSpinTrans = bone;
    }
    // The node part's transform is no bone of the skeleton, so it is added by hand to be found by
    // name like one. It must exist by now, as nothing here adds it later.
    if (mNodeImplement && mNodeImplement->NodeTrans)
        mDictSkeletonTransforms.Add(*mNodeImplement->NodeTrans);
}

engine::Transform* ZoEntityModel::ModelTransform() const
{
    HOOK(this);
    return mSkeleton ? mSkeleton->GetTransform() : nullptr;
}

engine::vec3 ZoEntityModel::GetCenterPos() const
{
    HOOK(this);
    return mSpinTrans ? mSpinTrans->Position() : engine::vec3(0);
}

engine::Transform* ZoEntityModel::GetSkeletonTransform(const std::string& name) const
{
    HOOK(this, name);
    return mDictSkeletonTransforms.Find(name);
}

// Asks the skeleton itself and not the table, which SetupTransforms fills from this result. The
// node part's transform is therefore missing here.
std::vector<engine::Transform*> ZoEntityModel::GetSkeletonTransformArray() const
{
    HOOK(this);
    return mSkeleton ? mSkeleton->GetSkeletonTransform() : std::vector<engine::Transform*>();
}

std::vector<std::string> ZoEntityModel::GetBoneListByPreName(const std::string& text) const
{
    HOOK(this, text);
    std::vector<std::string> names;
    // An empty text matches each entry, since find then returns 0. The node part's name can be
    // among the results too.
    for (const engine::Transform* const bone : mDictSkeletonTransforms.All())
        if (bone && bone->Name().find(text) != std::string::npos)
            names.push_back(bone->Name());
    return names;
}

engine::Transform* ZoEntityModel::GetNearestBJHangPoint(const engine::vec3& position) const
{
    HOOK(this, position);
    // The root is the answer that remains when the loop meets no usable point.
    engine::Transform* nearest = ModelTransform();
    if (nearest && mListBJHangPointTransforms.size() == 1)
        return mListBJHangPointTransforms.front();
    float least = std::numeric_limits<float>::max();
    for (engine::Transform* const point : mListBJHangPointTransforms)
    {
        if (!point)
            continue;
        const engine::vec3 way = point->Position() - position;
        // Squared distances order the points just as real ones do and save the root. Offsets of
        // (3, 0, 4) and (0, 6, 0) give 25 and 36, so the first point wins. On a tie the earlier
        // point stays.
        if (const float squared = glm::dot(way, way); squared < least)
        {
            least = squared;
            nearest = point;
        }
    }
    return nearest;
}

engine::Transform* ZoEntityModel::GetAttachTransform(const std::string& name, const std::string& hanger,
                                                     bool useModelTransform) const
{
    HOOK(this, name, hanger, useModelTransform);
    const ZoModelAttachImplement* const attachment = hanger.empty() || hanger == "default"
                                                         ? GetModelImplement<ZoModelAttachImplement>()
                                                         : GetAttachImplementByHangerName(hanger);
    // Once an attachment is found its answer is final: useModelTransform does not matter then,
    // even if the attachment has no node of this name.
    if (attachment)
        return attachment->GetTransformByName(name);
    return useModelTransform ? ModelTransform() : nullptr;
}

engine::Renderer* ZoEntityModel::GetSpecialRender(ZoMODEL_TYPE type, const std::string& hanger) const
{
    HOOK(this, type, hanger);
    if (type == ZoMODEL_TYPE::ATTACH)
    {
        const ZoModelAttachImplement* const attachment = GetAttachImplementByHangerName(hanger);
        return attachment ? attachment->GetSpecialRender() : nullptr;
    }
    // Skins are merged into one mesh on the skeleton, so SKIN and ENTITY share its renderer, and
    // the hanger serves only the log message.
    if (type != ZoMODEL_TYPE::SKIN && type != ZoMODEL_TYPE::ENTITY)
        return nullptr;
    if (!mSkeleton)
        LogMissingRenderer(*this, "Skeleton is null!", type, hanger);
    return mSkeleton ? mSkeleton->SkeletonRender.Get() : nullptr;
}

engine::MeshFilter* ZoEntityModel::GetSpecialFilter(ZoMODEL_TYPE type, const std::string& hanger) const
{
    HOOK(this, type, hanger);
    if (type != ZoMODEL_TYPE::ATTACH)
        return nullptr;
    const engine::Node* const node = GetModelAttacher(hanger);
    auto* const filter = node ? node->GetBelow<engine::MeshFilter>() : nullptr;
    // The message tells the two cases apart: nothing hangs there, or what hangs there has no mesh
    // filter.
    if (!filter)
        LogMissingRenderer(*this, node ? "get weapon Renderer error!" : "get weapon error!", type, hanger);
    return filter;
}

void ZoEntityModel::AddSwingBone()
{
    HOOK_VOID(this);
    for (const char* const name : SWINGING_BONES)
    {
        const engine::Transform* const bone = GetSkeletonTransform(name);
        if (!bone)
            continue;
        // A bone that already has the component keeps it and only gets the values again, so
        // repeated calls do not stack swings.
        SwingBone* const swing = ZoDraxTools::GetOrAddComponent<SwingBone>(bone->GetNode());
        swing->drag = TAIL_DRAG;
        swing->angelDrag = TAIL_ANGLE_DRAG;
        mSwingBoneAdded = true;
    }
}

void ZoEntityModel::RemoveSwingBone()
{
    HOOK_VOID(this);
    for (const char* const name : SWINGING_BONES)
        if (const engine::Transform* const bone = GetSkeletonTransform(name))
            for (SwingBone* const swing : bone->GetNode()->GetAllBelow<SwingBone>(true))
                ZoStelletUtil::Destroy(swing, true); // a chain that is added in this frame must not link to these
}
