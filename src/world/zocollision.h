#pragma once

#include "world/collision/brushtraceinfo.h"
#include "world/collision/envtraceinfo.h"
#include "world/collision/movetraceinfo.h"

#include <array>
#include <string>

struct HostMoveCD;
class ZoCollideHMap;
class ZoCollisioinMan;
class ZoTerrain;

/// Moves the player's character along the ground and sweeps boxes through the world. Its records are shared: the calls
/// belong to the main thread and never overlap.
class ZoCollision
{
public:
    using vec3 = engine::vec3;

    static constexpr float TRACE_STEP_HEIGHT = 3;
    static constexpr float MOVE_STEP_HEIGHT = 0.5f;
    static constexpr float STAY_SLOP_MIN_Y = 0.707f;
    static constexpr float AIR_MAX_SPEED = 4;
    static constexpr float CLIMB_SPEED_RATIO = 0.2f; // what a steep plane leaves of the speed in the air
    static constexpr float DIST_EPSILON = 0.0001f;
    static constexpr float SQR_DIST_EPSILON = 1e-8f;
    static constexpr float VELOCITY_EPSILON = 0.0001f; // squared
    static constexpr float NORMAL_EPSILON = 0.01f;
    static constexpr float FRACTION_EPSILON = 0.001f;
    static constexpr int MAX_TRY_MOVE = 2;
    static constexpr float CAMERA_SIZE = 0.2f;
    /// The cosine of 105 degrees: a slide that turns further stops.
    static constexpr float DTP_LIMIT = -0.258819f;

    // What sweeps run against, as long as it is there. The scene hands both over.
    static void CollisionMap(ZoCollisioinMan& map);
    static void Terrain(ZoTerrain& terrain);

    // Movement: zocollisionmove.cpp. The host's is the whole of it, once a frame; the others are its steps.
    static void HostGroundMove(HostMoveCD& move);
    static void FullGroundMove(MoveTraceInfo& mv);
    static void WalkMove(MoveTraceInfo& mv);
    static void JumpFallMove(MoveTraceInfo& mv);
    static void StepUpMove(MoveTraceInfo& mv);
    static void TrySlideMove(MoveTraceInfo& mv);
    static void Accelerate(const vec3& wishdir, float wishspeed, float accel, float t, vec3& vel);
    static void AirAccelerate(const vec3& wishdir, float wishspeed, float accel, float t, vec3& vel);
    static void ClipVelocity(const vec3& velin, const vec3& normal, float bounce, float wishspeedh, vec3& velout);
    /// False when the box starts inside something; otherwise gtrc.Support tells whether something holds it.
    static bool RetrieveSupportPlane(GroundTraceInfo& gtrc);
    /// Whether a steep face lower than a step can be walked over.
    static bool CheckLowSteepSlope(MoveTraceInfo& mv, const vec3& start, const vec3& slopnormal);

    // Sweeps.
    static bool CollideWithEnv(EnvTraceInfo& info);
    /// A point against the ground.
    static bool CollideWithHMap(const vec3& start, const vec3& delta, float& fraction, vec3& hitnormal,
                                bool& startsolid);
    /// The caller has begun the sweep with Init.
    static bool AABBCollideWithBrush(BrushTraceInfo& pInfo);
    /// None without a terrain.
    static ZoCollideHMap* GetCollideHMap();

    // Traces for scripts.
    static bool AABBTrace(const vec3& center, const vec3& ext, const vec3& delta, vec3& end, float& fraction);
    /// Keeps clear of the ground. The end and the fraction stay as they are when the camera leaves ground that it
    /// touches.
    static bool CameraTrace(const vec3& start, const vec3& delta, float& endX, float& endY, float& endZ,
                            float& fraction);
    static bool AnimCameraTrace(const vec3& start, const vec3& delta, vec3& end);
    /// Drops a box onto what lies below.
    static bool VertAABBTrace(const vec3& center, const vec3& ext, vec3& hitpos, vec3& normal);
    /// The ground at a position. False, and nothing written, without a terrain.
    static bool GetHMapInfo(const vec3& pos, vec3& surface, vec3& normal);
    /// Tells the shaders where on the screen the player's character is.
    static void SetRolePos(const vec3& pos);

    // The latest move, step by step, while switched on.
    static bool MoveLog() { return sMoveLog; }
    static void MoveLog(bool on) { sMoveLog = on; }
    static void AddMoveLogMsg(const std::string& logMsg);
    static void ClearMoveLogMsg();
    static std::string GetMoveLogMsg();

private:
    static bool Sweep(const vec3& start, const vec3& ext, const vec3& delta, std::uint32_t checkFlag);
    static bool MoveSweep(const MoveTraceInfo& mv, const vec3& start, const vec3& delta);
    static bool Deflect(MoveTraceInfo& mv, const vec3& entry, int planes, int tries);
    static void ApplyGravity(MoveTraceInfo& mv);

    static inline engine::Ref<engine::Watched::Watch> sCollisionMap, sTerrain;
    static inline EnvTraceInfo sEnvTraceInfo;
    static inline BrushTraceInfo sBrushTraceInfo;
    static inline GroundTraceInfo sGndTraceInfo;
    static inline MoveTraceInfo sMoveTraceInfo;
    static inline std::array<vec3, 3> sPlaneNormals{}; // those that the slide has met
    static inline bool sMoveLog = false;
    static inline std::string sMoveLogMsg;
};
