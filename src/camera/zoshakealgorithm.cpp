/*
 * Moves a node to and fro around its local place, in periods that each go out, across to the other
 * side and back. Enabling stores the place and the time, Update adds Run's offset to that place,
 * and disabling puts the node back. After each period the range and the length of the next are
 * cut, until Run reports the end; then Update stops or, with Loop, begins anew.
 */
#include "camera/zoshakealgorithm.h"

#include "engine/core/time.h"
#include "foundation/nodes/transformextensions.h"
#include "script/hook.h"

void ZoShakeAlgorithm::BeginShake(std::uint32_t periodtime, const vec3& oneside, const vec3& weakvalue)
{
    HOOK_VOID(this, periodtime, oneside, weakvalue);
    m_uPeriodTime = periodtime;
    m_vOneSide = oneside;
    m_vWeakValue = weakvalue;
    // Off and on again, as Enable ignores a state that is set already. A shake that runs thus puts
    // the node back before its place is read anew.
    Enable(false);
    Enable(true);
}

void ZoShakeAlgorithm::StopShake()
{
    HOOK_VOID(this);
    Enable(false);
    mShakeObj = nullptr;
}

void ZoShakeAlgorithm::Enable(bool enable)
{
    HOOK_VOID(this, enable);
    if (std::exchange(mEnable, enable) == enable)
        return;
    if (enable)
        OnEnabled();
    else
        OnDisabled();
}

void ZoShakeAlgorithm::OnEnabled()
{
    HOOK_VOID(this);
    mStartTime = engine::Time::Real();
    m_vCurRange = vec3(0);
    if (mShakeObj)
        m_vIniPoint = mShakeObj->GetTransform().LocalPosition();
}

void ZoShakeAlgorithm::OnDisabled()
{
    HOOK_VOID(this);
    SetLoaclPos(std::exchange(m_vIniPoint, vec3(0)));
}

void ZoShakeAlgorithm::OnDestroy()
{
    HOOK_VOID(this);
    StopShake();
}

void ZoShakeAlgorithm::Update()
{
    HOOK_VOID(this);
    if (!mEnable)
        return;
    if (Run())
        SetLoaclPos(m_vIniPoint + m_vCurRange);
    else if (Loop)
        OnEnabled();
    else
        Enable(false);
}

bool ZoShakeAlgorithm::Run()
{
    HOOK(this);
    if (m_uPeriodTime == 0)
        return false;
    const auto quarters = static_cast<float>((engine::Time::Real() - mStartTime) * 4000 / m_uPeriodTime);
    // Over the four quarters the factor goes 0, 1, 0, -1, 0: with a period of 460 ms, the node is
    // fully out after 0.115 s.
    if (quarters < 4)
        m_vCurRange = m_vOneSide * (quarters < 1 ? quarters : quarters < 3 ? 2 - quarters : quarters - 4);
    else
        BeginNextPeriod();
    return m_uPeriodTime != 0 && !engine::Near(m_vOneSide, vec3(0));
}

void ZoShakeAlgorithm::BeginNextPeriod()
{
    mStartTime = engine::Time::Real();
    m_vCurRange = vec3(0);
    m_vWeakValue *= 0.7f;
    const float before = glm::length(m_vOneSide);
    // The period shrinks with the range: the default 2 first loses 0.2 * 0.7 = 0.14, and 460 ms
    // become 460 * 1.86 / 2, cut to 427. A range near zero is turned down before the division.
    const float period = AttenuationAmplitude(m_vWeakValue, m_vOneSide)
                             ? glm::length(m_vOneSide) * static_cast<float>(m_uPeriodTime) / before
                             : 0;
    // A period that is too long for the type, or not a number, becomes 0, at which Run ends the
    // shake.
    m_uPeriodTime = period < 4e9f ? static_cast<std::uint32_t>(period) : 0;
}

bool ZoShakeAlgorithm::AttenuationAmplitude(const vec3& weak, vec3& range)
{
    HOOK(weak, range);
    if (IsVector3DNearZero(weak) || IsVector3DNearZero(range))
        return false;
    for (int axis = 0; axis < 3; ++axis)
        if (std::abs(range[axis]) > EPSINON)
            range[axis] -= range[axis] > 0 ? weak[axis] : -weak[axis];
    return !(range.z < 0);
}

bool ZoShakeAlgorithm::IsVector3DNearZero(const vec3& vector)
{
    HOOK(vector);
    return glm::all(glm::lessThanEqual(glm::abs(vector), vec3(EPSINON)));
}

void ZoShakeAlgorithm::SetLoaclPos(const vec3& position)
{
    HOOK_VOID(this, position);
    if (mShakeObj)
        TransformExtensions::SetLocalPosition(mShakeObj->GetTransform(), position);
}
