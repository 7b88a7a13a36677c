#pragma once

#include "camera/zoshakealgorithmnew.h"
#include "entity/zoentitycomponent.h"

/// Shakes its entity's node. It is enabled only while a shake runs.
class ZoEntityShakeComponent : public ZoEntityComponent
{
public:
    ZoEntityShakeComponent() : ZoEntityComponent(ENTITY_COMP_TYPE::SHAKE_COMP) {}

    void BeginShake(const ZoShakeParam& param);
    void ClearShake();

    void Update(float deltaTime) override;
    void OnDisabled() override;
    void OnReset() override;
    void OnDestroy() override;

private:
    engine::Ref<ZoShakeAlgorithmNew> mShake;
};
