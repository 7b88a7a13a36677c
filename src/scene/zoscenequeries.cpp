/*
 * Answers questions about places in the scene: ground height, ray hits, paths, regions and areas.
 * Most of the work is passed to the terrain, collision, path and area managers, and the code here
 * adds the fallbacks and filters. Area lookups do more than answer, since GetAreaTraceInfo also
 * starts and stops area sounds according to the id last given to SetEnvSoundID. Regions and area
 * sounds are read from the active tables in mLstDataMap, so they follow the current data set.
 */
#include "scene/zoscene.h"

#include "audio/zoaudioman.h"
#include "diagnostics/zologman.h"
#include "engine/core/time.h"
#include "frame/zoengineroot.h"
#include "scene/data/zoscndataarea.h"
#include "script/hook.h"
#include "world/collision/zoraytrace.h"

using engine::vec3;

// Ground and collision

float ZoScene::GetGroundHeight(const vec3& pos)
{
    HOOK(this, pos);
    vec3 normal;
    // Without ground the point's own height comes back, so (3, 12, 5) gives 12 and the caller
    // stays where it is.
    return HasGround() ? mTerrain.GetPosHeight(pos, normal) : pos.y;
}

float ZoScene::GetGroundHeight(const vec3& pos, vec3& normal)
{
    HOOK(this, pos, normal);
    // Set first, so the caller has an upright normal even when there is no ground to ask.
    normal = {0, 1, 0};
    return HasGround() ? mTerrain.GetPosHeight(pos, normal) : pos.y;
}

float ZoScene::GetGroundHeightFloat3(float x, float y, float z)
{
    HOOK(this, x, y, z);
    return GetGroundHeight({x, y, z});
}

bool ZoScene::RayTraceTerrain(ZoRayTrace& trace)
{
    HOOK(this, trace);
    // A trace needs a result object to write to, so a null traceRt counts as no hit. The length of
    // the ray is carried by the vector: direction (0, -1, 0) with traceDist 50 becomes (0, -50,
    // 0). The kind of thing hit is stamped just after a hit, so a miss leaves hitEntity alone
    // here.
    if (!trace.traceRt ||
        !mTerrain.RayTraceTerrain(trace.ray.Origin(), trace.ray.Direction() * trace.traceDist, 1, trace))
        return false;
    trace.traceRt->hitEntity = ESENT_TYPE::ESENT_TERRAIN;
    return true;
}

bool ZoScene::RayTraceSceneObj(ZoRayTrace& trace)
{
    HOOK(this, trace);
    if (!trace.traceRt || !mCollisioinMan.RayTrace(trace.ray.Origin(), trace.ray.Direction() * trace.traceDist, trace))
        return false;
    trace.traceRt->hitEntity = ESENT_TYPE::ESENT_SCENEOBJ;
    return true;
}

bool ZoScene::IsPointInBrush(const vec3& point, float offset)
{
    HOOK(this, point, offset);
    return mCollisioinMan.PointInBrush(point, offset);
}

// Ways

void ZoScene::GetNavPoints(std::vector<std::vector<vec3>>& points, bool flag)
{
    HOOK_VOID(this, points, flag);
    mDetourMan.GetNavPoints(points, flag);
}

bool ZoScene::FindStraightPath(IDetourSender* sender, const vec3& start, const vec3& end, std::vector<vec3>& path)
{
    HOOK(this, sender, start, end, path);
    // Any result other than DT_SUCCESS is false, so callers cannot tell the reasons for failure
    // apart.
    return mDetourMan.FindStraightPath(sender, start, end, path) == ZoDetourMan::DT_SUCCESS;
}

bool ZoScene::CheckPass(IDetourSender* sender, const vec3& start, const vec3& end)
{
    HOOK(this, sender, start, end);
    return mDetourMan.CheckPass(sender, start, end);
}

// Regions

void ZoScene::ResetValidDynRegion()
{
    HOOK_VOID(this);
    // After this, regions with a controller are left out of BuildPosInRegions until
    // SetDynRegionValid names them again.
    mDictValidDynRegion.clear();
}

bool ZoScene::IsDynRegionValid(std::uint32_t id) const
{
    HOOK(this, id);
    return mDictValidDynRegion.contains(id);
}

void ZoScene::SetDynRegionValid(std::uint32_t id, bool valid)
{
    HOOK_VOID(this, id, valid);
    // The set holds just the valid ids, so repeating a call with the same arguments changes
    // nothing.
    if (valid)
        mDictValidDynRegion.insert(id);
    else
        mDictValidDynRegion.erase(id);
}

void ZoScene::BuildPosInRegions(const vec3& pos, std::vector<std::uint32_t>& ids,
                                const ZoScnDataRegion::RegionEventReqCheck& check)
{
    HOOK_VOID(this, pos, ids, check);
    // Results of an earlier call must not mix with the new ones.
    ids.clear();
    const auto accepts = check; // it may put another in its place
    EachOf(mLstDataMap[static_cast<std::size_t>(ScnDataType::SDT_REGION)],
           [&](const engine::Ref<ZoScnData>& data)
           {
               const auto region = engine::Cast<ZoScnDataRegion>(data);
               const std::uint32_t id = data->ID;
               // A region with ControllerID 0 needs no permission; with any other, its own id must
               // be in mDictValidDynRegion. Region 12 with controller 3 is thus reported only
               // after SetDynRegionValid(12, true). The caller's check stands last, so it runs
               // just for regions that contain the point.
               if (region && !region->IsControlledBySequencer && (region->ControllerID == 0 || IsDynRegionValid(id)) &&
                   region->IsPointIn(pos) && (!accepts || accepts(region)))
                   ids.push_back(id);
           });
}

