/*
 * Loads scenes and answers questions about collision, regions, paths and creatures, turning the
 * results into script tables where scripts need them. The region query relies on two statics that
 * outlive a call: the check set beforehand and the table last handed out. ReleaseLuaReferences
 * lets go of both.
 */
#include "frame/zoengineutil.h"

#include "engine/assets/textasset.h"
#include "frame/brascutil.h"
#include "frame/zoengineroot.h"
#include "resources/zoresourceman.h"
#include "scene/data/zoscndatadynamicobj.h"
#include "scene/data/zoscndataregion.h"
#include "scene/zoscene.h"
#include "script/hook.h"
#include "world/collision/zocollide.h"
#include "world/collision/zoconvexsavetool.h"

// The check handed to each region query. It stays in force until it is replaced or
// ReleaseLuaReferences clears it.
ZoScnDataRegion::RegionEventReqCheck ZoEngineUtil::msEventReq;

void ZoEngineUtil::LoadScene(const std::string& scenepathname, std::uint32_t dataset, bool resetdata, bool skipgc)
{
    HOOK_VOID(scenepathname, dataset, resetdata, skipgc);
    ScnLoadParam param(scenepathname);
    param.DataSet = dataset;
    param.SkipGC = skipgc;
    param.LoadAsync = resetdata ? LOAD_ASYNC::ASYNC : LOAD_ASYNC::SYNC;
    // The flag picks both the method and the mode: true loads the scene data asynchronously
    // through the caching path, false loads the scene synchronously.
    if (resetdata)
        ZoEngineRoot::Scene()->LoadScnDataAndCache(param);
    else
        ZoEngineRoot::Scene()->LoadScene(param);
}

void ZoEngineUtil::ResetCollisionMap()
{
    HOOK_VOID();
    ZoEngineRoot::Scene()->CollisioinMan().ResetCollisionMap();
}

engine::Ref<ZoDynCollideData> ZoEngineUtil::GetCollideDataByID(std::uint32_t id)
{
    HOOK(id);
    const ZoScene& scene = *ZoEngineRoot::Scene();
    // The lookup takes two steps: the id leads to the dynamic object's scene data, and its
    // ConvexKey leads to the collision shape.
    const auto object = engine::Cast<ZoScnDataDynamicObj>(scene.GetScnData(ScnDataType::SDT_DYNOBJ, id));
    if (!object)
        return nullptr;
    return engine::Cast<ZoDynCollideData>(scene.GetTerrData(object->ConvexKey, TERRAINDATA_TYPE::DYN_CONVEX_DATA));
}

engine::Ref<ZoDynCollideData> ZoEngineUtil::LoadCollideFromConvexObj(const std::string& name,
                                                                     const engine::Ref<engine::Object>& obj)
{
    HOOK(name, obj);
    auto shape = engine::Make<ZoDynCollideData>();
    const auto text = engine::Cast<engine::TextAsset>(obj);
    // An object that is not a text asset and a text that cannot be read as a shape end alike, with
    // a null result.
    if (!text || !ZoConvexSaveTool::LoadCollide(engine::AsBytes(text->Text()), shape))
        shape = nullptr;
    // The asset is released by name on success and on failure, so the caller should not count on
    // obj staying loaded afterwards.
    ZoEngineRoot::ResMgr()->ReleaseAsset(name);
    return shape;
}

void ZoEngineUtil::SetBuildPosInRegionsReqCheck(const ZoScnDataRegion::RegionEventReqCheck& eventreq)
{
    HOOK_VOID(eventreq);
    msEventReq = eventreq;
}

int ZoEngineUtil::BuildPosInRegions(const engine::vec3& pos, int& onlyRegion, script::Table& regions)
{
    HOOK(pos, onlyRegion, regions);
    static std::vector<std::uint32_t> spare; // scripts ask many times a second, and their check may ask again
    // Takes the buffer out of the static for the length of the call. A nested query from the check
    // then finds an empty vector there and cannot overwrite the list in use here.
    std::vector<std::uint32_t> found = std::exchange(spare, {});
    if (ZoScene* scene = ZoEngineRoot::Scene())
        scene->BuildPosInRegions(pos, found, msEventReq);
    // The region goes straight into onlyRegion when there is exactly one, and no table is built.
    // Finding {7} gives 7, a null table and a count of 1; finding {7, 9} gives -1, a table and a
    // count of 2.
    onlyRegion = found.size() == 1 ? static_cast<int>(found.front()) : -1;
    regions = nullptr;
    // The previous table is passed to the conversion and the result is kept for next time, so a
    // table handed out earlier may be used again.
    if (found.size() > 1)
        regions = msCachedPosLuaTable = BrascUtil::ConvertListBrascTable(found, msCachedPosLuaTable);
    const int count = static_cast<int>(found.size());
    spare = std::move(found);
    return count;
}

script::Table ZoEngineUtil::FindStraightPath(IDetourSender* sender, const engine::vec3& start, const engine::vec3& end)
{
    HOOK(sender, start, end);
    std::vector<engine::vec3> corners;
    ZoScene* scene = ZoEngineRoot::Scene();
    // Null covers both a missing scene and a path that was not found.
    if (!scene || !scene->FindStraightPath(sender, start, end, corners))
        return nullptr;
    return BrascUtil::ConvertListBrascTable(corners);
}

script::Table ZoEngineUtil::GetCreatureDic()
{
    HOOK();
    const ZoScene* scene = ZoEngineRoot::Scene();
    return scene ? BrascUtil::ConvertDictionaryBrascTable(scene->GetCreatureDic()) : nullptr;
}

void ZoEngineUtil::ReleaseLuaReferences()
{
    HOOK_VOID();
    msCachedPosLuaTable.Dispose();
    msEventReq = nullptr;
}
