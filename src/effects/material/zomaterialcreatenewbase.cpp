/*
 * Dresses renderers in copies made from a template material, or from their own materials, and
 * gives them their saved ones when the look ends. SetMaterial gets the shader and the template
 * ready before the base class goes through the renderers; ChangeToNewMaterial then builds one
 * record for each renderer in mNewMatDic and puts it on. PutOn serves both directions, with a new
 * record or a saved one. The copies last until ClearNewMat, while the shader and the template stay
 * until OnDestroy.
 */
#include "effects/material/zomaterialcreatenewbase.h"

#include "diagnostics/zologman.h"
#include "effects/material/zomaterialutil.h"
#include "engine/rendering/renderers/skinnedmeshrenderer.h"
#include "foundation/nodes/zostelletutil.h"
#include "foundation/zomacroconf.h"
#include "frame/zoengineroot.h"
#include "resources/zodlcman.h"
#include "resources/zoresourceman.h"
#include "script/hook.h"

using engine::Ref;

namespace
{

/// A material that stands in for another is marked, lit and dyed like it.
void TakeSwitches(engine::Material& material, const engine::Material& old)
{
    for (const engine::PropertyId mark : {ZoMaterialUtil::Pass_Outline, ZoMaterialUtil::Pass_BlockOutline})
    {
        // A mark is switched on only if the old shader has a pass for it and the old material has
        // that pass on. Without an old shader both marks go off.
        const bool canShow =
            old.Shader() && std::ranges::count(old.Shader()->Passes(), mark, &engine::ShaderPass::lightMode);
        material.Pass(mark, canShow && old.Pass(mark));
    }
    material.Vector(ZoMaterialUtil::Property_CustomLightDirID, old.Vector(ZoMaterialUtil::Property_CustomLightDirID));
    static const engine::PropertyId dyes = "_DyeTex"; // a look's own channel texture is the pattern of its dissolve
    // A material without _DyeTex gives its channel texture as the dye pattern. One that has it
    // passes it on, so a look started over another look keeps the dyes.
    material.Texture(dyes, old.Texture(old.Has(dyes) ? dyes : ZoMaterialUtil::Property_ChannelTexID));
    for (const engine::PropertyId dye : {ZoMaterialUtil::Property_TintColor1ID, ZoMaterialUtil::Property_TintColor2ID})
        material.Color(dye, old.Color(dye));
}

} // namespace

void ZoMaterialCreateNewBase::Update(float deltaTime)
{
    HOOK_OVER_VOID(ZoMaterial::Update(deltaTime), this, deltaTime);
    ZoMaterial::Update(deltaTime);
    // Without a template no look can have been put on, so there is nothing to take off.
    if (!mEnable && CheckOriMaterial()) // mEnable may also have been cleared without a call of OnDisabled
        OnDisabled();
}

bool ZoMaterialCreateNewBase::CanResetMaterial()
{
    HOOK_OVER(ZoMaterial::CanResetMaterial(), this);
    if (!ZoMaterial::CanResetMaterial())
        return false;
    if (CheckOriMaterial() && mParam.MatObj)
        return true;
    // This only clears the flag and leaves the renderers as they are; the next Update sees it and
    // calls OnDisabled.
    mEnable = false;
    return false;
}

void ZoMaterialCreateNewBase::ResetCurMaterialsToOld()
{
    HOOK_OVER_VOID(ZoMaterial::ResetCurMaterialsToOld(), this);
    mOldMatDic.ForEach(
        [&](engine::Renderer& renderer, RenderMatInfo& info)
        {
            if (!IsCurMaterialReplacedBySomethingElse(&renderer))
                PutOn(renderer, info);
        });
}

void ZoMaterialCreateNewBase::OnResetClass()
{
    HOOK_OVER_VOID(ZoMaterial::OnResetClass(), this);
    ZoMaterial::OnResetClass();
    ClearNewMat();
}

void ZoMaterialCreateNewBase::OnDestroy()
{
    HOOK_OVER_VOID(ZoMaterial::OnDestroy(), this);
    ZoMaterial::OnDestroy();
    ClearNewMat();
    mShader = nullptr; // its one reference is shared by all who have asked for it
    ZoStelletUtil::Destroy(std::exchange(mOriMaterial, nullptr));
}

