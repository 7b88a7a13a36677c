#include "action/data/zoentityactiondata.h"

// No action has a bar or a model yet.

void ZoEntityActionData::InitClass(ZoLogicActionBar*) {}

float ZoEntityActionData::GetAnimTimeByAnimName(const std::string&) const
{
    return 0;
}

bool ZoEntityActionData::IsAnimLoopOfAnimName(const std::string&) const
{
    return false;
}
