/*
 * Keeps touch-start subscriptions in a static dictionary by owner. An entry subscribes itself when
 * it is built and unsubscribes in Release.
 */
#include "ui/input/quilletfix.h"

#include "script/hook.h"

void QuilletFix::AddOnTouchStart(const void* obj, Action act)
{
    HOOK_VOID(obj, act);
    // Checked before building, since the constructor already subscribes.
    if (!mOnTouchStartDict.contains(obj))
        mOnTouchStartDict[obj] = engine::Make<OnTouchStartInfo>(std::move(act));
}

void QuilletFix::RemoveOnTouchStart(const void* obj, const Action& act)
{
    HOOK_VOID(obj, act);
    // An unknown owner yields an empty handle and nothing happens; the action passed in is not
    // compared.
    if (const auto entry = mOnTouchStartDict.extract(obj))
        entry.mapped()->Release();
}

void QuilletFix::RemoveAll()
{
    for (const auto& [owner, info] : std::exchange(mOnTouchStartDict, {}))
        info->Release();
}

QuilletFix::OnTouchStartInfo::OnTouchStartInfo(Action act) : mOnTouchStart(std::move(act))
{
    engine::Gestures::touchStart += {this, &OnTouchStartInfo::OnTouchStart};
}

void QuilletFix::OnTouchStartInfo::OnTouchStart(const engine::Gesture& gesture)
{
    HOOK_VOID(this, gesture);
    mOnTouchStart(gesture);
}

void QuilletFix::OnTouchStartInfo::Release()
{
    HOOK_VOID(this);
    engine::Gestures::touchStart -= {this, &OnTouchStartInfo::OnTouchStart};
    mOnTouchStart = nullptr;
}
