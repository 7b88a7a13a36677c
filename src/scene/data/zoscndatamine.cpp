/*
 * Keeps the record of a place where resources grow, made of an area and a generator. The record
 * passes resets, copies and text export on to these two parts. For binary files it describes both
 * parts in one go, the area first, so the order of fields in the Describe methods is the layout of
 * the file. The parts can also be loaded and saved on their own.
 */
#include "scene/data/zoscndatamine.h"

#include "foundation/recordfields.h"
#include "scene/data/recordlines.h"
#include "scene/data/zoscndatanpc.h"
#include "script/hook.h"

void ZoScnMineArea::Reset()
{
    HOOK_VOID(this);
    *this = ZoScnMineArea();
    // A new area measures 3 by 3, but a reset one has no size, so this has to come after the
    // assignment.
    Exts = engine::vec3(0);
}

void ZoScnMineArea::CloneData(const ZoScnMineArea& source)
{
    HOOK_VOID(this, source);
    *this = source;
}

bool ZoScnMineArea::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    return LoadRecord(file, *this, version, ZoScnData::SERVER);
}

bool ZoScnMineArea::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this, ZoScnData::SERVER);
}

bool ZoScnMineArea::Save(ZoTextFile* file)
{
    HOOK(this, file);
    return WriteLines(file, "  MineArea-------------------------", *this);
}

bool ZoScnMineArea::LoadAttachAreaID(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    ZoScnIDList().Load(file, version);
    return true;
}

bool ZoScnMineArea::SaveAttachAreaID(ZoBinaryFile* file)
{
    HOOK(this, file);
    // SaveStringIDs expects the number of ids in front, as in "2,5,7" for the ids 5 and 7, so the
    // counted text is passed.
    return ZoScnNpcArea::SaveStringIDs(file, AttachAreaID.CountedText());
}

void ZoScnMineArea::Describe(engine::Fields& f)
{
    // The text form leaves this number out.
    if (!f.Form(ZoScnData::LINES))
        f("NumRes", NumRes);
    f("Pos", Pos);
    f("Dir", Dir);
    if (f.Form(ZoScnData::LINES))
    {
        // The text shows the size as one value, with an underscore in the place of y. It is built
        // in a local string, so this branch serves writing only and never changes Exts.
        std::string size = "(" + RecordLines::Text(Exts.x) + ",_," + RecordLines::Text(Exts.z) + ")";
        f("Exts", size);
    }
    else
    {
        f("ExtsX", Exts.x);
        f("ExtsZ", Exts.z);
    }
    f("InitGen", InitGen);
    f("AutoRevive", AutoRevive);
    f("ValidOnce", ValidOnce);
    f("CtrlKey", CtrlKey);
    f("MaxNum", MaxNum);
    f("ExportID", ExportID);
    // Before version 3 the ids are stored in another way. They still have to be read, because the
    // generator follows the area in the file and would otherwise be read from the wrong place.
    if (f.Since(3))
        AttachAreaID.Describe(f, "AttachAreaID");
    else if (const RecordFields* const record = RecordFields::Of(f))
        LoadAttachAreaID(record->file, record->version);
}

void ZoScnMineAIGen::Reset()
{
    HOOK_VOID(this);
    *this = ZoScnMineAIGen();
}

void ZoScnMineAIGen::CloneData(const ZoScnMineAIGen& source)
{
    HOOK_VOID(this, source);
    *this = source;
}

bool ZoScnMineAIGen::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    return LoadRecord(file, *this, version, ZoScnData::SERVER);
}

bool ZoScnMineAIGen::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this, ZoScnData::SERVER);
}

bool ZoScnMineAIGen::Save(ZoTextFile* file)
{
    HOOK(this, file);
    return WriteLines(file, "  MineAIGen-------------------------", *this);
}

void ZoScnMineAIGen::Describe(engine::Fields& f)
{
    f("ResType", ResType);
    f("Template", Template);
    f("Refresh", Refresh);
    f("Number", Number);
    f("HeiOff", HeiOff);
}

void ZoScnDataMine::Reset()
{
    HOOK_OVER_VOID(ZoScnData::Reset(), this);
    ZoScnData::Reset();
    Area.Reset();
    AIGen.Reset();
}

void ZoScnDataMine::CloneData(const ZoScnData* source)
{
    HOOK_OVER_VOID(ZoScnData::CloneData(source), this, source);
    ZoScnData::CloneData(source);
    if (const auto* mine = dynamic_cast<const ZoScnDataMine*>(source))
    {
        Area.CloneData(mine->Area);
        AIGen.CloneData(mine->AIGen);
    }
}

bool ZoScnDataMine::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK_OVER(ZoScnData::Load(file, version), this, file, version);
    // A version above the limit gives false at once, and LoadForm is not called.
    return version <= ZoScnDataVersion::MULTI_DATA_VERSION && LoadForm(SERVER, file, version);
}

bool ZoScnDataMine::Save(ZoBinaryFile* file)
{
    HOOK_OVER(ZoScnData::Save(file), this, file);
    // The id is unsigned and ExportID is signed, so an id above 2147483647 is stored as a negative
    // number. Saving changes the area in memory as well.
    Area.ExportID = static_cast<std::int32_t>(ID);
    return SaveForm(SERVER, file);
}

void ZoScnDataMine::ExportToTxt(ZoTextFile* file)
{
    HOOK_OVER_VOID(ZoScnData::ExportToTxt(file), this, file);
    ZoScnData::ExportToTxt(file);
    Area.Save(file);
    AIGen.Save(file);
}

void ZoScnDataMine::Describe(engine::Fields& f)
{
    // The SERVER form has no ID of its own here; the id travels in the ExportID of the area.
    if (f.Form(CONTENT))
        f("ID", ID);
    DescribePart(f, "Area", Area);
    DescribePart(f, "AIGen", AIGen);
}