// Areas

AreaTraceInfo ZoScene::GetAreaTraceInfo(const vec3& pos, std::int32_t milliseconds)
{
    HOOK(this, pos, milliseconds);
    const AreaTraceInfoSet& areas = mAreasMan.IsPointInArea(pos);
    // Copied before the sounds are handled, so nothing they set off can change the answer.
    const AreaTraceInfo found = areas.ShadowOrWater;
    // The try sits inside the loop, so one faulty area does not keep the rest from being handled.
    for (std::size_t i = 0; i < areas.Audios.size(); ++i)
        try
        {
            const auto audio = engine::Cast<ZoSAEAudio>(areas.Audios[i].CurEvent);
            // With a current id of 2, an audio listing 1 and 2 is played, one listing just 3 is
            // stopped, and one with an empty list is logged as an error.
            if (audio && audio->ContainsDataID(mCurSoundDataID))
                PlayAreaSounds(audio, milliseconds);
            else if (!audio || audio->GetDataIDs().empty())
                ZoLogMan::LogError("ZoScene.GetAreaTraceInfo() audio dataset number error!!");
            else
                StopAreaSound(audio);
        }
        catch (const std::exception& exception)
        {
            ZoLogMan::LogError({"ZoScene.GetAreaTraceInfo() audio dataset id error!!\n", exception.what()});
        }
    return found;
}

void ZoScene::GetAreaTraceInfoByPos(const vec3& pos, std::int32_t milliseconds, bool& inShadow, bool& inWater,
                                    std::string& effectPath, float& coolOnMove, float& coolOnStand, bool& playOnStand,
                                    bool& usePersonHeight, float& waterHeight)
{
    HOOK_VOID(this, pos, milliseconds, inShadow, inWater, effectPath, coolOnMove, coolOnStand, playOnStand,
              usePersonHeight, waterHeight);
    // A single lookup serves all the results, and it steers the area sounds too, so calling this
    // has the same side effects as GetAreaTraceInfo.
    const AreaTraceInfo area = GetAreaTraceInfo(pos, milliseconds);
    inShadow = area.IsInArea(static_cast<std::int32_t>(AREA_TYPE::TYPE_SHADOW));
    inWater = area.IsInArea(static_cast<std::int32_t>(AREA_TYPE::TYPE_WATER));
    effectPath = area.EffectPath();
    coolOnMove = area.CoolOnMove();
    coolOnStand = area.CoolOnStand();
    playOnStand = area.PlayOnStand();
    usePersonHeight = area.UsePersonHeight();
    waterHeight = area.WaterHeight;
}

void ZoScene::SetEnvSoundID(std::int32_t id)
{
    HOOK_VOID(this, id);
    // Starts and stops nothing by itself; the next GetAreaTraceInfo acts on it.
    mCurSoundDataID = id;
}

void ZoScene::PlayAreaSounds(ZoSAEAudio* event, std::int32_t milliseconds)
{
    HOOK_VOID(this, event, milliseconds);
    // Requests are dropped until SinceSceneLoad reaches 1. The cast comes before the division
    // because whole numbers would lose short steps: 16 milliseconds must become 0.016, not 0.
    if (event && engine::Time::SinceSceneLoad() >= 1)
        mAreaSounds.Play(*event, static_cast<float>(milliseconds) / 1000);
}

void ZoScene::StopAreaSound(ZoSAEAudio* event)
{
    HOOK_VOID(this, event);
    if (event)
        mAreaSounds.Stop(*event);
}

void ZoScene::OnLeaveArea(ZoScnDataArea* area)
{
    HOOK_VOID(this, area);
    if (area && area->RegionType == AREA_TYPE::TYPE_AUDIO)
        StopAreaSound(engine::Cast<ZoSAEAudio>(area->CurEvent));
}

void ZoScene::UnLoadAreaSound()
{
    HOOK_VOID(this);
    // Goes by the active area records, so it has to run before UnLoadScnData empties them;
    // afterwards it would find nothing to silence. Areas without an audio event are passed over.
    EachOf(mLstDataMap[static_cast<std::size_t>(ScnDataType::SDT_AREA)],
           [](const engine::Ref<ZoScnData>& data)
           {
               const auto area = engine::Cast<ZoScnDataArea>(data);
               if (const auto audio = area ? engine::Cast<ZoSAEAudio>(area->CurEvent) : nullptr)
                   AreaSounds::Silence(audio->AudioPath);
           });
}

void ZoScene::SetFootStep(std::int32_t id)
{
    // The id is kept by the audio manager and not by this scene; without a manager the call does
    // nothing.
    if (ZoAudioMan* const sounds = ZoEngineRoot::SoundMan())
        sounds->SpecialFootStepId = id;
}
