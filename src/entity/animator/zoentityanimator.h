#pragma once

#include "entity/animator/zoanimatormotion.h"
#include "entity/zoentitycomponent.h"

#include <array>

class ZoAnimationClipData;
class ZoAnimationData;
class ZoAnimationStateData;
class ZoEntityModel;
class ZoLogicActionBar;
enum class ZoACTIONLAYER;

/// Plays the animations of an actor's model on the layers of the engine's animator. An animation is one clip with a
/// record for each layer that it plays on.
class ZoEntityAnimator : public ZoEntityComponent
{
public:
    ZoEntityAnimator();
    ~ZoEntityAnimator() override;

    engine::Ref<engine::Animator> Animator;
    engine::Ref<ZoEntityModel> Model;
    std::array<engine::Ref<ZoAnimatorMotion>, static_cast<std::size_t>(ZoAnimatorLayer::MAX)> LayerMotions;

    void InitComp() override;
    void OnEntityLoaded() override;
    void Update(float deltaTime) override;
    void OnReset() override;
    void OnDestroy() override;

    void SetAnimator(engine::Animator* animator);
    bool IsPause() const { return mPause; }
    void PauseAnimation(bool pause);
    /// The player of one layer; null for a number that is no layer.
    ZoAnimatorMotion* GetMotion(ZoAnimatorLayer layer) const;

    /// Whether an animation can be played now: the actor is loaded, shown and not paused.
    bool IsAnimValid() const;
    bool IsClipAnimVaild(const std::string& clipName) const;
    bool IsAnimPlaying(ZoAnimatorLayer layer) const;
    /// Always false. IsAnimPlaying tells whether a layer plays.
    bool IsPlaying(const std::string& name) const;
    /// Whether no layer plays anything.
    bool IsInBindPose() const;
    /// Seconds until the clip of the run layer begins anew.
    float GetMoveLeftTime() const;

    /// Plays one clip on one layer.
    bool PlayAnimation(ZoAnimationParam param);
    /// Stops nothing: use StopActionAnimation.
    bool StopAnimation(const std::string& clipName);
    void StopMotion(ZoAnimatorLayer layer, bool isImm);
    /// Stops the layers that the engine's animator has forgotten, since its node was inactive for less than a frame.
    /// False when there are none.
    bool StopForgotten();

    // The animations of the model. A parameter passed by reference is changed: it ends up with the values of the last
    // clip.
    bool PlayAnimation(const std::string& clipName, int mode);
    /// Plays an animation on all its layers. While a higher layer moves the whole body, nothing starts, but the answer
    /// is true.
    bool PlayActionAnimation(ZoAnimationParam& param);
    /// Plays an animation on those of its layers that are not playing. True when it has started on all of them.
    bool SynchronousMotion(ZoAnimationParam& param);
    /// Pauses, and poses the actor as the clips on the layers of this animation have it at a given time.
    bool SetAnimationTime(ZoAnimationParam& param);
    // These two reach an animation on every layer that it was put on, unless another has taken its place there.
    bool StopActionAnimation(ZoLogicActionBar* bar, std::uint32_t clipNameHash, bool isImm);
    bool ResetActionAnimSpeed(std::uint32_t clipNameHash, float speed);
    void SetAnimClip(const ZoAnimationClipData& record, ZoAnimationParam& param);

    /// True when the layers do NOT match: the action moves or stands, but its clip is on another layer.
    bool IsLogicAndRealLayerMatch(ZoACTIONLAYER logic, ZoAnimatorLayer real) const;
    /// Writes such a mismatch into the log.
    void CheckStopLayer(const ZoLogicActionBar& bar, const ZoAnimationClipData& record) const;

private:
    void MakeController();
    /// Whether a higher layer moves the whole body.
    bool IsPlayingAbove(ZoAnimatorLayer layer) const;
    ZoAnimationData* Animations() const;
    engine::Ref<ZoAnimationStateData> FindAnimation(std::uint32_t clipNameHash) const;

    engine::Ref<engine::OverrideController> mAnimatorControl; // shared by the layers
    bool mPause = false;
};
