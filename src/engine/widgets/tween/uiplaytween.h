#pragma once

#include "engine/widgets/events/eventdelegate.h"

#include <optional>

namespace engine
{

class UITweener;

/// Plays the tweeners of one group together, and runs its finish handlers after the last one has finished.
class UIPlayTween : public Component
{
public:
    enum class Trigger
    {
        None = 14 // plays only when Play is called
    };
    enum class Direction
    {
        Reverse = -1,
        Forward = 1
    };
    enum class EnableCondition
    {
        DoNothing,
        EnableThenPlay
    };
    enum class DisableCondition
    {
        DisableAfterReverse = -1,
        DoNotDisable,
        DisableAfterForward
    };

    Ref<Node> tweenTarget; // null for its own node
    int tweenGroup = 0;
    bool includeChildren = false;
    Trigger trigger = Trigger::None;
    Direction playDirection = Direction::Forward;
    bool resetOnPlay = false, resetIfDisabled = false;
    EnableCondition ifDisabledOnPlay = EnableCondition::DoNothing;
    DisableCondition disableWhenFinished = DisableCondition::DoNotDisable;
    EventDelegateList onFinished;
    /// In older layouts: a node that gets the message `callWhenFinished` after the finish handlers.
    Ref<Node> eventReceiver;
    std::string callWhenFinished;

    /// The one whose finish handlers are running.
    static inline Ref<UIPlayTween> current;

    static void UpdateUIPlayTween();

    /// Starts the tweeners. When there are none, or the target is inactive, it runs the finish handlers at once
    /// and gives false.
    bool Play(bool forward, bool forceResetToBegining = false, bool useCache = false);
    /// Stops the tweeners of the group where they are. If they were still playing, the finish handlers run.
    void Stop();
    /// Stops the tweeners of all groups. The finish handlers run only if `finish` is set.
    void StopAll(bool finish);
    /// Puts the tweeners at their start or end. With `force` these are 0 and 1, otherwise they depend on each tweener's
    /// direction.
    void Reset(bool toStart, bool force);
    /// Runs the finish handlers at once.
    void ForceFinishTween();
    /// Sets the only finish handler. If the tweeners are still playing, the old handlers run first.
    void SetOnFinishedCallback(EventDelegate::Callback callback);
    /// The callback by which the tweeners report that they have finished.
    EventDelegate::Callback GetOnFinishedCallback();

    virtual void _Update();
    void First();
    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;

protected:
    void Dead() override;

private:
    using Tweens = std::vector<Ref<UITweener>>;

    Node* Target() const;
    Tweens FindTweens(bool useCache);
    void StartTween(UITweener& tween, bool forward, bool forceReset);
    void EndUnseen();
    void EndTween(UITweener& tween);
    void StopTweens(bool allGroups, bool finish);
    void LeaveTweens();
    void CheckTweenState();
    void DisableTargetWhenDone();
    void OnFinished();

    static inline std::vector<UIPlayTween*> msUIPlayTweens;

    Tweens mTweens; // of the last play
    std::optional<Tweens> mChildrenTweens, mSelfTweens;
    int mCachedTarget = 0; // the instance id of the node on which they were found
    int mActive = 0;
    int mPlays = 0; // tells whether a handler has started the next play
    bool mStarted = false;
};

} // namespace engine
