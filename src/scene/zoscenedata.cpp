/*
 * Keeps the scene's records, collision shapes and objects in tables, one table per kind and keyed
 * by id, and fills the first two from binary files. Records live twice: mLstAllDataMap holds what
 * the files contained, while mLstDataMap holds those active for the current DatSet, so
 * ResetScnData can change the data set without reading files again. UnLoadScnResource empties the
 * tables at the end of a scene and puts records and convex hulls into spare lists, from which the
 * next load takes them before making new ones. Shapes marked IsOwned are the exception and stay in
 * their table through that.
 */
#include "scene/zoscene.h"

#include "diagnostics/zologman.h"
#include "engine/core/enumname.h"
#include "engine/core/type.h"
#include "foundation/files/zobinaryfile.h"
#include "scene/data/paths/zoscndatabezier.h"
#include "scene/environment/zolightman.h"
#include "scene/environment/zosky.h"
#include "scene/objects/zoscngrassman.h"
#include "script/hook.h"
#include "world/collision/zocollide.h"

using engine::Ref;

namespace
{

/// The table of this kind; null for an unknown one.
template <class Tables, class Kind>
auto* TableOf(Tables& tables, Kind kind)
{
    // One comparison covers both ends, since a negative kind turns into a huge size_t. Kinds read
    // from files can therefore be passed in unchecked, as long as the caller tests for null.
    const auto number = static_cast<std::size_t>(kind);
    return number < tables.size() ? &tables[number] : nullptr;
}

template <class Tables, class Kind>
auto Find(const Tables& tables, Kind kind, std::uint32_t id)
{
    const auto* table = TableOf(tables, kind);
    // Without a table the iterator is a default one that must be neither compared nor followed,
    // which is why the return tests table first.
    const auto found = table ? table->find(id) : typename Tables::value_type::const_iterator();
    return table && found != table->end() ? found->second : nullptr;
}

/// Takes the first item out; null when there is none.
template <class T>
Ref<T> TakeFirst(std::deque<Ref<T>>& spare)
{
    if (spare.empty())
        return nullptr;
    // The reference is moved out before the slot is popped, so the item outlives its place in the
    // list.
    const Ref<T> first = std::move(spare.front());
    spare.pop_front();
    return first;
}

} // namespace

// Records

const ZoScene::ScnDataDict* ZoScene::GetScnDataDict(ScnDataType type, bool alldata) const
{
    HOOK(this, type, alldata);
    return TableOf(alldata ? mLstAllDataMap : mLstDataMap, type);
}

ZoScene::ScnDataDict ZoScene::GetCreatureDic() const
{
    HOOK(this);
    // Returns a copy, so the caller can go through it while the scene changes. The table is
    // followed without a test, which relies on SDT_CREATURE being one of the kinds in mLstDataMap.
    return *TableOf(mLstDataMap, ScnDataType::SDT_CREATURE);
}

Ref<ZoScnData> ZoScene::GetScnData(ScnDataType type, std::uint32_t id) const
{
    HOOK(this, type, id);
    return Find(mLstDataMap, type, id);
}

void ZoScene::AddScnData(const Ref<ZoScnData>& data, bool addall)
{
    HOOK_VOID(this, data, addall);
    ScnDataDict* const table = data ? TableOf(addall ? mLstAllDataMap : mLstDataMap, data->DatType) : nullptr;
    // try_emplace leaves an existing entry alone, so on a duplicate id the first record stays and
    // the later one is just logged. Null data and unknown kinds are passed over silently.
    if (table && !table->try_emplace(data->ID, data).second)
        ZoLogMan::LogMsg({"Scene data id conflict: ", engine::EnumName(data->DatType), data->ID, " addall: ", addall});
}

void ZoScene::RemoveScnData(ScnDataType type, std::uint32_t id)
{
    HOOK_VOID(this, type, id);
    // Takes the record out of the active table alone; mLstAllDataMap keeps it, so a later
    // ResetScnData can bring it back.
    if (ScnDataDict* const table = TableOf(mLstDataMap, type))
        table->erase(id);
}

