/*
 * Declares a fade whose strength follows the effect's progress, with the visibility of the object
 * tied to its start and end. HideWhenEnd is set by Init() and cleared by OnResetClass(), so that a
 * reused object does not hide a model because of an earlier request.
 */
#pragma once

#include "effects/material/zomaterialcreatenewbase.h"

/// Fades in or out, on see-through copies of the renderers' materials.
class ZoMaterialFade : public ZoMaterialCreateNewBase
{
public:
    static inline const engine::PropertyId AlphaBlendKeyword = "_ALPHABLEND_ON", AlphaTestKeyword = "_ALPHATEST_ON";

    ZoMaterialFade() : ZoMaterialCreateNewBase(ZoMaterialType::Fade, "") {}

    bool Init(const MaterialParam& param) override;
    void Play() override;
    void OnResetClass() override;
    bool IsFadeIn() const;

protected:
    using ZoMaterialCreateNewBase::UpdateMaterialProperty;

    bool IsCloneSharedMaterialAsNew() const override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnTimeBegin() override;
    void OnTimeFinish() override;
    void UpdateMaterialParam(float deltaTime) override;
    void UpdateMaterialProperty() override;

private:
    void InitFade();
    // Can be repeated on a material with the same result, since the queue comes from the stored
    // mode and not from the present queue.
    static void MakeSeeThrough(engine::Material& material);

    bool HideWhenEnd = false;
    float mPower = 0; // 0 invisible, 1 solid
};
