#pragma once

#include "engine/core/callback.h"

#include <unordered_map>

namespace engine
{

/// Gives each owner one subscription to `UICamera::onScreenResize`, which it can end without knowing the action.
class UICameraFix
{
public:
    /// An owner that has one keeps its first action.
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
