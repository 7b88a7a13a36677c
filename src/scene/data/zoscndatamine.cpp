#include "scene/data/zoscndatamine.h"

#include "scene/data/recordlines.h"
#include "script/hook.h"

void ZoScnMineArea::Describe(engine::Fields& f)
{
    if (!f.Form(ZoScnData::LINES))
        f("NumRes", NumRes);
    f("Pos", Pos);
    f("Dir", Dir);
    if (f.Form(ZoScnData::LINES))
    {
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
    ZoScnIDList dropped;
    (f.Since(3) ? AttachAreaID : dropped).Describe(f, "AttachAreaID");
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
    *this = ZoScnDataMine();
    Area.Exts = engine::vec3(0);
}

void ZoScnDataMine::CloneData(const ZoScnData* source)
{
    HOOK_OVER_VOID(ZoScnData::CloneData(source), this, source);
    if (const auto* mine = dynamic_cast<const ZoScnDataMine*>(source))
        *this = *mine;
    else
        ZoScnData::CloneData(source);
}

bool ZoScnDataMine::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK_OVER(ZoScnData::Load(file, version), this, file, version);
    return version <= ZoScnDataVersion::MULTI_DATA_VERSION && ZoScnData::Load(file, version);
}

bool ZoScnDataMine::Save(ZoBinaryFile* file)
{
    HOOK_OVER(ZoScnData::Save(file), this, file);
    Area.ExportID = static_cast<std::int32_t>(ID);
    return ZoScnData::Save(file);
}

void ZoScnDataMine::ExportToTxt(ZoTextFile* file)
{
    HOOK_OVER_VOID(ZoScnData::ExportToTxt(file), this, file);
    ZoScnData::ExportToTxt(file);
    WriteLines(file, "  MineArea-------------------------", Area);
    WriteLines(file, "  MineAIGen-------------------------", AIGen);
}

void ZoScnDataMine::Describe(engine::Fields& f)
{
    if (f.Form(CONTENT))
        f("ID", ID);
    f("Area", Area);
    f("AIGen", AIGen);
}
