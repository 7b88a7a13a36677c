/*
 * Plays a model's animations by spreading their clip records over one ZoAnimatorMotion per layer.
 * A name hash leads to the model's animation, each record gives layer, fade and clip name, and
 * PlayAnimation hands these to the motion of that layer. All records are played under the hash of
 * the animation, by which stopping and changing speed later find its layers. InitComp must run
 * before the other calls, since many of them use the motions without a null check. The motions
 * share one override controller, and mPause keeps them from taking a paused animator for a stopped
 * one.
 */
#include "entity/animator/zoentityanimator.h"

#include "action/zologicactionbar.h"
#include "diagnostics/zologman.h"
#include "engine/core/enumname.h"
#include "entity/zoactorentity.h"
#include "foundation/nodes/zostelletutil.h"
#include "frame/zoengineroot.h"
#include "model/data/zoanimationdata.h"
#include "model/parts/zomodelanimationimplement.h"
#include "model/zoentitymodel.h"
#include "script/hook.h"

#include <algorithm>
#include <cmath>
#include <ranges>

using engine::Ref;

namespace
{

/// Whether an animation on this layer moves only a part of the body, and leaves the rest to lower layers.
constexpr bool MovesOnlyAPart(ZoAnimatorLayer layer)
{
    using enum ZoAnimatorLayer;
    // Layers 5 to 8 and 13 qualify. Attack, at 4, and big hit, at 9, lie just outside the range
    // and count as moving the whole body.
    return (layer >= DownMoveLayer && layer <= MixUpLayer) || layer == MixFaceLayer;
}

} // namespace

ZoEntityAnimator::ZoEntityAnimator() : ZoEntityComponent(ENTITY_COMP_TYPE::ANIMATOR) {}
// Defined here, where ZoEntityModel is a complete type; the header only declares it, but
// destroying the members releases a reference to it.
ZoEntityAnimator::~ZoEntityAnimator() = default;

// Its life

void ZoEntityAnimator::InitComp()
{
    HOOK_OVER_VOID(ZoEntityComponent::InitComp(), this);
    ZoEntityComponent::InitComp();
    MakeController();
}

void ZoEntityAnimator::MakeController()
{
    // The new controller has no base yet; the first clip that a motion places gives it one.
    // Motions that exist are kept and pointed to it, and missing ones are made with their index as
    // layer number, on which GetMotion relies.
    mAnimatorControl = engine::Make<engine::OverrideController>();
    for (std::size_t i = 0; i < LayerMotions.size(); ++i)
        if (LayerMotions[i])
            LayerMotions[i]->SetController(mAnimatorControl);
        else
            LayerMotions[i] =
                engine::Make<ZoAnimatorMotion>(static_cast<ZoAnimatorLayer>(i), Animator, mAnimatorControl);
}

void ZoEntityAnimator::SetAnimator(engine::Animator* animator)
{
    HOOK_VOID(this, animator);
    if (Animator.Identity() && Animator.Identity() != animator) // the clips were placed for the old one
    {
        // Runs while Animator is still the old one, so that one is switched on again and mPause is
        // cleared. Destroying the motions then takes away their controller, which is why
        // MakeController follows.
        PauseAnimation(false);
        for (const auto& motion : LayerMotions)
            motion->Destroy();
        MakeController();
    }
    Animator = animator;
    for (const auto& motion : LayerMotions)
        motion->SetAnimator(animator);
}

void ZoEntityAnimator::OnEntityLoaded()
{
    HOOK_OVER_VOID(ZoEntityComponent::OnEntityLoaded(), this);
    if (ZoEngineRoot::IsEditor())
    {
        // Dropping the motions makes MakeController build new ones for the current animator
        // instead of reusing them.
        LayerMotions = {};
        MakeController();
    }
    else if (Animator && Animator->IsInitialised())
        for (const auto& motion : LayerMotions)
            motion->OnResetImmParam();
}

void ZoEntityAnimator::Update(float deltaTime)
{
    HOOK_OVER_VOID(ZoEntityComponent::Update(deltaTime), this, deltaTime);
    // Pausing disables the animator, and a motion that sees a disabled animator stops itself.
    // Without this check nothing would be left to resume.
    if (!mPause)
        for (const auto& motion : LayerMotions)
            motion->Update();
}

