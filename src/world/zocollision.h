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

/// Moves the player's character along the ground and sweeps boxes through the world. Only the main thread may call it,
/// one call at a time, since the calls share their working data.
class ZoCollision
{
public:
    using vec3 = engine::vec3;

    static constexpr float TRACE_STEP_HEIGHT = 3;
    static constexpr float MOVE_STEP_HEIGHT = 0.5f;
    static constexpr float STAY_SLOP_MIN_Y = 0.707f;
    static constexpr float AIR_MAX_SPEED = 4;
    /// The part of its speed that somebody in the air keeps on a steep face.
    static constexpr float CLIMB_SPEED_RATIO = 0.2f;
    static constexpr float DIST_EPSILON = 0.0001f;
    static constexpr float SQR_DIST_EPSILON = 1e-8f;
    static constexpr float VELOCITY_EPSILON = 0.0001f; // of the squared speed
    static constexpr float NORMAL_EPSILON = 0.01f;
    static constexpr float FRACTION_EPSILON = 0.001f;
    static constexpr int MAX_TRY_MOVE = 2;
    static constexpr float CAMERA_SIZE = 0.2f;
    /// The cosine of 105 degrees: a slide that turns further stops.
    static constexpr float DTP_LIMIT = -0.258819f;

    // The scene hands over what sweeps can hit. Both are forgotten by themselves when they are destroyed.
    static void CollisionMap(ZoCollisioinMan& map);
    static void Terrain(ZoTerrain& terrain);

    // Movement: zocollisionmove.cpp
    /// Moves the player's character for one frame. The operations below are its steps.
    static void HostGroundMove(HostMoveCD& move);
    /// Moves a box over the ground for one frame: it walks, jumps or falls, slides along walls and climbs steps.
    static void FullGroundMove(MoveTraceInfo& mv);
    static void WalkMove(MoveTraceInfo& mv);
    static void JumpFallMove(MoveTraceInfo& mv);
    static void StepUpMove(MoveTraceInfo& mv);
    static void TrySlideMove(MoveTraceInfo& mv);
    static void Accelerate(const vec3& wishdir, float wishspeed, float accel, float t, vec3& vel);
    static void AirAccelerate(const vec3& wishdir, float wishspeed, float accel, float t, vec3& vel);
    static void ClipVelocity(const vec3& velin, const vec3& normal, float bounce, float wishspeedh, vec3& velout);
    /// Looks for what holds a box from below. False when the box starts inside something; otherwise gtrc.Support tells
    /// whether something holds it.
    static bool RetrieveSupportPlane(GroundTraceInfo& gtrc);
    /// Whether a steep face can be walked over because it is lower than a step.
    static bool CheckLowSteepSlope(MoveTraceInfo& mv, const vec3& start, const vec3& slopnormal);

    // Sweeps
    /// Moves a box through the world and finds what it hits first, ground or object. True for a hit; `info` holds it.
    static bool CollideWithEnv(EnvTraceInfo& info);
    /// Moves a point and finds where it meets the ground.
    static bool CollideWithHMap(const vec3& start, const vec3& delta, float& fraction, vec3& hitnormal,
                                bool& startsolid);
    /// Finds what a sweep hits of the objects. The caller has called BrushTraceInfo.Init for it.
    static bool AABBCollideWithBrush(BrushTraceInfo& pInfo);
    /// The height map of the ground; null without a terrain.
    static ZoCollideHMap* GetCollideHMap();

    // Traces for scripts
    /// Moves a box with these half sizes. True when it hits something. `end` is where its centre gets to, `fraction`
    /// how much of the way that is.
    static bool AABBTrace(const vec3& center, const vec3& ext, const vec3& delta, vec3& end, float& fraction);
    /// Moves the camera and finds how far it gets, clear of the ground and of objects. True when something stops it.
    /// End and fraction stay as they are when the camera moves away from ground that it touches.
    static bool CameraTrace(const vec3& start, const vec3& delta, float& endX, float& endY, float& endZ,
                            float& fraction);
    /// Moves the camera of an animation and gives where it gets to, clear of the ground and of objects. True when
    /// something stops it. When something lies up to 0.9 metres above `start`, the way begins on top of it.
    static bool AnimCameraTrace(const vec3& start, const vec3& delta, vec3& end);
    /// Drops a box with these half sizes. `hitpos` is where its centre comes to rest, `normal` that of what holds it.
    /// False when the box starts inside something or falls more than 1000 metres; `hitpos` then stands on the ground of
    /// the height map.
    static bool VertAABBTrace(const vec3& center, const vec3& ext, vec3& hitpos, vec3& normal);
    /// The point of the ground below or above a position, and its normal. False, and no change, without a terrain.
    static bool GetHMapInfo(const vec3& pos, vec3& surface, vec3& normal);
    /// Tells the shaders where on the screen the player's character is.
    static void SetRolePos(const vec3& pos);

    // A log of the latest move, step by step. It is only written while MoveLog is true.
    static bool MoveLog() { return sMoveLog; }
    static void MoveLog(bool on) { sMoveLog = on; }
    static void AddMoveLogMsg(const std::string& logMsg);
    static void ClearMoveLogMsg();
    static std::string GetMoveLogMsg();

private:
    static bool Sweep(const vec3& start, const vec3& ext, const vec3& delta, std::uint32_t checkFlag);
    static bool MoveSweep(const MoveTraceInfo& mv, const vec3& start, const vec3& delta);
    static bool Deflect(MoveTraceInfo& mv, const vec3& entry, int planes, int tries);
    static void StepOutOfWedge(MoveTraceInfo& mv, const vec3& origin, const vec3& velocity);
    static void ApplyGravity(MoveTraceInfo& mv);

    static inline engine::Ref<engine::Watched::Watch> sCollisionMap, sTerrain;
    static inline EnvTraceInfo sEnvTraceInfo;
    static inline BrushTraceInfo sBrushTraceInfo;
    static inline GroundTraceInfo sGndTraceInfo;
    static inline MoveTraceInfo sMoveTraceInfo;
    static inline std::array<vec3, 3> sPlaneNormals{}; // the planes that the current slide has met
    static inline bool sMoveLog = false;
    static inline std::string sMoveLogMsg;
};
