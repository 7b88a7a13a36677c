#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"

/// A move over the ground while ZoCollision works it out.
struct MoveTraceInfo : engine::Counted
{
    engine::vec3 Start{0}; // the centre of the box; it moves on with each step
    engine::vec3 Extent{0};
    engine::vec3 Velocity{0};
    float TimeSec = 0;
    float Slope = 0;             // the character can stand on ground whose normal has at least this y
    engine::vec3 TPNormal{0};    // the normal of the ground under the box; zero in the air
    engine::vec3 WishDir{0};     // the direction in which the character wants to go
    float WishSpd = 0;           // the speed that it wants
    engine::vec3 AbsVelocity{0}; // the velocity after speeding up, before anything is hit
    float MaxFallSpd = 0;        // the fastest fall, as a negative speed
    float Accel = 0;
    float Gravity = 0;
    float StepHeight = 0;

    const engine::vec3& End() const { return mEnd; }
    void End(const engine::vec3& value);

private:
    engine::vec3 mEnd{0};
};

/// A search for what holds a box from below.
struct GroundTraceInfo : engine::Counted
{
    engine::vec3 Start{0};
    engine::vec3 Extent{0};
    float DeltaY = 0; // how far down to look, in metres
    engine::vec3 HitNormal{0};
    bool Support = false; // something was found

    const engine::vec3& End() const { return mEnd; }
    void End(const engine::vec3& value);

private:
    engine::vec3 mEnd{0};
};
