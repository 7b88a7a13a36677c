#pragma once

#include "engine/widgets/events/eventdelegate.h"

#include <optional>

namespace engine
{

class UITweener;

/// Plays the tweeners of one group together, and tells when the last of them has finished.
class UIPlayTween : public Component
{
public:
    enum class Trigger
    {
        None = 14 // plays only when asked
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

    Ref<Node> tweenTarget; // none: the own node
    int tweenGroup = 0;
    bool includeChildren = false;
    Trigger trigger = Trigger::None;
    Direction playDirection = Direction::Forward;
    bool resetOnPlay = false, resetIfDisabled = false;
    EnableCondition ifDisabledOnPlay = EnableCondition::DoNothing;
    DisableCondition disableWhenFinished = DisableCondition::DoNotDisable;
    EventDelegateList onFinished;
    /// Older layouts name a node and the message that it gets after the finish handlers.
    Ref<Node> eventReceiver;
    std::string callWhenFinished;

    /// The one whose finish handlers are running.
    static inline Ref<UIPlayTween> current;

    static void UpdateUIPlayTween();

    /// False when there was nothing to start; the finish handlers have run then.
    bool Play(bool forward, bool forceResetToBegining = false, bool useCache = false);
    /// Both finish a running play at once; the second only when told so, and it stops every group.
    void Stop();
    void StopAll(bool finish);
    /// To the start or the end: with `force` to 0 or 1, else to that of each tweener's direction.
    void Reset(bool toStart, bool force);
    void ForceFinishTween();
    /// Becomes the only finish handler; a running play finishes with the old ones first.
    void SetOnFinishedCallback(EventDelegate::Callback callback);
    /// What it hands its tweeners.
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
    void StopTweens(bool allGroups, bool finish);
    void LeaveTweens();
    void CheckTweenState();
    void DisableTargetWhenDone();
    void OnFinished();

    static inline std::vector<UIPlayTween*> msUIPlayTweens;

    Tweens mTweens; // of the last play
    std::optional<Tweens> mChildrenTweens, mSelfTweens;
    int mCachedTarget = 0; // the instance id of the node that they were found on
    int mActive = 0;
    int mPlays = 0; // a handler may start the next play
    bool mStarted = false;
};

} // namespace engine
