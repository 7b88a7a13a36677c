#pragma once

#include "effects/art/replayed.h"
#include "engine/core/curve.h"
#include "engine/core/transform.h"

enum class aPlayMode
{
    Default = 0,
    PingPong = 1
};

/// How one axis moves: steadily, or to and fro between two values.
struct VECTOR3
{
    bool animate = false;
    aPlayMode playMode = aPlayMode::Default;
    float valMin = 0, valMax = 90, speed = 5;

    void Describe(engine::Fields& f);
};

struct TRANSFORM
{
    VECTOR3 x, y, z;

    void Describe(engine::Fields& f);
};

/// Moves, turns and scales its node axis by axis, from where the node stands at each enabling; hiding puts it back.
class ZoLineRendererAnimator : public Replayed<ZoLineRendererAnimator>
{
public:
    TRANSFORM positionAni, rotationAni, scaleAni;

    void Begin();
    void EachFrame();
    void Disabled();
    void Describe(engine::Fields& f) override;

private:
    engine::vec3 mPosition{0}, mAngles{0}, mScale{0};
    engine::vec3 mFirstPosition{0}, mFirstScale{0};
    engine::quat mFirstRotation = engine::IDENTITY;
};

/// Without a camera when it is enabled it does nothing.
class ObjLookAtCamera : public engine::Component
{
public:
    bool isOnlyYAxis = false;

    /// Until the next enabling.
    void SetCameraTransform(engine::Transform* camera);

    void Enabled();
    void Late();
    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::Transform> _cameraTransform;
};

/// Moves its node in a zigzag of arcs to a target or straight ahead; disabling puts it back.
class ZoBezierMove : public engine::Component
{
public:
    static constexpr int MAX_SEG_COUNT = 10000; // more is a damaged file

    engine::Ref<engine::Transform> target;
    float length = 10;   // without a target
    float offset = 4;    // of the control points, sideways
    float totalTime = 5; // seconds
    int segCount = 4;
    engine::Curve curve; // the share of the way by the share of the time

    void Enabled();
    void EachFrame();
    void Disabled();
    void Destroyed();
    void Describe(engine::Fields& f) override;

private:
    std::vector<engine::vec3> points; // the start, then control point and end of each arc
    float curTime = 0;                // seconds left
    engine::vec3 startp{0};           // below its parent, which may have moved on since
};
