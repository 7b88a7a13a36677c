/*
 * Describes the records that shake the camera, the character or its chest. The first two share the
 * timing, strength and mode of a common base and add one field each, while the chest record builds
 * directly on the general record.
 */
#include "action/data/shakerecords.h"

#include "engine/core/enumname.h"
#include "engine/core/fields.h"
#include "script/hook.h"

const ActionLabels ActionShakeData::ActionCameraShakeType{
    {"Random", "随机"}, {"UpAndDown", "上下"}, {"LeftAndRight", "左右"}, {"ForwordAndBack", "延摄像机"}};

CameraShakeType ActionShakeData::GetShakeMode() const
{
    HOOK(this);
    return mMode;
}

std::string ActionShakeData::Mode() const
{
    return engine::EnumName(mMode);
}

void ActionShakeData::Mode(std::string_view name)
{
    engine::SetByName(mMode, name);
}

void ActionShakeData::Describe(engine::Fields& f)
{
    ZoActionData::Describe(f);
    f("mVersion", mVersion);
    if (f.Form(WRITTEN)) // an author is told of a wrong name
        f("Mode", mMode);
    else
    {
        // The mode passes through as a name. The string starts with the current one, so if reading
        // leaves it alone or brings an unknown name, the mode stays; when writing, the same mode
        // is simply set again.
        std::string mode = Mode();
        f("Mode", mode);
        Mode(mode);
    }
    f("MaxTime", MaxTime);
    f("Period", Period);
    f("Amplitude", Amplitude);
    f("WeakValue", WeakValue);
}

void ZoActionCameraShakeData::Describe(engine::Fields& f)
{
    ActionShakeData::Describe(f);
    // Left out of the LINES form and of records before version 33.
    if (f.Since(33) && !f.Form(LINES))
        f("Distance", Distance);
}

void ZoActionEntityShakeData::Describe(engine::Fields& f)
{
    ActionShakeData::Describe(f);
    f.Byte("Loop", Loop);
}

void ZoActionChestShakeData::Describe(engine::Fields& f)
{
    ZoActionData::Describe(f);
    // The LINES form holds just the common fields.
    if (f.Form(LINES))
        return;
    f("ShakeAngle", ShakeAngle);
    f.Byte("RandomDirection", RandomDirection);
}
