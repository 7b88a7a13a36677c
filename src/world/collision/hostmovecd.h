#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"

/// One frame's move of the player's character: the script fills it in, calls ZoCollision.HostGroundMove and reads what
/// came of it. Each frame against a wall takes its share of ClipVel, so at more frames a second the character slides
/// more slowly. A script that walks it gives ActualVel as the next ClipVel, but only when CanStay was true before the
/// move and after it, and Blocked is false; after a landing, a jump or a step off an edge ClipVel has to stay.
struct HostMoveCD : engine::Counted
{
    // What the script sets.
    engine::vec3 Extents{0}; // half the sizes of the character's box, which is stuck where it reaches into a wall
    engine::vec3 VelDirH{0}; // the direction in which the character wants to go, level, with a length of 1
    float Speed = 0;         // the speed that it wants, in metres a second
    float TimeSec = 0;
    float Gravity = 9.81f;      // metres a second, every second
    float SlopeThresh = 0.707f; // the character can stand on ground whose normal has at least this y
    float StepHeight = 0.5f;    // the highest step that it walks up, in metres

    // What one frame leaves for the next; the script sets the centre at the start.
    engine::vec3 Center{0};   // the centre of the box
    engine::vec3 ClipVel{0};  // the velocity that is left after the move; see SetClipVelY for a jump
    engine::vec3 TPNormal{0}; // the normal of what the character stands on; zero in the air

    // What came of the move.
    engine::vec3 ActualVel{0}; // the velocity with which the move began, before anything was hit
    float MoveDist = 0;        // how far the character came, in metres
    bool Blocked = false;      // it did not move at all
    bool OnSurface = false;    // something holds it, however steep
    bool CanStay = false;      // what holds it is flat enough to stand on

    /// Forgets the ground under the character, and the three answers about it.
    void ResetCDInfo();
    void ClearClipVel();
    void SetClipVelY(float ClipVely); // for a jump, in metres a second; ResetCDInfo first, or the ground holds him
    void ClearClipVelXZ();

    // The same values as single numbers, for scripts that must not allocate.
    void GetTPNormal(float& TPNormalx, float& TPNormaly, float& TPNormalz);
    void GetCenter(float& Centerx, float& Centery, float& Centerz);
    void GetExtents(float& Extentsx, float& Extentsy, float& Extentsz);
    void GetClipVel(float& ClipVelx, float& ClipVely, float& ClipVelz);
};

/// The move of something other than the player's character. The client itself moves everything with MoveTraceInfo.
struct ObjectMoveCD
{
    engine::vec3 Pos{0}, Dir{0};
    float Velocity = 0;
    float TimeSec = 0;
    bool TraceGnd = false; // it stays on the ground
    engine::vec3 Normal{0};
};
