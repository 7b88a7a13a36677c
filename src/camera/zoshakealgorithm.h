#pragma once

#include "engine/core/node.h"

/// Swings a node's local position in a triangle wave that grows smaller and faster with each period, by real time.
class ZoShakeAlgorithm : public engine::Counted
{
public:
    using vec3 = engine::vec3;

    static constexpr float EPSINON = 1e-6f;

    explicit ZoShakeAlgorithm(engine::Node* node) : mShakeObj(node) {}

    /// `oneside` is the offset at the wave's crest; each period takes a shrinking `weakvalue` off it.
    void BeginShake(std::uint32_t periodtime, const vec3& oneside, const vec3& weakvalue);
    /// Also lets go of the node.
    void StopShake();
    /// Whether a shake runs.
    bool Enable() const { return mEnable; }
    void Enable(bool enable);
    /// Starts again at the end, with what is left of the wave.
    bool Loop = false;

    void Update();
    /// False when the shake is over.
    bool Run();
    void SetLoaclPos(const vec3& position);
    static bool IsVector3DNearZero(const vec3& vector);
    /// False when nothing is left to shake.
    static bool AttenuationAmplitude(const vec3& weak, vec3& range);

    void OnEnabled();
    void OnDisabled();
    void OnDestroy();

private:
    void BeginNextPeriod();

    std::uint32_t m_uPeriodTime = 460; // milliseconds
    vec3 m_vOneSide{0, 0, 2}, m_vWeakValue{0, 0, 0.2f};
    vec3 m_vIniPoint{0}, m_vCurRange{0};
    double mStartTime = 0; // of this period
    engine::Ref<engine::Node> mShakeObj;
    bool mEnable = false;
};
