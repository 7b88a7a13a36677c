/*
 * Keeps one counted record per owner in a map and subscribes that record, not the action itself,
 * to `UICamera::onScreenResize`, so that the owner's address is enough to unsubscribe it.
 */
#include "engine/widgets/events/uicamerafix.h"

#include "engine/widgets/events/uicamera.h"
#include "script/hook.h"

namespace engine
{

void UICameraFix::OnScreenResizeInfo::OnScreenResize()
{
    if (!mOnScreenResize.IsTargetGone())
        mOnScreenResize();
}

void UICameraFix::AddOnScreenResize(const void* owner, Callback<void()> action)
{
    HOOK_VOID(owner, action);
    // Makes an empty entry for a new owner, which is filled below.
    Ref<OnScreenResizeInfo>& info = mOnScreenResizeDict[owner];
    if (info)
        return;
    info = Make<OnScreenResizeInfo>();
    info->mOnScreenResize = std::move(action);
    UICamera::onScreenResize += {info, &OnScreenResizeInfo::OnScreenResize};
}

void UICameraFix::RemoveOnScreenResize(const void* owner, const Callback<void()>& action)
{
    HOOK_VOID(owner, action);
    // Only the owner is looked up; `action` is not compared.
    const auto record = mOnScreenResizeDict.extract(owner);
    if (!record)
        return;
    UICamera::onScreenResize -= {record.mapped(), &OnScreenResizeInfo::OnScreenResize};
    record.mapped()->mOnScreenResize = nullptr;
}

} // namespace engine
