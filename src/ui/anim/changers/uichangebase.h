#pragma once

#include "engine/core/node.h"

/// Takes one value of a target from its start to its end in game time, apart from the tweeners and their groups. A
/// changer that stands in a layout runs by itself.
class UIChangeBase : public engine::Component
{
public:
    enum class ChangeDirection
    {
        Forward,
        Reverse
    };
    using Action = engine::Callback<void()>;

    engine::Ref<engine::Transform> target; // null: its own
    float totalTime = 2, delay = 0;        // seconds
    ChangeDirection changeDirection = ChangeDirection::Reverse;
    Action callWhenFinished;
    bool canUpdate = true;
    bool isByScript = false; // and ends with the use of its part, unlike one that stands in the layout

    /// The node's changer of that kind, or a new one, for a target. The caller gives it its values and starts it.
    template <class T>
    static T* CreateUIChange(engine::Node* obj, engine::Node* target, float duration, float delay, bool forward,
                             const Action& callback)
    {
        return static_cast<T*>(CreateUIChange(engine::TypeOf<T>(), obj, target, duration, delay, forward, callback));
    }

    /// Shows the start value, and starts the clock again in the next frame. A change that has stopped stays as it is.
    void StartToChange();
    /// Shows the start value, and runs again.
    void Reset();
    void StopToEnd(bool isSendCallback);
    void SendCallback();
    void SetTarget(engine::Transform* transform);
    /// Shows the value at the share `t` of the way.
    virtual void ChangeTarget(float t);

    void Created();
    void EachFrame();
    void Describe(engine::Fields& f) override;

protected:
    template <class T>
    T* OfTarget() const
    {
        return target ? target->Get<T>() : nullptr;
    }
    void Dead() override;

private:
    static UIChangeBase* CreateUIChange(const engine::Type& kind, engine::Node* obj, engine::Node* target,
                                        float duration, float delay, bool forward, const Action& callback);
    void ShowProgress(float progress);

    float mPassTime = 0; // with the delay
    bool isReStart = false;
};
