/*
 * Raises the static eventSender with the pointer that OnEvent receives.
 */
#include "scene/data/zoscnskillaffectedobj.h"

#include "script/hook.h"

void ZoScnSkillAffectedObjEventSender::OnEvent(ZoScnSkillAffectedObjParam* param)
{
    HOOK_VOID(param);
    eventSender(param);
}
