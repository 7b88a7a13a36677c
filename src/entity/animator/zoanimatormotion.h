#pragma once

#include "engine/animation/animator.h"
#include "entity/animator/zoanimationparam.h"
#include "resources/assethold.h"

enum class ANIM_STOP_STATE
{
    ANIM_NONE = 0,
    ANIM_SET_CLIP = 1,
    ANIM_PLAY = 2,
    ANIM_STOPING = 3, // never reached
    ANIM_STOPED = 4
};

/// One layer of a character's animator. The layer has two states that can play a clip. To play another clip, it is put
/// into the state that is free, and the layer fades over to that state.
class ZoAnimatorMotion : public engine::Counted
{
public:
    ZoAnimatorMotion(ZoAnimatorLayer layer, engine::Animator* animator, engine::OverrideController* controller);

    engine::Ref<engine::Animator> Anim;
    ZoAnimatorLayer Layer;
    std::string SpeedName; // the animator's parameter for the speed of this layer
    bool IsLoop = false;

    void SetController(engine::OverrideController* controller);
    void SetAnimator(engine::Animator* animator);

    /// Loads the clip at once, unless it is the current one. If that fails, the layer stops.
    bool SetClip(const ZoAnimationParam& param);
    /// Plays the clip that SetClip has loaded. From the bind pose it does not fade, and the actor already has the new
    /// pose when this returns.
    bool StartAnimation(const ZoAnimationParam& param, bool isInBindPose);
    /// Stops the layer, at once or with a fade. The base layer keeps its pose.
    void StopAnimation(bool isImm);
    /// Shows the current clip as it is after `time` seconds, and leaves the animator switched off.
    bool SetAnimationTime(float time);
    void SetSpeed(float speed);
    /// Sets the speed. If the animator is not ready yet, it gets the speed later.
    void ResetSpeed(float speed);

    ANIM_STOP_STATE GetState() const;
    bool IsPlaying() const;
    bool IsStoped() const;
    /// Whether the engine's animator is in one of the two playing states. Also true while the layer fades out.
    bool IsAnimatorInActiveState() const;
    /// Whether this is the animation that the layer plays, or has played last.
    bool HasClip(std::uint32_t hash) const { return mUpClip.IsTheSameClip(hash) || mDownClip.IsTheSameClip(hash); }
    std::string GetActiveClipName() const;
    float GetClipTime() const;
    float GetSpeed() const;
    // These ask the engine's animator about its current state; 0 without an animator.
    float NormalizedTime() const;
    float SpeedMultiplier() const;
    // These two do something only when `layer` is another layer than this one.
    void RecordNormalizedTime(ZoAnimatorLayer layer);
    void ResetState(ZoAnimatorLayer layer);

    void Update();
    void OnReset();
    void OnResetImmParam();
    /// Gives back the clip of the current state.
    void ReleaseClipAsset();
    /// Stops the layer and gives both clips back.
    void Release();
    void Destroy();

private:
    /// The clip in one of the two playing states. The older clip stays held, since it may still be fading out.
    struct ClipInfo
    {
        AssetHold clip;
        std::uint32_t mClipNameHash = 0;
        bool InUsing = false;

        const std::string& ClipName() const { return clip.Path(); }
        bool IsTheSameClip(std::uint32_t hash) const;
        void ReleaseClipAsset();
        void Release();
    };

    bool IsReady() const { return Anim && Anim->IsInitialised(); }
    bool CanStop() const { return Layer != ZoAnimatorLayer::BaseLayer; }
    int Index() const { return static_cast<int>(Layer); }
    ClipInfo& CurrentSlot() { return swapFlag ? mUpClip : mDownClip; }
    std::int32_t CurrentStateHash() const;
    void PutIntoOtherSlot(AssetHold clip, std::uint32_t hash);

    ANIM_STOP_STATE mState = ANIM_STOP_STATE::ANIM_NONE;
    bool bSetSpeedNotInit = false;
    bool swapFlag = false; // the first state is the current one
    float mSpeed = 1, mNormalizedTime = 0, ClipTime = 0;
    engine::Ref<engine::OverrideController> mAnimatorControl;
    // The name of the placeholder clip of the first state, which is also the parameter that stops the layer; that of
    // the second state; and the parameter that stops the layer at once.
    std::string LayerStr, LayerStrSwap, LayerStrImm;
    ClipInfo mUpClip, mDownClip;
};
