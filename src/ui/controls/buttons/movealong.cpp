/*
 * Moves a target step by step along a closed path, in local or world space. First puts the target
 * at its start and, if MoveOnStart is set, calls StartMove; from then on EachFrame hands the
 * frame's time to the subclass's ApplyDelta until StopMove clears the flag. The circle derives its
 * place from its rotation, while the polygon goes from its present position towards the next
 * corner.
 */
#include "ui/controls/buttons/movealong.h"

#include "diagnostics/zologman.h"
#include "engine/core/fields.h"
#include "engine/core/node.h"
#include "engine/core/time.h"
#include "foundation/nodes/transformextensions.h"

namespace
{
const auto registeredMoveAlong = engine::Register<MoveAlongBase>("MoveAlongBase").Base<engine::Component>();
const auto registeredCircle = engine::Register<MoveAlongCircle>("MoveAlongCircle").Base<MoveAlongBase>();
const auto registeredPolygon = engine::Register<MoveAlongPolygon>("MoveAlongPolygon").Base<MoveAlongBase>();
} // namespace

void MoveAlongBase::First()
{
    HOOK_VOID(this);
    Reset();
    if (MoveOnStart)
        StartMove();
}

void MoveAlongBase::EachFrame()
{
    HOOK_VOID(this);
    if (mIsMoving)
        ApplyDelta(engine::Time::Frame());
}

void MoveAlongBase::StartMove()
{
    HOOK_VOID(this);
    mIsMoving = true;
}

void MoveAlongBase::StopMove()
{
    HOOK_VOID(this);
    mIsMoving = false;
}

void MoveAlongBase::Reset()
{
    HOOK_VOID(this);
}

float MoveAlongBase::GetSpeed() const
{
    HOOK(this);
    return Speed;
}

void MoveAlongBase::Show(bool isShow)
{
    HOOK_VOID(this, isShow);
    if (GetNode())
        GetNode()->Activate(isShow);
}

engine::vec3 MoveAlongBase::GetPosition() const
{
    HOOK(this);
    return IsLocal ? Target().LocalPosition() : Target().Position();
}

void MoveAlongBase::SetPosition(const vec3& position)
{
    HOOK_VOID(this, position);
    (IsLocal ? TransformExtensions::SetLocalPosition : TransformExtensions::SetPosition)(Target(), position);
}

engine::quat MoveAlongBase::GetRotation() const
{
    HOOK(this);
    return IsLocal ? Target().LocalRotation() : Target().Rotation();
}

void MoveAlongBase::SetRotation(const engine::quat& rotation)
{
    HOOK_VOID(this, rotation);
    if (IsLocal)
        Target().LocalRotation(rotation);
    else
        Target().Rotation(rotation);
}

void MoveAlongBase::Describe(engine::Fields& f)
{
    f("Speed", Speed);
    f("IsLocal", IsLocal);
    f("MoveOnStart", MoveOnStart);
    f("mTarget", mTarget);
}

// Circle

void MoveAlongCircle::ApplyDelta(float seconds)
{
    HOOK_VOID(this, seconds);
    // At a speed of 1, a frame of 0.02 seconds gives -360 * 1 * 0.02 = -7.2 degrees about the
    // forward axis; a negative speed turns the other way.
    const engine::quat step = engine::FromEuler(Target().Forward() * (-360 * GetSpeed() * seconds));
    SetRotation(glm::normalize(GetRotation() * step));
    // Has to follow the rotation, since Up is read from the new one.
    SetPosition(Center + Target().Up() * R);
}

void MoveAlongCircle::Describe(engine::Fields& f)
{
    MoveAlongBase::Describe(f);
    f("R", R);
    f("Center", Center);
}

// Polygon

void MoveAlongPolygon::InitVertexes(const std::vector<vec3>& vertexes)
{
    // Neither places the target nor starts it. If First ran while there were no corners, StartMove
    // was refused then and has to be called after this.
    HOOK_VOID(this, vertexes);
    Vertexes = vertexes;
}

void MoveAlongPolygon::First()
{
    HOOK_OVER_VOID(MoveAlongBase::First(), this);
    MoveAlongBase::First();
    mIndex = 0;
}

void MoveAlongPolygon::StartMove()
{
    HOOK_OVER_VOID(MoveAlongBase::StartMove(), this);
    if (Vertexes.empty())
        return ZoLogMan::LogError("Vertexes == null || Vertexes.Length <= 0");
    MoveAlongBase::StartMove();
}

void MoveAlongPolygon::Reset()
{
    HOOK_OVER_VOID(MoveAlongBase::Reset(), this);
    if (!Vertexes.empty())
        SetPosition(Vertexes.front());
}

float MoveAlongPolygon::GetSpeed() const
{
    HOOK_OVER(MoveAlongBase::GetSpeed(), this);
    return IsLocal ? Speed * LOCAL_SPEED_RATIO : Speed;
}

void MoveAlongPolygon::ApplyDelta(float seconds)
{
    HOOK_VOID(this, seconds);
    if (Vertexes.empty())
        return;
    // With four corners, corner 3 is followed by (3 + 1) % 4 = 0, which closes the path.
    const std::size_t next = (mIndex + 1) % Vertexes.size();
    // After a shorter list has come in, mIndex may lie beyond its end; the edge then begins at the
    // origin.
    const vec3 start = mIndex < Vertexes.size() ? Vertexes[mIndex] : vec3(0), end = Vertexes[next];
    const vec3 position = GetPosition() + engine::Normalised(end - start) * (seconds * GetSpeed());
    // On an edge of 10, a target at 6 with a step of 7 comes to 13, so it is put on the corner and
    // the surplus 3 is dropped. Exactly 10 has not passed yet; the next frame takes the corner.
    const bool hasPassed = glm::distance(start, position) > glm::distance(start, end);
    SetPosition(hasPassed ? end : position);
    if (hasPassed)
        mIndex = next;
}

void MoveAlongPolygon::Describe(engine::Fields& f)
{
    MoveAlongBase::Describe(f);
    f("Vertexes", Vertexes);
}
