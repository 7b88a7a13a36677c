#pragma once

#include "engine/core/node.h"

/// Shakes a node: moves it to and fro, less far and faster with each period. It goes by real time. The client's own
/// shakes use ZoShakeAlgorithmNew.
class ZoShakeAlgorithm : public engine::Counted
{
public:
    using vec3 = engine::vec3;

    static constexpr float EPSINON = 1e-6f;

    explicit ZoShakeAlgorithm(engine::Node* node) : mShakeObj(node) {}

    /// Starts a shake. `oneside` is how far the node moves at first, `weakvalue` how much of that is lost with each
    /// period; that loss shrinks too.
    void BeginShake(std::uint32_t periodtime, const vec3& oneside, const vec3& weakvalue);
    /// Ends the shake and forgets the node.
    void StopShake();
    /// Whether a shake runs.
    bool Enable() const { return mEnable; }
    void Enable(bool enable);
    /// Whether the shake starts again at its end, with what strength is left.
    bool Loop = false;

    void Update();
    /// Works out the next offset. False when the shake is over.
    bool Run();
    void SetLoaclPos(const vec3& position);
    static bool IsVector3DNearZero(const vec3& vector);
    /// Takes a period's loss off the range. False when nothing is left to shake.
    static bool AttenuationAmplitude(const vec3& weak, vec3& range);

    void OnEnabled();
    void OnDisabled();
    void OnDestroy();

private:
    void BeginNextPeriod();

    std::uint32_t m_uPeriodTime = 460; // milliseconds
    vec3 m_vOneSide{0, 0, 2}, m_vWeakValue{0, 0, 0.2f};
    vec3 m_vIniPoint{0}, m_vCurRange{0};
    double mStartTime = 0; // when this period began
    engine::Ref<engine::Node> mShakeObj;
    bool mEnable = false;
};
