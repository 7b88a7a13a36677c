/*
 * Gathers the sub-meshes, bones and materials of skins and puts them on the renderer of one
 * skeleton. Each skin fills its own object through SetCombineInfo and SetMaterials; the Instance
 * takes these objects through AddCombineData, and SetSkinRender then joins them into one mesh or
 * shows a single whole character. Both ways give the renderer copies of the materials, so a dye
 * doesn't reach the asset. The lists of the Instance only grow during a merge, so it has to be
 * emptied with OnDestroy around each one.
 */
#include "model/parts/zoskincombinedata.h"

#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "model/parts/zomodelskeleimplement.h"

ZoSkinCombineData* ZoSkinCombineData::Instance()
{
    static const engine::Ref<ZoSkinCombineData> instance = engine::Make<ZoSkinCombineData>();
    return instance;
}

void ZoSkinCombineData::SetCombineInfo(engine::SkinnedMeshRenderer* renderer, const Bones& bones, SkinModelType type)
{
    HOOK_VOID(this, renderer, bones, type);
    SkinRender = renderer;
    mBones.insert(mBones.end(), bones.begin(), bones.end());
    if (renderer)
        mMaterials = renderer->SharedMaterials();
}

void ZoSkinCombineData::SetCombineInfo(const CombineInstance& instance, const Bones& bones)
{
    HOOK_VOID(this, instance, bones);
    // The bones are left out too: without a mesh there are no bind poses to say how many the
    // renderer needs.
    if (!instance.mesh)
        return;
    mCombineInstances.push_back(instance);
    const std::size_t before = mBones.size();
    mBones.insert(mBones.end(), bones.begin(), bones.end());
    // A joined mesh finds its bones by position, so each part must fill exactly as many places as
    // it has bind poses. With 40 bones present, 32 given and 30 bind poses, the list grows to 72
    // and is cut to 70; with too few given it is filled up with null.
    mBones.resize(before + instance.mesh->BindPoses().size());
}

void ZoSkinCombineData::SetMaterials(const Materials& materials, SkinModelType type)
{
    HOOK_VOID(this, materials, type);
    mMaterials.insert(mMaterials.end(), materials.begin(), materials.end());
}

int ZoSkinCombineData::GetInstancesCount() const
{
    HOOK(this);
    return static_cast<int>(mCombineInstances.size());
}

void ZoSkinCombineData::AddInstanceMaterial(engine::Material* material)
{
    HOOK_VOID(this, material);
    InstanceMaterials.emplace_back(material);
    IsMaterialReady = true;
}

void ZoSkinCombineData::ClearInstanceMaterial()
{
    HOOK_VOID(this);
    // The list is emptied before the first copy is destroyed, so nothing called from Destroy can
    // find a dead copy in it.
    for (engine::Material* const copy : std::exchange(InstanceMaterials, {}))
        ZoStelletUtil::Destroy(copy);
    IsMaterialReady = false;
}

bool ZoSkinCombineData::FashionDyeing(const FashionDyeingInfo& info)
{
    HOOK(this, info);
    for (engine::Material* const copy : InstanceMaterials)
    {
        if (copy)
            copy->Color(SKIN_TINT_COLOR_ONE, info.Color1);
        // With one colour the second tint stays as it is.
        if (copy && info.Count >= 2)
            copy->Color(SKIN_TINT_COLOR_TWO, info.Color2);
    }
    return true;
}

void ZoSkinCombineData::ResetInstanceMaterials()
{
    HOOK_VOID(this);
    if (!IsMaterialReady)
        return;
    // InstanceMaterials has no places for missing materials, so its indices may differ from those
    // of mMaterials. MaterialCopies puts the gaps back.
    const Materials copies = MaterialCopies();
    for (std::size_t i = 0; i < copies.size(); ++i)
        if (copies[i] && mMaterials[i])
            copies[i]->BecomeLike(*mMaterials[i]);
}

void ZoSkinCombineData::RemoveNormalMap(engine::Material* material)
{
    HOOK_VOID(material);
    if (material && ZoEngineRoot::IsLowMemoryIphone())
        material->Texture("_Normal", nullptr);
}

void ZoSkinCombineData::Clear()
{
    HOOK_VOID(this);
    IsMaterialReady = false;
    SkinRender = nullptr;
    mCombineInstances.clear();
    mMaterials.clear();
    mBones.clear();
    CombineDataLst.clear();
}

void ZoSkinCombineData::OnDestroy()
{
    HOOK_VOID(this);
    Clear();
    ClearInstanceMaterial();
}

