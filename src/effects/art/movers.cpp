/*
 * Moves and turns nodes by rules read from content. ZoLineRendererAnimator keeps running values
 * for position, angles and scale, which MoveAxes advances axis by axis before they are written to
 * the transform. ObjLookAtCamera turns its node after the other updates and remembers the rotation
 * without its turn, to start from that next time. ZoBezierMove lays out its whole path when
 * enabled and afterwards just reads positions from it.
 */
#include "effects/art/movers.h"

#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "engine/rendering/camera.h"
#include "foundation/nodes/transformextensions.h"
#include "script/hook.h"

#include <algorithm>
#include <cmath>

namespace
{

const auto registeredZoLineRendererAnimator = engine::Register<ZoLineRendererAnimator>("ZoLineRendererAnimator");
const auto registeredObjLookAtCamera = engine::Register<ObjLookAtCamera>("ObjLookAtCamera");
const auto registeredZoBezierMove = engine::Register<ZoBezierMove>("ZoBezierMove");
const bool axisPlayModeNames = engine::Enumeration::Enter<aPlayMode>({{"Default", 0}, {"PingPong", 1}});

bool IsAnyAnimated(const TRANSFORM& axes)
{
    return axes.x.animate || axes.y.animate || axes.z.animate;
}

/// False when no axis moves.
bool MoveAxes(const TRANSFORM& axes, engine::vec3& values, float seconds, bool areAngles = false)
{
    const auto move = [seconds, areAngles](const VECTOR3& axis, float& value)
    {
        if (!axis.animate)
            return;
        // Angles go 50 times as fast: a speed of 5 adds 5 degrees in 0.02 s, and fmod keeps the
        // sum within one turn.
        const float step = seconds * axis.speed;
        // Depends on the game time alone, not on the value so far: from 0 to 90 it is at 45
        // whenever the sine is 0.
        if (axis.playMode == aPlayMode::PingPong)
            value = std::lerp(axis.valMin, axis.valMax,
                              static_cast<float>(std::sin(engine::Time::Game() * axis.speed) + 1) / 2);
        else
            value = areAngles ? std::fmod(value + step * 50, 360.0f) : value + step;
    };
    move(axes.x, values.x);
    move(axes.y, values.y);
    move(axes.z, values.z);
    return IsAnyAnimated(axes);
}

} // namespace

void VECTOR3::Describe(engine::Fields& f)
{
    f("animate", animate);
    f("playMode", playMode);
    f("valMin", valMin);
    f("valMax", valMax);
    f("speed", speed);
}

void TRANSFORM::Describe(engine::Fields& f)
{
    f("x", x);
    f("y", y);
    f("z", z);
}

// The angles are kept here and not read back each frame, since one rotation can be written as
// several sets of Euler angles.
void ZoLineRendererAnimator::Begin()
{
    HOOK_VOID(this);
    mPosition = mFirstPosition = GetTransform().LocalPosition();
    mAngles = GetTransform().Euler();
    mFirstRotation = GetTransform().LocalRotation();
    mScale = mFirstScale = GetTransform().LocalScale();
    Move(0); // a trail begins where the node swings
}

void ZoLineRendererAnimator::EachFrame()
{
    HOOK_VOID(this);
    Move(engine::Time::Frame());
}

// A part without an animated axis isn't written, so others may move it. If one axis is animated,
// all three are written, the still ones with their value from Begin.
void ZoLineRendererAnimator::Move(float seconds)
{
    if (MoveAxes(positionAni, mPosition, seconds))
        TransformExtensions::SetLocalPosition(GetTransform(), mPosition);
    if (MoveAxes(rotationAni, mAngles, seconds, true))
        GetTransform().Euler(mAngles);
    if (MoveAxes(scaleAni, mScale, seconds))
        TransformExtensions::SetLocalScale(GetTransform(), mScale);
}

void ZoLineRendererAnimator::Disabled()
{
    HOOK_VOID(this);
    // Before Begin the stored values are still zeros, and putting them back would shrink the node
    // to nothing.
    if (!HasBegun() || GetNode()->IsActive()) // one that is only stopped doesn't jump
        return;
    if (IsAnyAnimated(positionAni))
        TransformExtensions::SetLocalPosition(GetTransform(), mFirstPosition);
    if (IsAnyAnimated(rotationAni))
        GetTransform().LocalRotation(mFirstRotation);
    if (IsAnyAnimated(scaleAni))
        TransformExtensions::SetLocalScale(GetTransform(), mFirstScale);
}

