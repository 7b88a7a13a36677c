#pragma once

#include "model/parts/zomodelimplement.h"

/// A hang point that follows the root bone but does not turn with the body.
class ZoModelNodeImplement : public ZoModelImplement
{
public:
    ZoModelNodeImplement() : ZoModelImplement(ZoMODEL_TYPE::NODE) {}

    engine::Ref<engine::Transform> NodeTrans;

    void SetData(ZoModelCompData* record) override;
    void OnEntityLoaded() override;
    void DestoryObject() override;

    /// Hangs the node below the actor, once the actor has its skeleton.
    void SetParent();
    /// Looks for the root bone. To be called again until it is found.
    void Begin();
    void TickMove();

private:
    bool IsAssetOptional() const override { return true; }

    engine::Ref<engine::Transform> mSpinTrans;
};