void ZoSkinCombineData::AddCombineData(ZoSkinCombineData* skin)
{
    HOOK_VOID(this, skin);
    if (skin)
        CombineDataLst.emplace_back(skin);
}

bool ZoSkinCombineData::CanCombineMesh() const
{
    HOOK(this);
    // A single skin without a renderer still consists of loose sub-meshes and must be joined. Two
    // or more are joined in any case.
    return CombineDataLst.size() > 1 || (CombineDataLst.size() == 1 && !CombineDataLst.front()->SkinRender);
}

void ZoSkinCombineData::SetSkinRender(ZoModelSkeleImplement* skeleton)
{
    HOOK_VOID(this, skeleton);
    if (!skeleton || CombineDataLst.empty())
        return;
    if (CanCombineMesh())
        ProcessSubType(skeleton);
    else
        ProcessAllType(skeleton);
    skeleton->SetCombineMesh(CanCombineMesh());
}

void ZoSkinCombineData::ProcessAllType(ZoModelSkeleImplement* skeleton)
{
    HOOK_VOID(this, skeleton);
    if (!skeleton || !skeleton->SkeletonRender || CombineDataLst.empty() || !CombineDataLst.front()->SkinRender)
        return;
    ZoSkinCombineData& skin = *CombineDataLst.front();
    SkinRender = skin.SkinRender;
    skeleton->SkeletonRender->Mesh(SkinRender->Mesh());
    skeleton->SkeletonRender->Bones(skin.mBones);
    if (skin.mMaterials.empty())
        return;
    // Drops copies that may still carry an old dye, so that MaterialCopies makes new ones from the
    // asset.
    skin.ClearInstanceMaterial();
    skeleton->SkeletonRender->SharedMaterials(skin.MaterialCopies());
    skeleton->SetMeshCombining();
}

void ZoSkinCombineData::ProcessSubType(ZoModelSkeleImplement* skeleton)
{
    HOOK_VOID(this, skeleton);
    if (!skeleton || !skeleton->SkeletonRender)
        return;
    for (const engine::Ref<ZoSkinCombineData>& skin : CombineDataLst)
        Append(*skin);

    std::vector<engine::Mesh::Part> parts;
    for (const CombineInstance& instance : mCombineInstances)
        parts.push_back({instance.mesh, instance.subMesh});
    engine::Mesh& mesh = skeleton->CombinedMesh();
    mesh.JoinApart(parts);
    mesh.Colors({});
    mesh.Coordinates(2, {});
    mesh.Coordinates(3, {});

    skeleton->SkeletonRender->Mesh(&mesh);
    skeleton->SkeletonRender->Bones(mBones);
    skeleton->SkeletonRender->SharedMaterials(mMaterials);
    skeleton->SetMeshCombining();
}

ZoSkinCombineData::Materials ZoSkinCombineData::MaterialCopies()
{
    // Copies are made only when there are none, so repeated calls return the same ones with their
    // colours.
    if (InstanceMaterials.empty())
        for (const engine::Ref<engine::Material>& material : mMaterials)
            if (material)
                AddInstanceMaterial(ZoStelletUtil::Instantiate(material));

    Materials copies;
    auto next = InstanceMaterials.begin();
    // Keeps the result parallel to mMaterials: for the materials A, null, B the copies are a, b
    // and the result is a, null, b.
    for (const engine::Ref<engine::Material>& material : mMaterials)
        copies.push_back(material && next != InstanceMaterials.end() ? *next++ : nullptr);
    return copies;
}

void ZoSkinCombineData::Append(ZoSkinCombineData& skin)
{
    if (engine::Mesh* const whole = skin.SkinRender ? skin.SkinRender->Mesh() : nullptr)
    {
        // Each sub-mesh becomes a part with its own run of bones, so a mesh with 2 sub-meshes and
        // 50 bind poses adds 100 bones.
        for (int subMesh = 0; subMesh < whole->SubMeshCount(); ++subMesh)
            SetCombineInfo({whole, subMesh}, skin.mBones);
    }
    else if (!skin.SkinRender)
    {
        // These bones were already fitted to their bind poses when the skin collected them, so
        // they are taken over unchanged.
        mCombineInstances.insert(mCombineInstances.end(), skin.mCombineInstances.begin(), skin.mCombineInstances.end());
        mBones.insert(mBones.end(), skin.mBones.begin(), skin.mBones.end());
    }
    SetMaterials(skin.MaterialCopies(), SkinModelType::All);
    // Part and material belong together by index. Cutting or filling up after each skin makes the
    // next one start at the right place: with 3 parts and 2 materials the third becomes null.
    mMaterials.resize(mCombineInstances.size());
}
