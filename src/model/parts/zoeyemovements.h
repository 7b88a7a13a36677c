#pragma once

#include "engine/animation/look.h"
#include "model/data/zoeyemovementsparam.h"

/// Switches a character's look on and off, and fades it. The look is on while both the control and the camera's control
/// are; a skeleton without the look components has none.
class ZoEyeMovements : public engine::Counted
{
public:
    static constexpr float TWEEN_TIME = 0.5f; // seconds

    explicit ZoEyeMovements(const engine::Node& skeleton);

    /// All but the enable flag.
    void GetEyeMovementsParam(ZoEyeMovementsParam* param) const;
    /// The values that are set, of a set that is enabled. Its weight is used from the next switch on.
    void SetEyeMovementsParam(const ZoEyeMovementsParam* param);
    /// Makes the present values those that a reset brings back.
    void RememberEyeMovementsParam();
    void ResetEyeMovementsParam();

    void OpenEyeMovementControl(bool enable, bool immediately);
    void OpenEyeMovementsCamControl(bool enable);
    void CheckEyeMovementControl(bool immediately);
    /// A closing fade switches the look components off at its end; a negative time is the usual one.
    void SetTweenTargetWeight(float weight, bool isTweenClose, float tweenTime);
    void ClearTweenInfo();
    void EnableEyeMovementsComponent(bool enable);
    void SetEyeMovementsCenter(engine::Transform* center);
    engine::Transform* GetEyeMovementsCenter() const;
    void LateUpdate();
    /// As it was when it was made, with the values that are remembered.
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
