/*
 * Builds, clears, copies and carries out the hiding of an effect request. CopyTime links the last
 * two: Clone raises it, and HideEntity acts only while it is zero.
 */
#include "effects/material/materialparam.h"

#include "script/hook.h"

// Without an entity both references are null, and HideEntity then has nothing to act on.
MaterialParam::MaterialParam(ZoEntity* entity) : MatObj(entity ? entity->Stellet() : nullptr), Entity(entity) {}

void MaterialParam::Reset()
{
    HOOK_VOID(this);
    MatType = ZoMaterialType::None;
    ReStart = Continued = IsSilver = false;
    TotalTime = Age = 0;
    MatObj = nullptr;
    Entity = nullptr;
    CanPlay = ContainsAttach = true;
}

bool MaterialParam::CanHideEntity() const
{
    HOOK(this);
    return FadeParam.CanHideEntity;
}

void MaterialParam::HideEntity() const
{
    HOOK_VOID(this);
    if (!CanHideEntity() || CopyTime > 0) // what hangs on a hidden entity is hidden with it
        return;
    // The node is switched off only when the request names no entity.
    if (Entity)
        Entity->Visible(false);
    else if (MatObj)
        MatObj->Activate(false);
}

MaterialParam MaterialParam::Clone() const
{
    HOOK(this);
    MaterialParam clone = *this;
    // The limit is applied before the 1 is added, so a count at the largest value stays there
    // instead of overflowing. An original with 0 yields a copy with 1.
    clone.CopyTime = std::min(CopyTime, std::numeric_limits<std::int32_t>::max() - 1) + 1;
    return clone;
}
