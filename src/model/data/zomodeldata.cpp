/*
 * Holds the records of a model and carries them between memory, binary files, text and the editor.
 * InitClass comes first, because it makes the bounds, actions and eye settings that Load, Save and
 * CloneData use without a test. Bytes run from LoadDataFromBytes through LoadDataByBytes to Load,
 * where LoadComp turns each counted list into records; Save and SaveComp write the same order
 * back. The editor's skin sets have their own file, which LoadEditer reads on top of the loaded
 * records. Release, DelData and the destructor clear the link ModelData of the records they let
 * go.
 */
#include "model/data/zomodeldata.h"

#include "action/data/zoactionmandata.h"
#include "engine/assets/textasset.h"
#include "engine/core/console.h"
#include "engine/core/enumname.h"
#include "engine/services/encoding.h"
#include "entity/zodraxhelperutil.h"
#include "foundation/files/zobinaryfile.h"
#include "foundation/files/zoedittextfile.h"
#include "frame/zoengineroot.h"
#include "model/data/zoanimationdata.h"
#include "model/data/zoeyemovementsparam.h"
#include "model/data/zomodelaabbdata.h"
#include "model/data/zoskindata.h"
#include "model/zoentitymodel.h"

namespace
{

/// Opens a file, lets a function write it, and tells whether all of it was written.
template <class File, class Write>
bool WriteModelFile(const std::string& path, Write write)
{
    // An exception while opening or writing is logged and turned into false, so the callers see it
    // as a failed save.
    try
    {
        const auto file = engine::Make<File>(engine::Encoding::UTF16LE);
        if (!file->OpenWrite(path, OPEN_MODE::OPEN_WRITE_CREATE))
            return false;
        const bool isWritten = write(file.Get());
        file->Close();
        return isWritten;
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
        return false;
    }
}

/// The last folder of a path: "&C&" for "A&B&C&x.mod.bytes".
std::string FolderToken(const std::string& path)
{
    // In "A&B&C&x.mod.bytes" last is 5 and before is 3, so three characters from 3 on give "&C&".
    // A separator at 0 is ruled out first, because last - 1 would wrap round and the search would
    // find the same one again.
    const std::size_t last = path.rfind('&');
    const std::size_t before = last == std::string::npos || last == 0 ? std::string::npos : path.rfind('&', last - 1);
    if (before == std::string::npos)
        throw std::invalid_argument("the path is in no folder");
    return path.substr(before, last - before + 1);
}

} // namespace

ZoModelData::ZoModelData() = default;

ZoModelData::~ZoModelData()
{
    // Records are counted references and may outlive this object, so their links back are cleared
    // here. AABBInfo loses its Parent for the same reason and then finds no model in the editor.
    for (const engine::Ref<ZoModelCompData>& record : ListComponent)
        record->ModelData = nullptr;
    if (AABBInfo)
        AABBInfo->Parent = nullptr;
}

ZoActionManData* ZoModelData::GetActionManData() const
{
    return mActionData;
}

void ZoModelData::InitClass(ZoEntityModel* model)
{
    HOOK_VOID(this, model);
    // Each part is made just once, so calling this again for a reused object keeps the parts and
    // changes only the model.
    if (!AABBInfo)
        AABBInfo = engine::Make<ZoModelAABBData>(this);
    if (!EyeMovementsParam)
        EyeMovementsParam = engine::Make<ZoEyeMovementsParam>();
    if (!mActionData)
        mActionData = engine::Make<ZoActionManData>();
    mActionData->InitClass(model);
    ModelImplement = model;
    if (model && ZoEngineRoot::IsEditor())
        model->ModelData(this);
}

void ZoModelData::Release()
{
    HOOK_VOID(this);
    if (mActionData)
        mActionData->ClearActionLst();
    // The list is emptied before its records are given back, so code that looks at ListComponent
    // during the loop finds no record that is on its way out.
    for (const engine::Ref<ZoModelCompData>& record : std::exchange(ListComponent, {}))
    {
        record->ModelData = nullptr;
        ZoDraxHelperUtil::ReleaseModelCompDataClass(record);
    }
}

void ZoModelData::OnResetClass()
{
    HOOK_VOID(this);
    Scale = 1;
    ModelAnimatorCullingMode = 1;
    ModelImplement = nullptr;
    Release();
    if (mActionData)
        mActionData->OnResetClass();
    if (EyeMovementsParam)
        EyeMovementsParam->Reset();
}

engine::Ref<ZoModelData> ZoModelData::LoadData(const std::string& name, engine::Object* asset, ZoEntityModel* model)
{
    HOOK(name, asset, model);
    // An asset that already is a ZoModelData is shared as it is, without being bound to the model.
    if (auto* const read = dynamic_cast<ZoModelData*>(asset))
        return read;
    const engine::Ref<ZoModelData> data = ZoDraxHelperUtil::GetModelDataClass();
    data->InitClass(model);
    if (data->LoadDataFromBytes(name, asset, false))
        return data;
    ZoDraxHelperUtil::ReleaseModelDataClass(data);
    return nullptr;
}

