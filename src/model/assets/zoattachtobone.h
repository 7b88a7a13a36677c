#pragma once

#include "engine/core/node.h"
#include "model/transformtable.h"
#include "model/zomodelbonedef.h"

/// Hangs an object on a hang point below its node. It is for nodes without an actor, which would do this itself.
class ZoAttachToBone : public engine::Component
{
public:
    std::string HangHH = ZoModelBoneDef::HHRightHandWeapon;
    std::string HangCC = ZoModelBoneDef::CCWeapon;
    engine::Ref<engine::Node> AttachObj;
    engine::Ref<engine::Transform> AttachObjTrans; // the copy of AttachObj that hangs there

    void ApplyAttach();
    void Created();
    void Describe(engine::Fields& f) override;

private:
    TransformTable mDictSkeletonTransforms;
};
