#pragma once

#include "engine/animation/look.h"
#include "model/data/zoeyemovementsparam.h"

/// Lets a character look at something with eyes and head: switches that on and off, and fades it. It is on while both
/// OpenEyeMovementControl and OpenEyeMovementsCamControl have switched it on. A skeleton without the components for it
/// does nothing.
class ZoEyeMovements : public engine::Counted
{
public:
    static constexpr float TWEEN_TIME = 0.5f; // seconds

    explicit ZoEyeMovements(const engine::Node& skeleton);

    /// Fills in the current values, but not enableParam.
    void GetEyeMovementsParam(ZoEyeMovementsParam* param) const;
    /// Takes over the values that are set, if enableParam is true. The weight counts from the next switch on or off.
    void SetEyeMovementsParam(const ZoEyeMovementsParam* param);
    /// Makes the current values those to which a reset goes back.
    void RememberEyeMovementsParam();
    void ResetEyeMovementsParam();

    void OpenEyeMovementControl(bool enable, bool immediately);
    void OpenEyeMovementsCamControl(bool enable);
    void CheckEyeMovementControl(bool immediately);
    /// Fades to another weight. With `isTweenClose` the look is switched off at the end; a negative time stands for
    /// TWEEN_TIME.
    void SetTweenTargetWeight(float weight, bool isTweenClose, float tweenTime);
    void ClearTweenInfo();
    void EnableEyeMovementsComponent(bool enable);
    void SetEyeMovementsCenter(engine::Transform* center);
    engine::Transform* GetEyeMovementsCenter() const;
    void LateUpdate();
    /// Makes it as it was at first, with the remembered values.
    void Reset();

private:
    struct Fade
    {
        bool isRunning = false, isClosing = false;
        float target = 0, perSecond = 0;
        float length = 0, elapsed = 0;
    };

    engine::Ref<engine::LookController> mLookController;
    engine::Ref<engine::LookAnimator> mLookAnimator;
    engine::Ref<ZoEyeMovementsParam> mOriEyeParam = engine::Make<ZoEyeMovementsParam>();
    engine::Ref<engine::Transform> mFirstCentre;
    bool mIsEnabledAtFirst = false;
    float mMainWeight = 0;
    bool mIsOpenControl = false, mCamCtrl = true;
    Fade mFade;
};
