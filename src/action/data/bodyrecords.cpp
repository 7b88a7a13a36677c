/*
 * Describes the records that hide the character, tune swinging bones and steer the eyes. Their
 * copy and reset methods replace the general ones where a member must stay with its record:
 * UpdateMode keeps its value, and the eye settings are changed inside the object the record
 * already holds.
 */
#include "action/data/bodyrecords.h"

#include "engine/core/fields.h"

void ZoActionHideData::Describe(engine::Fields& f)
{
    ZoActionData::Describe(f);
    f("mEndTime", EndTime);
    f.Byte("mHideSelf", HideSelf);
    f.Byte("mHideAttach", HideAttach);
    // A record of version 27 goes straight from HideAttach to Recover, and HideNameBind is left
    // alone.
    if (f.Since(28))
        f.Byte("mHideNameBind", HideNameBind);
    f.Byte("mRecover", Recover);
}

void ZoActionDynBoneData::Describe(engine::Fields& f)
{
    ZoActionData::Describe(f);
    // The LINES form ends after the common fields, so none of the bone settings appear there.
    if (f.Form(LINES))
        return;
    f.ShortText("BoneName", BoneName);
    f.Byte("Enable", Enable);
    f("Damping", Damping);
    f("Elasticity", Elasticity);
    f("Stiffness", Stiffness);
    f("Inert", Inert);
    f("Radius", Radius);
    f("Gravity", Gravity);
    f("Force", Force);
}

void ZoActionDynBoneData::Copy(const ZoActionData& sameKind)
{
    const std::int32_t own = UpdateMode;
    ActionDataKind::Copy(sameKind);
    UpdateMode = own;
}

void ZoActionEyeMovementsData::Describe(engine::Fields& f)
{
    ZoActionData::Describe(f);
    if (!f.Form(LINES))
        EyeMovementsParam->Describe(f);
}

void ZoActionEyeMovementsData::Copy(const ZoActionData& sameKind)
{
    // Copies the contents instead of assigning the Ref, so later edits to one record don't reach
    // the other.
    EyeMovementsParam->CloneData(static_cast<const ZoActionEyeMovementsData&>(sameKind).EyeMovementsParam);
}

void ZoActionEyeMovementsData::Clear()
{
    EyeMovementsParam->Reset();
}
