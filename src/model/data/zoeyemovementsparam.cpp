/*
 * Resets, copies and stores the settings for turning eyes and head; Describe names the fields in
 * the order in which they are stored.
 */
#include "model/data/zoeyemovementsparam.h"

#include "foundation/recordfields.h"
#include "script/hook.h"

void ZoEyeMovementsParam::Reset()
{
    HOOK_VOID(this);
    *this = {};
}

bool ZoEyeMovementsParam::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    return LoadRecord(file, *this, version);
}

bool ZoEyeMovementsParam::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this);
}

bool ZoEyeMovementsParam::CloneData(const ZoEyeMovementsParam* other)
{
    HOOK(this, other);
    if (other)
        *this = *other;
    return other != nullptr;
}

void ZoEyeMovementsParam::Describe(engine::Fields& f)
{
    // With a version below 35 no field is visited, so the record keeps the values it had before
    // the call; Reset gives it the unset ones.
    if (!f.Since(35))
        return;
    f.Byte("enableParam", enableParam);
    f("neckHorizontalWeight", neckHorizontalWeight);
    f("neckVerticalWeight", neckVerticalWeight);
    f("headTilt", headTilt);
    f("neckTilt", neckTilt);
    f("headSpeedForSwitchingTarget", headSpeedForSwitchingTarget);
    f("headSpeedForFollowingTarget", headSpeedForFollowingTarget);
    if (f.Since(37))
        f("mainWeight", mainWeight);
}
