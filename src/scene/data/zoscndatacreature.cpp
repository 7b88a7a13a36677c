/*
 * Resets and copies the record of a creature, and reads or writes it in the SERVER form through
 * one list of fields.
 */
#include "scene/data/zoscndatacreature.h"

#include "engine/core/fields.h"
#include "script/hook.h"

void ZoScnDataCreature::Reset()
{
    HOOK_OVER_VOID(ZoScnData::Reset(), this);
    ZoScnData::Reset();
    *this = ZoScnDataCreature();
}

void ZoScnDataCreature::CloneData(const ZoScnData* source)
{
    HOOK_OVER_VOID(ZoScnData::CloneData(source), this, source);
    ZoScnData::CloneData(source);
    // A null source or a record of another kind fails this cast, and the fields below stay as they
    // are.
    if (const auto* creature = dynamic_cast<const ZoScnDataCreature*>(source))
    {
        Position = creature->Position;
        Direction = creature->Direction;
        TriggerRadius = creature->TriggerRadius;
        TriggerCool = creature->TriggerCool;
        ModPath = creature->ModPath;
    }
}

bool ZoScnDataCreature::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK_OVER(ZoScnData::Load(file, version), this, file, version);
    return LoadForm(SERVER, file, version);
}

bool ZoScnDataCreature::Save(ZoBinaryFile* file)
{
    HOOK_OVER(ZoScnData::Save(file), this, file);
    return SaveForm(SERVER, file);
}

void ZoScnDataCreature::Describe(engine::Fields& f)
{
    DescribeHeader(f, 11);
    f("Position", Position);
    f("Direction", Direction);
    f("TriggerRadius", TriggerRadius);
    f("TriggerCool", TriggerCool);
    // A record of version 9 goes from TriggerCool straight to ModPath, and this method then leaves
    // both fields as they were.
    if (f.Since(10))
    {
        f("ShowRadius", ShowRadius);
        f("IdleCool", IdleCool);
    }
    f("ModPath", ModPath);
}
