#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"

/// A ground move at work.
struct MoveTraceInfo : engine::Counted
{
    engine::vec3 Start{0}; // the centre of the box, which goes along
    engine::vec3 Extent{0};
    engine::vec3 Velocity{0};
    float TimeSec = 0;
    float Slope = 0; // the least normal y of ground to stand on
    engine::vec3 TPNormal{0};
    engine::vec3 WishDir{0};
    float WishSpd = 0;
    engine::vec3 AbsVelocity{0}; // right after the acceleration
    float MaxFallSpd = 0;        // negative
    float Accel = 0;
    float Gravity = 0;
    float StepHeight = 0;

    const engine::vec3& End() const { return mEnd; }
    void End(const engine::vec3& value);

private:
    engine::vec3 mEnd{0};
};

/// A look for what supports a box from below.
struct GroundTraceInfo : engine::Counted
{
    engine::vec3 Start{0};
    engine::vec3 Extent{0};
    float DeltaY = 0; // how far down
    engine::vec3 HitNormal{0};
    bool Support = false;

    const engine::vec3& End() const { return mEnd; }
    void End(const engine::vec3& value);

private:
    engine::vec3 mEnd{0};
};
