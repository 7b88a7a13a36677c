#pragma once

#include "engine/core/callback.h"

#include <unordered_map>

namespace engine
{

/// Gives each owner one action on `UICamera::onScreenResize`, which can be removed without knowing it.
class UICameraFix
{
public:
    /// Adds an action. An owner that has one already keeps it.
    static void AddOnScreenResize(const void* owner, Callback<void()> action);
    static void RemoveOnScreenResize(const void* owner, const Callback<void()>& action = {});

private:
    struct OnScreenResizeInfo : Counted
    {
        void OnScreenResize();

        Callback<void()> mOnScreenResize;
    };

    static inline std::unordered_map<const void*, Ref<OnScreenResizeInfo>> mOnScreenResizeDict;
};

} // namespace engine
