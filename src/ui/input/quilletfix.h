#pragma once

#include "engine/input/gestures.h"

#include <unordered_map>

/// Gives each owner one subscription to `Gestures::touchStart`, which it can end without knowing the action.
class QuilletFix
{
public:
    using Action = engine::Gestures::GestureEvent::Handler;

    /// Subscribes an owner. One that is subscribed already keeps its first action.
    static void AddOnTouchStart(const void* obj, Action act);
    static void RemoveOnTouchStart(const void* obj, const Action& act = {});
    /// To be called when the scripts end.
    static void RemoveAll();

private:
    class OnTouchStartInfo : public engine::Counted
    {
    public:
        explicit OnTouchStartInfo(Action act);
        void OnTouchStart(const engine::Gesture& gesture);
        void Release();

    private:
        Action mOnTouchStart;
    };

    static inline std::unordered_map<const void*, engine::Ref<OnTouchStartInfo>> mOnTouchStartDict;
};
