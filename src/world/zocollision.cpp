/*
 * Sends boxes and points through the world and finds what they meet first, the ground's height map
 * or an object. Sweep fills the shared EnvTraceInfo and passes it to CollideWithEnv, which asks
 * the height map, then the objects, and keeps the nearer hit. The traces for scripts turn that
 * result into positions. It lies in static data, so it must be read before another sweep
 * overwrites it.
 */
#include "world/zocollision.h"

#include "camera/zocamera.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/renderstate.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"
#include "world/geometry/convexdata.h"
#include "world/terrain/zoterrain.h"
#include "world/zocollisioinman.h"

#include <algorithm>

using engine::vec3;

void ZoCollision::CollisionMap(ZoCollisioinMan& map)
{
    sCollisionMap = map.GetWatch();
}

void ZoCollision::Terrain(ZoTerrain& terrain)
{
    sTerrain = terrain.GetWatch();
}

bool ZoCollision::Sweep(const vec3& start, const vec3& ext, const vec3& delta, std::uint32_t checkFlag)
{
    EnvTraceInfo& env = sEnvTraceInfo;
    env.Start = start;
    env.Extent = ext;
    env.Delta = delta;
    // The ground is met by one point, the middle of the box's underside: start.y 10 and ext.y 0.9
    // give 9.1. Objects are tested with the full extent.
    env.TerStart = start - vec3(0, ext.y, 0);
    env.CheckFlag = checkFlag;
    return CollideWithEnv(env);
}

bool ZoCollision::CollideWithEnv(EnvTraceInfo& info)
{
    HOOK(info);
    info.Fraction = 1;
    info.StartSolid = false;
    info.ClsFlag = 0;
    info.HitEnv = HIT_ENVTYPE::HIT_NULL;

    float fraction = 0;
    vec3 normal;
    bool startSolid = false;
    const bool onGround = CollideWithHMap(info.TerStart, info.Delta, fraction, normal, startSolid);
    if (onGround)
    {
        info.Fraction = fraction;
        info.HitNormal = normal;
        info.HitEnv = HIT_ENVTYPE::HIT_HMAP;
        info.StartSolid = startSolid;
    }

    BrushTraceInfo& brushes = sBrushTraceInfo;
    brushes.Init(info.Start, info.Delta, info.Extent, info.CheckFlag, false);
    // An object wins only when it is strictly nearer. With the ground at 0.5, an object at 0.5
    // leaves the ground's result in place, and one at 0.3 replaces it.
    if (!AABBCollideWithBrush(brushes) || (onGround && brushes.Fraction >= fraction))
        return onGround;
    info.Fraction = std::clamp(brushes.Fraction, 0.0f, 1.0f);
    info.HitEnv = HIT_ENVTYPE::HIT_BRUSH;
    info.StartSolid = brushes.StartSolid;
    info.ClsFlag = brushes.HitFlags;
    // A sweep that began inside an object takes no normal from it: HitNormal then keeps what it
    // held, from the ground or from an earlier sweep.
    if (!brushes.StartSolid)
        info.HitNormal = brushes.ClipPlane->Normal();
    return true;
}

bool ZoCollision::CollideWithHMap(const vec3& start, const vec3& delta, float& fraction, vec3& hitnormal,
                                  bool& startsolid)
{
    HOOK(start, delta, fraction, hitnormal, startsolid);
    fraction = 0;
    hitnormal = vec3(0);
    startsolid = false;
    ZoCollideHMap* map = GetCollideHMap();
    if (!map || !map->IsLoaded())
        return false;
    // GetPosHeight also writes the normal, so a start below the ground returns with one and with
    // fraction 0. The tolerance lets a point that rests on the ground go on to Trace, even if the
    // ground is 0.00005 above it.
    startsolid = map->GetPosHeight(start, hitnormal) > start.y + DIST_EPSILON;
    return startsolid || map->Trace(start, delta, fraction, hitnormal);
}

bool ZoCollision::AABBCollideWithBrush(BrushTraceInfo& pInfo)
{
    HOOK(pInfo);
    return sCollisionMap && sCollisionMap->object &&
           static_cast<ZoCollisioinMan*>(sCollisionMap->object)->BrushTrace(pInfo);
}

ZoCollideHMap* ZoCollision::GetCollideHMap()
{
    HOOK();
    return sTerrain && sTerrain->object ? &static_cast<ZoTerrain*>(sTerrain->object)->CollideHMap() : nullptr;
}

