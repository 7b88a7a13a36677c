/*
 * Gives collision data its default behaviour: records are loaded and saved through the described
 * fields, and unloading only clears the id.
 */
#include "world/collision/zoterrdata.h"

#include "foundation/recordfields.h"
#include "script/hook.h"
#include "world/collision/zocollide.h"

void ZoTerrData::Update()
{
    HOOK_VOID(this);
}

void ZoTerrData::UnLoad()
{
    HOOK_VOID(this);
    ID = 0;
}

bool ZoTerrData::Load(ZoBinaryFile* fs, std::uint32_t version)
{
    HOOK(this, fs, version);
    return LoadRecord(fs, *this, version);
}

bool ZoTerrData::Save(ZoBinaryFile* fs)
{
    HOOK(this, fs);
    return SaveRecord(fs, *this);
}

engine::Ref<ZoTerrData> ZoTerrData::CreateTerrData(TERRAINDATA_TYPE type)
{
    HOOK(type);
    if (type == TERRAINDATA_TYPE::CONVEX_HULL)
        return engine::Make<ZoCollide>();
    return nullptr;
}

// Not virtual: a subclass with more fields needs its own Describe, Load and Save.
void ZoTerrData::Describe(engine::Fields& f)
{
    f("ID", ID);
}
