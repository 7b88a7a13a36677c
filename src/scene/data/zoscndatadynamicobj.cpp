/*
 * Keeps the record of an object placed at run time: resets, copies, reads and writes it, and
 * removes its collider from the scene by the ID of the record.
 */
#include "scene/data/zoscndatadynamicobj.h"

#include "diagnostics/zologman.h"
#include "engine/core/fields.h"
#include "frame/zoengineroot.h"
#include "scene/zoscene.h"
#include "script/hook.h"

void ZoScnDataDynamicObj::UnLoad()
{
    HOOK_OVER_VOID(ZoScnData::UnLoad(), this);
    // Without a scene there is no collider to remove.
    if (ZoScene* const scene = ZoEngineRoot::Scene())
        scene->RemoveScnObject(ScnObjType::SOT_COLLIDE, ID);
}

void ZoScnDataDynamicObj::Reset()
{
    HOOK_OVER_VOID(ZoScnData::Reset(), this);
    ZoScnData::Reset();
    *this = ZoScnDataDynamicObj();
    // A reset record has scale 0, while a new one has 1. This must follow the assignment, which
    // would bring back the 1.
    Scale = 0;
}

void ZoScnDataDynamicObj::CloneData(const ZoScnData* source)
{
    HOOK_OVER_VOID(ZoScnData::CloneData(source), this, source);
    ZoScnData::CloneData(source);
    if (const auto* object = dynamic_cast<const ZoScnDataDynamicObj*>(source))
        *this = *object;
}

bool ZoScnDataDynamicObj::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK_OVER(ZoScnData::Load(file, version), this, file, version);
    // A record that is too new is refused before LoadForm reads any of it.
    if (version > ZoScnDataVersion::DYNAMIC_DATA_VERSION)
    {
        ZoLogMan::LogError("ZoScnDataDynamicObj load data error version > ZoScnDataVersion.DYNAMIC_DATA_VERSION");
        return false;
    }
    return LoadForm(SERVER, file, version);
}

bool ZoScnDataDynamicObj::Save(ZoBinaryFile* file)
{
    HOOK_OVER(ZoScnData::Save(file), this, file);
    return SaveForm(SERVER, file);
}

void ZoScnDataDynamicObj::Describe(engine::Fields& f)
{
    DescribeHeader(f, 3);
    f("DynPathName", DynPathName);
    f("DynConvexPathName", DynConvexPathName);
    f("ConvexKey", ConvexKey);
    f("ControlKey", ControlKey);
    f("Position", Position);
    f("Dir", Dir);
    f("PositionType", PositionType);
    f("Scale", Scale);
    // A version 1 record ends with Scale.
    if (f.Since(2))
        f.Byte("GlobalDisplay", GlobalDisplay);
}
