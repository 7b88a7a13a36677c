#include "scene/data/zoscnctrl.h"

#include "scene/data/recordlines.h"
#include "script/hook.h"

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
    if (f.Form(CONTENT) || f.Form(LINES))
        f("Name", Name);
    f("Actived", Actived);
    f("WaitTime", WaitTime);
    f("StopTime", StopTime);
    f("ActiveTimeInvalid", ActiveTimeInvalid);
    f("StopTimeInvalid", StopTimeInvalid);
    f("ActiveTime", ActiveTime);
    f("CStopTime", CStopTime);
    f("ActiveTimeRange", ActiveTimeRange);
    f("RepeatActived", RepeatActived);
}

void ZoScnCtrl::Clear()
{
    HOOK_VOID(this);
    CloneData(engine::Make<ZoScnCtrl>());
    Key = 0;
}

void ZoScnCtrl::CloneData(const ZoScnCtrl* source)
{
    HOOK_VOID(this, source);
    if (!source)
        return;
    const std::int32_t key = Key;
    const std::vector<std::uint32_t> sets = DatSet;
    *this = *source;
    Key = key;
    DatSet = sets;
}

bool ZoScnCtrl::Save(ZoTextFile* file)
{
    HOOK(this, file);
    return WriteLines(file, "  CtrlData--------------------------", *this, RecordLines::Bools::WORDS,
                      "  CtrlTime----------------------");
}
