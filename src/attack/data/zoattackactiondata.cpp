/*
 * Reads, writes and copies the list of entries that makes up an attack. An asset goes from
 * ReadAsset through LoadDataFromBytes and LoadData to LoadAndClose, which empties the list,
 * catches what Load throws and closes the file. The file holds a version and a count, then for
 * each entry its kind and its fields. Loading and cloning get their records from ZoDraxHelperUtil,
 * and OnResetClass hands them back there.
 */
#include "attack/data/zoattackactiondata.h"

#include "diagnostics/zologman.h"
#include "engine/assets/textasset.h"
#include "engine/core/itemat.h"
#include "engine/services/encoding.h"
#include "entity/zodraxhelperutil.h"
#include "foundation/files/zobinaryfile.h"
#include "foundation/zoenginefileutil.h"
#include "script/hook.h"

using engine::Ref;

Ref<ZoAttackActionData> ZoAttackActionData::ReadAsset(const std::string& name, engine::Object* asset)
{
    const Ref<ZoAttackActionData> data = ZoDraxHelperUtil::GetAttackDataClass();
    if (data->LoadDataFromBytes(name, asset))
        return data;
    // LoadDataFromBytes has already emptied the data, so it goes back without records.
    ZoDraxHelperUtil::ReleaseAttackDataClass(data);
    return nullptr;
}

Ref<ZoAttackActionData> ZoAttackActionData::LoadAttackActionDataByPathForEdit(const std::string& path)
{
    HOOK(path);
    // Made anew for the editor, whereas ReadAsset takes its data from ZoDraxHelperUtil.
    const auto data = engine::Make<ZoAttackActionData>();
    return data->LoadData(path) ? data : nullptr;
}

bool ZoAttackActionData::LoadDataFromBytes(const std::string& name, engine::Object* asset)
{
    HOOK(this, name, asset);
    // An asset of another class gives null as well, so the first message covers both cases.
    const auto* const file = dynamic_cast<engine::TextAsset*>(asset);
    if (!file)
        ZoLogMan::LogMsg({"load att data error: obj == null ", name});
    else if (!file->Content())
        ZoLogMan::LogMsg({"load att data error: tasset.bytes == null ", name});
    else if (!LoadData(engine::AsBytes(file->Text())))
        ZoLogMan::LogMsg({"load att loaddata error: ", name});
    else
        return true;
    // All three failures arrive here. Load can give false and still leave the entries it has read,
    // so the list is emptied once more.
    OnResetClass();
    return false;
}

bool ZoAttackActionData::LoadData(std::span<const std::byte> bytes)
{
    HOOK(this, bytes);
    const auto file = engine::Make<ZoBinaryFile>(engine::Encoding::UTF16LE);
    // If the opening fails, LoadAndClose isn't reached and the present entries stay.
    return file->OpenRead(bytes) && LoadAndClose(*file);
}

bool ZoAttackActionData::LoadData(const std::string& path)
{
    HOOK(this, path);
    const auto file = engine::Make<ZoBinaryFile>(engine::Encoding::UTF16LE);
    return file->OpenRead(path) && LoadAndClose(*file);
}

bool ZoAttackActionData::LoadAndClose(ZoBinaryFile& file)
{
    // Hands back the records of an earlier load; Load itself merely clears the list.
    OnResetClass();
    bool isRead = false;
    try
    {
        isRead = Load(&file, VERSION);
    }
    catch (const std::exception&) // the caller knows the file's name, and logs it
    {
        // Gives back the entries read before the error. The result is still false, as the
        // assignment above never took place.
        OnResetClass();
    }
    file.Close();
    return isRead;
}

bool ZoAttackActionData::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    if (!file || !file->Reader())
        return false;
    BinaryReader& reader = *file->Reader();
    // Kept before the test, so that Version() can tell the number of a file that Load refuses,
    // such as 16 when 15 is the newest.
    mVersion = reader.Read<std::uint32_t>();
    if (mVersion > version)
    {
        ZoLogMan::LogError("load attackaction data error version is bigger than define !");
        return false;
    }

    LstData.clear();
    bool isRead = true;
    // A count of zero or less skips the loop and gives an empty list, which counts as read.
    for (std::int32_t left = reader.ReadInt32(); left > 0; --left)
    {
        const auto type = static_cast<ZoAttackActionType>(reader.ReadInt32());
        const Ref<Record> record = ZoDraxHelperUtil::GetAttackCompDataClass(type);
        if (!record) // records carry no length, so there is no way past it
            throw std::runtime_error("an attack's entry is of an unknown kind");
        // Added before its fields are read: if Load throws, the reset in LoadAndClose finds this
        // record in the list and hands it back too.
        LstData.push_back(record);
        // Passes the file's own version, not the newest one, so that the record skips fields the
        // file lacks. A false is remembered, but the following entries are still read.
        isRead &= record->Load(file, mVersion);
    }
    return isRead;
}

