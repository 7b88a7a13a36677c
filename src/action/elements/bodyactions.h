#pragma once

#include "action/elements/zoactionbase.h"
#include "engine/core/math.h"

namespace engine
{
class DynamicBone;
}
class ZoEntityModel;

/// Hides also what is hidden already, but then shows it only at the stop.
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

    float mEndTime = 0;
    bool mHasRecover = true; // it has nothing to undo
};

/// A named chain gets its own settings back at the last stop of those that changed it. When it switched all chains, the
/// stop leaves all in the other state, however they were before.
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

    /// Those that have changed a named chain, in their order.
    static inline std::vector<ZoDynamicBoneAction*> msChanging;

    engine::Ref<engine::DynamicBone> mBone;
    Settings mPrevious;
    std::vector<engine::Ref<engine::DynamicBone>> mAllBones;
};

/// Its settings hold while its action is the current one. Without a main weight above 0 it does nothing.
class ZoEyeMovementsAction : public ZoActionBase
{
public:
    bool BeginAction() override;
    void OnStopImmediately() override;
    void OnStop() override;
    void OnActionActived(bool active) override;

    void OpenEyeMovementControl(bool enable, bool immediately);
};
