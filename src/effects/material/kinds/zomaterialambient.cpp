/*
 * Writes the globalDark value of the request into a shader property of each renderer info it is
 * given, and writes 1 there when the effect is taken back.
 */
#include "effects/material/kinds/zomaterialambient.h"

#include "effects/material/zomaterialutil.h"
#include "script/hook.h"

void ZoMaterialAmbient::SetNewMatInfo(RenderMatInfo* info)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::SetNewMatInfo(info), this, info);
    info->SetFloat(ZoMaterialUtil::Property_GlobalDarkID, mParam.globalDark);
}

void ZoMaterialAmbient::RecoverOldMatInfo(RenderMatInfo* info)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::RecoverOldMatInfo(info), this, info);
    // This is a fixed value: nothing here remembers what stood there before.
    info->SetFloat(ZoMaterialUtil::Property_GlobalDarkID, 1);
}
