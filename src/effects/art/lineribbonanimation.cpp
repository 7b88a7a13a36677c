/*
 * Keeps a chain of world positions and moves it a little each frame, so that the line lags behind
 * its node and waves. AfterLate drives it: it reads the start, checks for a jump, refills the
 * chain if asked, and lets each point follow the one before it. ForceInitPos just sets a flag,
 * which the next InitPositions uses up.
 */
#include "effects/art/lineribbonanimation.h"

#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "script/hook.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace
{

const auto registeredLineRibbonAnimation = engine::Register<LineRibbonAnimation>("LineRibbonAnimation");

} // namespace

void LineRibbonAnimation::First()
{
    HOOK_VOID(this);
    InitLineRenderer();
}

void LineRibbonAnimation::Enabled()
{
    HOOK_VOID(this);
    mLastStartPos = vec3(0);
    ForceInitPos();
}

void LineRibbonAnimation::AfterLate()
{
    HOOK_VOID(this);
    if (!mLineRenderer || positionCount < 2 || positionCount > MAX_POSITION_COUNT)
        return;
    // A hidden line isn't moved, so it is marked for a refill and doesn't sweep in from its old
    // place when it shows again.
    if (!mLineRenderer->IsEnabled())
        return ForceInitPos();
    const vec3 start = GetStartPostion();
    // The limit is a squared distance: 4 means a jump of more than 2 units.
    if (CheckMaxAllowedDistance(start))
        ForceInitPos();
    const vec3 gap = GetPointGapVector(start);
    InitPositions(start, gap);
    const bool isResting = IsSamePos(start);
    // Each point heads for its predecessor's new place plus one gap. In 0.02 s at a followSpeed of
    // 5 it covers 0.1 of the way; a share above 1 would overshoot.
    const float share = std::clamp(GetDeltaTime() * followSpeed, 0.0f, 1.0f);
    for (int i = 0; i < std::ssize(mPositions); ++i)
    {
        mPositions[i] =
            i == 0 ? start : glm::mix(mPositions[i], mPositions[i - 1] + gap + GetPingPongOffset(i, isResting), share);
        mLineRenderer->Point(i, mPositions[i]);
    }
}

void LineRibbonAnimation::InitLineRenderer()
{
    HOOK_VOID(this);
    mLineRenderer = Get<engine::LineRenderer>();
    if (!mLineRenderer)
        return;
    // The points are world positions; as local ones they would move with the node a second time.
    mLineRenderer->IsInWorld(true);
    mLineRenderer->shadowCasting = engine::ShadowCasting::Off;
    mLineRenderer->receivesShadows = false;
    mLineRenderer->isOccludee = false;
    mLineRenderer->motionVectors = 2; // none, whatever moves
}

void LineRibbonAnimation::InitPositions(const vec3& start, const vec3& gap)
{
    HOOK_VOID(this, start, gap);
    if (std::exchange(mForceInitPos, false) || std::ssize(mPositions) != positionCount)
    {
        mPositions.clear();
        for (int i = 0; i < positionCount; ++i)
            mPositions.push_back(start + gap * static_cast<float>(i));
    }
    if (mLineRenderer && mLineRenderer->PointCount() != positionCount)
        mLineRenderer->PointCount(positionCount);
}

engine::vec3 LineRibbonAnimation::GetStartPostion() const
{
    HOOK(this);
    return GetTransform().Position();
}

engine::vec3 LineRibbonAnimation::GetEndPostion() const
{
    HOOK(this);
    return endObject ? endObject->GetTransform().Position() : vec3(0);
}

// 20 points have 19 gaps, so ends 19 units apart give steps of 1 unit.
engine::vec3 LineRibbonAnimation::GetPointGapVector(const vec3& start) const
{
    HOOK(this, start);
    return positionCount < 2 ? vec3(0) : (GetEndPostion() - start) / static_cast<float>(positionCount - 1);
}

void LineRibbonAnimation::ForceInitPos()
{
    HOOK_VOID(this);
    mForceInitPos = true;
}

bool LineRibbonAnimation::CheckMaxAllowedDistance(const vec3& start)
{
    HOOK(this, start);
    const vec3 step = start - std::exchange(mLastStartPosition, start);
    return glm::dot(step, step) > MAX_SQR_DISTANCE_ALLOWED_PER_FRAME;
}

// Enabled resets the remembered start to zero, which counts as none, so the line begins at rest.
// CheckMaxAllowedDistance needs a memory of its own, as it has already stored this frame's start.
bool LineRibbonAnimation::IsSamePos(const vec3& start)
{
    HOOK(this, start);
    const vec3 last = std::exchange(mLastStartPos, start);
    return engine::Near(last, vec3(0)) || glm::distance(start, last) < std::abs(moveMinDist);
}

float LineRibbonAnimation::GetDeltaTime() const
{
    HOOK(this);
    return std::min(engine::Time::Frame(), MAX_DELTA_TIME);
}

engine::vec3 LineRibbonAnimation::GetPingPongOffset(int index, bool isResting) const
{
    HOOK(this, index, isResting);
    // The index puts neighbours one radian apart, so a full wave spans about 6.3 points.
    const double phase = (isResting ? staticPingPongSpeed : movePingPongSpeed) * engine::Time::Game() + index;
    return GetTransform().DirectionToWorld(isResting ? staticPingPong : movePingPong) *
           static_cast<float>(std::sin(phase));
}

void LineRibbonAnimation::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("endObject", endObject);
    f("positionCount", positionCount);
    f("followSpeed", followSpeed);
    f("movePingPong", movePingPong);
    f("movePingPongSpeed", movePingPongSpeed);
    f("staticPingPong", staticPingPong);
    f("staticPingPongSpeed", staticPingPongSpeed);
    f("moveMinDist", moveMinDist);
}
