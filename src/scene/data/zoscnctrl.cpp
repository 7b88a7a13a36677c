/*
 * Stores and prints a map switch and the two calendar times inside it. Loading, saving and the
 * text output all go through the Describe methods, so the order of the calls there is the order of
 * the stored fields. The form that is passed along decides whether the name takes part.
 */
#include "scene/data/zoscnctrl.h"

#include "foundation/recordfields.h"
#include "scene/data/recordlines.h"
#include "script/hook.h"

void ZoScnCtrlTime::Reset()
{
    HOOK_VOID(this);
    *this = ZoScnCtrlTime();
}

void ZoScnCtrlTime::CloneData(const ZoScnCtrlTime& source)
{
    HOOK_VOID(this, source);
    *this = source;
}

bool ZoScnCtrlTime::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    return LoadRecord(file, *this, version, ZoScnData::SERVER);
}

bool ZoScnCtrlTime::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this, ZoScnData::SERVER);
}

bool ZoScnCtrlTime::Save(ZoTextFile* file)
{
    HOOK(this, file);
    return WriteLines(file, "  CtrlTime----------------------", *this);
}

void ZoScnCtrlTime::Describe(engine::Fields& f)
{
    f("Year", Year);
    f("Month", Month);
    f("Week", Week);
    f("Day", Day);
    f("Hours", Hours);
    f("Minutes", Minutes);
}

void ZoScnCtrl::Describe(engine::Fields& f)
{
    f("Key", Key);
    f("ControllerID", ControllerID);
    f.Reserved(128);
    // Load and Save use the SERVER form, so the name is neither read nor written there.
    if (f.Form(CONTENT) || f.Form(LINES))
        f("Name", Name);
    f("Actived", Actived);
    f("WaitTime", WaitTime);
    f("StopTime", StopTime);
    f("ActiveTimeInvalid", ActiveTimeInvalid);
    f("StopTimeInvalid", StopTimeInvalid);
    DescribePart(f, "ActiveTime", ActiveTime);
    DescribePart(f, "CStopTime", CStopTime);
    f("ActiveTimeRange", ActiveTimeRange);
    f("RepeatActived", RepeatActived);
}

void ZoScnCtrl::Clear()
{
    HOOK_VOID(this);
    // A fresh record supplies the default values. CloneData protects the key, so the key needs its
    // own reset, while id and data sets stay as they were.
    CloneData(engine::Make<ZoScnCtrl>());
    Key = 0;
}

void ZoScnCtrl::CloneData(const ZoScnCtrl* source)
{
    HOOK_VOID(this, source);
    if (!source)
        return;
    // The assignment below overwrites both, so they are put aside first. The id needs no such
    // care, because ZoScnData::operator= leaves it out.
    const std::int32_t key = Key;
    const std::vector<std::uint32_t> sets = DatSet;
    *this = *source;
    Key = key;
    DatSet = sets;
}

bool ZoScnCtrl::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK_OVER(ZoScnData::Load(file, version), this, file, version);
    return LoadForm(SERVER, file, version);
}

bool ZoScnCtrl::Save(ZoBinaryFile* file)
{
    HOOK_OVER(ZoScnData::Save(file), this, file);
    return SaveForm(SERVER, file);
}

bool ZoScnCtrl::Save(ZoTextFile* file)
{
    HOOK(this, file);
    // The last text is the heading for the nested records, ActiveTime and CStopTime.
    return WriteLines(file, "  CtrlData--------------------------", *this, RecordLines::Bools::WORDS,
                      "  CtrlTime----------------------");
}