void ZoMaterialCreateNewBase::SetMaterial()
{
    HOOK_OVER_VOID(ZoMaterial::SetMaterial(), this);
    // A kind that clones skips CreateMaterial, and so InitMaterial is not called for it. For the
    // others a missing shader switches the effect off before any renderer is touched.
    if (IsCloneSharedMaterialAsNew() || CreateMaterial())
        ZoMaterial::SetMaterial();
    else
        mEnable = false;
}

bool ZoMaterialCreateNewBase::CheckCanSetMaterial() const
{
    HOOK_OVER(ZoMaterial::CheckCanSetMaterial(), this);
    return ZoMaterial::CheckCanSetMaterial() && CheckOriMaterial();
}

void ZoMaterialCreateNewBase::ClearMaterial()
{
    HOOK_OVER_VOID(ZoMaterial::ClearMaterial(), this);
    ZoMaterial::ClearMaterial();
    // GetNewMatInfo returns a record that it already knows, so without this a renderer would get
    // copies made from materials it wore earlier.
    ClearNewMat();
}

void ZoMaterialCreateNewBase::ChangeToNewMaterial(engine::Renderer* renderer, const Materials& sharedMaterials)
{
    HOOK_OVER_VOID(ZoMaterial::ChangeToNewMaterial(renderer, sharedMaterials), this, renderer, sharedMaterials);
    // A renderer for which no record can be made keeps its materials, while the others still
    // change.
    if (const Ref<RenderMatInfo> info = GetNewMatInfo(renderer, sharedMaterials))
        PutOn(*renderer, *info);
}

void ZoMaterialCreateNewBase::Internal_RecoverMaterial()
{
    HOOK_OVER_VOID(ZoMaterial::Internal_RecoverMaterial(), this);
    // The renderers get their old materials back first; the other order would leave them drawing
    // with destroyed copies.
    ZoMaterial::Internal_RecoverMaterial();
    DestroyNewMaterial();
}

void ZoMaterialCreateNewBase::RecoverEachRendererOldMaterial(engine::Renderer* renderer, RenderMatInfo* info)
{
    HOOK_OVER_VOID(ZoMaterial::RecoverEachRendererOldMaterial(renderer, info), this, renderer, info);
    // A passenger who has changed clothes meanwhile, or was given back, has no use for the old ones.
    if (std::ranges::all_of(info->Mats, [](const auto& old) { return old && !old->IsMarked(); }))
        PutOn(*renderer, *info);
}

bool ZoMaterialCreateNewBase::CanUpdate() const
{
    HOOK_OVER(ZoMaterial::CanUpdate(), this);
    return CheckOriMaterial() && ZoMaterial::CanUpdate();
}

void ZoMaterialCreateNewBase::InitMaterial()
{
    HOOK_VOID(this);
}

bool ZoMaterialCreateNewBase::IsCloneSharedMaterialAsNew() const
{
    HOOK(this);
    return false;
}

void ZoMaterialCreateNewBase::ClearNewMat()
{
    HOOK_VOID(this);
    mNewMatDic.Destroy();
    // This list has just the copies made here. The records can't be used for it, because with
    // added materials they also hold the old ones, which belong to the model.
    for (const Ref<engine::Material>& material : std::exchange(mCreatedMaterials, {}))
        ZoStelletUtil::Destroy(material);
}

void ZoMaterialCreateNewBase::ReleaseNewMaterialTextures()
{
    HOOK_VOID(this);
}

void ZoMaterialCreateNewBase::RequestTexture(AssetHold& hold, const std::string& path, const AssetCallback& arrived)
{
    if (!mMatSeted) // an earlier texture was missing
        return;
    // The same path is not requested twice: a texture that is held is handed over now, and
    // otherwise nothing new is started.
    if (hold.Path() == path)
    {
        if (hold.IsHeld())
            arrived(path, hold.Get());
        return;
    }
    // What is in memory comes at once, so that a look that was covered comes back with it.
    const ZoResourceMan* const resources = ZoEngineRoot::ResMgr();
    const bool isLoaded = resources && resources->DLCMan().HasAssetInLoadedDic(path);
    hold.Request(path, arrived, LOADPRIORITY::NORMAL, ASSET_STAY_TYPE::USE_LIFE,
                 isLoaded ? LOAD_ASYNC::SYNC : LOAD_ASYNC::ASYNC);
}

