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

/// Moves, turns and scales its node, each axis by a rule of its own. It begins where the node stands when it is
/// enabled, and puts the node back there when the node is hidden.
class ZoLineRendererAnimator : public Replayed<ZoLineRendererAnimator>
{
public:
    TRANSFORM positionAni, rotationAni, scaleAni;

    void Begin();
    void EachFrame();
    void Disabled();
    void Describe(engine::Fields& f) override;

private:
    void Move(float seconds);

    engine::vec3 mPosition{0}, mAngles{0}, mScale{0};
    engine::vec3 mFirstPosition{0}, mFirstScale{0};
    engine::quat mFirstRotation = engine::IDENTITY;
};

/// Turns its node to face the camera. It does nothing if there is no camera when it is enabled.
class ObjLookAtCamera : public engine::Component
{
public:
    bool isOnlyYAxis = false;

    /// Faces another camera until the component is enabled again.
    void SetCameraTransform(engine::Transform* camera);

    void Enabled();
    void AfterLate(); // when it is known what shows
    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::Transform> _cameraTransform;
    engine::quat mOwnRotation = engine::IDENTITY, mTurned = engine::IDENTITY; // without and with its turn
};

/// Moves its node in a zigzag of arcs to a target or straight ahead; disabling puts it back.
class ZoBezierMove : public engine::Component
{
public:
    static constexpr int MAX_SEG_COUNT = 10000; // a file with more is damaged, and gets this number

    engine::Ref<engine::Transform> target;
    float length = 10;   // metres to go when there is no target
    float offset = 4;    // how far the arcs swing to the side
    float totalTime = 5; // seconds
    int segCount = 4;
    engine::Curve curve; // gives the share of the way for a share of the time

    void Enabled();
    void EachFrame();
    void Disabled();
    void Destroyed();
    void Describe(engine::Fields& f) override;

private:
    std::vector<engine::vec3> points; // the start, then control point and end of each arc
    float curTime = 0;                // seconds left
    engine::vec3 startp{0};           // the local position at the start, to which it goes back
};