void ZoEntityAnimator::OnReset()
{
    HOOK_OVER_VOID(ZoEntityComponent::OnReset(), this);
    ZoEntityComponent::OnReset();
    for (const auto& motion : LayerMotions)
        motion->OnReset();
}

void ZoEntityAnimator::OnDestroy()
{
    HOOK_OVER_VOID(ZoEntityComponent::OnDestroy(), this);
    mPause = false;
    // The motions let go of the animator and the controller first, then the controller is
    // destroyed. The motion objects stay in the array, and a later InitComp gives them a new
    // controller.
    for (const auto& motion : LayerMotions)
        motion->Destroy();
    if (const Ref<engine::OverrideController> controller = std::exchange(mAnimatorControl, nullptr))
    {
        controller->Base(nullptr);
        ZoStelletUtil::Destroy(controller);
    }
    Animator = nullptr;
    Model = nullptr;
    ZoEntityComponent::OnDestroy();
}

void ZoEntityAnimator::PauseAnimation(bool pause)
{
    HOOK_VOID(this, pause);
    // Without an animator the flag stays unchanged, so mPause does not claim a pause that was not
    // carried out.
    if (pause == mPause || !Animator)
        return;
    Animator->Enable(!pause);
    mPause = pause;
}

// The layers

ZoAnimatorMotion* ZoEntityAnimator::GetMotion(ZoAnimatorLayer layer) const
{
    HOOK(this, layer);
    // None is -1 and becomes a huge unsigned number, so the one comparison rejects it as well as
    // MAX, which is 15.
    const auto index = static_cast<std::size_t>(layer);
    return index < LayerMotions.size() ? LayerMotions[index].Get() : nullptr;
}

bool ZoEntityAnimator::IsAnimValid() const
{
    HOOK(this);
    const ZoActorEntity* const actor = ActorEntity();
    return Animator && !mPause && actor && actor->IsLoaded() && actor->ObjectVisible();
}

bool ZoEntityAnimator::IsClipAnimVaild(const std::string& clipName) const
{
    HOOK(this, clipName);
    return IsAnimValid();
}

bool ZoEntityAnimator::IsAnimPlaying(ZoAnimatorLayer layer) const
{
    HOOK(this, layer);
    const ZoAnimatorMotion* const motion = GetMotion(layer);
    return motion && motion->IsPlaying();
}

bool ZoEntityAnimator::IsPlaying(const std::string& name) const
{
    HOOK(this, name);
    return false;
}

bool ZoEntityAnimator::IsInBindPose() const
{
    HOOK(this);
    // Asks the engine and not mState, so a layer that was stopped but still fades out counts as
    // active. The next animation then fades in instead of snapping to its pose.
    return std::ranges::none_of(LayerMotions, &ZoAnimatorMotion::IsAnimatorInActiveState);
}

float ZoEntityAnimator::GetMoveLeftTime() const
{
    HOOK(this);
    const ZoAnimatorMotion* const run = GetMotion(ZoAnimatorLayer::RunLayer);
    if (!run)
        return 0;
    const float time = run->NormalizedTime();
    // The whole part of the time counts finished rounds. At 2.25, three quarters of the round are
    // left; with a clip of 2 seconds and speed 1.5 that makes 1 second. At a whole number the full
    // length is returned, and a speed of 0 or less counts as 1.
    return run->GetClipTime() * (std::floor(time) - time + 1) / (run->GetSpeed() > 0 ? run->GetSpeed() : 1);
}

bool ZoEntityAnimator::PlayAnimation(ZoAnimationParam param)
{
    HOOK(this, param);
    if (!IsAnimValid())
        return false;
    // The reference keeps the motion alive during SetClip, which loads the clip and may thereby
    // let other code change this entity.
    const Ref<ZoAnimatorMotion> motion = GetMotion(param.GetAnimatorLayer());
    if (!motion)
    {
        ZoLogMan::LogError(
            {"PlayAnimatoin of no motion: ", param.ClipName, " layer: ", engine::EnumName(param.ClipDataLayer)});
        return false;
    }
    // The bind pose is asked for only after the clip is in place, and a failed SetClip starts
    // nothing.
    return motion->SetClip(param) && motion->StartAnimation(param, IsInBindPose());
}