void ZoMaterialCreateNewBase::SetNewMaterialTexture(engine::PropertyId nameId, engine::Texture* texture)
{
    HOOK_VOID(this, nameId, texture);
    if (texture)
        return mNewMatDic.SetTexture(nameId, texture);
    ZoLogMan::LogError("Set Texture error!");
    Enable(false);
}

void ZoMaterialCreateNewBase::SetNewMaterialTextureScale(engine::PropertyId nameId, float x, float y)
{
    HOOK_VOID(this, nameId, x, y);
    mNewMatDic.ForEach([&](engine::Renderer&, RenderMatInfo& info) { info.SetTextureScale(nameId, {x, y}); });
}

bool ZoMaterialCreateNewBase::CreateMaterial()
{
    HOOK(this);
    if (!mShader)
        mShader = ZoMacroConf::GetShader(mShaderName);
    if (!mShader)
        return false;
    if (!mOriMaterial)
    {
        mOriMaterial = engine::Make<engine::Material>(mShader);
        ZoStelletUtil::DontDestroyOnLoad(mOriMaterial);
    }
    // This also runs for a template that is used again, since it still has the values of the last
    // request. The copies are made later and take these values with them.
    InitMaterial();
    return true;
}

bool ZoMaterialCreateNewBase::CheckOriMaterial() const
{
    HOOK(this);
    return IsCloneSharedMaterialAsNew() || mOriMaterial;
}

engine::Ref<RenderMatInfo> ZoMaterialCreateNewBase::GetNewMatInfo(engine::Renderer* renderer, const Materials& oldMats)
{
    HOOK(this, renderer, oldMats);
    // Asking again during the same look returns the same record, so no second set of copies is
    // made.
    if (RenderMatInfo* known = mNewMatDic.Find(renderer))
        return known;
    const Ref<RenderMatInfo> info = CreateNewMatInfo(renderer, oldMats);
    if (info)
        mNewMatDic.Add(renderer, info);
    return info;
}

engine::Ref<RenderMatInfo> ZoMaterialCreateNewBase::CreateNewMatInfo(engine::Renderer* renderer,
                                                                     const Materials& oldMats)
{
    HOOK(this, renderer, oldMats);
    const auto info = engine::Make<RenderMatInfo>();
    // Added materials follow the old ones: a renderer with A and B gets A, B, copy of A, copy of
    // B. Otherwise the list has only the two copies.
    if (IsAddMaterials())
    {
        info->Mats = oldMats;
        KeepOverwritten(*info);
    }
    for (const Ref<engine::Material>& old : oldMats)
    {
        // Copies already made for this renderer are in mCreatedMaterials by now, so ClearNewMat
        // destroys them although no record is returned.
        if (!old)
            return nullptr;
        if (const Ref<engine::Material> material = GetNewMaterial(old))
        {
            info->Mats.push_back(material);
            mCreatedMaterials.push_back(material);
        }
    }
    if (NeedReplaceMesh(renderer))
        info->SharedMesh = CreateNewSharedMesh(renderer);
    return info;
}

engine::Ref<engine::Material> ZoMaterialCreateNewBase::GetNewMaterial(const engine::Ref<engine::Material>& old) const
{
    HOOK(this, old);
    // A clone has all values of the old material already, so the textures, marks and dyes need no
    // transfer.
    if (IsCloneSharedMaterialAsNew())
        return ZoStelletUtil::Instantiate(old);
    const Ref<engine::Material> material = InstantiateMaterial(old->Texture(ZoMaterialUtil::Property_MainTexID));
    if (mIsSetNormalTexture)
        SetNormalTexture(old->Texture(ZoMaterialUtil::Property_Normal), material);
    if (material)
        TakeSwitches(*material, *old);
    return material;
}

