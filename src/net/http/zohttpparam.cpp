/*
 * Puts a request back to its defaults, and hands over a waiting answer, then clears the flag.
 */
#include "net/http/zohttpparam.h"

#include "script/hook.h"

void ZoHttpParam::Reset()
{
    HOOK_VOID(this);
    *this = ZoHttpParam();
}

void ZoHttpParam::Release()
{
    HOOK_VOID(this);
    Reset();
}

void ZoHttpParam::CallBack()
{
    HOOK_VOID(this);
    if (IsNeedCallBack)
        ResultCallBack(ResultCode, ResultStr);
    IsNeedCallBack = false;
}