bool ZoModelData::LoadDataFromBytes(const std::string& name, engine::Object* asset, bool isEditerData)
{
    HOOK(this, name, asset, isEditerData);
    const auto* const file = dynamic_cast<engine::TextAsset*>(asset);
    if (!file || !file->Content())
    {
        // The message tells two cases apart: "obj" stands for an asset that is null or no
        // TextAsset, "TextAsset.bytes" for one without content.
        ZoLogMan::LogError({"load model data error: ", file ? "TextAsset.bytes" : "obj", " == null ", name});
        return false;
    }
    try
    {
        return LoadDataByBytes(engine::AsBytes(file->Text()), isEditerData);
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
        return false;
    }
}

bool ZoModelData::LoadDataByBytes(std::span<const std::byte> bytes, bool isEditerData)
{
    HOOK(this, bytes, isEditerData);
    const auto file = engine::Make<ZoBinaryFile>(engine::Encoding::UTF16LE);
    if (!file->OpenRead(bytes))
        return false;
    // Editor data is added to the records already here, whereas a model file replaces them, hence
    // Release only on the second path.
    if (isEditerData)
        return LoadEditer(file);
    Release();
    return Load(file);
}

bool ZoModelData::Load(ZoBinaryFile* file)
{
    HOOK(this, file);
    if (!file || !file->Reader())
        return false;
    BinaryReader& reader = *file->Reader();
    mVersion = reader.Read<std::uint32_t>();
    // A newer file may have a layout that this code does not know, so it is refused. mVersion
    // already holds its number by then, but Scale and the records are left as they were.
    if (mVersion > ZoModelDataVersion::MODEL_DATA_VERSION)
    {
        ZoLogMan::LogError({"Entity load mod error because of version > MODEL_DATA_VERSION : ",
                            ModelImplement ? ModelImplement->GetModelPath() : ""});
        return false;
    }
    Scale = reader.Read<float>();
    // Version 41 is the first with this value; with version 40 the old one stays, which is 1 after
    // OnResetClass.
    if (mVersion > 40)
        ModelAnimatorCullingMode = reader.ReadInt32();

    ListComponent.clear();
    bool isRead = true;
    // The order of LISTS is the order in the file, so changing it breaks existing files. Up to
    // version 16 there is no DYNCOV list, not even a count, and trying to read one would take the
    // bytes of the next part for it.
    for (const ZoMODEL_TYPE type : LISTS)
        if (type != ZoMODEL_TYPE::DYNCOV || mVersion > 16)
            isRead &= LoadComp(file, mVersion, type);
    // &= does not stop early: the later parts are still read after one has reported failure, and
    // the result is false in the end.
    isRead &= AABBInfo->Load(file, mVersion);
    isRead &= mActionData->Load(file, mVersion);
    isRead &= EyeMovementsParam->Load(file, mVersion);
    return isRead;
}

bool ZoModelData::LoadComp(ZoBinaryFile* file, std::uint32_t version, ZoMODEL_TYPE type)
{
    HOOK(this, file, version, type);
    if (!file || !file->Reader())
        return false;
    bool isRead = true;
    for (std::int32_t left = file->Reader()->ReadInt32(); left > 0; --left)
    {
        ZoModelCompData* const record = AddModelCompData(type);
        // Without a record there is no telling how many bytes to pass over, so the rest of the
        // list is given up. A record that was added but failed to load stays in ListComponent.
        if (!record)
            return false;
        isRead &= record->Load(file, version);
    }
    return isRead;
}

ZoModelData::Records ZoModelData::GetModelCompDataLst(ZoMODEL_TYPE type) const
{
    HOOK(this, type);
    Records records;
    // The result holds references of its own, in the order of ListComponent, so later changes to
    // that list do not touch it.
    std::ranges::copy_if(ListComponent, std::back_inserter(records),
                         [type](const auto& record) { return record->ModelType() == type; });
    return records;
}

int ZoModelData::GetDataCount() const
{
    HOOK(this);
    return static_cast<int>(ListComponent.size());
}

ZoModelCompData* ZoModelData::FindRecord(const std::type_info& type) const
{
    for (ZoModelCompData* const record : ListComponent)
        if (typeid(*record) == type)
            return record;
    return nullptr;
}

std::optional<std::map<std::string, std::vector<std::string>>> ZoModelData::GetActionEffectRefDic() const
{
    HOOK(this);
    if (!mActionData)
        return std::nullopt;
    return mActionData->GetActionEffectRefDic();
}

