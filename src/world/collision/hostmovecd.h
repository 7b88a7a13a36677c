#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"

/// One frame's move of the player's character: what scripts ask, and what comes of it.
struct HostMoveCD : engine::Counted
{
    // Asked.
    engine::vec3 Extents{0};
    engine::vec3 VelDirH{0}; // the wished direction
    float Speed = 0;
    float TimeSec = 0;
    float Gravity = 9.81f;
    float SlopeThresh = 0.707f; // the least normal y of ground to stand on
    float StepHeight = 0.5f;

    // Carried from frame to frame.
    engine::vec3 Center{0};
    engine::vec3 ClipVel{0};
    engine::vec3 TPNormal{0}; // of what the character stands on; zero in the air

    // Answered.
    engine::vec3 ActualVel{0};
    float MoveDist = 0;
    bool Blocked = false;
    bool OnSurface = false;
    bool CanStay = false;

    void ResetCDInfo();
    void ClearClipVel();
    void SetClipVelY(float ClipVely);
    void ClearClipVelXZ();

    // As single numbers, for scripts that must not allocate.
    void GetTPNormal(float& TPNormalx, float& TPNormaly, float& TPNormalz);
    void GetCenter(float& Centerx, float& Centery, float& Centerz);
    void GetExtents(float& Extentsx, float& Extentsy, float& Extentsz);
    void GetClipVel(float& ClipVelx, float& ClipVely, float& ClipVelz);
};

/// The move of something other than the player's character.
struct ObjectMoveCD
{
    engine::vec3 Pos{0}, Dir{0};
    float Velocity = 0;
    float TimeSec = 0;
    bool TraceGnd = false; // it keeps to the ground
    engine::vec3 Normal{0};
};
