#pragma once

#include "camera/zoshakeparam.h"
#include "engine/core/node.h"
#include "entity/recyclable.h"

/// Swings a node's local position around where it stood, and puts it back at the end. It goes by real time.
class ZoShakeAlgorithmNew : public engine::Counted, public Recyclable
{
public:
    void SetShakeObj(engine::Node* node);
    /// A shake that runs is ended first.
    void BeginShake(const ZoShakeParam& param);
    /// Also lets go of the node.
    void StopShake();
    /// Whether a shake runs.
    bool Enable() const { return mEnable; }
    void Enable(bool enable);

    void Update(float deltaTime);
    /// False when the shake is over.
    bool Run(float deltaTime);
    void SetLoaclPos(const engine::vec3& position);

    void OnEnabled();
    void OnDisabled();
    void OnDestroy();
    void OnResetClass();

private:
    void Swing();

    ZoShakeParam mParam;   // with what is left of the amplitude
    float m_amplitude = 0; // at the start
    engine::vec3 m_vIniPoint{0}, m_vCurRange{0};
    double mStartTime = 0;
    float m_fLastTime = 0; // of the last swing, in milliseconds since the start
    engine::Ref<engine::Node> mShakeObj;
    bool mEnable = false;
    bool m_bDir = true; // the next swing goes to the positive side
};