engine::Ref<ZoModelData> ZoModelData::LoadModelDataByPathForEdit(const std::string& path)
{
    HOOK(path);
    const auto data = engine::Make<ZoModelData>();
    // There is no model to bind, but the call is still needed for the parts that Load fills.
    data->InitClass(nullptr);
    return data->LoadModelByPath(path) ? data : nullptr;
}

void ZoModelData::LoadEditerData(ZoModelData* data, const std::string& name, engine::Object* asset)
{
    HOOK_VOID(data, name, asset);
    if (data)
        data->LoadDataFromBytes(name, asset, true);
}

bool ZoModelData::LoadModelByPath(const std::string& path)
{
    HOOK(this, path);
    const auto file = engine::Make<ZoBinaryFile>(engine::Encoding::UTF16LE);
    if (!file->OpenRead(path))
        return false;
    Release();
    return Load(file);
}

bool ZoModelData::LoadEditer(ZoBinaryFile* file)
{
    HOOK(this, file);
    if (!file || !file->Reader())
        return false;
    mEditerVersion = file->Reader()->Read<std::uint32_t>();
    // The records are read by mVersion, which Load took from the model file, and not by
    // mEditerVersion, so the model file has to be read first.
    return LoadComp(file, mVersion, ZoMODEL_TYPE::EDITER_SKINSET);
}

bool ZoModelData::SaveModelByPath(const std::string& path)
{
    HOOK(this, path);
    return WriteModelFile<ZoBinaryFile>(path, [&](ZoBinaryFile* file) { return Save(file, path); });
}

bool ZoModelData::SaveEditerModelByPath(const std::string& path)
{
    HOOK(this, path);
    return WriteModelFile<ZoBinaryFile>(path, [&](ZoBinaryFile* file) { return SaveEditerData(file, path); });
}

bool ZoModelData::SaveModelByPathAsText(const std::string& path)
{
    HOOK(this, path);
    return WriteModelFile<ZoEditTextFile>(path, [&](ZoEditTextFile* file) { return SaveText(file); });
}

bool ZoModelData::Save(ZoBinaryFile* file, const std::string& pathName)
{
    HOOK(this, file, pathName);
    if (!file || !file->Writer())
        return false;
    // The current version is written, not mVersion, so saving an older file raises its version.
    // That is why the culling mode and the DYNCOV list need no test here, unlike in Load.
    file->Writer()->Write(ZoModelDataVersion::MODEL_DATA_VERSION);
    file->Writer()->Write(Scale);
    file->Writer()->Write(ModelAnimatorCullingMode);
    bool isWritten = true;
    for (const ZoMODEL_TYPE type : LISTS)
        isWritten &= SaveComp(file, type, pathName);
    isWritten &= AABBInfo->Save(file);
    isWritten &= mActionData->Save(file);
    isWritten &= EyeMovementsParam->Save(file);
    return isWritten;
}

bool ZoModelData::SaveComp(ZoBinaryFile* file, ZoMODEL_TYPE type, const std::string& pathName)
{
    HOOK(this, file, type, pathName);
    if (!file || !file->Writer())
        return false;
    const Records records = GetModelCompDataLst(type);
    // An empty list still writes its 0, because LoadComp expects a count for the kind; the count
    // has 32 bits to match ReadInt32.
    file->Writer()->Write(static_cast<std::int32_t>(records.size()));
    bool isWritten = true;
    for (const engine::Ref<ZoModelCompData>& record : records)
        isWritten &= record->Save(file);
    return isWritten;
}

bool ZoModelData::SaveEditerData(ZoBinaryFile* file, const std::string& pathName)
{
    HOOK(this, file, pathName);
    if (!file || !file->Writer())
        return false;
    file->Writer()->Write(ZoModelDataVersion::MODEL_EDITER_DATA_VERSION);
    return SaveComp(file, ZoMODEL_TYPE::EDITER_SKINSET, pathName);
}

bool ZoModelData::SaveText(ZoEditTextFile* file)
{
    HOOK(this, file);
    if (!file || !file->Writer())
        return false;
    file->SaveValueLine("MODEL_DATA_VERSION", ZoModelDataVersion::MODEL_DATA_VERSION);
    file->SaveValueLine("mScale", Scale);
    file->SaveValueLine("mModelAnimatorCullingMode", static_cast<float>(ModelAnimatorCullingMode));
    bool isWritten = true;
    for (const ZoMODEL_TYPE type : LISTS)
    {
        const Records records = GetModelCompDataLst(type);
        file->SaveValueLine("Count-" + engine::EnumName(type), records.size());
        for (const engine::Ref<ZoModelCompData>& record : records)
            isWritten &= record->SaveText(file);
    }
    isWritten &= AABBInfo->SaveText(file);
    isWritten &= mActionData->SaveText(file);
    return isWritten;
}