bool ZoEntityAnimator::StopAnimation(const std::string& clipName)
{
    HOOK(this, clipName);
    return !clipName.empty() && IsClipAnimVaild(clipName);
}

void ZoEntityAnimator::StopMotion(ZoAnimatorLayer layer, bool isImm)
{
    HOOK_VOID(this, layer, isImm);
    if (ZoAnimatorMotion* motion = GetMotion(layer))
        motion->StopAnimation(isImm);
}

bool ZoEntityAnimator::StopForgotten()
{
    bool any = false;
    // Looks for layers that count as playing while the engine is in neither playing state. A
    // disabled animator is left out, since the motion's own Update handles that case.
    for (const auto& motion : LayerMotions)
        if (motion->IsPlaying() && !motion->IsAnimatorInActiveState() && Animator && Animator->IsActiveAndEnabled())
        {
            motion->StopAnimation(false);
            any = true;
        }
    return any;
}

// The model's animations

ZoAnimationData* ZoEntityAnimator::Animations() const
{
    return Model && Model->ModelAnimation() ? Model->ModelAnimation()->GetData<ZoAnimationData>() : nullptr;
}

Ref<ZoAnimationStateData> ZoEntityAnimator::FindAnimation(std::uint32_t clipNameHash) const
{
    // A hash of 0 stands for no animation and is not looked up.
    return Model && clipNameHash != 0 ? Model->GetAnimDataByClipNameHash(clipNameHash) : nullptr;
}

bool ZoEntityAnimator::IsPlayingAbove(ZoAnimatorLayer layer) const
{
    return std::ranges::any_of(
        LayerMotions, [layer](const auto& motion)
        { return motion->Layer > layer && motion->IsPlaying() && !MovesOnlyAPart(motion->Layer); });
}

void ZoEntityAnimator::SetAnimClip(const ZoAnimationClipData& record, ZoAnimationParam& param)
{
    HOOK_VOID(this, record, param);
    // Hash, speed, loop flag and start time are left alone, so they hold for all records of an
    // animation.
    param.ClipDataLayer = record.GetLayer();
    param.FadeLength = record.FadeTime;
    param.Clip = record.GetClipFromSkeleton();
    param.ClipName = record.GetAnimName();
}

bool ZoEntityAnimator::PlayAnimation(const std::string& clipName, int mode)
{
    HOOK(this, clipName, mode);
    ZoAnimationParam param(clipName);
    param.mode = mode;
    return !clipName.empty() && PlayActionAnimation(param);
}

bool ZoEntityAnimator::PlayActionAnimation(ZoAnimationParam& param)
{
    HOOK(this, param);
    const Ref<ZoAnimationStateData> animation = IsAnimValid() ? FindAnimation(param.ClipPathNameHash) : nullptr;
    if (!animation)
        return false;
    bool allStarted = true;
    // Goes from the last record to the first: with three records, i is 2, 1, 0. The size is
    // checked again each time because PlayAnimation can load a clip and the list may be shorter
    // afterwards; for the same reason the record is not used after that call.
    for (std::size_t i = animation->AnimList.size(); i-- > 0 && i < animation->AnimList.size();)
    {
        const ZoAnimationClipData& record = *animation->AnimList[i];
        param.ClipDataLayer = record.ActionLayer();
        if (!GetMotion(param.GetAnimatorLayer()))
            return false;
        // Being covered counts as success. This record and those still to come are skipped, while
        // those already started keep playing.
        if (IsPlayingAbove(param.GetAnimatorLayer()))
            return true;
        SetAnimClip(record, param);
        // The &= still calls PlayAnimation after an earlier failure, so one bad clip does not hold
        // back the other layers.
        allStarted &= PlayAnimation(param);
    }
    return allStarted;
}

