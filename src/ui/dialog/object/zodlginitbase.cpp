/*
 * Runs two init stages around showing: HandleOnShowInCreate triggers OnInit before the show
 * attempt and afterwards only counts that the second stage is due; RealCallOnShow runs OnPostInit
 * once that count is above zero. Reset clears the count and both flags, so both stages can run
 * again.
 */
#include "ui/dialog/object/zodlginitbase.h"

#include "ui/dialog/object/zodlginternaltools.h"

namespace
{

const auto initBaseClass = WrapperClass<ZoDlgInitBase, ZoDlgObject>("ZoDialog.ZoDlgInitBase");

} // namespace

void ZoDlgInitBase::HandleOnShowInCreate()
{
    HOOK_OVER_VOID(ZoDlgObject::HandleOnShowInCreate(), this);
    TryOnPreInit();
    TryOnShowInCreate();
    TryOnPostInit();
}

void ZoDlgInitBase::RealCallOnShow()
{
    HOOK_OVER_VOID(ZoDlgObject::RealCallOnShow(), this);
    ZoDlgObject::RealCallOnShow();
    // The count is tested first, so a show before TryOnPostInit leaves the flag unset and
    // OnPostInit still to come.
    if (mTryOnPostInitCount > 0 && !std::exchange(mIsCalledOnPostInit, true))
        OnPostInit();
}

void ZoDlgInitBase::TryOnPreInit()
{
    HOOK_VOID(this);
    if (!std::exchange(mIsCalledOnPreInit, true))
        OnInit();
}

void ZoDlgInitBase::OnInit()
{
    HOOK_VOID(this);
}

void ZoDlgInitBase::TryOnPostInit()
{
    HOOK_VOID(this);
    ++mTryOnPostInitCount;
}

void ZoDlgInitBase::OnPostInit()
{
    HOOK_VOID(this);
}

void ZoDlgInitBase::Reset()
{
    HOOK_VOID(this);
    mTryOnPostInitCount = 0;
    mIsCalledOnPreInit = mIsCalledOnPostInit = false;
}