ZoModelCompData* ZoModelData::AddModelCompData(ZoMODEL_TYPE type)
{
    HOOK(this, type);
    const engine::Ref<ZoModelCompData> record = ZoDraxHelperUtil::GetModelCompDataClass(type);
    if (record)
        record->ModelData = this;
    // Null passes through: AddCompData ignores it and the caller gets it back. Otherwise the list
    // now holds the reference that keeps the returned pointer valid.
    AddCompData(record);
    return record;
}

void ZoModelData::AddCompData(const engine::Ref<ZoModelCompData>& record)
{
    HOOK_VOID(this, record);
    // ModelData is not set here, so a caller that adds a record directly has to set the link
    // itself.
    if (record)
        ListComponent.push_back(record);
}

bool ZoModelData::CanAddCompData(const ZoModelCompData* record) const
{
    HOOK(this, record);
    return record && (record->CanMulity || !FindRecord(typeid(*record)));
}

void ZoModelData::DelData(int index)
{
    HOOK_VOID(this, index);
    if (ZoModelCompData* const record = GetCompDataByIndex(index))
    {
        // Others may still hold the record, so its link is cleared before the list drops it.
        // Unlike in Release, the record is not handed to ZoDraxHelperUtil.
        record->ModelData = nullptr;
        ListComponent.erase(ListComponent.begin() + index);
    }
}

bool ZoModelData::CloneData(ZoModelData* other)
{
    HOOK(this, other);
    if (!other)
        return false;
    mVersion = other->mVersion;
    Scale = other->Scale;
    ModelAnimatorCullingMode = other->ModelAnimatorCullingMode;
    // The loop runs over a copy of the list, since AddModelCompData would upset it if other were
    // this object. A new record goes to the end, so a failed copy is the last one: with three
    // records before it, the count is 4 and index 3 is deleted.
    for (const engine::Ref<ZoModelCompData>& record : Records(other->ListComponent))
        if (ZoModelCompData* const copy = AddModelCompData(record->ModelType()); copy && !copy->CloneData(record))
            DelData(GetDataCount() - 1);
    EyeMovementsParam->CloneData(other->EyeMovementsParam);
    const bool hasBounds = AABBInfo->CloneData(other->AABBInfo);
    // The actions stand to the left of && so that they are cloned even when the bounds were not.
    return mActionData->CloneData(other->GetActionManData()) && hasBounds;
}

void ZoModelData::PlayAnimByClipNameInEditor(const std::string& clipName)
{
    HOOK_VOID(this, clipName);
    if (ZoEngineRoot::IsEditor() && ModelImplement)
        ModelImplement->PlayAnimByClipNameInEditor(clipName);
}

void ZoModelData::FixResPath(const std::string& modelPath)
{
    HOOK_VOID(this, modelPath);
    for (ZoModelCompData* const record : ListComponent)
    {
        // An empty name stays empty, as GetFixedPath returns it unchanged. Skins have a second
        // path to fix, and animations have one in each of their states.
        record->Name(GetFixedPath(record->Name(), modelPath));
        if (auto* const skin = dynamic_cast<ZoSkinData*>(record))
            skin->SkinPath(GetFixedPath(skin->SkinPath(), modelPath));
        if (const auto* const animation = dynamic_cast<ZoAnimationData*>(record))
            for (const engine::Ref<ZoAnimationStateData>& state : animation->ClipData)
                state->AnimName(GetFixedPath(state->AnimName(), modelPath));
    }
}

std::string ZoModelData::GetFixedPath(const std::string& oldPath, const std::string& modelPath)
{
    HOOK(oldPath, modelPath);
    if (oldPath.empty() || modelPath.empty())
        return oldPath;
    try
    {
        // With the model "New&Hero&a.mod" the folder is "&Hero&". "Old&Hero&b.skin" has it at 3,
        // so "New" and "&Hero&b.skin" are joined. "Old&Face&c.tex" lacks it, so its own last
        // folder "&Face&" is kept instead, which gives "New&Face&c.tex".
        const std::string folder = FolderToken(modelPath);
        std::size_t kept = oldPath.find(folder);
        if (kept == std::string::npos)
            kept = oldPath.find(FolderToken(oldPath));
        return modelPath.substr(0, modelPath.find(folder)) + oldPath.substr(kept);
    }
    catch (const std::invalid_argument& error)
    {
        // FolderToken throws for a path with fewer than two separators, such as "Hero&a.mod"; the
        // old path is then kept and the error only logged, so FixResPath goes on with the other
        // records.
        engine::Console::Error("GetFixedPath Error ! oldResPath: " + oldPath + "\nmodPath: " + modelPath + "\n" +
                               error.what());
        return oldPath;
    }
}
