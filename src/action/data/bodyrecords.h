#pragma once

#include "action/data/zoactiondata.h"
#include "engine/core/math.h"
#include "model/data/zoeyemovementsparam.h"

/// Hides parts of the character for a stretch of the action.
class ZoActionHideData : public ActionDataKind<ZoActionHideData, ZoActionDataType::Visible>
{
public:
    float EndTime = 1; // seconds from the start of the action
    bool HideSelf = true, HideAttach = true;
    bool HideNameBind = false; // hides the name plate, and nothing else
    bool Recover = true;       // all is shown again at the end time or the stop

    void Describe(engine::Fields& f) override;
};

/// Changes the settings of one swinging chain of bones, or switches all chains on or off.
class ZoActionDynBoneData : public ActionDataKind<ZoActionDynBoneData, ZoActionDataType::DynamicBone>
{
public:
    static constexpr std::string_view ALL_DYNBONE_NAME = "All_DynBone";

    std::string BoneName;
    bool Enable = false;
    std::int32_t UpdateMode = 0; // neither stored nor copied
    float Damping = 0, Elasticity = 0, Stiffness = 0, Inert = 0, Radius = 0;
    engine::vec3 Gravity{0}, Force{0};

    void Describe(engine::Fields& f) override;

private:
    void Copy(const ZoActionData& sameKind) override;
};

/// Changes how eyes and head follow their target.
class ZoActionEyeMovementsData : public ActionDataKind<ZoActionEyeMovementsData, ZoActionDataType::EyeMovements>
{
public:
    ZoActionEyeMovementsData() { TriggerTime = 0.3f; }

    engine::Ref<ZoEyeMovementsParam> EyeMovementsParam = engine::Make<ZoEyeMovementsParam>();

    void Describe(engine::Fields& f) override;

private:
    void Copy(const ZoActionData& sameKind) override;
    void Clear() override;
};