engine::Ref<engine::Material> ZoMaterialCreateNewBase::InstantiateMaterial(engine::Texture* mainTexture) const
{
    HOOK(this, mainTexture);
    if (!mainTexture || !mOriMaterial)
        return nullptr;
    const Ref<engine::Material> material = ZoStelletUtil::Instantiate(mOriMaterial);
    ZoMaterialUtil::SetTexture(material, ZoMaterialUtil::Property_MainTexID, mainTexture);
    return material;
}

void ZoMaterialCreateNewBase::SetNormalTexture(engine::Texture* normal, engine::Material* material) const
{
    HOOK_VOID(this, normal, material);
    if (normal && mOriMaterial)
        ZoMaterialUtil::SetTexture(material, ZoMaterialUtil::Property_Normal, normal);
}

bool ZoMaterialCreateNewBase::NeedReplaceMesh(engine::Renderer* renderer) const
{
    HOOK(this, renderer);
    const auto* skinned = dynamic_cast<engine::SkinnedMeshRenderer*>(renderer);
    // With a single sub-mesh the plain mesh will do: a surplus material draws the last sub-mesh,
    // which is then the right one.
    return IsAddMaterials() && skinned && skinned->Mesh() && skinned->Mesh()->SubMeshCount() > 1;
}

engine::Ref<engine::Mesh> ZoMaterialCreateNewBase::CreateNewSharedMesh(engine::Renderer* renderer) const
{
    HOOK(this, renderer);
    const auto* skinned = dynamic_cast<engine::SkinnedMeshRenderer*>(renderer);
    const int count = skinned && skinned->Mesh() ? skinned->Mesh()->SubMeshCount() : 0;
    if (count <= 1)
        return nullptr;
    // The copy is changed and not the mesh itself, which other renderers may share.
    const Ref<engine::Mesh> mesh = ZoStelletUtil::Instantiate(Ref(skinned->Mesh()));
    // The count must grow before the new places can be written. With 3 sub-meshes it becomes 6,
    // and places 3, 4 and 5 repeat 0, 1 and 2, so that an added material draws the same part as
    // the old one it was made from.
    mesh->SubMeshCount(2 * count);
    for (int i = 0; i < count; ++i)
        mesh->SubMesh(count + i, mesh->SubMesh(i));
    return mesh;
}

void ZoMaterialCreateNewBase::PutOn(engine::Renderer& renderer, const RenderMatInfo& info) const
{
    // A record without a mesh changes only the materials. NeedReplaceMesh has also established
    // that the renderer is a skinned one, on which the cast below relies. It still holds on the
    // way back, as the doubled mesh has more than one sub-mesh too.
    if (info.SharedMesh && NeedReplaceMesh(&renderer))
    {
        auto& skinned = static_cast<engine::SkinnedMeshRenderer&>(renderer);
        const engine::Box bounds = skinned.LocalBounds(); // the model's, which a new mesh would replace by its own
        skinned.Mesh(info.SharedMesh);
        skinned.LocalBounds(bounds);
    }
    renderer.SharedMaterials(info.Mats);
}

bool ZoMaterialCreateNewBase::IsCurMaterialReplacedBySomethingElse(engine::Renderer* renderer) const
{
    HOOK(this, renderer);
    const RenderMatInfo* info = mNewMatDic.Find(renderer);
    // A renderer without a record counts as replaced, so ResetCurMaterialsToOld leaves it alone.
    return !info || !IsTheSameMaterial(info->Mats, renderer->SharedMaterials());
}

bool ZoMaterialCreateNewBase::IsTheSameMaterial(const Materials& left, const Materials& right)
{
    HOOK(left, right);
    // Number and order count: the same materials in another order are taken for somebody else's
    // change.
    return left == right;
}

void ZoMaterialCreateNewBase::DestroyNewMaterial()
{
    HOOK_VOID(this);
    // The copies refer to the loaded textures, so they go before the textures are given back.
    ClearNewMat();
    ReleaseNewMaterialTextures();
}
