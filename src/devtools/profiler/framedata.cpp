/*
 * Writes and reads the records of the profilers as lines with keys. Of a FrameData only the path
 * and the frame rate are stored, of a ZoEffectFrameData only the path; loading leaves the other
 * members as they were.
 */
#include "devtools/profiler/framedata.h"

#include "foundation/files/zoedittextfile.h"
#include "script/hook.h"

void FrameData::EditSave(ZoEditTextFile& file) const
{
    HOOK_VOID(this, file);
    file.SaveStrLine(_Key_Path, Path);
    file.SaveValueLine(_Key_Fps, Fps);
}

void FrameData::EditLoad(ZoEditTextFile& file)
{
    HOOK_VOID(this, file);
    // A file without this line gives the path "unknown".
    Path = file.LoadStrLine(_Key_Path, ZoEditTextFile::MISS_OPT::SETDEFAULT, "unknown");
    Fps = file.LoadValueLine<float>(_Key_Fps);
}

void ZoEffectFrameData::Clear()
{
    HOOK_VOID(this);
    Triangles = DrawCalls = 0;
    MaxTrianglesTime = ParticalCount = MaxDrawCallsTime = 0;
}

void ZoEffectFrameData::EditSave(ZoEditTextFile& file) const
{
    HOOK_VOID(this, file);
    file.SaveStrLine(_Key_Path, Path);
}

void ZoEffectFrameData::EditLoad(ZoEditTextFile& file)
{
    HOOK_VOID(this, file);
    Path = file.LoadStrLine(_Key_Path, ZoEditTextFile::MISS_OPT::SETDEFAULT, "unknown");
}
