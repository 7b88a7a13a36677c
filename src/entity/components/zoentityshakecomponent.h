#pragma once

#include "camera/loopingshake.h"
#include "entity/zoentitycomponent.h"

/// Shakes and twists its entity's node. It is enabled only while a shake runs.
class ZoEntityShakeComponent : public ZoEntityComponent
{
public:
    ZoEntityShakeComponent() : ZoEntityComponent(ENTITY_COMP_TYPE::SHAKE_COMP) {}

    void BeginShake(const ZoShakeParam& param);
    void ClearShake();
    /// How far the shake has moved the node, along its parent's axes.
    engine::vec3 Offset() const { return mShake.Offset(); }
    /// To be called when the entity has been placed, which also placed its node: the shake goes on from there.
    void ShakeAgain() { mShake.ShakeHere(); }
    /// See ZoEntity::TwistEntity.
    void Twist(const engine::Counted* by, float degrees);
    /// The turn that Twist has given the node. None if somebody else has turned the node since.
    engine::quat CurrentTwist() const;
    /// To be called when the entity has been turned, which also turned its node: the twist goes on from there.
    void TwistAgain();
    /// The twist is not taken back.
    void ForgetTwist() { mTwist = {}; }

    void Update(float deltaTime) override;
    void OnDisabled() override;
    void OnReset() override;
    void OnDestroy() override;

private:
    struct AppliedTwist
    {
        const engine::Counted* by = nullptr; // only compared
        engine::quat turn = engine::IDENTITY, before = engine::IDENTITY, after = engine::IDENTITY;
    };

    engine::Transform* NodeTransform() const;

    LoopingShake mShake;
    AppliedTwist mTwist;
};