Ref<ZoScnData> ZoScene::GetCachedScnDataByType(ScnDataType type)
{
    HOOK(this, type);
    auto* const spare = TableOf(mCachedLstDataMap, type);
    const Ref<ZoScnData> first = spare ? TakeFirst(*spare) : nullptr;
    // A spare one has been through Reset in UnLoadScnResource. For an unknown kind the result
    // rests on CreateScnDataByType, so LoadDataInner tests for null.
    return first ? first : ZoScnData::CreateScnDataByType(type);
}

bool ZoScene::SkipSceneData(const Ref<ZoScnData>& data) const
{
    HOOK(this, data);
    const auto* const path = dynamic_cast<const ZoScnDataBezier*>(data.Get());
    // Null counts as skipped, and IsActiveData relies on that: its first test keeps the second
    // from following a null reference.
    return !data || (path && path->IsSkipInClient());
}

bool ZoScene::IsActiveData(const Ref<ZoScnData>& data) const
{
    return !SkipSceneData(data) && data->IsDataSet(DatSet);
}

void ZoScene::ResetScnData(std::uint32_t dataSet)
{
    HOOK_VOID(this, dataSet);
    // The active tables have to be empty first, or records of the old data set would stay and
    // block new ones with the same id.
    UnLoadScnData();
    DatSet = dataSet;
    for (std::size_t kind = 0; kind < mLstAllDataMap.size(); ++kind)
    {
        EachOf(mLstAllDataMap[kind],
               [this](const Ref<ZoScnData>& data)
               {
                   if (IsActiveData(data))
                       AddScnData(data, false);
               });
        // A file that is still on its way is read for the new data set when it comes.
        mLoadFlag |= mArrived & 1 << GetLoadFlagByScnDataType(static_cast<ScnDataType>(kind));
    }
    mAreasMan.ResetAreaTree();
    SendCallBack();
}

void ZoScene::UnLoadScnData()
{
    HOOK_VOID(this);
    // Clears the bits from TLF_BEZIER to TLF_CREATURE, both included, and leaves the other load
    // flags as they are.
    for (int part = TLF_BEZIER; part <= TLF_CREATURE; ++part)
        mLoadFlag &= ~(1 << part);
    // Each table is swapped for an empty one before its records unload, so an UnLoad that reaches
    // back into the scene cannot disturb the loop. The records themselves remain in
    // mLstAllDataMap.
    for (ScnDataDict& table : mLstDataMap)
        for (const auto& [id, data] : std::exchange(table, {}))
            data->UnLoad();
}

// Files

bool ZoScene::LoadSceneData(ZoBinaryFile& file, const std::string& pathname)
{
    HOOK(this, file, pathname);
    if (!file.Reader())
        return false;
    try
    {
        // The path decides the kind. A creature file is a row of sections, each led by a 16-bit
        // kind, and is read until no bytes remain, so an empty one succeeds; other files are a
        // single section of their own kind. On failure, records read up to then stay in the
        // tables.
        const ScnDataType type = GetScnDataTypeByPathName(pathname);
        if (type != ScnDataType::SDT_CREATURE)
            return type != ScnDataType::SDT_NUMBER && LoadDataInner(file, type, pathname);
        while (file.Reader() && file.Reader()->Remaining() > 0)
            if (!LoadDataInner(file, static_cast<ScnDataType>(file.Reader()->ReadInt16()), pathname))
                return false; // nobody knows where the next section begins
        return true;
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogException({"LoadSceneData error ", exception.what(), " pathname: ", pathname});
        return false;
    }
}

bool ZoScene::LoadDataInner(ZoBinaryFile& file, ScnDataType type, const std::string& pathname)
{
    HOOK(this, file, type, pathname);
    // A section is a 32-bit version, a 32-bit count and then the records. A count of zero or less
    // reads nothing and succeeds. The callers have already tested the reader.
    const std::uint32_t version = file.Reader()->ReadUInt32();
    for (std::int32_t left = file.Reader()->ReadInt32(); left > 0; --left)
    {
        const Ref<ZoScnData> data = GetCachedScnDataByType(type);
        if (!data || !data->LoadClient(&file, version))
        {
            ZoLogMan::LogError({"LoadSceneData error ", data ? "load data is" : "gettype",
                                " no correct! type: ", engine::EnumName(type), " pathname: ", pathname});
            return false;
        }
        // Every record goes here whatever its data set, since ResetScnData later chooses from this
        // table.
        AddScnData(data, true);
        if (IsActiveData(data))
            AddScnData(data, false);
    }
    return true;
}

