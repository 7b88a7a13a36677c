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
    /// None for what is no layer.
    ZoAnimatorMotion* GetMotion(ZoAnimatorLayer layer) const;

    /// Whether anything can be played now.
    bool IsAnimValid() const;
    bool IsClipAnimVaild(const std::string& clipName) const;
    bool IsAnimPlaying(ZoAnimatorLayer layer) const;
    /// False for the name of any animation. IsAnimPlaying tells whether something plays.
    bool IsPlaying(const std::string& name) const;
    bool IsInBindPose() const;
    /// Seconds until the run clip comes round.
    float GetMoveLeftTime() const;

    /// One clip on one layer.
    bool PlayAnimation(ZoAnimationParam param);
    /// Stops nothing.
    bool StopAnimation(const std::string& clipName);
    void StopMotion(ZoAnimatorLayer layer, bool isImm);

    // The model's animations. A request that is passed by reference ends up as that of the last record.
    bool PlayAnimation(const std::string& clipName, int mode);
    /// While a higher layer plays, nothing starts, and the answer is true.
    bool PlayActionAnimation(ZoAnimationParam& param);
    /// Starts it on the layers that are not playing; true when that was all of them.
    bool SynchronousMotion(ZoAnimationParam& param);
    /// Poses the clips that the layers hold, and stays paused.
    bool SetAnimationTime(ZoAnimationParam& param);
    /// On the records' own layers: what was started on a mix layer goes on.
    bool StopActionAnimation(ZoLogicActionBar* bar, std::uint32_t clipNameHash, bool isImm);
    bool ResetActionAnimSpeed(std::uint32_t clipNameHash, float speed);
    void SetAnimClip(const ZoAnimationClipData& record, ZoAnimationParam& param);

    /// True when they do NOT match: an action that moves or stands, with a clip on another layer.
    bool IsLogicAndRealLayerMatch(ZoACTIONLAYER logic, ZoAnimatorLayer real) const;
    /// Logs such a pair.
    void CheckStopLayer(const ZoLogicActionBar& bar, const ZoAnimationClipData& record) const;

private:
    void MakeController();
    bool IsPlayingAbove(ZoAnimatorLayer layer) const;
    ZoAnimationData* Animations() const;
    engine::Ref<ZoAnimationStateData> FindAnimation(std::uint32_t clipNameHash) const;

    engine::Ref<engine::OverrideController> mAnimatorControl; // shared by the layers
    bool mPause = false;
};