bool ZoAttackActionData::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    if (!file || !file->Writer())
        return false;
    BinaryWriter& writer = *file->Writer();
    // Writes the newest version, not mVersion: data read from a file of version 12 are saved as
    // version 15.
    writer.WriteValue(VERSION);
    writer.WriteValue(GetComponentCount());
    bool isWritten = true;
    // Goes through a copy, so a change to LstData during a record's Save can't upset the loop.
    for (const Ref<Record>& record : std::vector(LstData))
    {
        // The kind goes ahead of the fields because Load needs it to choose the class of the
        // record.
        writer.WriteValue(static_cast<std::int32_t>(record->AttackType));
        isWritten &= record->Save(file);
    }
    return isWritten;
}

bool ZoAttackActionData::SaveData(const std::string& name)
{
    HOOK(this, name);
    const auto file = engine::Make<ZoBinaryFile>(engine::Encoding::UTF16LE);
    if (!file->OpenWrite(ZoEngineFileUtil::GetPathByName(name, true), OPEN_MODE::OPEN_WRITE_CREATE))
        return false;
    Save(file);
    file->Close();
    return true;
}

bool ZoAttackActionData::CloneData(const ZoAttackActionData* other)
{
    HOOK(this, other);
    if (!other)
        return false;
    const std::vector<Ref<Record>> originals = other->LstData; // it may be this one
    mVersion = other->mVersion;
    // The copy above still holds the records, so they survive this when the data are cloned onto
    // themselves.
    LstData.clear();
    bool isCopied = true;
    for (const Ref<Record>& original : originals)
        if (const Ref<Record> record = ZoDraxHelperUtil::GetAttackCompDataClass(original->AttackType))
        {
            isCopied &= record->CloneData(original);
            LstData.push_back(record);
        }
    return isCopied;
}

void ZoAttackActionData::OnResetClass()
{
    HOOK_VOID(this);
    mVersion = 0;
    // The list is empty before the first record is handed back, and the exchanged vector keeps the
    // records alive until the loop ends.
    for (const Ref<Record>& record : std::exchange(LstData, {}))
        ZoDraxHelperUtil::ReleaseAttackCompDataClass(record);
}

ZoAttackActionComponentData* ZoAttackActionData::AddComponent(ZoAttackActionType type)
{
    HOOK(this, type);
    const Ref<Record> record = Record::CreateAttackActionData(type);
    if (record)
        LstData.push_back(record);
    // A plain pointer: the list holds the reference, so a caller who keeps the record beyond its
    // entry needs a Ref.
    return record;
}

ZoAttackActionComponentData* ZoAttackActionData::GetComponent(std::int32_t index) const
{
    HOOK(this, index);
    return engine::ItemAt(LstData, index);
}

Ref<ZoAttackActionComponentData> ZoAttackActionData::DelComponent(std::int32_t index)
{
    HOOK(this, index);
    if (index < 0 || index >= std::ssize(LstData))
        return nullptr;
    // Takes a reference before the erase, which drops the list's own and could otherwise destroy
    // the record.
    const Ref<Record> record = LstData[index];
    LstData.erase(LstData.begin() + index);
    return record;
}

std::int32_t ZoAttackActionData::GetComponentCount() const
{
    HOOK(this);
    return static_cast<std::int32_t>(LstData.size());
}

std::vector<std::string> ZoAttackActionData::GetAttackActionEffectRefLst() const
{
    HOOK(this);
    std::vector<std::string> paths;
    // Keeps the order of the entries and their empty places: a lightning followed by a flight
    // gives an empty path, the lightning's path and the flight's path.
    for (const Ref<Record>& record : LstData)
        std::ranges::move(record->GetEffectPathName(), std::back_inserter(paths));
    return paths;
}
