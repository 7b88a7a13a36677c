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

/// One layer of a character's animator. It plays any clip by putting it into that one of the layer's two playing states
/// which is not the current one, and fading over to it.
class ZoAnimatorMotion : public engine::Counted
{
public:
    ZoAnimatorMotion(ZoAnimatorLayer layer, engine::Animator* animator, engine::OverrideController* controller);

    engine::Ref<engine::Animator> Anim;
    ZoAnimatorLayer Layer;
    std::string SpeedName; // the layer's speed parameter
    bool IsLoop = false;

    void SetController(engine::OverrideController* controller);
    void SetAnimator(engine::Animator* animator);

    /// Loads the request's clip, at once, unless it is the current one. When it cannot, the layer stops.
    bool SetClip(const ZoAnimationParam& param);
    /// From the bind pose there is no fade, and the pose is there when the call returns.
    bool StartAnimation(const ZoAnimationParam& param, bool isInBindPose);
    /// The base layer keeps its pose.
    void StopAnimation(bool isImm);
    /// Shows the current clip at that many seconds and leaves the animator disabled.
    bool SetAnimationTime(float time);
    void SetSpeed(float speed);
    /// Also remembers it, for an animator that is not ready yet.
    void ResetSpeed(float speed);

    ANIM_STOP_STATE GetState() const;
    bool IsPlaying() const;
    bool IsStoped() const;
    /// As the engine has it: true also while the layer fades out.
    bool IsAnimatorInActiveState() const;
    std::string GetActiveClipName() const;
    float GetClipTime() const;
    float GetSpeed() const;
    // Of the engine's current state; 0 without an animator.
    float NormalizedTime() const;
    float SpeedMultiplier() const;
    // These act when the layer is another one than this.
    void RecordNormalizedTime(ZoAnimatorLayer layer);
    void ResetState(ZoAnimatorLayer layer);

    void Update();
    void OnReset();
    void OnResetImmParam();
    /// That of the current slot.
    void ReleaseClipAsset();
    /// Stops, and gives both clips back.
    void Release();
    void Destroy();

private:
    /// What one of the two playing states plays. The older clip stays held, since it may still be fading out.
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
    bool swapFlag = false; // the first slot is the current one
    float mSpeed = 1, mNormalizedTime = 0, ClipTime = 0;
    engine::Ref<engine::OverrideController> mAnimatorControl;
    // The placeholder of the first slot, which also names the parameter to stop; that of the second; to stop at once.
    std::string LayerStr, LayerStrSwap, LayerStrImm;
    ClipInfo mUpClip, mDownClip;
};