bool ZoScene::LoadConvexData(ZoBinaryFile& file, TERRAINDATA_TYPE type)
{
    HOOK(this, file, type);
    if (!file.Reader())
        return false;
    try
    {
        // The header is version, count and, for CONVEX_HULL alone, one more number that gives the
        // form of all shapes in the file. Other types have no such field, and reading it would
        // shift everything after it by four bytes.
        BinaryReader& reader = *file.Reader();
        const std::uint32_t version = reader.ReadUInt32();
        const std::int32_t count = reader.ReadInt32();
        const auto form =
            static_cast<COLLIDE_DATA_FLAG>(type == TERRAINDATA_TYPE::CONVEX_HULL ? reader.ReadInt32() : 0);
        for (std::int32_t i = 0; i < count; ++i)
        {
            const Ref<ZoCollide> shape = GetCachedZoCollide();
            // Set before Load, so the form is known while the shape is being read.
            shape->DataFlag = form;
            if (!shape->Load(&file, version)) // which says why
            {
                GiveBack(shape);
                return false;
            }
            AddTerrData(shape);
        }
        return true;
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogException(exception);
        return false;
    }
}

// Collision shapes

const ZoTerrDataDict* ZoScene::GetTerrDataDict(TERRAINDATA_TYPE type) const
{
    HOOK(this, type);
    return TableOf(mLstTerrData, type);
}

Ref<ZoTerrData> ZoScene::GetTerrData(std::uint32_t id, TERRAINDATA_TYPE type) const
{
    HOOK(this, id, type);
    return Find(mLstTerrData, type, id);
}

bool ZoScene::AddTerrData(const Ref<ZoTerrData>& data)
{
    HOOK(this, data);
    ZoTerrDataDict* const table = data ? TableOf(mLstTerrData, data->TDatType) : nullptr;
    if (!table)
        return false;
    // The newcomer takes the id. If it pushes out an owned shape, that one is entered again
    // elsewhere: with owned A at 5 and a file shape B also 5, B gets 5 and A moves to 4294967295.
    // A displaced shape that is not owned just leaves the table.
    const Ref<ZoTerrData> earlier = std::exchange((*table)[data->ID], data);
    if (earlier && earlier->IsOwned && earlier != data)
        AddOwnedTerrData(earlier); // under another id
    return true;
}

void ZoScene::RemoveTerrData(TERRAINDATA_TYPE type, std::uint32_t id)
{
    HOOK_VOID(this, type, id);
    // This reference keeps the shape alive through UnLoad and the erase.
    const Ref<ZoTerrData> data = Find(mLstTerrData, type, id);
    if (!data)
        return;
    data->UnLoad();
    TableOf(mLstTerrData, type)->erase(id);
}

void ZoScene::AddOwnedTerrData(const Ref<ZoTerrData>& data)
{
    HOOK_VOID(this, data);
    ZoTerrDataDict* const table = data ? TableOf(mLstTerrData, data->TDatType) : nullptr;
    if (!table)
        return;
    // A shape already filed under its own id keeps it. Otherwise the search starts at 4294967295
    // and counts down to the first free id, so the AddTerrData call below displaces nothing and
    // the two methods cannot call each other endlessly.
    if (const auto other = Find(mLstTerrData, data->TDatType, data->ID); other && other != data)
        for (data->ID = ~0u; table->contains(data->ID);) // far from those that files and scripts use
            --data->ID;
    data->IsOwned = true;
    AddTerrData(data);
}

void ZoScene::RemoveOwnedTerrData(const Ref<ZoTerrData>& data)
{
    HOOK_VOID(this, data);
    // Compares the object as well as the id, because another shape may have taken that id since.
    if (data && GetTerrData(data->ID, data->TDatType) == data)
        RemoveTerrData(data->TDatType, data->ID);
}