bool ZoEntityAnimator::SynchronousMotion(ZoAnimationParam& param)
{
    HOOK(this, param);
    const Ref<ZoAnimationStateData> animation =
        !param.ClipName.empty() && IsAnimValid() ? FindAnimation(param.ClipPathNameHash) : nullptr;
    if (!animation)
        return false;
    bool allStarted = true;
    for (std::size_t i = animation->AnimList.size(); i-- > 0 && i < animation->AnimList.size();)
    {
        const ZoAnimationClipData& record = *animation->AnimList[i];
        param.ClipName = record.ClipName;
        param.Weight = record.Weight();
        param.ClipDataLayer = record.ActionLayer();
        const ZoAnimatorMotion* const motion = GetMotion(param.GetAnimatorLayer());
        if (!motion)
            return false;
        // Both views must agree before a layer is left alone; one that the engine has dropped is
        // started again. A layer left alone makes the answer false, even if it plays this very
        // animation.
        if (motion->IsPlaying() && motion->IsAnimatorInActiveState())
            allStarted = false;
        else
        {
            SetAnimClip(record, param);
            allStarted &= PlayAnimation(param);
        }
    }
    return allStarted;
}

bool ZoEntityAnimator::SetAnimationTime(ZoAnimationParam& param)
{
    HOOK(this, param);
    const Ref<ZoAnimationStateData> animation = FindAnimation(param.ClipPathNameHash);
    if (!animation)
        return false;
    // Stays paused on return, also when a layer is missing, so the caller must call
    // PauseAnimation(false) before anything can play.
    PauseAnimation(true);
    bool allPosed = true;
    for (const auto& record : animation->AnimList | std::views::reverse)
    {
        SetAnimClip(*record, param);
        ZoAnimatorMotion* const motion = GetMotion(param.GetAnimatorLayer());
        if (!motion)
            return false;
        // CliptimeInNormalize is taken as seconds here and is not multiplied by the clip's length.
        allPosed &= motion->SetAnimationTime(param.CliptimeInNormalize);
    }
    return allPosed;
}

bool ZoEntityAnimator::StopActionAnimation(ZoLogicActionBar* bar, std::uint32_t clipNameHash, bool isImm)
{
    HOOK(this, bar, clipNameHash, isImm);
    // The 0 must be refused: a slot whose clip was given back has hash 0 and may still be in use,
    // so it would match.
    if (clipNameHash == 0 || !ActorEntity() || !Animations())
        return false;
    for (const auto& motion : LayerMotions)
        if (motion->HasClip(clipNameHash))
            StopMotion(motion->Layer, isImm);
    // True tells that the request was valid, not that a layer held the animation.
    return true;
}

bool ZoEntityAnimator::ResetActionAnimSpeed(std::uint32_t clipNameHash, float speed)
{
    HOOK(this, clipNameHash, speed);
    // NaN and infinity are refused before they can reach the animator's speed parameter.
    const Ref<ZoAnimationStateData> animation = std::isfinite(speed) ? FindAnimation(clipNameHash) : nullptr;
    if (!animation || animation->AnimList.empty())
        return false;
    for (const auto& motion : LayerMotions)
        if (motion->HasClip(clipNameHash))
            motion->ResetSpeed(speed);
    return true;
}

bool ZoEntityAnimator::IsLogicAndRealLayerMatch(ZoACTIONLAYER logic, ZoAnimatorLayer real) const
{
    HOOK(this, logic, real);
    // A move action gives false on RunLayer and true on AttackLayer; an action that neither moves
    // nor stands gives false on any layer.
    return (logic == ZoACTIONLAYER::MOVE_LAYER && real != ZoAnimatorLayer::RunLayer) ||
           (logic == ZoACTIONLAYER::STANDBY_LAYER && real != ZoAnimatorLayer::StandbyLayer);
}

void ZoEntityAnimator::CheckStopLayer(const ZoLogicActionBar& bar, const ZoAnimationClipData& record) const
{
    HOOK_VOID(this, bar, record);
    // Only reports the mismatch; no layer is stopped and the clip's layer stays as it is.
    if (IsLogicAndRealLayerMatch(bar.ActionLayer(), record.ActionLayer()))
        ZoLogMan::LogException({"CheckStopLayer Error, ActionData(", bar.ActionData()->ActName(), ") is '",
                                engine::EnumName(bar.ActionLayer()), "', but clipData(", record.ClipName, ") is '",
                                engine::EnumName(record.ActionLayer()), "'"});
}
