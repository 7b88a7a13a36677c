#pragma once

#include "camera/zoshakeparam.h"
#include "engine/core/node.h"
#include "entity/recyclable.h"

/// Shakes a node around its place, and puts it back at the end. It goes by real time.
class ZoShakeAlgorithmNew : public engine::Counted, public Recyclable
{
public:
    void SetShakeObj(engine::Node* node);
    /// Starts a shake. One that runs is ended first.
    void BeginShake(const ZoShakeParam& param);
    /// Ends the shake and forgets the node.
    void StopShake();
    /// Whether a shake runs.
    bool Enable() const { return mEnable; }
    void Enable(bool enable);
    /// How far the node is from its place now.
    engine::vec3 Offset() const;
    /// To be called when the node has been put somewhere else: the shake goes on around that place.
    void ShakeHere();

    void Update(float deltaTime);
    /// Works out the next offset. False when the shake is over.
    bool Run(float deltaTime);
    void SetLoaclPos(const engine::vec3& position);

    void OnEnabled();
    void OnDisabled();
    void OnDestroy();
    void OnResetClass();

private:
    void Swing();

    ZoShakeParam mParam;   // its Amplitude is what is left of it
    float m_amplitude = 0; // the amplitude at the start
    engine::vec3 m_vIniPoint{0}, m_vCurRange{0};
    double mStartTime = 0;
    float m_fLastTime = 0; // when it swung last, in milliseconds since the start
    engine::Ref<engine::Node> mShakeObj;
    bool mEnable = false;
    bool m_bDir = true; // the next swing goes to the positive side
};