void ZoScene::GiveBack(const Ref<ZoCollide>& shape)
{
    shape->UnLoad();
    shape->Info = engine::Make<ZoCollideInfo>(); // others may still hold the old one
    mCachedLstZoCollideData.push_back(shape);
}

Ref<ZoCollide> ZoScene::GetCachedZoCollide()
{
    HOOK(this);
    const Ref<ZoCollide> first = TakeFirst(mCachedLstZoCollideData);
    return first ? first : engine::Make<ZoCollide>();
}

// Objects

const ZoScene::ScnObjDict* ZoScene::GetScnObjDict(ScnObjType type) const
{
    HOOK(this, type);
    return TableOf(mLstObjMap, type);
}

Ref<ZoScnObject> ZoScene::GetScnObject(ScnObjType type, std::uint32_t id) const
{
    HOOK(this, type, id);
    return Find(mLstObjMap, type, id);
}

void ZoScene::AddScnObject(const Ref<ZoScnObject>& object)
{
    HOOK_VOID(this, object);
    ScnObjDict* const table = object ? TableOf(mLstObjMap, object->ObjType) : nullptr;
    if (table && !table->try_emplace(object->ID, object).second)
        ZoLogMan::LogMsg({"Scene object id conflict: ", engine::EnumName(object->ObjType), object->ID});
}

void ZoScene::RemoveScnObject(ScnObjType type, std::uint32_t id)
{
    HOOK_VOID(this, type, id);
    const Ref<ZoScnObject> object = Find(mLstObjMap, type, id);
    if (!object)
        return;
    // BeforeUnLoad comes ahead of UnLoad here and in UnLoadScnResource; keep both places in step.
    object->BeforeUnLoad();
    object->UnLoad();
    TableOf(mLstObjMap, type)->erase(id);
}

void ZoScene::UnLoadScnResource()
{
    HOOK_VOID(this);
    for (engine::Ref<engine::Node>* node : {&mRainSplash, &mStaticBuilding, &mDynamicBuilding, &mLight, &mEffect,
                                            &mTree, &mGrass, &mWater, &mLowQuality, &mLowQualityDynamic})
        *node = nullptr;
    mTerrain.UnLoad();
    mCollisioinMan.UnLoad();
    // Clearing mSky lets InitSky build a new sky for the next scene, while the local reference
    // holds the old one until it has unloaded.
    if (const Ref<ZoSky> sky = std::exchange(mSky, nullptr))
        sky->UnLoadSky();
    mGrassMan->Unload();
    mDetourMan.UnLoadNavMesh();
    mAreasMan.UnLoad();
    mLightMan->UnLoad();
    mBezierEffectMan.UnLoad();
    WithdrawRequests();

    // The loop runs over the swapped-out contents, so owned shapes can go back into the live table
    // meanwhile. Convex hulls go to the spare list that GetCachedZoCollide draws on.
    for (ZoTerrDataDict& table : mLstTerrData)
        for (const auto& [id, data] : std::exchange(table, {}))
        {
            if (data->IsOwned)
                table.emplace(id, data);
            else if (data->TDatType == TERRAINDATA_TYPE::CONVEX_HULL)
                GiveBack(engine::Cast<ZoCollide>(data));
            else
                data->UnLoad();
        }
    for (ScnObjDict& table : mLstObjMap)
        for (const auto& [id, object] : std::exchange(table, {}))
        {
            object->BeforeUnLoad();
            object->UnLoad();
        }
    mMaterials.PutBack();
    // Reset comes before a record joins the spare list, so the next load gets it cleared.
    // mLstDataMap is not touched here; UnLoadScnData empties that.
    for (std::size_t type = 0; type < mLstAllDataMap.size(); ++type)
        for (const auto& [id, data] : std::exchange(mLstAllDataMap[type], {}))
        {
            data->Reset();
            mCachedLstDataMap[type].push_back(data);
        }
    mAreaSounds.Clear();
    // With no file counted as arrived, ResetScnData sets no load flags for the old scene.
    mArrived = 0;
}