bool ZoCollision::AABBTrace(const vec3& center, const vec3& ext, const vec3& delta, vec3& end, float& fraction)
{
    HOOK(center, ext, delta, end, fraction);
    const bool hit = Sweep(center, ext, delta, ConvexData::CHFLAG_SKIP_MOVETRACE);
    fraction = sEnvTraceInfo.StartSolid ? 0 : sEnvTraceInfo.Fraction;
    end = center + delta * fraction;
    return hit;
}

bool ZoCollision::CameraTrace(const vec3& start, const vec3& delta, float& endX, float& endY, float& endZ,
                              float& fraction)
{
    HOOK(start, delta, endX, endY, endZ, fraction);
    const bool hit = Sweep(start, vec3(CAMERA_SIZE), delta, ConvexData::CHFLAG_SKIP_CAMTRACE);
    const EnvTraceInfo& env = sEnvTraceInfo;
    const bool atGround = hit && env.HitEnv == HIT_ENVTYPE::HIT_HMAP;
    vec3 end(endX, endY, endZ);
    const float approach = -glm::dot(env.HitNormal, delta);
    if (!atGround || approach > 0)
    {
        fraction = env.StartSolid ? 0 : env.Fraction;
        if (atGround) // back along the way until it is as far from the ground as from anything else
        {
            // The slope is the sine of the angle between way and ground, so a gap of 0.2 takes 0.2
            // / slope metres of the way. Straight down over 4 metres, the fraction shrinks by 0.2
            // / 1 / 4 = 0.05. The lower limit of 0.1 keeps the retreat on a flat approach to 2
            // metres.
            const float length = glm::length(delta), slope = std::max(approach / length, 0.1f);
            fraction = std::max(fraction - CAMERA_SIZE / slope / length, 0.0f);
        }
        end = start + delta * fraction;
    }
    // This also runs when the branch above was skipped: `end` then holds the caller's values, and
    // its height may still be raised. A ground hit implies a height map, so the pointer needs no
    // test.
    if (vec3 normal; atGround)
        end.y = std::max(end.y, GetCollideHMap()->GetPosHeight(end, normal) + CAMERA_SIZE);
    endX = end.x, endY = end.y, endZ = end.z;
    return hit;
}

bool ZoCollision::AnimCameraTrace(const vec3& start, const vec3& delta, vec3& end)
{
    HOOK(start, delta, end);
    const vec3 size(CAMERA_SIZE), rise(0, 0.9f, 0);
    Sweep(start + rise, size, -rise, ConvexData::CHFLAG_SKIP_CAMTRACE);
    // Stopped after a quarter of the descent, the way begins 0.675 above `start`; unhindered, at
    // `start` itself. The next Sweep overwrites this fraction, so it has to be used first.
    const vec3 from = start + rise * (1 - sEnvTraceInfo.Fraction); // on top of what lies in between
    const vec3 way = start + delta - from;
    const bool hit = Sweep(from, size, way, ConvexData::CHFLAG_SKIP_CAMTRACE);
    end = from + way * sEnvTraceInfo.Fraction;
    return hit;
}

bool ZoCollision::VertAABBTrace(const vec3& center, const vec3& ext, vec3& hitpos, vec3& normal)
{
    HOOK(center, ext, hitpos, normal);
    vec3 surface(0);
    GetHMapInfo(center, surface, normal);
    GroundTraceInfo& ground = sGndTraceInfo;
    ground.Start = center;
    ground.Extent = ext;
    // Reaches half a metre below the ground under the centre: centre 10, half height 1 and ground
    // 4 give 5.5.
    ground.DeltaY = std::min(center.y - ext.y - surface.y + 0.5f, 1000.0f);
    // The order matters: for a box that starts inside something, Support is not written and still
    // tells of an earlier call.
    const bool found = RetrieveSupportPlane(ground) && ground.Support;
    hitpos = found ? ground.End() : surface + vec3(0, ext.y + 0.0001f, 0);
    normal = found ? ground.HitNormal : vec3(0);
    return found;
}

bool ZoCollision::GetHMapInfo(const vec3& pos, vec3& surface, vec3& normal)
{
    HOOK(pos, surface, normal);
    ZoCollideHMap* map = GetCollideHMap();
    if (map)
        surface = {pos.x, map->GetPosHeight(pos, normal), pos.z};
    return map;
}

void ZoCollision::SetRolePos(const vec3& pos)
{
    HOOK_VOID(pos);
    if (const engine::Camera* camera = ZoEngineRoot::ZoCamera() ? ZoEngineRoot::ZoCamera()->MainCamera() : nullptr)
        engine::RenderState::values.Vector("_CenterPos", engine::vec4(camera->WorldToViewport(pos), 1));
}
