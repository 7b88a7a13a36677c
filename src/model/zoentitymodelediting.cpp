/*
 * Lets the model editor change a model's records, save them and see the result. Adding or deleting
 * a record also adds or removes the part that shows it, while the Apply methods load parts again
 * from what is there. Saving and counting work on the model data alone and give false or 0 without
 * it. The Apply methods do nothing outside the editor.
 */
#include "action/zoactionparam.h"
#include "entity/zoactorentity.h"
#include "entity/zodraxhelperutil.h"
#include "frame/zoengineroot.h"
#include "model/data/zoanimationdata.h"
#include "model/data/zomodeldata.h"
#include "model/parts/zomodelattachimplement.h"
#include "model/zoentitymodel.h"

// Works on a model without data too, by creating an empty set first. The part is made from the
// record, so no part is made when the data returns null. The result speaks for the record only,
// not for the part.
ZoModelCompData* ZoEntityModel::AddModelCompData(ZoMODEL_TYPE type)
{
    HOOK(this, type);
    if (!mData)
    {
        mData = ZoDraxHelperUtil::GetModelDataClass();
        mData->InitClass(this);
    }
    ZoModelCompData* const record = mData->AddModelCompData(type);
    if (record)
        NewImplement(type, record);
    return record;
}

void ZoEntityModel::DelModelCompData(int index)
{
    HOOK_VOID(this, index);
    if (!mData)
        return;
    mData->DelData(index);
    // The same index picks the record and the part, so both lists must run in the same order. With
    // three parts, 0 to 2 pass; -1 and 3 are logged.
    if (index >= 0 && index < std::ssize(mListImplement))
        RemoveImplement(mListImplement[index]);
    else
        ZoLogMan::LogError({"DelActionData error: ", index});
}

ZoModelCompData* ZoEntityModel::GetModelCompDataByIndex(int index) const
{
    HOOK(this, index);
    return mData ? mData->GetCompDataByIndex(index) : nullptr;
}

int ZoEntityModel::GetModelDataCount() const
{
    HOOK(this);
    return mData ? mData->GetDataCount() : 0;
}

bool ZoEntityModel::CanAddCompData(ZoModelCompData* record) const
{
    HOOK(this, record);
    return mData && mData->CanAddCompData(record);
}

bool ZoEntityModel::SaveData(const std::string& path, bool asText)
{
    HOOK(this, path, asText);
    return mData && (asText ? mData->SaveModelByPathAsText(path) : mData->SaveModelByPath(path));
}

bool ZoEntityModel::SaveEditerData(const std::string& path)
{
    HOOK(this, path);
    return mData && mData->SaveEditerModelByPath(path);
}

void ZoEntityModel::LoadEditerMod(const std::string& path)
{
    HOOK_VOID(this, path);
    if (const ZoActorEntity* const actor = ActorEntity())
        mEditerFile.Request(path, {this, &ZoEntityModel::OnLoadEditerData}, actor->Priority, actor->StayType,
                            actor->AsyncType);
}

void ZoEntityModel::OnLoadEditerData(const std::string& path, engine::Object* asset)
{
    HOOK_VOID(this, path, asset);
    if (asset && !path.empty())
        ZoModelData::LoadEditerData(mData, path, asset);
    // Released on failure as well, and only after the asset has been read.
    mEditerFile.Release();
}

void ZoEntityModel::ApplyModel()
{
    HOOK_VOID(this);
    if (!ZoEngineRoot::IsEditor())
        return;
    OnReset();
    // The name is read after the reset. LoadModelData takes a reference, so the copy keeps its
    // argument unchanged if mModelName is written during the load.
    LoadModelData(std::string(mModelName));
}

// Unlike skins and attachments, animations are not reloaded part by part: the whole model is built
// anew.
void ZoEntityModel::ApplyAnim()
{
    HOOK_VOID(this);
    ApplyModel();
}

void ZoEntityModel::ApplySkin()
{
    HOOK_VOID(this);
    ReloadInEditor(ZoMODEL_TYPE::SKIN);
}

void ZoEntityModel::ApplyAttach()
{
    HOOK_VOID(this);
    ReloadInEditor(ZoMODEL_TYPE::ATTACH);
}

void ZoEntityModel::ReloadInEditor(ZoMODEL_TYPE type)
{
    if (!ZoEngineRoot::IsEditor())
        return;
    // Loading may add parts to the list. The walk goes by index up to the current size, so parts
    // appended meanwhile are visited too.
    ForEachImplement(
        [type](ZoModelImplement& part)
        {
            if (part.ModelType() == type)
                part.LoadModelPart();
        });
}

void ZoEntityModel::UpdateAABBInEditor()
{
    HOOK_VOID(this);
    if (ZoEngineRoot::IsEditor() && ActorEntity())
        ActorEntity()->UpdateModelAABB();
}

void ZoEntityModel::PlayAnimByClipNameInEditor(const std::string& clipName)
{
    HOOK_VOID(this, clipName);
    if (!ZoEngineRoot::IsEditor() || !ActorEntity())
        return;
    ActorEntity()->PlayActionAnimation(ZoAnimationParam(clipName));
}

void ZoEntityModel::PlayChildEntityActionInEditor(const ZoActionParam& param)
{
    HOOK_VOID(this, param);
    // The list is a copy that holds references, so the loop stays valid if an action changes the
    // model's parts.
    for (const engine::Ref<ZoModelAttachImplement>& attachment : GetAllAttachImplement())
        attachment->PlayChildEntityActionInEditor(param);
}