void ZoLineRendererAnimator::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("positionAni", positionAni);
    f("rotationAni", rotationAni);
    f("scaleAni", scaleAni);
}

void ObjLookAtCamera::SetCameraTransform(engine::Transform* camera)
{
    HOOK_VOID(this, camera);
    _cameraTransform = camera;
}

void ObjLookAtCamera::Enabled()
{
    HOOK_VOID(this);
    const engine::Camera* const camera = engine::Camera::Main() ? engine::Camera::Main() : engine::Camera::Current();
    _cameraTransform = camera ? &camera->GetTransform() : nullptr;
}

void ObjLookAtCamera::AfterLate()
{
    HOOK_VOID(this);
    if (!_cameraTransform)
        return;
    engine::Transform& own = GetTransform();
    // If the rotation is still the one set last time, nobody else has turned the node, and its own
    // rotation is put back first. Any other value is taken as its new own rotation.
    if (own.LocalRotation() == mTurned) // or it would add up how its carrier nods and turns
        own.LocalRotation(mOwnRotation);
    mOwnRotation = own.LocalRotation();
    const engine::vec3 camera = _cameraTransform->Euler();
    const engine::vec3 tilt = isOnlyYAxis ? own.Euler() : -camera;
    // A camera with pitch 30 and yaw 40 gives pitch -30 and yaw 220, so that the node looks back
    // at it.
    own.Euler({tilt.x, camera.y + 180, tilt.z});
    // Read back from the transform, so that the comparison in the next frame is with the very
    // value it holds.
    mTurned = own.LocalRotation();
}

void ObjLookAtCamera::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("isOnlyYAxis", isOnlyYAxis);
}

// The path is fixed here in world space; a target that moves later isn't followed. With a length
// of 10 and 4 arcs, each step is 2.5 long. The first control point lies 1.25 ahead and 4 to the
// side, and the arc itself passes 2 from the straight line.
void ZoBezierMove::Enabled()
{
    HOOK_VOID(this);
    engine::Transform& own = GetTransform();
    curTime = totalTime;
    startp = own.LocalPosition();
    const engine::vec3 start = own.Position();
    if (target)
    {
        own.Forward(engine::Normalised(target->Position() - start));
        length = glm::distance(target->Position(), start);
    }
    const int arcs = std::clamp(segCount, 1, MAX_SEG_COUNT);
    const engine::vec3 step = engine::Normalised(own.Forward() * length) * (length / static_cast<float>(arcs));
    points = {start};
    for (int i = 1; i <= arcs; ++i)
    {
        const engine::vec3 end = start + step * static_cast<float>(i);
        points.push_back(end - step / 2.0f + own.Right() * offset);
        points.push_back(end);
        offset = -offset;
    }
}

void ZoBezierMove::EachFrame()
{
    HOOK_VOID(this);
    if (!(curTime > 0) || points.empty())
        return;
    const float asked = curve.At(1 - curTime / totalTime);
    // Keeps the share below 1 and turns anything that isn't above 0, even NaN, into 0, so that the
    // index below is valid.
    const float progress = asked >= 1 ? 0.999f : asked > 0 ? asked : 0;
    const std::size_t arcs = points.size() / 2;
    const float along = progress * static_cast<float>(arcs);
    // With 4 arcs a progress of 0.6 gives 2.4: arc 2, which uses points 4 to 6, at t = 0.4. The
    // limit catches a product rounded up to the number of arcs.
    const std::size_t arc = std::min(static_cast<std::size_t>(along), arcs - 1);
    const float t = along - static_cast<float>(arc);
    const engine::vec3* const p = &points[2 * arc];
    TransformExtensions::SetPosition(GetTransform(), glm::mix(glm::mix(p[0], p[1], t), glm::mix(p[1], p[2], t), t));
    curTime -= engine::Time::Frame();
}

void ZoBezierMove::Disabled()
{
    HOOK_VOID(this);
    GetTransform().LocalPosition(startp);
}

void ZoBezierMove::Destroyed()
{
    HOOK_VOID(this);
    curve.keys.clear();
}

void ZoBezierMove::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("target", target);
    f("length", length);
    f("offset", offset);
    f("totalTime", totalTime);
    f("segCount", segCount);
    f("curve", curve);
}
