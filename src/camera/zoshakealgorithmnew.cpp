/*
 * Makes a node jump around its local place until the strength or the time is used up. BeginShake
 * keeps the parameters and enables, which stores the place and the start time. Update then lets
 * Run choose an offset and places the node, or disables the shake, which puts the node back. The
 * node has to be set before a shake begins, and again after StopShake.
 */
#include "camera/zoshakealgorithmnew.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "foundation/nodes/transformextensions.h"
#include "script/hook.h"

using engine::vec3;

void ZoShakeAlgorithmNew::SetShakeObj(engine::Node* node)
{
    HOOK_VOID(this, node);
    mShakeObj = node;
}

void ZoShakeAlgorithmNew::BeginShake(const ZoShakeParam& param)
{
    HOOK_VOID(this, param);
    mParam = param;
    m_amplitude = param.Amplitude;
    Enable(false);
    Enable(true);
}

void ZoShakeAlgorithmNew::StopShake()
{
    HOOK_VOID(this);
    Enable(false);
    mShakeObj = nullptr;
}

void ZoShakeAlgorithmNew::Enable(bool enable)
{
    HOOK_VOID(this, enable);
    if (std::exchange(mEnable, enable) == enable)
        return;
    if (enable)
        OnEnabled();
    else
        OnDisabled();
}

vec3 ZoShakeAlgorithmNew::Offset() const
{
    // The offset only counts while the node is still where the shake put it. Once other code has
    // moved it, the offset is no longer part of its place.
    const bool isAside =
        mEnable && mShakeObj && engine::Near(mShakeObj->GetTransform().LocalPosition(), m_vIniPoint + m_vCurRange);
    return isAside ? m_vCurRange : vec3(0);
}

void ZoShakeAlgorithmNew::ShakeHere()
{
    if (!mEnable || !mShakeObj)
        return;
    // The node's place is taken as free of the shake, so the offset is added to it again.
    m_vIniPoint = mShakeObj->GetTransform().LocalPosition();
    SetLoaclPos(m_vIniPoint + m_vCurRange);
}

void ZoShakeAlgorithmNew::Update(float deltaTime)
{
    HOOK_VOID(this, deltaTime);
    if (!mEnable)
        return;
    if (Run(deltaTime))
        SetLoaclPos(m_vIniPoint + m_vCurRange);
    else
        Enable(false);
}

bool ZoShakeAlgorithmNew::Run(float deltaTime)
{
    HOOK(this, deltaTime);
    const auto now = static_cast<float>((engine::Time::Real() - mStartTime) * 1000);
    if (mParam.MaxTime == 0 || now >= static_cast<float>(mParam.MaxTime))
        return false;
    // Between two swings the offset stays as it is, so the node jumps rather than glides.
    if (now - m_fLastTime > static_cast<float>(mParam.PeriodTime))
    {
        Swing();
        m_fLastTime = now;
    }
    return mParam.Amplitude >= 0;
}

void ZoShakeAlgorithmNew::Swing()
{
    const float side = m_bDir ? m_amplitude : -mParam.Amplitude; // only the way back grows shorter
    switch (mParam.ShakeMode)
    {
    case CameraShakeType::Random:
        for (int axis = 0; axis < 3; ++axis)
            m_vCurRange[axis] = mParam.Amplitude * (2 * engine::Random::Float() - 1);
        break;
    case CameraShakeType::UpAndDown:
        m_vCurRange.y = side;
        break;
    case CameraShakeType::LeftAndRight:
        m_vCurRange.x = side;
        break;
    case CameraShakeType::ForwordAndBack:
        m_vCurRange.z = side;
        break;
    }
    // With an amplitude of 1, a loss of 0.4 and a start on the positive side, the node goes to 1
    // and then -0.6. The third swing leaves 1 - 3 * 0.4 = -0.2, at which Run ends the shake before
    // that swing is shown.
    mParam.Amplitude -= mParam.WeakValue;
    m_bDir = !m_bDir;
}

void ZoShakeAlgorithmNew::SetLoaclPos(const vec3& position)
{
    HOOK_VOID(this, position);
    if (mShakeObj && !engine::Near(mShakeObj->GetTransform().LocalPosition(), position))
        TransformExtensions::SetLocalPosition(mShakeObj->GetTransform(), position);
}

void ZoShakeAlgorithmNew::OnEnabled()
{
    HOOK_VOID(this);
    if (!mShakeObj)
        return;
    // Swing uses up the amplitude, so enabling without BeginShake gets the full one back here.
    mParam.Amplitude = m_amplitude;
    mStartTime = engine::Time::Real();
    // Set a period back, so that the first swing comes at once instead of a period late.
    m_fLastTime = -static_cast<float>(mParam.PeriodTime);
    m_vCurRange = vec3(0);
    m_vIniPoint = mShakeObj->GetTransform().LocalPosition();
}

void ZoShakeAlgorithmNew::OnDisabled()
{
    HOOK_VOID(this);
    SetLoaclPos(m_vIniPoint);
    m_vIniPoint = vec3(0);
}

void ZoShakeAlgorithmNew::OnDestroy()
{
    HOOK_VOID(this);
    StopShake();
}

void ZoShakeAlgorithmNew::OnResetClass()
{
    // Sets the fields without going through Enable, so it is StopShake that puts a node back, not
    // this.
    HOOK_VOID(this);
    *this = ZoShakeAlgorithmNew();
}
