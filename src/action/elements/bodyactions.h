#pragma once

#include "action/elements/zoactionbase.h"
#include "engine/core/math.h"

namespace engine
{
class DynamicBone;
}
class ZoEntityModel;

/// Hides parts of the character. If the character is hidden when the element fires, the parts are shown again only at
/// the stop of the action, not at the end time.
class ZoHideAction : public ZoActionBase
{
public:
    bool BeginAction() override;
    void OnStop() override;
    void Update() override;
    void LoopTrigger() override;
    /// Hides again what others have shown meanwhile.
    bool CheckAction() override;

    bool DoHideAction();
    void Recover();

private:
    engine::Ref<ZoEntityModel> GetModel() const;
    void EndHide();

    float mEndTime = 0;
    bool mHasRecover = true; // there is nothing to undo
};

/// Changes swinging chains of bones. When several elements have changed the same named chain, it gets its own settings
/// back when the last of them stops. An element that has switched all chains puts them all into the opposite state when
/// it stops, whatever they were before.
class ZoDynamicBoneAction : public ZoActionBase
{
public:
    ZoDynamicBoneAction();
    ~ZoDynamicBoneAction() override;

    bool BeginAction() override;
    void OnStop() override;

    void SetPreviousValue(const engine::DynamicBone& bone);

private:
    struct Settings
    {
        bool enabled = false;
        std::int32_t updateMode = 0;
        float damping = 0, elasticity = 0, stiffness = 0, inert = 0, radius = 0;
        engine::vec3 gravity{0}, force{0};

        void GiveTo(engine::DynamicBone& bone) const;
    };

    void GiveBack();

    /// The elements that have changed a named chain, the earliest first.
    static inline std::vector<ZoDynamicBoneAction*> msChanging;

    engine::Ref<engine::DynamicBone> mBone;
    Settings mPrevious;
    std::vector<engine::Ref<engine::DynamicBone>> mAllBones;
};

/// Changes how eyes and head follow their target, while its action is the current one. It does nothing if its main
/// weight is not above 0.
class ZoEyeMovementsAction : public ZoActionBase
{
public:
    bool BeginAction() override;
    void OnStopImmediately() override;
    void OnStop() override;
    void OnActionActived(bool active) override;

    void OpenEyeMovementControl(bool enable, bool immediately);
};
